/*
 * Adds loggers up, takes them apart, and holds the shared front, the console logger and the table
 * of named ones. A line to a named logger gets its prefix, goes to the front and from there to the
 * current target, which may be a container that hands it to each member. SetInstance exchanges
 * that target and rebuilds the console logger to match. The front guards its target with its own
 * lock; the console logger and the table share another.
 */
#include "game/publisher/Loggers.h"

#include "game/publisher/ConsoleLogger.h"

namespace game::publisher {
namespace {

void Collect(const LoggerPtr& logger, std::vector<LoggerPtr>& members) {
  if (!logger || logger == LoggerBase::NullLogger()) return;
  // A front counts as the target it has now, so exchanging that target later does not alter a sum
  // made before.
  if (const auto front = std::dynamic_pointer_cast<InternalLogger>(logger)) {
    Collect(front->Logger(), members);
    return;
  }
  const auto container = std::dynamic_pointer_cast<LoggerContainer>(logger);
  // Adding A+B and B+C gives A, B, C: the order of first appearance, each once. A container inside
  // a container is not opened.
  for (const LoggerPtr& member : container ? container->Loggers : std::vector{logger}) {
    if (std::find(members.begin(), members.end(), member) == members.end()) members.push_back(member);
  }
}

LoggerPtr ContainerOf(std::vector<LoggerPtr> members) {
  // Even a single member gets a container, so the result is never the same pointer as that member.
  return members.empty() ? LoggerBase::NullLogger() : std::make_shared<LoggerContainer>(std::move(members));
}

class NamedLogger_ : public LoggerBase {
 public:
  explicit NamedLogger_(std::string name) : m_Name(std::move(name)) {}
  void Write(LogLevel level, std::string_view message) override {
    // This logger's own level is checked before the prefix is built. The front then stops only
    // Debug and leaves the rest to its target.
    if (level == LogLevel::Debug || !Admits(level)) return;
    ShareLogger::Instance()->Write(level, Format("[{0}] {1}", m_Name, message));
  }

 private:
  const std::string m_Name;
};

// Never destroyed: everything logs to the last.
struct Shared {
  std::shared_ptr<InternalLogger> front = std::make_shared<InternalLogger>(ConsoleLogger::Default());
  std::mutex lock;
  LoggerPtr console = ConsoleLogger::Default();
  std::map<std::string, LoggerPtr> named;
};
Shared& TheShared() {
  static Shared& shared = *new Shared;
  return shared;
}

}  // namespace

const LoggerPtr& LoggerBase::NullLogger() {
  static const LoggerPtr& null = *new LoggerPtr(std::make_shared<LoggerBase>());
  return null;
}

void LoggerBase::SetLevel(LogLevel level) {
  // A number outside the enum, such as 7, turns the logger off.
  m_Level = level >= LogLevel::Error && level <= LogLevel::Debug ? level : LogLevel::Off;
}

void LoggerContainer::SetLevel(LogLevel level) {
  LoggerBase::SetLevel(level);
  // Passes on Level() and not the argument, so that members get the corrected value.
  for (const LoggerPtr& logger : Loggers) logger->SetLevel(Level());
}

void LoggerContainer::Write(LogLevel level, std::string_view message) {
  if (level == LogLevel::Debug) return;
  // The container's own level is not asked; a level set on a single member later is what counts
  // for it.
  for (const LoggerPtr& logger : Loggers) logger->Write(level, message);
}

void LoggerContainer::Dispose() {
  for (const LoggerPtr& logger : Loggers) logger->Dispose();
}

LoggerPtr InternalLogger::Logger() const {
  const std::lock_guard guard(m_Lock);
  // The copy keeps the target alive for the caller while another thread exchanges it, and lets
  // Write run without holding the lock.
  return m_Logger;
}
void InternalLogger::SetLogger(LoggerPtr logger) {
  const std::lock_guard guard(m_Lock);
  m_Logger = std::move(logger);
}
void InternalLogger::Write(LogLevel level, std::string_view message) {
  if (level != LogLevel::Debug) Logger()->Write(level, message);
}

LoggerPtr operator+(const LoggerPtr& left, const LoggerPtr& right) {
  std::vector<LoggerPtr> members;
  Collect(left, members);
  Collect(right, members);
  return ContainerOf(std::move(members));
}

LoggerPtr operator-(const LoggerPtr& left, const LoggerPtr& right) {
  const auto front = std::dynamic_pointer_cast<InternalLogger>(left);
  // The front itself keeps its target. The result has to go to SetInstance to take effect.
  const LoggerPtr target = front ? front->Logger() : left;
  const auto container = std::dynamic_pointer_cast<LoggerContainer>(target);
  if (!container) return target;
  std::vector<LoggerPtr> members = container->Loggers;
  const auto others = std::dynamic_pointer_cast<LoggerContainer>(right);
  for (const LoggerPtr& other : others ? others->Loggers : std::vector{right}) std::erase(members, other);
  return ContainerOf(std::move(members));
}

const std::shared_ptr<InternalLogger>& ShareLogger::Instance() {
  return TheShared().front;
}

void ShareLogger::SetInstance(LoggerPtr logger) {
  if (!logger) logger = LoggerBase::NullLogger();
  // A front that became its own target would call itself without end on the first line.
  if (logger == Instance() || logger == Instance()->Logger()) return;
  Instance()->SetLogger(logger);
  const LoggerPtr& console = ConsoleLogger::Default();
  // A target that already contains the console adds it only once, and a null logger adds nothing.
  SetConsole(logger == console ? console : console + logger);
}

LoggerPtr ShareLogger::Console() {
  const std::lock_guard guard(TheShared().lock);
  return TheShared().console;
}
void ShareLogger::SetConsole(LoggerPtr logger) {
  const std::lock_guard guard(TheShared().lock);
  TheShared().console = std::move(logger);
}

LoggerPtr ShareLogger::NamedLogger(const std::string& name) {
  if (name.empty()) return Instance();
  const std::lock_guard guard(TheShared().lock);
  LoggerPtr& logger = TheShared().named[name];
  if (!logger) logger = std::make_shared<NamedLogger_>(name);
  return logger;
}

std::string_view TagOf(LogLevel level) {
  constexpr std::string_view TAGS[] = {"", "EROR", "WARN", "INFO", "DBUG"};
  // The level is used as the index, so it must be one of the enum's values.
  return TAGS[static_cast<int>(level)];
}

std::string LogTime(const DateTime& time) {
  return Format("{0:D4}-{1:D2}-{2:D2} {3:D2}:{4:D2}:{5:D2}.{6:D3}", time.Year(), time.Month(), time.Day(),
                time.Hour(), time.Minute(), time.Second(), time.Millisecond());
}

int ThreadNumber() {
  static std::atomic<int> last = 0;
  // Set at a thread's first call and kept for its life. Numbers follow the order of those first
  // calls and are not given out again.
  thread_local const int number = ++last;
  return number;
}

}  // namespace game::publisher
