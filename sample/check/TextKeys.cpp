/*
 * Searches the source text of a header for calls with a quoted key and reports each key that the
 * built-in table lacks, with its line.
 */
#include "sample/check/TextKeys.h"

#include <regex>

#include "engine/assets/Resources.h"
#include "engine/base/Text.h"
#include "engine/device/Files.h"
#include "game/master/MUtility.h"

namespace sample {

void CheckTextKeys(Report& report) {
  // The first group is the key, up to the closing quote. Calls that pass a variable do not match.
  static const std::regex USE(
      R"re(\b(?:GetString|GetInt|GetFloat|GetLong|AtLeastOne|Volume|TextOr)\("([^"]+)")re");
  const std::string file = "game/master/MUtility.h";
  const std::string table = engine::resources::FindFile("csv_local/utility", {"csv"});
  const auto texts = game::MUtility::Create(engine::files::Read(table).value_or(""));
  const std::vector<std::string> lines = engine::Split(engine::files::Read(file).value(), "\n");
  for (std::size_t line = 0; line < lines.size(); ++line) {
    // Goes on after each match, since one line may hold several calls.
    for (std::sregex_iterator use(lines[line].begin(), lines[line].end(), USE), end; use != end; ++use) {
      const std::string key = (*use)[1];
      if (!texts->Contains(key)) report.Add(file, static_cast<int>(line) + 1, "no text {0}", key);
    }
  }
}

}  // namespace sample
