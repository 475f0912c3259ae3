/*
 * Delivers each message to the terminal, an optional file, a short memory and a listener, all kept
 * in one shared Log behind its lock. LogLine does the delivery; LogOnce passes on only texts it
 * has not seen, and the Take functions hand over and empty what LogLine collected.
 */
#include "engine/base/Log.h"

#include <algorithm>
#include <cstdio>
#include <deque>
#include <mutex>
#include <unordered_set>

#include "engine/base/Text.h"

namespace engine {
namespace {

constexpr std::size_t REMEMBERED = 200;
// Indexed by the value of LogLevel, so the order must match the enum.
constexpr std::string_view NAMES[] = {"debug: ", "", "warning: ", "error: "};

struct Log {
  // A listener may log in its turn.
  std::recursive_mutex lock;
  // Drops its oldest line when full, while errors and warnings keep the first 200 and ignore later
  // ones until they are taken.
  std::deque<std::string> last;
  std::vector<std::string> errors, warnings;
  std::unordered_set<std::string> once;
  Callable<void(LogLevel, std::string_view)> listener;
  // True while the listener runs: a line it logs itself is still written and remembered, but does
  // not call it again and recurse.
  bool listening = false;
  LogLevel terminal = LogLevel::DEBUG;
  std::FILE* file = nullptr;
};

// Never destroyed: objects that end after main still log.
Log& TheLog() {
  static Log& log = *new Log;
  return log;
}

}  // namespace

void LogLine(LogLevel level, std::string_view line) {
  std::string text(NAMES[static_cast<int>(level)]);
  // What comes from outside must not pass for lines of its own.
  text += line.find('\n') == std::string_view::npos ? std::string(line)
                                                    : ReplaceAll(std::string(line), "\n", "\\n");
  Log& log = TheLog();
  const std::lock_guard guard(log.lock);
  // The level filters the terminal alone; file, memory and listener get lines of every level.
  if (level >= log.terminal) std::fprintf(stderr, "%s\n", text.c_str());
  if (log.file) {
    std::fprintf(log.file, "%s\n", text.c_str());
    std::fflush(log.file);
  }
  if (level == LogLevel::ERROR && log.errors.size() < REMEMBERED) log.errors.emplace_back(line);
  if (level == LogLevel::WARNING && log.warnings.size() < REMEMBERED) log.warnings.emplace_back(line);
  log.last.push_back(std::move(text));
  if (log.last.size() > REMEMBERED) log.last.pop_front();
  if (!log.listener || log.listening) return;
  log.listening = true;
  // A copy, because the listener may replace itself through ListenToLog during the call.
  const auto listener = log.listener;
  try {
    listener(level, line);
  } catch (...) {
    // Without this reset, one exception would silence the listener for good.
    log.listening = false;
    throw;
  }
  log.listening = false;
}

void LogOnce(LogLevel level, std::string_view line) {
  Log& log = TheLog();
  const std::lock_guard guard(log.lock);
  // The text alone is the key, so the same line at another level is dropped too. LogLine locks
  // again, which the recursive mutex permits.
  if (log.once.emplace(line).second) LogLine(level, line);
}

void SetTerminalLevel(LogLevel level) {
  Log& log = TheLog();
  const std::lock_guard guard(log.lock);
  log.terminal = level;
}

void KeepLogIn(const std::string& file) {
  Log& log = TheLog();
  const std::lock_guard guard(log.lock);
  if (log.file) std::fclose(log.file);
  // When opening fails the pointer is null, and LogLine skips the file.
  log.file = std::fopen(file.c_str(), "we");
}

std::vector<std::string> LastLogLines(std::size_t count) {
  Log& log = TheLog();
  const std::lock_guard guard(log.lock);
  return {log.last.end() - static_cast<std::ptrdiff_t>(std::min(count, log.last.size())), log.last.end()};
}

std::vector<std::string> TakeLoggedErrors() {
  Log& log = TheLog();
  const std::lock_guard guard(log.lock);
  return std::exchange(log.errors, {});
}

std::vector<std::string> TakeLoggedWarnings() {
  Log& log = TheLog();
  const std::lock_guard guard(log.lock);
  log.once.clear();
  return std::exchange(log.warnings, {});
}

void ListenToLog(Callable<void(LogLevel, std::string_view)> listener) {
  Log& log = TheLog();
  const std::lock_guard guard(log.lock);
  log.listener = std::move(listener);
}

}  // namespace engine
