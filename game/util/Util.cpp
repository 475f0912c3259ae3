/*
 * Writes log lines that name their origin, and reads numbers out of texts. The parsers hand their
 * result to Parsed, which turns a missing value into zero and warns through Write. Write serves
 * the logger if one is set and the engine's log otherwise.
 */
#include "game/util/Util.h"

#include <limits>

#include "engine/base/Number.h"
#include "engine/base/Text.h"

namespace game::Util {
namespace {

Callable<void(LogLevel, std::string_view)> logger;
bool reportsAllFaults = false;

bool ReportsFaults() {
  return UseReporter || reportsAllFaults;
}

std::string_view AfterLast(std::string_view text, std::string_view signs) {
  const std::size_t place = text.find_last_of(signs);
  return place == std::string_view::npos ? text : text.substr(place + 1);
}

void Write(LogLevel level, std::string_view message, const Origin& origin) {
  std::string_view file = AfterLast(origin.file_name(), "/");
  file = file.substr(0, file.rfind('.'));
  // The compiler gives the whole signature.
  std::string_view caller = origin.function_name();
  // The parameters begin at the first bracket that does not open "(anonymous namespace)"; without
  // this step a function in such a namespace would lose its name.
  std::size_t end = caller.find('(');
  while (end < caller.size() && caller.substr(end).starts_with("(anonymous")) end = caller.find('(', end + 1);
  // "int game::Util::ParseInt" leaves "ParseInt"; the star and the ampersand cut off a return type
  // written against the name.
  caller = AfterLast(caller.substr(0, end), " :*&");
  const std::string line = Format("[{0}.{1}] {2}", file, caller, message);
  if (logger) {
    logger(level, line);
  } else {
    LogLine(level, line);
  }
}

// The parsers pass their own origin, so the line names ParseInt, say, and not this helper.
template <class T>
T Parsed(std::string_view text, const std::optional<T>& value, const char* name, const Origin& origin) {
  if (value) return *value;
  if (!text.empty() && ReportsFaults())
    Write(LogLevel::WARNING, Format("{0} ERROR : {1}", name, text), origin);
  return T{};
}

}  // namespace

void ReportAllFaults(bool on) {
  reportsAllFaults = on;
}

void SetLogger(Callable<void(LogLevel, std::string_view)> taker) {
  logger = std::move(taker);
}

void Err(std::string_view message, const Origin& origin) {
  if (ReportsFaults()) Write(LogLevel::ERROR, message, origin);
}
void Err(const std::exception& failure, const Origin& origin) {
  Write(LogLevel::ERROR, failure.what(), origin);
}
void Warning(std::string_view message, const Origin& origin) {
  if (ReportsFaults()) Write(LogLevel::WARNING, message, origin);
}
void Tr(std::string_view message, const Origin& origin) {
  if (UseReporter) Write(LogLevel::INFO, message, origin);
}

int ParseInt(std::string_view text) {
  return text == "なし" ? 0 : Parsed(text, ReadInt(text), "ParseInt", Origin::current());
}

std::uint32_t ParseUInt(std::string_view text) {
  // Reading 64 bits first lets 4294967295 through, while -1 and 4294967296 count as unreadable
  // instead of wrapping round.
  const std::optional<std::int64_t> wide = ReadLong(text);
  std::optional<std::uint32_t> value;
  if (wide && *wide >= 0 && *wide <= std::numeric_limits<std::uint32_t>::max()) value = *wide;
  return Parsed(text, value, "ParseUInt", Origin::current());
}

std::int64_t ParseLong(std::string_view text) {
  return Parsed(text, ReadLong(text), "ParseLong", Origin::current());
}
float ParseFloat(std::string_view text) {
  return Parsed(text, ReadFloat(text), "ParseFloat", Origin::current());
}

bool ParseBool(std::string_view text) {
  const std::string word = LowerAscii(TrimBlanks(text));
  const std::optional<bool> value = word == "true"    ? std::optional(true)
                                    : word == "false" ? std::optional(false)
                                                      : std::nullopt;
  return Parsed(text, value, "ParseBool", Origin::current());
}

int NumberPickerButtonProc(int count, int min, int max, int add) {
  // At 95 with a maximum of 99, a request for 10 has room 4 and gives 4; at 3 with a minimum of 1,
  // a request for -10 gives -2. A count already past its bound has negative room and gives 0. The
  // 64 bits keep the differences from overflowing.
  const std::int64_t room = add >= 1 ? std::int64_t{max} - count : std::int64_t{count} - min;
  const std::int64_t step =
      std::max<std::int64_t>(0, std::min<std::int64_t>(std::abs(std::int64_t{add}), room));
  return ClampToInt(add >= 1 ? step : -step);
}

}  // namespace game::Util
