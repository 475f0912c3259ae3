// The game's toolbox for work beside the frames: a thread with a callback, archives that unpack in the
// background, and two queues of methods. Methods run on another thread and touch no object of the scene.
//
// One that throws is logged, and its queue goes on. Each class waits for its own thread when it is destroyed.
#pragma once

#include <atomic>
#include <condition_variable>
#include <functional>
#include <list>
#include <memory>
#include <mutex>
#include <optional>
#include <string>
#include <string_view>
#include <thread>

#include "engine/scene/Component.h"
#include "game/util/Zip.h"

namespace game {

enum class ThreadStage { None = 0, Wait = 1, End = 2 };
using StateCallback = std::function<void(ThreadStage)>;

// Calls back once, with End, on a thread of its own.
class UtilThread {
 public:
  explicit UtilThread(StateCallback stateCallback = {}) : m_Callback(std::move(stateCallback)) {}
  ~UtilThread();

  void Start();  // nothing without a callback
  ThreadStage GetState() const { return ThreadStage::None; }

 private:
  StateCallback m_Callback;
  std::thread m_Thread;
};

// Archives by key. The first one under a key stays.
class UtillThread1 {
 public:
  static constexpr int UNPACKED = 1, FAILED = -1, MISSING = 100;

  void Init();                                                // forgets everything
  void ProcThreadPool(std::string zipData, std::string key);  // returns at once
  int ZipUnZip(std::string_view zipData, const std::string& key);
  int complete(std::string_view key) const;  // one of the three above
  std::optional<std::string> GetFileByte(std::string_view key, std::string_view filename) const;

 private:
  struct ZipData {
    Zip::Files DataList;
    int isComplete = 0;
  };
  // Outlives this object while something is being unpacked.
  struct Archives {
    std::mutex lock;
    engine::OrderedMap<std::string, std::shared_ptr<const ZipData>> zipDatas;
  };
  static void Unpack(Archives& archives, std::string_view zipData, const std::string& key);

  std::shared_ptr<Archives> m_Archives = std::make_shared<Archives>();
};

// Runs methods one after the other, in the order in which they came.
class UtillThread2 : public engine::Component {
 public:
  ~UtillThread2() override;

  void AddFunc(std::function<void()> heavyMethodDelegate);
  void End();  // after the methods that wait already
  bool IsEnd() const { return m_IsEnd; }

  void OnStart() override;
  void OnDestroyed() override;

 private:
  void Drive();

  std::mutex m_Lock;
  std::condition_variable m_Changed;
  std::list<std::function<void()>> m_Methods;
  bool m_IsLoop = true;
  std::atomic<bool> m_IsEnd = false;
  std::thread m_Thread;
};

// Runs methods side by side and ends when none is left.
class UtillThread5 {
 public:
  using Method = std::function<std::string()>;

  ~UtillThread5();
  void Init();  // ends what runs and empties the queue
  void AddFunc(Method heavyMethodDelegate);
  void StartProc();
  void End();
  bool IsEnd() const { return m_IsEnd; }

  static engine::Step Start(Method heavyMethodDelegate);  // goes on when the method has returned
  static std::string HeavyMethod();                       // takes a second

 private:
  void Drive();

  std::mutex m_Lock;
  std::condition_variable m_Changed;
  std::list<Method> m_Methods;
  bool m_IsLoop = true;
  std::atomic<bool> m_IsEnd = false;
  std::thread m_Task;
};

}  // namespace game
