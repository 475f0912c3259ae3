#include "game/publisher/AccurateTimer.h"

#include <atomic>
#include <chrono>
#include <condition_variable>
#include <cstdlib>
#include <deque>
#include <map>
#include <mutex>
#include <thread>

#include "game/publisher/Concurrency.h"
#include "game/publisher/LoggerExtension.h"
#include "game/publisher/TimeX.h"

namespace game::publisher {
namespace {

using Action = AccurateTimer::Action;
using std::chrono::milliseconds;

constexpr std::int64_t TICKS_PER_MILLISECOND = DateTime::TICKS_PER_SECOND / 1000;
constexpr milliseconds PATIENCE_AT_THE_END{1000};

std::atomic<int> concurrentTaskCount = 0;

void RunOne(const Action& action, std::string_view caller) {
  try {
    action();
  } catch (const std::exception& failure) {
    LoggerExtension::FuncException(ShareLogger::Instance(), caller, failure);
  } catch (...) {
    LoggerExtension::FuncError(ShareLogger::Instance(), "an action threw something unknown");
  }
  --concurrentTaskCount;
}

// Threads that come when all others are busy, and stay for the next action.
class PoolThreads {
 public:
  void Run(Action action) {
    const std::lock_guard guard(m_Lock);
    if (m_IsEnding) return;
    m_Actions.push_back(std::move(action));
    if (static_cast<int>(m_Actions.size()) > m_Idle) {
      ++m_Count;
      std::thread([this] { Serve(); }).detach();
    }
    m_Changed.notify_one();
  }

  // An action that hangs must not keep the process.
  void End() {
    std::unique_lock lock(m_Lock);
    m_IsEnding = true;
    m_Actions.clear();
    m_Changed.notify_all();
    m_Ended.wait_for(lock, PATIENCE_AT_THE_END, [this] { return m_Count == 0; });
  }

 private:
  void Serve() {
    std::unique_lock lock(m_Lock);
    while (true) {
      ++m_Idle;
      m_Changed.wait(lock, [this] { return m_IsEnding || !m_Actions.empty(); });
      --m_Idle;
      if (m_IsEnding) break;
      {
        const Action action = std::move(m_Actions.front());
        m_Actions.pop_front();
        lock.unlock();
        RunOne(action, "ExecuteTask");
      }
      lock.lock();
    }
    --m_Count;
    m_Ended.notify_all();
  }

  std::mutex m_Lock;
  std::condition_variable m_Changed, m_Ended;
  std::deque<Action> m_Actions;
  int m_Idle = 0, m_Count = 0;
  bool m_IsEnding = false;
};

class Timer {
 public:
  void Schedule(Action action, std::int64_t due) {
    const std::lock_guard guard(m_Lock);
    if (!m_IsRunning) return;
    if (!m_Scheduler.joinable()) {
      m_Scheduler = std::thread([this] { DriveSchedule(); });
      m_Executor = std::thread([this] { DriveActions(); });
    }
    const auto place = m_Scheduled.emplace(due, std::move(action));
    if (place == m_Scheduled.begin()) m_Changed.notify_one();
  }

  void End() {
    {
      const std::lock_guard guard(m_Lock);
      m_IsRunning = false;
      m_Changed.notify_all();
      m_DueCame.notify_all();
    }
    if (m_Scheduler.joinable()) m_Scheduler.join();
    if (m_Executor.joinable()) m_Executor.join();
  }

  PoolThreads pool;

 private:
  void DriveSchedule() {
    std::unique_lock lock(m_Lock);
    while (m_IsRunning) {
      const std::int64_t now = TimeX::Elapsed();
      while (!m_Scheduled.empty() && m_Scheduled.begin()->first <= now) {
        m_Due.push_back(std::move(m_Scheduled.begin()->second));
        m_Scheduled.erase(m_Scheduled.begin());
        ++concurrentTaskCount;
      }
      if (!m_Due.empty()) m_DueCame.notify_one();
      if (m_Scheduled.empty()) {
        m_Changed.wait(lock);
      } else {
        const std::int64_t ticks = m_Scheduled.begin()->first - now;
        m_Changed.wait_for(lock, std::chrono::microseconds(ticks / 10 + 1));
      }
    }
  }

  void DriveActions() {
    std::unique_lock lock(m_Lock);
    while (true) {
      m_DueCame.wait(lock, [this] { return !m_IsRunning || !m_Due.empty(); });
      if (!m_IsRunning) return;
      {
        const Action action = std::move(m_Due.front());
        m_Due.pop_front();
        lock.unlock();
        RunOne(action, "ExecuteTasks");
      }
      lock.lock();
    }
  }

  std::mutex m_Lock;
  std::condition_variable m_Changed, m_DueCame;
  std::multimap<std::int64_t, Action> m_Scheduled;  // by due time, in ticks
  std::deque<Action> m_Due;
  bool m_IsRunning = true;
  std::thread m_Scheduler, m_Executor;
};

// Never destroyed, so that it may be asked to the last; its threads end before the statics do.
Timer& TheTimer() {
  static Timer& timer = []() -> Timer& {
    static Timer* made = new Timer;
    std::atexit([] {
      made->End();
      made->pool.End();
    });
    return *made;
  }();
  return timer;
}

std::shared_future<void> Watch(std::function<bool()> isOver) {
  const auto promise = std::make_shared<std::promise<void>>();
  AccurateTimer::Execute([promise, isOver = std::move(isOver)] {
    while (!isOver()) std::this_thread::sleep_for(milliseconds(1));
    promise->set_value();
  });
  return promise->get_future().share();
}

}  // namespace

void AccurateTimer::Schedule(Action action, std::int64_t delay) {
  TheTimer().Schedule(std::move(action), TimeX::Elapsed() + delay * TICKS_PER_MILLISECOND);
}

void AccurateTimer::Execute(Action action) {
  ++concurrentTaskCount;
  TheTimer().pool.Run(std::move(action));
}

int AccurateTimer::ConcurrentTaskCount() {
  return concurrentTaskCount;
}

std::shared_future<void> TaskExtension::WaitWhile(std::function<bool()> condition) {
  return Watch([condition = std::move(condition)] { return !condition(); });
}
std::shared_future<void> TaskExtension::WaitUntil(std::function<bool()> condition) {
  return Watch(std::move(condition));
}

}  // namespace game::publisher
