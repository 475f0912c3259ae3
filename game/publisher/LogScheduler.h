// Writes the lines of all loggers on one thread, in the order of the calls.
#pragma once

#include <atomic>
#include <string>

#include "engine/base/Callable.h"
#include "game/publisher/Concurrency.h"

namespace game::publisher {

class LogScheduler {
 public:
  using Action = engine::Callable<void()>;

  explicit LogScheduler(std::string name) : m_Name(std::move(name)) {}
  ~LogScheduler() { Dispose(); }
  LogScheduler(const LogScheduler&) = delete;
  LogScheduler& operator=(const LogScheduler&) = delete;

  void Enqueue(Action action);  // dropped after Dispose
  // Waits until everything that came before has been written.
  void Dispose();
  std::string ToString() const { return "LoggerScheduler<" + m_Name + ">"; }

 private:
  friend struct Foundation;
  static void End();  // after the last line

  const std::string m_Name;
  ConcurrentBoolIndicator m_DisposedIndicator;
};

}  // namespace game::publisher
