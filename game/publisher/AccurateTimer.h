// Runs actions later, or beside everything else. One thread waits for the next due time and another runs what
// is due, one action after the other, so a long one delays all that follow. They start with the first action
// and end with the process; what is still to come by then never runs.
//
// An action that throws is logged.
#pragma once

#include <cstdint>
#include <functional>

namespace game::publisher {

struct AccurateTimer {
  using Action = std::function<void()>;

  static void Schedule(Action action, std::int64_t milliseconds);  // those due together run as they came
  static void Execute(Action action);                              // at once, on a thread of the pool
  static int ConcurrentTaskCount();                                // due or running

 private:
  friend struct Foundation;
  static void SetUp();
  static void End();
};

// The pool has a thread for every action, and keeps so many for later ones.
struct ThreadPoolDefault {
  static constexpr int MinWorkerThread = 64;
};

}  // namespace game::publisher
