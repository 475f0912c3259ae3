// Small tools for several threads.
#pragma once

#include <atomic>
#include <functional>
#include <future>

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

}  // namespace game::publisher
