/*
 * Runs queued work and watches how long it takes. Add puts a piece into a queue; the sequential
 * scheduler then starts a run on the timer's pool, while the manual one waits for Update, which
 * the engine's scheduler calls on two frame events. Both take pieces out under the state's lock
 * and release it before InternalExecute, which notes what runs, times it and logs failures. For
 * the sequential queue a periodic check compares that note with the time-out and, when it is
 * exceeded, raises the run number so that a new run takes over from the stuck one.
 */
#include "game/publisher/TaskSchedulers.h"

#include <condition_variable>

#include "game/publisher/AccurateTimer.h"
#include "game/publisher/LoggerExtension.h"
#include "game/publisher/Singleton.h"
#include "game/publisher/TimeX.h"

namespace game::publisher {
namespace {

constexpr int LEAST_TIMEOUT = 1000, MOST_CHECK_INTERVAL = 60'000;  // milliseconds
constexpr std::int64_t TICKS_PER_MILLISECOND = DateTime::TICKS_PER_SECOND / 1000;

}  // namespace

ConcurrentHashSet<TaskSchedulerBase*>& TaskSchedulerHelper::TaskSchedulers() {
  // Allocated and not freed, so that schedulers destroyed late in the process can still take
  // themselves out.
  static auto& schedulers = *new ConcurrentHashSet<TaskSchedulerBase*>;
  return schedulers;
}
Event<const std::string&, const std::string&, int, int>& TaskSchedulerHelper::OnTaskOverTime() {
  static auto& event = *new Event<const std::string&, const std::string&, int, int>;
  return event;
}

TaskSchedulerBase::State::State(std::string name, int slowThreshold)
    : name(std::move(name)), slowThreshold(slowThreshold * TICKS_PER_MILLISECOND) {}

TaskSchedulerBase::TaskSchedulerBase(std::shared_ptr<State> state) : m_State(std::move(state)) {
  TaskSchedulerHelper::TaskSchedulers().TryAdd(this);
}
void TaskSchedulerBase::Close() {
  TaskSchedulerHelper::TaskSchedulers().TryRemove(this);
}
const std::string& TaskSchedulerBase::ToString() const {
  return m_State->name;
}
std::string TaskSchedulerBase::LastExecuteAction() const {
  const std::lock_guard guard(m_State->lock);
  return m_State->running ? m_State->running->name : "";
}

// Must be called without the lock, which it takes itself and which is not recursive. The callback
// runs even when the task has thrown, and its time counts neither as slow nor towards the
// time-out.
void TaskSchedulerBase::InternalExecute(State& state, const WorkItem& item) {
  const LoggerPtr& logger = ShareLogger::Instance();
  const std::int64_t start = TimeX::Elapsed();
  {
    const std::lock_guard guard(state.lock);
    // Points to the caller's item, which therefore has to stay alive until this function returns.
    state.running = &item;
    state.start = start;
  }
  try {
    item.task();
    const std::int64_t spent = TimeX::Elapsed() - start;
    if (state.slowThreshold > 0 && spent > state.slowThreshold) {
      const int milliseconds = ClampToInt(spent / TICKS_PER_MILLISECOND);
      LoggerExtension::FuncWarn(
          logger, Format("{0} Method : {1} spent over {2} ms", state.name, item.name, milliseconds));
      TaskSchedulerHelper::OnTaskOverTime().Raise(state.name, item.name, milliseconds,
                                                  AccurateTimer::ConcurrentTaskCount());
    }
  } catch (const std::exception& failure) {
    LoggerExtension::FuncException(logger, Format("{0} Task {1}", state.name, item.name), failure);
  }
  {
    // After a time-out another piece runs already.
    const std::lock_guard guard(state.lock);
    if (state.running == &item) state.running = nullptr;
  }
  try {
    if (item.callback) item.callback();
  } catch (const std::exception& failure) {
    LoggerExtension::FuncException(logger, Format("{0} Callback {1}", state.name, item.name), failure);
  }
}

// --- One after the other ---

struct SequentialTaskScheduler::Queue : State {
  Queue(const std::string& name, int slowThreshold, int timeout)
      : State("SequentialTaskScheduler<" + name + ">", slowThreshold),
        timeout(timeout > 0 ? std::max(timeout, LEAST_TIMEOUT) : 0) {}

  // Since checks come at intervals, a hang is noticed late: with a time-out of 60 s, a piece begun
  // 1 s after a check has run 59 s at the next one and is given up only at 119 s.
  int CheckInterval() const { return std::min(MOST_CHECK_INTERVAL, timeout); }

  const int timeout;  // 0 for none
  // Guarded by the lock:
  std::condition_variable ended;
  std::deque<WorkItem> tasks;
  int run = 0;  // the run that may take work; an abandoned one has an older number
  bool isExecuted = false;
  bool isTimeoutChecked = false;
};

SequentialTaskScheduler& SequentialTaskScheduler::Default() {
  static auto& scheduler = *new SequentialTaskScheduler("Default");
  return scheduler;
}
SequentialTaskScheduler& SequentialTaskScheduler::Background() {
  static auto& scheduler = *new SequentialTaskScheduler("Background", 0);
  return scheduler;
}

SequentialTaskScheduler::SequentialTaskScheduler(const std::string& name, int slowThreshold, int timeout)
    : SequentialTaskScheduler(std::make_shared<Queue>(name, slowThreshold, timeout)) {}
SequentialTaskScheduler::SequentialTaskScheduler(std::shared_ptr<Queue> queue)
    : TaskSchedulerBase(queue), m_Queue(std::move(queue)) {}

// Starts a run if work is left and none is going, then waits for its end, callbacks included. A
// piece given up after its time-out is not waited for. Do not call it from a piece of this same
// queue, which would be waiting for itself.
void SequentialTaskScheduler::Dispose() {
  Close();
  EnableExecuteTask(m_Queue);
  std::unique_lock lock(m_Queue->lock);
  m_Queue->ended.wait(lock, [this] { return !m_Queue->isExecuted; });
}

void SequentialTaskScheduler::Add(WorkItem item) {
  {
    const std::lock_guard guard(m_Queue->lock);
    m_Queue->tasks.push_back(std::move(item));
  }
  EnableExecuteTask(m_Queue);
}

std::size_t SequentialTaskScheduler::TaskCount() const {
  const std::lock_guard guard(m_Queue->lock);
  return m_Queue->tasks.size();
}

void SequentialTaskScheduler::EnableExecuteTask(const std::shared_ptr<Queue>& queue) {
  int run = 0;
  bool beginsToCheck = false;
  {
    const std::lock_guard guard(queue->lock);
    // The order matters: an empty queue returns before the flag is set, as nothing would reset it.
    // If a run is going already, it will find the new piece itself, because it tests for emptiness
    // under the same lock.
    if (queue->tasks.empty() || std::exchange(queue->isExecuted, true)) return;
    run = ++queue->run;
    beginsToCheck = queue->timeout > 0 && !std::exchange(queue->isTimeoutChecked, true);
  }
  if (beginsToCheck) AccurateTimer::Schedule([queue] { CheckTimeout(queue); }, queue->CheckInterval());
  StartRun(queue, run);
}

void SequentialTaskScheduler::StartRun(const std::shared_ptr<Queue>& queue, int run) {
  // A run that the pool drops, since the process ends, is over as well: somebody may wait for it.
  const std::shared_ptr<void> end(nullptr, [queue, run](void*) {
    const std::lock_guard guard(queue->lock);
    // After a normal end this does no harm: either the flag is false already, or a newer run has a
    // higher number and is left alone.
    if (queue->run != run) return;
    queue->isExecuted = false;
    queue->ended.notify_all();
  });
  // The pool's action holds a copy of end, so its deleter runs once the action is destroyed,
  // whether it was executed or dropped.
  AccurateTimer::Execute([queue, run, end] { Execute(*queue, run); });
}

void SequentialTaskScheduler::Execute(Queue& queue, int run) {
  std::unique_lock lock(queue.lock);
  // A run given up during its piece comes back here with an old number and takes nothing more, so
  // two runs never both take from the queue.
  while (queue.run == run && !queue.tasks.empty()) {
    const WorkItem item = std::move(queue.tasks.front());
    queue.tasks.pop_front();
    lock.unlock();
    InternalExecute(queue, item);
    lock.lock();
  }
  // The flag now belongs to the newer run; clearing it here would let a third one start beside it.
  if (queue.run != run) return;
  queue.isExecuted = false;
  queue.ended.notify_all();
}

void SequentialTaskScheduler::CheckTimeout(const std::shared_ptr<Queue>& queue) {
  int run = 0;
  std::string report;
  {
    const std::lock_guard guard(queue->lock);
    // When the queue is idle the chain of checks ends here, and the next EnableExecuteTask begins
    // another. Both sides decide under the lock, so there is one chain at a time.
    queue->isTimeoutChecked = queue->isExecuted;
    if (!queue->isExecuted) return;
    const std::int64_t spent = (TimeX::Elapsed() - queue->start) / TICKS_PER_MILLISECOND;
    if (queue->running && spent > queue->timeout) {
      report = Format("{0} Count : {1}, Method : {2} spent over {3} ms", queue->name, queue->tasks.size(),
                      queue->running->name, spent);
      // Without this the next check could report the same piece again before the new run has begun
      // one.
      queue->running = nullptr;
      // isExecuted stays true, because the new run takes over at once. If no work is left, that
      // run merely clears the flag and wakes Dispose.
      run = ++queue->run;
    }
  }
  AccurateTimer::Schedule([queue] { CheckTimeout(queue); }, queue->CheckInterval());
  if (report.empty()) return;
  LoggerExtension::FuncException(ShareLogger::Instance(), std::runtime_error(report));
  StartRun(queue, run);
}

// --- When the owner says so ---

void ManualTaskScheduler::Dispose() {
  Close();
  Update();
}

void ManualTaskScheduler::Add(WorkItem item) {
  const std::lock_guard guard(m_State->lock);
  m_Tasks.push_back(std::move(item));
}

void ManualTaskScheduler::Update() {
  std::unique_lock lock(m_State->lock);
  // The count is fixed at the start: if the first of two pieces adds a third, that one waits for
  // the next Update. The test for emptiness covers a piece that calls Update itself and drains the
  // queue.
  for (std::size_t count = m_Tasks.size(); count > 0 && !m_Tasks.empty(); --count) {
    const WorkItem item = std::move(m_Tasks.front());
    m_Tasks.pop_front();
    lock.unlock();
    InternalExecute(*m_State, item);
    lock.lock();
  }
}

EngineTaskScheduler& EngineTaskScheduler::Default() {
  static auto& scheduler = *new EngineTaskScheduler;
  return scheduler;
}

EngineTaskScheduler::EngineTaskScheduler()
    : ManualTaskScheduler("EngineTaskScheduler", 100),
      m_Update(Singleton::OnUpdate().Add([this] { Update(); })),
      m_LateUpdate(Singleton::OnLateUpdate().Add([this] { Update(); })) {
  Singleton::Instance();  // without it there are no frames to hear of
}
// Unsubscribes first, so that no frame event reaches an object whose base is being destroyed.
EngineTaskScheduler::~EngineTaskScheduler() {
  Singleton::OnUpdate().Remove(m_Update);
  Singleton::OnLateUpdate().Remove(m_LateUpdate);
}

}  // namespace game::publisher
