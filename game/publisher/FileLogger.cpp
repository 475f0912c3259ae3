#include "game/publisher/FileLogger.h"

#include <chrono>
#include <cstdio>
#include <filesystem>
#include <system_error>
#include <thread>

#include "game/publisher/AccurateTimer.h"
#include "game/publisher/ConsoleLogger.h"
#include "game/publisher/LoggerExtension.h"
#include "game/publisher/ObjectPool.h"
#include "game/publisher/TimeX.h"

namespace game::publisher {
namespace {

namespace fs = std::filesystem;

constexpr std::chrono::milliseconds PAUSE{1000};
constexpr int ATTEMPTS = 10;
constexpr int FLUSH_DELAY = 1000;  // milliseconds

DateTime Midnight(const DateTime& time) {
  return DateTime(time.Year(), time.Month(), time.Day(), 0, 0, 0, DateKind::LOCAL);
}

std::string OffsetOf(const DateTime& time) {
  constexpr std::int64_t TICKS_PER_HOUR = DateTime::TICKS_PER_SECOND * 3600;
  const std::int64_t offset = time.Ticks() - time.ToUniversal().Ticks();
  return Format(offset < 0 ? "(UTC-{0:D2})" : "(UTC+{0:D2})", std::abs(offset) / TICKS_PER_HOUR);
}

[[noreturn]] void ThrowLastError(const std::string& file) {
  throw std::system_error(errno, std::generic_category(), file);
}

}  // namespace

struct FileLogger::LogObject {
  std::string message;
  LogLevel level;
  int thread;
  DateTime time;
};

std::string FileLogger::DefaultPath() {
  std::error_code failure;
  const fs::path program = fs::read_symlink("/proc/self/exe", failure).filename();
  return (fs::path("logs") / (program.empty() ? fs::path("Application") : program)).string();
}

// Used by the writing thread alone, once it has been made.
class FileLogger::RollingFile : public std::enable_shared_from_this<RollingFile> {
 public:
  RollingFile(std::string path, std::int64_t maxFileSize)
      : m_Path(std::move(path)), m_MaxFileSize(maxFileSize), m_Today(Midnight(TimeX::Now())) {}
  ~RollingFile() { CloseFile(); }

  void Rolling();
  void CreateFile();
  void WriteLine(const LogObject& line);

 private:
  std::string FileName() const;
  std::string RolledName(int index) const;
  void CloseFile();
  void FlushSoon();

  const std::string m_Path;
  const std::int64_t m_MaxFileSize;
  DateTime m_Today;  // at midnight
  std::FILE* m_File = nullptr;
  std::int64_t m_CountedLength = 0;
  int m_RollingCount = 0;
  int m_ExtraIndex = 0;  // after a failure another name is tried
  bool m_IsFlushPending = false;
};

std::string FileLogger::RollingFile::FileName() const {
  return m_ExtraIndex >= 1 ? Format("{0}.{1:D2}", m_Path, m_ExtraIndex) : m_Path;
}
std::string FileLogger::RollingFile::RolledName(int index) const {
  return Format("{0}-{1:D4}{2:D2}{3:D2}-{4:D2}.log", FileName(), m_Today.Year(), m_Today.Month(),
                m_Today.Day(), index);
}

// Moves the file aside, under the next free name of its day.
void FileLogger::RollingFile::Rolling() {
  const std::string active = FileName() + ".log";
  try {
    if (!fs::exists(active)) return;
    if (m_RollingCount >= MAX_FILE_COUNT) {
      fs::remove(RolledName(0));
      for (int i = 1; i < MAX_FILE_COUNT; ++i) {
        if (fs::exists(RolledName(i))) fs::rename(RolledName(i), RolledName(i - 1));
      }
      m_RollingCount = MAX_FILE_COUNT - 1;
    }
    while (fs::exists(RolledName(m_RollingCount))) ++m_RollingCount;
    fs::rename(active, RolledName(m_RollingCount));
    ++m_RollingCount;
  } catch (const std::exception& failure) {
    LoggerExtension::FuncException(ConsoleLogger::Default(), failure);
    ++m_ExtraIndex;
  }
}

void FileLogger::RollingFile::CreateFile() {
  for (int attempt = 0; attempt < ATTEMPTS && !m_File; ++attempt) {
    const std::string name = FileName() + ".log";
    try {
      m_File = std::fopen(name.c_str(), "ae");
      if (!m_File) ThrowLastError(name);
      m_CountedLength = static_cast<std::int64_t>(fs::file_size(name));
    } catch (const std::exception& failure) {
      LoggerExtension::FuncException(ConsoleLogger::Default(), failure);
      CloseFile();
      std::this_thread::sleep_for(PAUSE);
      ++m_ExtraIndex;
    }
  }
}

void FileLogger::RollingFile::CloseFile() {
  if (m_File) std::fclose(std::exchange(m_File, nullptr));
}

void FileLogger::RollingFile::WriteLine(const LogObject& line) {
  if (line.time >= m_Today.AddSeconds(DateTime::DAY_SECONDS)) {
    CloseFile();
    Rolling();
    m_Today = Midnight(line.time);
    m_RollingCount = 0;
    CreateFile();
  }
  if (!m_File) return;
  const std::string text = Format("[{0} {1}] [{2}] [{3:D4}] - {4}\n", LogTime(line.time), OffsetOf(line.time),
                                  TagOf(line.level), line.thread, line.message);
  m_CountedLength += static_cast<std::int64_t>(std::fwrite(text.data(), 1, text.size(), m_File));
  if (m_CountedLength > m_MaxFileSize) {
    CloseFile();
    Rolling();
    CreateFile();
  }
  if (!std::exchange(m_IsFlushPending, true)) FlushSoon();
}

// Once a second at most, rather than after each line.
void FileLogger::RollingFile::FlushSoon() {
  AccurateTimer::Schedule(
      [file = weak_from_this()] {
        static LogScheduler& scheduler = *new LogScheduler("Flush");
        scheduler.Enqueue([file] {
          const auto alive = file.lock();
          if (!alive) return;
          alive->m_IsFlushPending = false;
          if (alive->m_File) std::fflush(alive->m_File);
        });
      },
      FLUSH_DELAY);
}

FileLogger::FileLogger(const std::string& path, bool alwaysNewFile, std::int64_t maxFileSize)
    : m_File(std::make_shared<RollingFile>(path, maxFileSize)) {
  try {
    if (const fs::path folder = fs::path(path).parent_path(); !folder.empty()) fs::create_directories(folder);
    if (alwaysNewFile) m_File->Rolling();
    m_File->CreateFile();
  } catch (const std::exception& failure) {
    LoggerExtension::FuncException(ConsoleLogger::Default(), failure);
    SetLevel(LogLevel::Off);
  }
}

void FileLogger::Write(LogLevel level, std::string_view message) {
  if (!Admits(level)) return;
  const std::shared_ptr<LogObject> line = ObjectPool<LogObject>::Spawn();
  line->message = message;
  line->level = level;
  line->thread = ThreadNumber();
  line->time = TimeX::Now();
  m_Scheduler.Enqueue([file = m_File, line] {
    file->WriteLine(*line);
    ObjectPool<LogObject>::Despawn(line);
  });
}

}  // namespace game::publisher
