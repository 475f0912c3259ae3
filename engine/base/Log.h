// The log: one line a message, on the standard error stream and in a short memory that failing journeys
// print. Secrets are never logged.
#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Callable.h"
#include "engine/base/Format.h"

namespace engine {

enum class LogLevel { DEBUG, INFO, WARNING, ERROR };

void LogLine(LogLevel level, std::string_view line);
// The same line only once a run: for what a screen would report in every frame.
void LogOnce(LogLevel level, std::string_view line);

template <class... Arguments>
void LogInfo(std::string_view pattern, const Arguments&... arguments) {
  LogLine(LogLevel::INFO, Format(pattern, arguments...));
}
template <class... Arguments>
void LogWarning(std::string_view pattern, const Arguments&... arguments) {
  LogLine(LogLevel::WARNING, Format(pattern, arguments...));
}
template <class... Arguments>
void LogError(std::string_view pattern, const Arguments&... arguments) {
  LogLine(LogLevel::ERROR, Format(pattern, arguments...));
}

// Lines below this level stay off the terminal. All show until it is set.
void SetTerminalLevel(LogLevel level);
// From now on every line is also written to this file, which begins anew.
void KeepLogIn(const std::string& file);

std::vector<std::string> LastLogLines(std::size_t count);
// The errors since the last call, for tests that must not pass over one.
std::vector<std::string> TakeLoggedErrors();
// Likewise the warnings. What has been said once may then be said again.
std::vector<std::string> TakeLoggedWarnings();
// Also hands every line to a listener, until it is replaced. Null for none.
void ListenToLog(Callable<void(LogLevel, std::string_view)> listener);

}  // namespace engine
