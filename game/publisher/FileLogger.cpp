/*
 * Stamps each line on the calling thread and queues it for the scheduler, whose thread then does
 * the work on the file. The rolling file decides before a line whether a new day has begun, and
 * after it whether the size limit is passed; either way it closes, moves the old file aside and
 * opens a new one. Its state has no lock, so after construction it may be touched only through the
 * queue. Its own failures go to the console logger, since logging them here would lead back to the
 * failing file.
 */
#include "game/publisher/FileLogger.h"

#include <unistd.h>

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

// Whole hours only, with the sign picked apart from the number: an offset of -18000 seconds gives
// 18000 / 3600 = 5 and so "(UTC-05)".
std::string OffsetText(const DateTime& time) {
  constexpr int HOUR = 3600;
  const std::int64_t offset = TimeX::OffsetOf(time);
  return Format(offset < 0 ? "(UTC-{0:D2})" : "(UTC+{0:D2})", std::abs(offset) / HOUR);
}

// Turns the errno of the call that has just failed into an exception that names the file, for the
// catch blocks of the callers.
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
  // With an error code given, a failed lookup yields an empty path instead of throwing, and the
  // name falls back to "Application".
  const fs::path program = fs::read_symlink("/proc/self/exe", failure).filename();
  return (fs::path("logs") / (program.empty() ? fs::path("Application") : program)).string();
}

// Used by the writing thread alone, once it has been made.
class FileLogger::RollingFile : public std::enable_shared_from_this<RollingFile> {
 public:
  RollingFile(std::string path, TextEncoding encoding, std::int64_t maxFileSize,
              std::weak_ptr<LogScheduler> scheduler)
      : m_Path(std::move(path)),
        m_MaxFileSize(maxFileSize),
        m_Scheduler(std::move(scheduler)),
        m_Encoding(encoding),
        m_Today(Midnight(TimeX::Now())) {}
  ~RollingFile() { CloseFile(); }

  void Rolling();
  void CreateFile();
  void RecreateFile(TextEncoding encoding);
  void WriteLine(const LogObject& line);
  void Flush();

 private:
  std::string FileName() const;
  std::string ActiveName() const { return FileName() + ".log"; }
  std::string RolledName(int index) const;
  void WriteText(const std::string& text);
  void CloseFile();
  void FlushSoon();

  const std::string m_Path;
  const std::int64_t m_MaxFileSize;
  // Weak, because queued lines hold this file: a strong pointer back would let queue and file keep
  // each other alive.
  const std::weak_ptr<LogScheduler> m_Scheduler;
  TextEncoding m_Encoding;
  DateTime m_Today;  // at midnight
  std::FILE* m_File = nullptr;
  // Bytes in the open file, including what it held before it was opened.
  std::int64_t m_CountedLength = 0;
  // Where the search for a free name of the day starts.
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

// Moves the file aside, under the next free name of its day. When all are taken, the oldest goes.
void FileLogger::RollingFile::Rolling() {
  const std::string active = ActiveName();
  try {
    if (!fs::exists(active)) return;
    while (fs::exists(RolledName(m_RollingCount))) ++m_RollingCount;
    // With 00 to 99 all taken the count is 100: 00 is deleted, 01 becomes 00 and so on up to 99,
    // which becomes 98. That leaves 99 free for the rename below.
    if (m_RollingCount >= MAX_FILE_COUNT) {
      fs::remove(RolledName(0));
      for (int i = 1; i < MAX_FILE_COUNT; ++i) {
        if (fs::exists(RolledName(i))) fs::rename(RolledName(i), RolledName(i - 1));
      }
      m_RollingCount = MAX_FILE_COUNT - 1;
    }
    // A file that cannot be read and written earns a warning and one pause; the rename is then
    // tried in any case.
    if (access(active.c_str(), R_OK | W_OK) != 0) {
      LoggerExtension::FuncWarn(ConsoleLogger::Default(), Format("{0} is locked because of {1}", active,
                                                                 std::generic_category().message(errno)));
      std::this_thread::sleep_for(PAUSE);
    }
    fs::rename(active, RolledName(m_RollingCount));
    ++m_RollingCount;
  } catch (const std::exception& failure) {
    LoggerExtension::FuncException(ConsoleLogger::Default(), failure);
    // The active name changes, say from "game.log" to "game.01.log", so the next CreateFile avoids
    // the file that could not be moved.
    ++m_ExtraIndex;
  }
}

void FileLogger::RollingFile::CreateFile() {
  // Each failed attempt waits a second and moves on to another name. If all ten fail, m_File stays
  // null and WriteLine drops its lines until a later CreateFile succeeds.
  for (int attempt = 0; attempt < ATTEMPTS && !m_File; ++attempt) {
    const std::string name = ActiveName();
    try {
      m_File = std::fopen(name.c_str(), "ae");
      if (!m_File) ThrowLastError(name);
      // Opening appends, so the count must start at the present size; both the size limit and the
      // byte order mark depend on it.
      m_CountedLength = static_cast<std::int64_t>(fs::file_size(name));
    } catch (const std::exception& failure) {
      LoggerExtension::FuncException(ConsoleLogger::Default(), failure);
      // The file may be open already when its size cannot be read. Left open, it would end the
      // loop as if the attempt had succeeded.
      CloseFile();
      std::this_thread::sleep_for(PAUSE);
      ++m_ExtraIndex;
    }
  }
}

void FileLogger::RollingFile::RecreateFile(TextEncoding encoding) {
  if (encoding == m_Encoding) return;
  CloseFile();
  m_Encoding = encoding;
  CreateFile();
}

void FileLogger::RollingFile::CloseFile() {
  if (!m_File) return;
  try {
    // The pointer is cleared even when closing fails, since a stream must not be used again after
    // fclose.
    if (std::fclose(std::exchange(m_File, nullptr)) != 0) ThrowLastError(ActiveName());
  } catch (const std::exception& failure) {
    LoggerExtension::FuncException(ConsoleLogger::Default(), failure);
  }
}

void FileLogger::RollingFile::WriteText(const std::string& text) {
  std::string bytes = text;
  if (m_Encoding == TextEncoding::UTF16) {
    // The byte order mark belongs at the very start, so only an empty file gets one.
    const std::u16string units = (m_CountedLength == 0 ? u"\uFEFF" : u"") + ToUnits(text);
    bytes.assign(reinterpret_cast<const char*>(units.data()), units.size() * sizeof(char16_t));
  }
  const std::size_t written = std::fwrite(bytes.data(), 1, bytes.size(), m_File);
  // Counted before the check, so that a partial write is included too.
  m_CountedLength += static_cast<std::int64_t>(written);
  if (written < bytes.size()) ThrowLastError(ActiveName());
}

void FileLogger::RollingFile::WriteLine(const LogObject& line) {
  try {
    // The old file is rolled before m_Today moves on, because the rolled name carries that date:
    // the first line of March 6 sends the earlier ones to "game-20240305-00.log". The index then
    // restarts for the new day.
    if (line.time >= m_Today.AddSeconds(DateTime::DAY_SECONDS)) {
      CloseFile();
      Rolling();
      m_Today = Midnight(line.time);
      m_RollingCount = 0;
      CreateFile();
    }
    if (!m_File) return;
    WriteText(Format("[{0} {1}] [{2}] [{3:D4}] - {4}\n", LogTime(line.time), OffsetText(line.time),
                     TagOf(line.level), line.thread, line.message));
    // Checked after the write, so no line is split between files and a file can exceed the limit
    // by its last line.
    if (m_CountedLength > m_MaxFileSize) {
      CloseFile();
      Rolling();
      CreateFile();
    }
    // Only the first line since the last flush schedules another; the flag stays set until Flush
    // clears it.
    if (!std::exchange(m_IsFlushPending, true)) FlushSoon();
  } catch (const std::exception& failure) {
    LoggerExtension::FuncException(ConsoleLogger::Default(), failure);
  }
}

// Once a second at most, rather than after each line.
void FileLogger::RollingFile::FlushSoon() {
  // The timer only queues the flush, which keeps the file on the writing thread. Both pointers are
  // weak, so a waiting timer keeps neither object alive.
  AccurateTimer::Schedule(
      [scheduler = m_Scheduler, file = weak_from_this()] {
        if (const auto writer = scheduler.lock()) {
          writer->Enqueue([file] {
            if (const auto alive = file.lock()) alive->Flush();
          });
        }
      },
      FLUSH_DELAY);
}

void FileLogger::RollingFile::Flush() {
  // Cleared first, so that a failed flush does not keep later lines from scheduling one.
  m_IsFlushPending = false;
  try {
    if (m_File && std::fflush(m_File) != 0) ThrowLastError(ActiveName());
  } catch (const std::exception& failure) {
    LoggerExtension::FuncException(ConsoleLogger::Default(), failure);
  }
}

// The file takes the scheduler in its initializer, so m_Scheduler must stay declared before
// m_File. Opening happens right here on the constructing thread, before any line can be queued.
FileLogger::FileLogger(const std::string& path, TextEncoding encoding, bool alwaysNewFile,
                       std::int64_t maxFileSize)
    : m_Scheduler(std::make_shared<LogScheduler>("FileLogger")),
      m_File(std::make_shared<RollingFile>(path, encoding, maxFileSize, m_Scheduler)) {
  try {
    if (const fs::path folder = fs::path(path).parent_path(); !folder.empty()) fs::create_directories(folder);
    if (alwaysNewFile) m_File->Rolling();
    m_File->CreateFile();
  } catch (const std::exception& failure) {
    // Rolling and CreateFile handle their own file errors, so this is chiefly for a folder that
    // cannot be made; the logger then turns itself off.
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
  // Captures the file rather than this, so a queued line does not need the logger to be still
  // there.
  m_Scheduler->Enqueue([file = m_File, line] {
    file->WriteLine(*line);
    ObjectPool<LogObject>::Despawn(line);
  });
}

void FileLogger::SetEncoding(TextEncoding encoding) {
  // Goes through the queue, so lines already waiting are still written in the old encoding.
  m_Scheduler->Enqueue([file = m_File, encoding] { file->RecreateFile(encoding); });
}

void FileLogger::Dispose() {
  // Queued before the scheduler is disposed of, and so behind the lines that are already waiting.
  m_Scheduler->Enqueue([file = m_File] { file->Flush(); });
  m_Scheduler->Dispose();
}

}  // namespace game::publisher
