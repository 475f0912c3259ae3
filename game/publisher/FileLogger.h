// Writes into a file that begins anew each day and whenever it has grown too long. The older ones stay beside
// it, at most a hundred a day: "game.log", "game-20240305-00.log" ...
#pragma once

#include <cstdint>

#include "game/publisher/LogScheduler.h"
#include "game/publisher/Loggers.h"

namespace game::publisher {

enum class TextEncoding { UTF8, UTF16 };

class FileLogger : public LoggerBase {
 public:
  static constexpr std::int64_t MAX_FILE_SIZE = 100 << 20;
  static constexpr int MAX_FILE_COUNT = 100;

  // The path goes without an ending. Without one it is the program's name, in the folder "logs".
  FileLogger() : FileLogger(TextEncoding::UTF8, false) {}
  FileLogger(TextEncoding encoding, bool alwaysNewFile)
      : FileLogger(DefaultPath(), encoding, alwaysNewFile) {}
  FileLogger(const std::string& path, TextEncoding encoding, bool alwaysNewFile,
             std::int64_t maxFileSize = MAX_FILE_SIZE);

  void Write(LogLevel level, std::string_view message) override;
  void Dispose() override;
  void SetEncoding(TextEncoding encoding);  // of the lines that follow

 private:
  struct LogObject;
  class RollingFile;

  static std::string DefaultPath();

  const std::shared_ptr<LogScheduler> m_Scheduler;
  const std::shared_ptr<RollingFile> m_File;  // outlives this object while lines are being written
};

}  // namespace game::publisher
