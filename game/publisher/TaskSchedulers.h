// Queues of work that is watched: each piece runs in its turn, a slow one is logged, and one that hangs does
// not hold up the others for good.
//
//   SequentialTaskScheduler::Default().Add({"resize", [] { ... }, [] { ...afterwards... }});
#pragma once

#include <cstdint>
#include <deque>
#include <functional>
#include <memory>
#include <mutex>
#include <string>

#include "game/publisher/ConcurrentHashSet.h"
#include "game/publisher/Event.h"

namespace game::publisher {

struct WorkItem {
  std::string name;  // for messages
  std::function<void()> task;
  std::function<void()> callback = {};
};

class TaskSchedulerBase {
 public:
  virtual ~TaskSchedulerBase() { Close(); }
  TaskSchedulerBase(const TaskSchedulerBase&) = delete;
  TaskSchedulerBase& operator=(const TaskSchedulerBase&) = delete;

  virtual void Add(WorkItem item) = 0;    // from any thread
  std::string LastExecuteAction() const;  // what runs now; empty for nothing
  const std::string& ToString() const;
  void Close();  // it counts no longer as living

 protected:
  // Outlives the scheduler while a piece hangs.
  struct State {
    State(std::string name, int slowThreshold);

    const std::string name;
    const std::int64_t slowThreshold;  // in ticks
    mutable std::mutex lock;
    const WorkItem* running = nullptr;
    std::int64_t start = 0;  // of what runs
  };

  explicit TaskSchedulerBase(std::shared_ptr<State> state);
  // Runs the task and then the callback. What they throw is logged.
  static void InternalExecute(State& state, const WorkItem& item);

  const std::shared_ptr<State> m_State;
};

// One piece after the other, on threads of the pool. One that takes longer than the time-out is left to
// itself and the next one begins.
class SequentialTaskScheduler : public TaskSchedulerBase {
 public:
  static SequentialTaskScheduler& Default();
  static SequentialTaskScheduler& Background();

  // In milliseconds. A slow threshold or a time-out of 0 is never reached, other time-outs are a second at
  // least.
  explicit SequentialTaskScheduler(const std::string& name = "Internal", int slowThreshold = 100,
                                   int timeout = 60'000);
  ~SequentialTaskScheduler() override { Dispose(); }

  void Add(WorkItem item) override;
  std::size_t TaskCount() const;  // that wait
  void Dispose();                 // waits until everything has been done

 private:
  struct Queue;
  explicit SequentialTaskScheduler(std::shared_ptr<Queue> queue);
  static void EnableExecuteTask(const std::shared_ptr<Queue>& queue);
  static void StartRun(const std::shared_ptr<Queue>& queue, int run);
  static void Execute(Queue& queue, int run);
  static void CheckTimeout(const std::shared_ptr<Queue>& queue);

  const std::shared_ptr<Queue> m_Queue;
};

// Runs when its owner says so. What is added meanwhile waits for the next time.
class ManualTaskScheduler : public TaskSchedulerBase {
 public:
  explicit ManualTaskScheduler(int slowThreshold = 100)
      : ManualTaskScheduler("ManualTaskScheduler", slowThreshold) {}
  ~ManualTaskScheduler() override { Dispose(); }

  void Add(WorkItem item) override;
  void Update();
  void Dispose();  // after a last update

 protected:
  ManualTaskScheduler(std::string name, int slowThreshold)
      : TaskSchedulerBase(std::make_shared<State>(std::move(name), slowThreshold)) {}

 private:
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
