// Queues of work that is watched: each piece runs in its turn, a slow one is logged, and one that hangs does
// not hold up the others for good.
//
//   SequentialTaskScheduler::Default().Add({"resize", [] { ... }, [] { ...afterwards... }});
#pragma once

#include <deque>
#include <functional>
#include <memory>
#include <mutex>
#include <string>
#include <unordered_set>
#include <vector>

#include "game/publisher/Concurrency.h"
#include "game/publisher/Event.h"

namespace game::publisher {

template <class T>
class ConcurrentHashSet {
 public:
  bool TryAdd(const T& item) {
    const std::lock_guard guard(m_Lock);
    return m_Items.insert(item).second;
  }
  bool TryRemove(const T& item) {
    const std::lock_guard guard(m_Lock);
    return m_Items.erase(item) > 0;
  }
  bool Contains(const T& item) const {
    const std::lock_guard guard(m_Lock);
    return m_Items.contains(item);
  }
  std::vector<T> Values() const {
    const std::lock_guard guard(m_Lock);
    return {m_Items.begin(), m_Items.end()};
  }
  std::size_t Count() const {
    const std::lock_guard guard(m_Lock);
    return m_Items.size();
  }
  void Clear() {
    const std::lock_guard guard(m_Lock);
    m_Items.clear();
  }

 private:
  mutable std::mutex m_Lock;
  std::unordered_set<T> m_Items;
};

struct WorkItem {
  std::string name;  // for messages
  std::function<void()> task;
  std::function<void()> callback = {};
};

class TaskSchedulerBase {
 public:
  TaskSchedulerBase(std::string name, int slowThreshold);  // milliseconds; 0 for no such check
  virtual ~TaskSchedulerBase();
  TaskSchedulerBase(const TaskSchedulerBase&) = delete;
  TaskSchedulerBase& operator=(const TaskSchedulerBase&) = delete;

  virtual void Add(WorkItem item) = 0;  // from any thread
  const std::string& ToString() const { return m_Name; }

 protected:
  // Runs one piece with its callback. What they throw is logged.
  static void InternalExecute(const WorkItem& item, const std::string& scheduler, int slowThreshold);

  const std::string m_Name;
  const int m_SlowThreshold;
};

// One piece after the other, on threads of the pool. One that takes longer than the time-out is left to
// itself and the next one begins.
class SequentialTaskScheduler : public TaskSchedulerBase {
 public:
  static SequentialTaskScheduler& Default();
  static SequentialTaskScheduler& Background();

  // A time-out of 0 never comes, others are a second at least.
  explicit SequentialTaskScheduler(const std::string& name = "Internal", int slowThreshold = 100,
                                   int timeout = 60'000);
  ~SequentialTaskScheduler() override;  // after everything has been done

  void Add(WorkItem item) override;
  std::size_t TaskCount() const;

 private:
  struct Queue;
  static void EnableExecuteTask(const std::shared_ptr<Queue>& queue);
  static void Execute(const std::shared_ptr<Queue>& queue, int run);
  static void CheckTimeout(const std::shared_ptr<Queue>& queue);

  std::shared_ptr<Queue> m_Queue;  // outlives this object while a piece hangs
};

// Runs when its owner says so. What is added meanwhile waits for the next time.
class ManualTaskScheduler : public TaskSchedulerBase {
 public:
  explicit ManualTaskScheduler(int slowThreshold = 100) : ManualTaskScheduler("Manual", slowThreshold) {}
  ~ManualTaskScheduler() override { Update(); }

  void Add(WorkItem item) override;
  void Update();

 protected:
  ManualTaskScheduler(std::string name, int slowThreshold)
      : TaskSchedulerBase(std::move(name), slowThreshold) {}

 private:
  std::mutex m_Lock;
  std::deque<WorkItem> m_Tasks;
};

// On the main thread, twice a frame.
class EngineTaskScheduler : public ManualTaskScheduler {
 public:
  static EngineTaskScheduler& Default();
  EngineTaskScheduler();
  ~EngineTaskScheduler() override;

 private:
  int m_Update, m_LateUpdate;
};

struct TaskSchedulerHelper {
  static ConcurrentHashSet<TaskSchedulerBase*>& TaskSchedulers();  // those that live
  // Scheduler, work, milliseconds, actions that the timer has under way. On the thread of the slow work.
  static Event<const std::string&, const std::string&, int, int>& OnTaskOverTime();
};

}  // namespace game::publisher
