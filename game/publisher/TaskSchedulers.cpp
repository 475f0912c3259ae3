#include "game/publisher/TaskSchedulers.h"

#include <condition_variable>

#include "game/publisher/AccurateTimer.h"
#include "game/publisher/LoggerExtension.h"
#include "game/publisher/Singleton.h"
#include "game/publisher/TimeX.h"

namespace game::publisher {
namespace {

constexpr int LEAST_TIMEOUT = 1000, MOST_CHECK_INTERVAL = 60'000;  // milliseconds

int MillisecondsSince(std::int64_t start) {
  return ClampToInt((TimeX::Elapsed() - start) / (DateTime::TICKS_PER_SECOND / 1000));
}

}  // namespace

ConcurrentHashSet<TaskSchedulerBase*>& TaskSchedulerHelper::TaskSchedulers() {
  static auto& schedulers = *new ConcurrentHashSet<TaskSchedulerBase*>;
  return schedulers;
}
Event<const std::string&, const std::string&, int, int>& TaskSchedulerHelper::OnTaskOverTime() {
  static auto& event = *new Event<const std::string&, const std::string&, int, int>;
  return event;
}

TaskSchedulerBase::TaskSchedulerBase(std::string name, int slowThreshold)
    : m_Name(std::move(name)), m_SlowThreshold(slowThreshold) {
  TaskSchedulerHelper::TaskSchedulers().TryAdd(this);
}
TaskSchedulerBase::~TaskSchedulerBase() {
  TaskSchedulerHelper::TaskSchedulers().TryRemove(this);
}

void TaskSchedulerBase::InternalExecute(const WorkItem& item, const std::string& scheduler,
                                        int slowThreshold) {
  const LoggerPtr& logger = ShareLogger::Instance();
  const std::int64_t start = TimeX::Elapsed();
  try {
    item.task();
  } catch (const std::exception& failure) {
    LoggerExtension::FuncException(logger, Format("{0} Task {1}", scheduler, item.name), failure);
  }
  try {
    const int spent = MillisecondsSince(start);
    if (slowThreshold > 0 && spent > slowThreshold) {
      LoggerExtension::FuncWarn(logger,
                                Format("{0} Method : {1} spent over {2} ms", scheduler, item.name, spent));
      TaskSchedulerHelper::OnTaskOverTime().Raise(scheduler, item.name, spent,
                                                  AccurateTimer::ConcurrentTaskCount());
    }
    if (item.callback) item.callback();
  } catch (const std::exception& failure) {
    LoggerExtension::FuncException(logger, Format("{0} Callback {1}", scheduler, item.name), failure);
  }
}

// --- One after the other ---

struct SequentialTaskScheduler::Queue {
  std::string name;
  int slowThreshold = 0, timeout = 0;

  std::mutex lock;  // guards what follows
  std::condition_variable ended;
  std::deque<WorkItem> tasks;
  int run = 0;  // the run that may take work; an abandoned one has an older number
  bool isRunning = false;
  bool isChecked = false;
  std::string current;  // its name, empty between two pieces
  std::int64_t start = 0;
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
    : TaskSchedulerBase("SequentialTaskScheduler<" + name + ">", slowThreshold),
      m_Queue(std::make_shared<Queue>()) {
  m_Queue->name = m_Name;
  m_Queue->slowThreshold = slowThreshold;
  m_Queue->timeout = timeout > 0 ? std::max(timeout, LEAST_TIMEOUT) : 0;
}

SequentialTaskScheduler::~SequentialTaskScheduler() {
  std::unique_lock lock(m_Queue->lock);
  m_Queue->ended.wait(lock, [this] { return !m_Queue->isRunning; });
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
  const std::lock_guard guard(queue->lock);
  if (std::exchange(queue->isRunning, true)) return;
  AccurateTimer::Execute([queue, run = ++queue->run] { Execute(queue, run); });
  if (queue->timeout > 0 && !std::exchange(queue->isChecked, true)) {
    AccurateTimer::Schedule([queue] { CheckTimeout(queue); }, std::min(MOST_CHECK_INTERVAL, queue->timeout));
  }
}

void SequentialTaskScheduler::Execute(const std::shared_ptr<Queue>& queue, int run) {
  std::unique_lock lock(queue->lock);
  while (queue->run == run && !queue->tasks.empty()) {
    const WorkItem item = std::move(queue->tasks.front());
    queue->tasks.pop_front();
    queue->current = item.name;
    queue->start = TimeX::Elapsed();
    lock.unlock();
    InternalExecute(item, queue->name, queue->slowThreshold);
    lock.lock();
    if (queue->run == run) queue->current.clear();
  }
  if (queue->run != run) return;
  queue->isRunning = false;
  queue->ended.notify_all();
}

void SequentialTaskScheduler::CheckTimeout(const std::shared_ptr<Queue>& queue) {
  const std::lock_guard guard(queue->lock);
  if (!queue->isRunning) {
    queue->isChecked = false;
    return;
  }
  AccurateTimer::Schedule([queue] { CheckTimeout(queue); }, std::min(MOST_CHECK_INTERVAL, queue->timeout));
  const int spent = MillisecondsSince(queue->start);
  if (queue->current.empty() || spent <= queue->timeout) return;
  LoggerExtension::FuncError(ShareLogger::Instance(),
                             Format("{0} Count : {1}, Method : {2} spent over {3} ms", queue->name,
                                    queue->tasks.size(), queue->current, spent));
  queue->current.clear();
  AccurateTimer::Execute([queue, run = ++queue->run] { Execute(queue, run); });
}

// --- When the owner says so ---

void ManualTaskScheduler::Add(WorkItem item) {
  const std::lock_guard guard(m_Lock);
  m_Tasks.push_back(std::move(item));
}

void ManualTaskScheduler::Update() {
  std::deque<WorkItem> tasks;
  {
    const std::lock_guard guard(m_Lock);
    tasks.swap(m_Tasks);
  }
  for (const WorkItem& item : tasks) InternalExecute(item, m_Name, m_SlowThreshold);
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
EngineTaskScheduler::~EngineTaskScheduler() {
  Singleton::OnUpdate().Remove(m_Update);
  Singleton::OnLateUpdate().Remove(m_LateUpdate);
}

}  // namespace game::publisher
