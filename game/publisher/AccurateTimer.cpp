/*
 * Runs actions after a delay or at once, away from the calling thread. Schedule hands them to the
 * Timer, where one thread watches the due times and passes lists that are due to a second thread,
 * which runs them in turn. Execute hands them to PoolThreads, which adds threads as needed. The
 * waits of TaskExtension are polling loops on that pool. SetUp should come before the first
 * Schedule, as it sets how used lists are emptied, and after End new actions are dropped.
 */
#include "game/publisher/AccurateTimer.h"

#include <atomic>
#include <chrono>
#include <condition_variable>
#include <deque>
#include <map>
#include <mutex>
#include <thread>

#include "game/publisher/Concurrency.h"
#include "game/publisher/Foundation.h"
#include "game/publisher/LoggerExtension.h"
#include "game/publisher/ObjectPool.h"
#include "game/publisher/TimeX.h"

namespace game::publisher {
namespace {

using Action = AccurateTimer::Action;
using ActionList = std::vector<Action>;
using std::chrono::milliseconds;

constexpr std::int64_t TICKS_PER_MILLISECOND = DateTime::TICKS_PER_SECOND / 1000;
constexpr std::int64_t TICKS_PER_MICROSECOND = TICKS_PER_MILLISECOND / 1000;
constexpr milliseconds PATIENCE_AT_THE_END{1000};

// Counts actions that have come due or were given to the pool, up to their end. Scheduled ones are
// not counted before they are due.
std::atomic<int> concurrentTaskCount = 0;

// An exception that left a thread's function would end the process, so it is logged here instead.
void Run(const Action& action, const LoggerExtension::Origin& origin) {
  try {
    action();
  } catch (const std::exception& failure) {
    LoggerExtension::FuncException(ShareLogger::Instance(), failure, origin);
  } catch (...) {
    LoggerExtension::FuncError(ShareLogger::Instance(), "An unknown exception occurs", origin);
  }
}

// Threads that come when all others are busy, and stay for later actions.
class PoolThreads {
 public:
  void Add(Action action) {
    const std::lock_guard guard(m_Lock);
    if (m_IsEnding) return;
    ++concurrentTaskCount;
    m_Actions.push_back(std::move(action));
    // An idle thread that was notified but has not woken yet still counts as idle, while its
    // action is still queued, so the comparison holds. With one idle thread and two queued
    // actions, a new thread starts.
    if (static_cast<int>(m_Actions.size()) > m_Idle) {
      std::thread([this] { Serve(); }).detach();
      // Raised under the lock, which the new thread needs before it can lower the count in Serve.
      ++m_Count;
    }
    m_Changed.notify_one();
  }

  bool IsEnding() const { return m_IsEnding; }

  // An action that hangs must not keep the process.
  void End() {
    std::deque<Action> dropped;  // outside the lock: they may own more than themselves
    std::unique_lock lock(m_Lock);
    m_IsEnding = true;
    dropped.swap(m_Actions);
    m_Changed.notify_all();
    // When End is called from an action of the pool, its own thread cannot finish first, so one
    // thread is allowed to remain.
    m_Ended.wait_for(lock, PATIENCE_AT_THE_END, [this] { return m_Count == (IsOwnThread() ? 1 : 0); });
  }

 private:
  static bool& IsOwnThread() {
    thread_local bool isOwnThread = false;
    return isOwnThread;
  }

  // Holds the lock except while it waits or runs an action. A thread that finds no work stays only
  // if fewer than MinWorkerThread are idle.
  void Serve() {
    IsOwnThread() = true;
    std::unique_lock lock(m_Lock);
    while (!m_IsEnding) {
      if (!m_Actions.empty()) {
        ExecuteTask(lock);
      } else if (m_Idle < ThreadPoolDefault::MinWorkerThread) {
        ++m_Idle;
        m_Changed.wait(lock, [this] { return m_IsEnding || !m_Actions.empty(); });
        --m_Idle;
      } else {
        break;
      }
    }
    --m_Count;
    // The lock is released and End is notified only when the thread has destroyed its thread-local
    // objects.
    std::notify_all_at_thread_exit(m_Ended, std::move(lock));
  }

  void ExecuteTask(std::unique_lock<std::mutex>& lock) {
    {
      // The inner block destroys the action before the lock is taken again. What it owns may call
      // Add when destroyed, which would deadlock on this mutex.
      const Action action = std::move(m_Actions.front());
      m_Actions.pop_front();
      lock.unlock();
      Run(action, LoggerExtension::Origin::current());
      --concurrentTaskCount;
    }
    lock.lock();
  }

  std::mutex m_Lock;
  std::condition_variable m_Changed, m_Ended;
  std::deque<Action> m_Actions;
  int m_Idle = 0, m_Count = 0;
  // Atomic because Watch reads it without the lock.
  std::atomic<bool> m_IsEnding = false;
};

class Timer {
 public:
  void Add(Action action, std::int64_t due) {
    const std::lock_guard guard(m_Lock);
    if (!m_IsRunning) return;
    // Both threads start with the first action, so a timer that is not used costs none.
    if (!m_Scheduler.joinable()) {
      m_Scheduler = std::thread([this] { Schedule(); });
      m_Executor = std::thread([this] { ExecuteTasks(); });
    }
    // Actions with the same due time share one list and run in the order they were added.
    std::shared_ptr<ActionList>& list = m_ScheduledTasks[due];
    if (!list) list = ObjectPool<ActionList>::Spawn();
    list->push_back(std::move(action));
    // The scheduler needs waking only if this is due before its next look. On the first call
    // m_NextTicks is 0 and nothing is notified, but the thread just started looks by itself.
    if (due < m_NextTicks) m_Changed.notify_one();
  }

  void End() {
    {
      const std::lock_guard guard(m_Lock);
      m_IsRunning = false;
      m_Changed.notify_all();
      m_DueCame.notify_all();
    }
    // Joined after the lock is released, since both threads need it to see that m_IsRunning is
    // false.
    JoinFromAnywhere(m_Scheduler);
    JoinFromAnywhere(m_Executor);
  }

 private:
  void Schedule() {
    std::unique_lock lock(m_Lock);
    while (m_IsRunning) {
      const std::int64_t now = TimeX::Elapsed();
      // With nothing due sooner, the schedule is looked at again after a second at the latest.
      m_NextTicks = now + DateTime::TICKS_PER_SECOND;
      while (!m_ScheduledTasks.empty()) {
        const auto earliest = m_ScheduledTasks.begin();
        if (earliest->first > now) {
          m_NextTicks = earliest->first;
          break;
        }
        concurrentTaskCount += static_cast<int>(earliest->second->size());
        m_ExecuteQueue.push_back(std::move(earliest->second));
        m_ScheduledTasks.erase(earliest);
      }
      if (!m_ExecuteQueue.empty()) m_DueCame.notify_one();
      // The division rounds down, so one microsecond is added to avoid waking too early: with 10
      // ticks to a microsecond, 25 ticks give 2 + 1 = 3. Waking for no reason does no harm, as the
      // loop just looks again.
      m_Changed.wait_for(lock, std::chrono::microseconds((m_NextTicks - now) / TICKS_PER_MICROSECOND + 1));
    }
  }

  // One thread runs all scheduled actions, so a slow one delays those after it. Lists still queued
  // when the timer ends are not run.
  void ExecuteTasks() {
    std::unique_lock lock(m_Lock);
    while (true) {
      m_DueCame.wait(lock, [this] { return !m_IsRunning || !m_ExecuteQueue.empty(); });
      if (!m_IsRunning) return;
      std::shared_ptr<ActionList> list = std::move(m_ExecuteQueue.front());
      m_ExecuteQueue.pop_front();
      // Released while the actions run, so that they can schedule others.
      lock.unlock();
      for (const Action& action : *list) Run(action, LoggerExtension::Origin::current());
      concurrentTaskCount -= static_cast<int>(list->size());
      ObjectPool<ActionList>::Despawn(std::move(list));
      lock.lock();
    }
  }

  std::mutex m_Lock;
  std::condition_variable m_Changed, m_DueCame;
  std::map<std::int64_t, std::shared_ptr<ActionList>> m_ScheduledTasks;  // by due time, in ticks
  std::deque<std::shared_ptr<ActionList>> m_ExecuteQueue;
  std::int64_t m_NextTicks = 0;  // when the schedule is looked at next
  bool m_IsRunning = true;
  std::thread m_Scheduler, m_Executor;
};

// Never destroyed: both may be asked to the last.
Timer& TheTimer() {
  static Timer& timer = *new Timer;
  return timer;
}
PoolThreads& ThePoolThreads() {
  static PoolThreads& threads = *new PoolThreads;
  return threads;
}

// Asks isOver about once a millisecond and keeps a pool thread busy until it says true. If the
// pool ends or isOver throws, the promise goes without a value and the future reports a broken
// promise.
std::shared_future<void> Watch(std::function<bool()> isOver) {
  // Shared because a std::function must be copyable and a promise is not.
  const auto promise = std::make_shared<std::promise<void>>();
  AccurateTimer::Execute([promise, isOver = std::move(isOver)] {
    while (!isOver()) {
      if (ThePoolThreads().IsEnding()) return;
      std::this_thread::sleep_for(milliseconds(1));
    }
    promise->set_value();
  });
  return promise->get_future().share();
}

}  // namespace

void AccurateTimer::SetUp() {
  ObjectPool<ActionList>::SetResetAction([](ActionList& list) { list.clear(); });
}

void AccurateTimer::End() {
  // The timer goes first, as its actions may still hand work to the pool.
  TheTimer().End();
  ThePoolThreads().End();
}

// The delay is in milliseconds and counts from this call.
void AccurateTimer::Schedule(Action action, std::int64_t delay) {
  Foundation::Start();
  TheTimer().Add(std::move(action), TimeX::Elapsed() + delay * TICKS_PER_MILLISECOND);
}

void AccurateTimer::Execute(Action action) {
  Foundation::Start();
  ThePoolThreads().Add(std::move(action));
}

int AccurateTimer::ConcurrentTaskCount() {
  return concurrentTaskCount;
}

std::shared_future<void> TaskExtension::WaitWhile(std::function<bool()> condition) {
  // Waiting while something holds is waiting until it no longer does, so the condition is turned
  // round.
  return Watch([condition = std::move(condition)] { return !condition(); });
}
std::shared_future<void> TaskExtension::WaitUntil(std::function<bool()> condition) {
  return Watch(std::move(condition));
}

}  // namespace game::publisher
