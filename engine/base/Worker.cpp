/*
 * Jobs wait in a queue, up to four threads take them from its front, and what they finish goes
 * into a list that HandOver empties on the main thread. One mutex guards both lists and the
 * counters, and it is free while a job or a callback runs. A function for the main thread skips
 * the queue and enters the list of arrivals directly. IsIdle rests on a count that falls only
 * after results were handled.
 */
#include "engine/base/Worker.h"

#include <sys/resource.h>
#include <unistd.h>

#include <chrono>
#include <condition_variable>
#include <deque>
#include <exception>
#include <mutex>
#include <thread>

#include "engine/base/Log.h"
#include "engine/scene/Frame.h"

namespace engine::worker {
namespace {

struct Delivery {
  std::unique_ptr<Job> job;
  std::string error;  // what the work threw
};

class HandOverJob final : public Job {
 public:
  explicit HandOverJob(std::function<void()> function) : m_Function(std::move(function)) {}
  void DoWork() override {}
  void HandResult() override { m_Function(); }

 private:
  std::function<void()> m_Function;
};

class Pool {
 public:
  ~Pool() { Stop(); }

  // m_Free still counts a thread that was notified but has not woken yet, so the length of the
  // queue is compared with it. With one free thread a first job gives 1 > 1, false, and a second
  // one 2 > 1, which adds a thread.
  void Start(std::unique_ptr<Job> job) {
    std::lock_guard lock(m_Mutex);
    ++m_UnderWay;
    m_Waiting.push_back(std::move(job));
    // A thread for each job that nobody is free for, up to the limit.
    if (m_Threads.size() < MOST_THREADS && m_Waiting.size() > m_Free) {
      m_Threads.emplace_back([this] { Run(); });
    }
    m_WorkCame.notify_one();
  }

  void Deliver(Delivery delivery, bool counted) {
    std::lock_guard lock(m_Mutex);
    // Start has already counted a job from the queue; one from HandToMainThread is counted here.
    if (!counted) ++m_UnderWay;
    m_Arrived.push_back(std::move(delivery));
    m_ResultCame.notify_all();
  }

  std::vector<Delivery> TakeArrived() {
    std::lock_guard lock(m_Mutex);
    return std::exchange(m_Arrived, {});
  }
  // Stop sets the count to 0, and taking 3 from that would wrap around to a huge number, so at
  // most what is left is taken off.
  void HandedOver(std::size_t count) {
    std::lock_guard lock(m_Mutex);
    // A callback may have stopped everything.
    m_UnderWay -= std::min(count, m_UnderWay);
  }
  bool IsIdle() {
    std::lock_guard lock(m_Mutex);
    return m_UnderWay == 0;
  }
  bool WaitForResults(double seconds) {
    std::unique_lock lock(m_Mutex);
    return m_ResultCame.wait_for(lock, std::chrono::duration<double>(seconds),
                                 [&] { return !m_Arrived.empty(); });
  }

  void Stop() {
    std::deque<std::unique_ptr<Job>> dropped;
    std::vector<std::thread> threads;
    {
      std::lock_guard lock(m_Mutex);
      m_Stopping = true;
      dropped = std::exchange(m_Waiting, {});
      threads = std::exchange(m_Threads, {});
      m_WorkCame.notify_all();
    }
    // Joined without the mutex, since a thread needs it to deliver its last job and to see
    // m_Stopping.
    for (std::thread& thread : threads) thread.join();
    std::vector<Delivery> arrived = TakeArrived();
    std::lock_guard lock(m_Mutex);
    m_Stopping = false;
    m_UnderWay = 0;
  }

 private:
  static constexpr std::size_t MOST_THREADS = 4;
  static constexpr int NICENESS = 5;

  void Run() {
    // Where cores are few, drawing goes first. Linux has a priority for each thread.
    setpriority(PRIO_PROCESS, static_cast<id_t>(gettid()), getpriority(PRIO_PROCESS, 0) + NICENESS);
    std::unique_lock lock(m_Mutex);
    for (;;) {
      ++m_Free;
      m_WorkCame.wait(lock, [&] { return m_Stopping || !m_Waiting.empty(); });
      --m_Free;
      if (m_Stopping) return;
      Delivery delivery{std::move(m_Waiting.front()), {}};
      m_Waiting.pop_front();
      // The work runs unlocked, so that others can add jobs meanwhile and Deliver can lock the
      // same mutex, which is not recursive.
      lock.unlock();
      try {
        delivery.job->DoWork();
      } catch (const std::exception& error) {
        delivery.error = error.what();
      } catch (...) {
        delivery.error = "unknown exception";
      }
      Deliver(std::move(delivery), true);
      lock.lock();
    }
  }

  std::mutex m_Mutex;
  std::condition_variable m_WorkCame, m_ResultCame;
  std::deque<std::unique_ptr<Job>> m_Waiting;
  std::vector<Delivery> m_Arrived;
  std::vector<std::thread> m_Threads;
  std::size_t m_Free = 0;
  std::size_t m_UnderWay = 0;  // asked for and not yet handed over
  bool m_Stopping = false;
};

Pool& ThePool() {
  static Pool pool;
  return pool;
}

std::vector<Service>& Services() {
  static std::vector<Service> services;
  return services;
}

}  // namespace

void Start(std::unique_ptr<Job> job) {
  ThePool().Start(std::move(job));
}

void HandToMainThread(std::function<void()> function) {
  ThePool().Deliver({std::make_unique<HandOverJob>(std::move(function)), {}}, false);
}

void Join(const Service& service) {
  ThePool();  // so that it outlives the service's threads
  Services().push_back(service);
}

void HandOver() {
  std::vector<Delivery> arrived = ThePool().TakeArrived();
  for (Delivery& delivery : arrived) {
    if (!delivery.error.empty()) LogError("Work in the background: {0}", delivery.error);
    frame::Guard("Result from the background", [&] { delivery.job->HandResult(); });
    delivery.job.reset();
  }
  // Taken off only now, so a callback that asks IsIdle still gets false. If 3 results arrived and
  // one of them started a new job, 4 - 3 leaves 1 under way.
  if (!arrived.empty()) ThePool().HandedOver(arrived.size());
  // By index and with the size read anew, because a handOver that joins another service may move
  // the vector's storage.
  for (std::size_t i = 0; i < Services().size(); ++i) Services()[i].handOver();
}

ENGINE_IN_FRAME(HAND_OVER, 0, HandOver);

bool IsIdle() {
  return ThePool().IsIdle() && std::all_of(Services().begin(), Services().end(),
                                           [](const Service& service) { return service.isIdle(); });
}

bool WaitForResults(double seconds) {
  return ThePool().WaitForResults(seconds);
}

void Stop() {
  // Services go first: what they still deliver to the pool while they stop is then dropped by the
  // pool's own Stop.
  for (const Service& service : Services()) service.stop();
  ThePool().Stop();
}

}  // namespace engine::worker
