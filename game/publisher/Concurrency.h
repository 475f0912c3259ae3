// Small tools for several threads.
#pragma once

#include <atomic>
#include <functional>
#include <future>
#include <thread>

namespace game::publisher {

// A switch that exactly one caller turns on.
class ConcurrentBoolIndicator {
 public:
  explicit ConcurrentBoolIndicator(bool isToggled = false) : m_Indicator(isToggled) {}

  bool IsToggled() const { return m_Indicator; }
  bool CheckAndToggle() { return m_Indicator.exchange(true); }  // whether it was on before
  void Reset() { m_Indicator = false; }

 private:
  std::atomic<bool> m_Indicator;
};

// Looks at a condition each millisecond, on another thread. Who waits may give up; the looking goes on.
struct TaskExtension {
  static std::shared_future<void> WaitWhile(std::function<bool()> condition);
  static std::shared_future<void> WaitUntil(std::function<bool()> condition);
};

// One object for each thread, made when the thread first asks.
template <class T>
struct ThreadSingletonBase {
  static T& Instance() {
    thread_local T instance;
    return instance;
  }
};

// Waits for the end of a thread, unless it is the thread itself that asks: any of them may end the process.
inline void JoinFromAnywhere(std::thread& thread) {
  if (!thread.joinable()) return;
  if (thread.get_id() == std::this_thread::get_id()) {
    thread.detach();
  } else {
    thread.join();
  }
}

}  // namespace game::publisher
