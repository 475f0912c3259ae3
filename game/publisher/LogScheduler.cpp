/*
 * Takes log actions from any thread and runs them one by one on a single thread that all
 * schedulers share. Enqueue hands an action to the one Writer, which starts its thread with the
 * first. Dispose closes one scheduler and waits for a marker queued behind the earlier actions,
 * while End stops the Writer itself once its queue is empty.
 */
#include "game/publisher/LogScheduler.h"

#include <condition_variable>
#include <cstdio>
#include <deque>
#include <mutex>
#include <thread>

#include "game/publisher/Foundation.h"

namespace game::publisher {
namespace {

class Writer {
 public:
  void Add(LogScheduler::Action action) {
    const std::lock_guard guard(m_Lock);
    if (!m_IsRunning) return;
    if (!m_Thread.joinable()) m_Thread = std::thread([this] { ExecuteTasks(); });
    m_Actions.push_back(std::move(action));
    m_Changed.notify_one();
  }

  bool IsOwnThread() {
    const std::lock_guard guard(m_Lock);
    return m_Thread.get_id() == std::this_thread::get_id();
  }

  void End() {
    {
      const std::lock_guard guard(m_Lock);
      m_IsRunning = false;
      m_Changed.notify_one();
    }
    JoinFromAnywhere(m_Thread);
  }

 private:
  void ExecuteTasks() {
    std::unique_lock lock(m_Lock);
    while (true) {
      m_Changed.wait(lock, [this] { return !m_IsRunning || !m_Actions.empty(); });
      // The queue can only be empty here after End, so whatever was added before it still runs.
      if (m_Actions.empty()) return;
      {
        // The block destroys the action before the lock is taken again, so neither running nor
        // destroying it can deadlock by logging.
        const LogScheduler::Action action = std::move(m_Actions.front());
        m_Actions.pop_front();
        lock.unlock();
        try {
          action();
        } catch (const std::exception& failure) {
          // Whatever reports it otherwise would come here again.
          std::fprintf(stderr, "\x1B[31m%s\x1B[0m\n", failure.what());
        }
      }
      lock.lock();
    }
  }

  std::mutex m_Lock;
  std::condition_variable m_Changed;
  std::deque<LogScheduler::Action> m_Actions;
  bool m_IsRunning = true;
  std::thread m_Thread;
};

// Never destroyed: everything logs to the last.
Writer& TheWriter() {
  static Writer& writer = *new Writer;
  return writer;
}

}  // namespace

void LogScheduler::End() {
  TheWriter().End();
}

void LogScheduler::Enqueue(Action action) {
  Foundation::Start();
  if (!m_DisposedIndicator.IsToggled()) TheWriter().Add(std::move(action));
}

void LogScheduler::Dispose() {
  constexpr std::chrono::milliseconds PATIENCE{1000};
  // On the writer's thread the wait would block the very thread that has to run the marker.
  if (m_DisposedIndicator.CheckAndToggle() || TheWriter().IsOwnThread()) return;
  const auto written = std::make_shared<std::promise<void>>();
  // Goes straight to the writer, since Enqueue already drops what comes through this scheduler.
  TheWriter().Add([written] { written->set_value(); });
  written->get_future().wait_for(PATIENCE);
}

}  // namespace game::publisher
