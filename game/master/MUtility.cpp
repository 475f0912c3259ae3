/*
 * Parses the text file of the application into a map of strings and converts a value only when it
 * is asked for. The getters fall back to the caller's default when a key is absent; the private
 * helpers also replace values that are present but unusable.
 */
#include "game/master/MUtility.h"

#include "engine/base/Log.h"
#include "game/util/ConstData.h"
#include "game/util/CsvLeader.h"
#include "game/util/Texts.h"
#include "game/util/Util.h"

namespace game {

std::shared_ptr<MUtility> MUtility::Create(std::string bytes) {
  auto table = std::make_shared<MUtility>();
  const std::string text = ReplaceAll(Util::BytesToUTF8(bytes), "\r", "");
  bool header = true;
  for (const std::string& line : Split(text, "\n")) {
    // The exchange skips the first line whatever it holds and clears the flag in the same step.
    if (std::exchange(header, false) || line.starts_with("//")) continue;
    const std::vector<std::string> fields = Split(line, ",");
    // Only the third field is kept, so a bare comma would cut a text short:
    // "1,greeting,Hello,world" stores "Hello".
    if (fields.size() >= 3 && !fields[0].empty()) table->values_.Set(fields[1], fields[2]);
  }
  return table;
}

std::string MUtility::GetString(std::string_view key, std::string_view missing) const {
  const std::string* value = values_.Find(key);
  // Silent when the caller brought a default, and for an empty table such as MasterData::Texts()
  // lends out before loading.
  if (!value && missing.empty() && !values_.IsEmpty())
    engine::LogOnce(engine::LogLevel::WARNING, engine::Format("There is no text {0}", key));
  return value ? CsvLeader::Plain(*value) : std::string(missing);
}

int MUtility::GetInt(std::string_view key, int missing) const {
  const std::string* value = values_.Find(key);
  return value ? Util::ParseInt(*value) : missing;
}

float MUtility::GetFloat(std::string_view key, float missing) const {
  const std::string* value = values_.Find(key);
  return value ? Util::ParseFloat(*value) : missing;
}

std::int64_t MUtility::GetLong(std::string_view key, std::int64_t missing) const {
  const std::string* value = values_.Find(key);
  return value ? Util::ParseLong(*value) : missing;
}

std::string MUtility::Page(std::string_view key) const {
  const std::string address = GetString(key);
  // An empty address stays empty; otherwise a missing text would turn into the bare address of the
  // server.
  const bool isWhole = address.empty() || address.find("://") != std::string::npos;
  return isWhole ? address : ConstData::webServer + address;
}

std::string MUtility::Account_ban(int n) const {
  return ReplaceAll(GetString(Format("account_ban{0}", n)), "|", "\n");
}

int MUtility::AtLeastOne(std::string_view key, int otherwise) const {
  const int value = GetInt(key);
  // An absent key reads 0 and so takes the default as well, like a written 0 or -3.
  return value < 1 ? otherwise : value;
}

int MUtility::Volume(std::string_view key) const {
  const std::string value = GetString(key);
  // Only an absent or empty value gives 10. A written 0 stays 0, which AtLeastOne() would not
  // allow.
  return value.empty() ? 10 : Util::ParseInt(value);
}

std::string MUtility::TextOr(std::string_view key, std::string_view otherwise) const {
  const std::string text = GetString(key, otherwise);
  // GetString() uses its default only for an absent key; this covers a key with an empty text.
  return text.empty() ? std::string(otherwise) : text;
}

}  // namespace game
