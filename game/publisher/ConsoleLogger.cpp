/*
 * Turns each admitted message into a pooled record on the calling thread and leaves the printing
 * to the scheduler's queue. Time and thread number are therefore taken before the hand-over. A
 * record returns to the pool only after it has been printed.
 */
#include "game/publisher/ConsoleLogger.h"

#include <unistd.h>

#include <cstdio>

#include "game/publisher/ObjectPool.h"
#include "game/publisher/TimeX.h"

namespace game::publisher {

struct ConsoleLogger::LogObject {
  std::string message;
  LogLevel level;
  int thread;
  DateTime time;
  Color color;

  void Output() const {
    std::FILE* stream = level == LogLevel::Error ? stderr : stdout;
    const std::string line =
        Format("[{0}] [{1}] [{2:D4}] - {3}", LogTime(time), TagOf(level), thread, message);
    // Colour codes go to a terminal only, so output sent to a file or pipe stays plain text.
    if (color != Color::DEFAULT && isatty(fileno(stream))) {
      std::fprintf(stream, "\x1B[%dm%s\x1B[0m\n", static_cast<int>(color), line.c_str());
    } else {
      std::fprintf(stream, "%s\n", line.c_str());
    }
    std::fflush(stream);
  }
};

const LoggerPtr& ConsoleLogger::Default() {
  static const LoggerPtr& logger = *new LoggerPtr(std::make_shared<ConsoleLogger>());
  return logger;
}

void ConsoleLogger::Write(LogLevel level, std::string_view message) {
  if (!Admits(level)) return;
  // Indexed by the number of the level, so the order here must follow that of LogLevel.
  const Color colors[] = {Color::DEFAULT, ErrorColor, WarnColor, InfoColor, DebugColor};
  const std::shared_ptr<LogObject> line = ObjectPool<LogObject>::Spawn();
  line->message = message;
  line->level = level;
  line->thread = ThreadNumber();
  line->time = TimeX::Now();
  line->color = colors[static_cast<int>(level)];
  m_Scheduler.Enqueue([line] {
    line->Output();
    ObjectPool<LogObject>::Despawn(line);
  });
}

}  // namespace game::publisher
