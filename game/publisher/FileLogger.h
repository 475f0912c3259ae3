// Writes into a file that begins anew each day and whenever it has grown too long. The older ones stay beside
// it, at most a hundred a day: "game.log", "game-20240305-00.log" ...
#pragma once

#include <cstdint>

#include "game/publisher/LogScheduler.h"
#include "game/publisher/Loggers.h"

namespace game::publisher {

class FileLogger : public LoggerBase {
 public:
  static constexpr std::int64_t MAX_FILE_SIZE = 100 << 20;
  static constexpr int MAX_FILE_COUNT = 100;

  // The path goes without an ending. Without one it is the program's name, in the folder "logs".
  explicit FileLogger(const std::string& path = DefaultPath(), bool alwaysNewFile = false,
                      std::int64_t maxFileSize = MAX_FILE_SIZE);
  void Dispose() { m_Scheduler.Dispose(); }  // after the last line has been written

  void Write(LogLevel level, std::string_view message) override;

 private:
  struct LogObject;
  class RollingFile;

  static std::string DefaultPath();

  std::shared_ptr<RollingFile> m_File;  // outlives this object while lines are being written
  LogScheduler m_Scheduler{"FileLogger"};
};

}  // namespace game::publisher
