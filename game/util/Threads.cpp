/*
 * Four ways to run work on other threads. UtilThread runs its one callback once; UtillThread1
 * unpacks archives and keeps them by key for later lookups; UtillThread2 works off a queue on one
 * lasting thread; UtillThread5 gives each queued method its own thread. State shared between
 * threads is guarded by a lock, and owners join their threads before they go.
 */
#include "game/util/Threads.h"

#include <chrono>

#include "engine/base/Worker.h"
#include "game/util/Util.h"

namespace game {
namespace {

// An exception that leaves a std::thread's function ends the whole program, so it is caught and
// logged here.
void RunGuarded(const std::function<void()>& method) {
  try {
    method();
  } catch (const std::exception& failure) {
    Util::Err(failure);
  } catch (...) {
    LogError("a method in the background threw something unknown");
  }
}

void Join(std::thread& thread) {
  if (thread.joinable()) thread.join();
}

}  // namespace

UtilThread::~UtilThread() {
  Join(m_Thread);
}

void UtilThread::Start() {
  // A thread that has finished still counts as joinable until it is joined, so a second Start does
  // nothing.
  if (!m_Callback || m_Thread.joinable()) return;
  m_Thread = std::thread([this] { RunGuarded([this] { m_Callback(ThreadStage::End); }); });
}

void UtillThread1::Init() {
  // Unpacking still under way holds the earlier Archives through its own pointer and stores its
  // result there.
  m_Archives = std::make_shared<Archives>();
}

void UtillThread1::ProcThreadPool(std::string zipData, std::string key) {
  RunInBackground([archives = m_Archives, data = std::move(zipData),
                   key = std::move(key)] { Unpack(*archives, data, key); },
                  [] {});
}

int UtillThread1::ZipUnZip(std::string_view zipData, const std::string& key) {
  Unpack(*m_Archives, zipData, key);
  return 0;
}

void UtillThread1::Unpack(Archives& archives, std::string_view zipData, const std::string& key) {
  auto unpacked = std::make_shared<ZipData>();
  unpacked->isComplete = !zipData.empty() && Zip::Load(unpacked->DataList, zipData) ? UNPACKED : FAILED;
  if (unpacked->isComplete == FAILED) unpacked->DataList.Clear();
  // The slow unpacking is done before the lock is taken, so lookups need not wait for it. The
  // entry goes in with its final state, which is why complete() sees MISSING until then.
  const std::lock_guard guard(archives.lock);
  archives.zipDatas.PutIfAbsent(key, std::move(unpacked));
}

int UtillThread1::complete(std::string_view key) const {
  const std::lock_guard guard(m_Archives->lock);
  const auto* archive = m_Archives->zipDatas.Find(key);
  return archive ? (*archive)->isComplete : MISSING;
}

std::optional<std::string> UtillThread1::GetFileByte(std::string_view key, std::string_view filename) const {
  const std::lock_guard guard(m_Archives->lock);
  const auto* archive = m_Archives->zipDatas.Find(key);
  const std::string* bytes = archive ? (*archive)->DataList.Find(filename) : nullptr;
  // Copies the bytes while the lock is held. An archive that failed was cleared, so it yields no
  // file.
  return bytes ? std::optional(*bytes) : std::nullopt;
}

UtillThread2::~UtillThread2() {
  // May run a second time after the component's own OnDestroyed: End only sets the flag again, and
  // Join skips a joined thread.
  OnDestroyed();
}

void UtillThread2::OnStart() {
  m_Thread = std::thread([this] { Drive(); });
}

void UtillThread2::OnDestroyed() {
  End();
  Join(m_Thread);
}

void UtillThread2::AddFunc(std::function<void()> heavyMethodDelegate) {
  const std::lock_guard guard(m_Lock);
  m_Methods.push_back(std::move(heavyMethodDelegate));
  m_Changed.notify_one();
}

void UtillThread2::End() {
  const std::lock_guard guard(m_Lock);
  m_IsLoop = false;
  m_Changed.notify_one();
}

void UtillThread2::Drive() {
  std::unique_lock lock(m_Lock);
  while (true) {
    // Woken with an empty queue, the thread can only have been told to end. Methods still queued
    // at End are run first.
    m_Changed.wait(lock, [this] { return !m_IsLoop || !m_Methods.empty(); });
    if (m_Methods.empty()) break;
    const std::function<void()> method = std::move(m_Methods.front());
    m_Methods.pop_front();
    // Released while the method runs, so that AddFunc and End need not wait for it, even when the
    // method itself calls them.
    lock.unlock();
    RunGuarded(method);
    lock.lock();
  }
  m_IsEnd = true;
}

UtillThread5::~UtillThread5() {
  Init();
}

void UtillThread5::Init() {
  // The order matters: only after the join does no other thread use m_Methods, so it can be
  // cleared without the lock. The flags are then reset for another StartProc.
  End();
  Join(m_Task);
  m_Methods.clear();
  m_IsLoop = true;
  m_IsEnd = false;
}

// Does not wake Drive. A method added while others run is normally started when one of them
// finishes.
void UtillThread5::AddFunc(Method heavyMethodDelegate) {
  const std::lock_guard guard(m_Lock);
  m_Methods.push_back(std::move(heavyMethodDelegate));
}

void UtillThread5::StartProc() {
  if (!m_Task.joinable()) m_Task = std::thread([this] { Drive(); });
}

void UtillThread5::End() {
  const std::lock_guard guard(m_Lock);
  m_IsLoop = false;
  m_Changed.notify_all();
}

void UtillThread5::Drive() {
  std::unique_lock lock(m_Lock);
  int running = 0;
  std::vector<std::thread> threads;
  // Ends by itself once nothing runs or waits, so methods should be queued before StartProc. After
  // End, those not yet started are left.
  while (m_IsLoop && (running > 0 || !m_Methods.empty())) {
    for (; !m_Methods.empty(); m_Methods.pop_front()) {
      ++running;
      // `running` is a local of Drive, held by reference; the joins below keep it alive until the
      // last thread is done.
      threads.emplace_back([this, &running, method = std::move(m_Methods.front())] {
        RunGuarded([&method] { method(); });
        const std::lock_guard guard(m_Lock);
        --running;
        m_Changed.notify_all();
      });
    }
    m_Changed.wait(lock);
  }
  // Finishing threads need the lock to lower `running`; joining them while holding it would block
  // forever.
  lock.unlock();
  for (std::thread& thread : threads) thread.join();
  m_IsEnd = true;
}

Step UtillThread5::Start(Method heavyMethodDelegate) {
  const auto done = std::make_shared<bool>(false);
  RunInBackground([method = std::move(heavyMethodDelegate)] { method(); }, [done] { *done = true; });
  co_await Until([done] { return *done; });
}

std::string UtillThread5::HeavyMethod() {
  std::this_thread::sleep_for(std::chrono::seconds(1));
  return "Complete5";
}

ENGINE_COMPONENT(UtillThread2);

}  // namespace game
