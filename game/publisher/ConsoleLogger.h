// Writes to the console: errors to the error stream, everything else to the output, each level in its colour.
#pragma once

#include "game/publisher/LogScheduler.h"
#include "game/publisher/Loggers.h"

namespace game::publisher {

class ConsoleLogger : public LoggerBase {
 public:
  enum class Color { DEFAULT = 39, RED = 31, YELLOW = 33 };

  static const LoggerPtr& Default();

  void Write(LogLevel level, std::string_view message) override;
  void Dispose() override { m_Scheduler.Dispose(); }

  Color DebugColor = Color::DEFAULT, InfoColor = Color::DEFAULT, WarnColor = Color::YELLOW,
        ErrorColor = Color::RED;

 private:
  struct LogObject;

  LogScheduler m_Scheduler{"ConsoleLogger"};
};

}  // namespace game::publisher
