#include "engine/base/Step.h"

#include <vector>

#include "engine/base/Clock.h"
#include "engine/base/Failures.h"
#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/scene/Node.h"

namespace engine {
namespace detail {

struct Wait {
  WaitKind kind = WaitKind::NONE;
  double until = 0;
  const Callable<bool()>* condition = nullptr;
};

// A started routine with everything it awaits. What the scheduler looks at in each frame fills one line of
// the cache.
struct alignas(64) Chain {
  RoutineLevel* innermost = nullptr;  // null once the outermost has returned
  Wait wait;
  std::int64_t waitsSince = 0;  // the frame in which the wait began
  int holders = 1;              // the scheduler, or whoever steps it by hand
  int orphans = 0;              // levels whose object has gone
  bool running = false;
  bool stopped = false;
  bool ended = false;

  RoutineLevel* outermost = nullptr;
  Chain* awaited = nullptr;  // whose end it waits for
  std::vector<Chain*> waiters;
  Component* owner = nullptr;
  Chain* previousOfOwner = nullptr;
  Chain* nextOfOwner = nullptr;

  void BelongTo(Component& component) {
    owner = &component;
    nextOfOwner = component.m_Routines;
    if (nextOfOwner) nextOfOwner->previousOfOwner = this;
    component.m_Routines = this;
  }
  void LeaveOwner() {
    if (!owner) return;
    if (previousOfOwner)
      previousOfOwner->nextOfOwner = nextOfOwner;
    else
      owner->m_Routines = nextOfOwner;
    if (nextOfOwner) nextOfOwner->previousOfOwner = previousOfOwner;
    owner = nullptr;
    previousOfOwner = nextOfOwner = nullptr;
  }
  static Chain* FirstOf(Component& component) { return component.m_Routines; }
};

namespace {

std::vector<Chain*> chains;  // in start order; each held once
bool someToFree = false;     // a chain has ended, or one of its objects has gone
int endOfFrameWaits = 0;
bool frameIsComplete = false;  // waits for the end of a frame that begin now are for the next one

std::string OriginOf(const Chain& chain) {
  if (!chain.owner) return "a routine";
  Ref<Node> node = chain.owner->GetNode();
  return Format("a routine of {0} on {1}", ComponentClass::NameOf(*chain.owner),
                node ? node->Path() : "no node");
}

void StopWaiting(Chain& chain) {
  if (chain.wait.kind == WaitKind::END_OF_FRAME) --endOfFrameWaits;
  if (chain.wait.kind == WaitKind::ROUTINE && chain.awaited) {
    std::erase(std::exchange(chain.awaited, nullptr)->waiters, &chain);
  }
  chain.wait.kind = WaitKind::NONE;
}

// Frees every function of the chain, innermost first, in a loop: chains grow without limit.
void Free(Chain& chain) {
  if (chain.ended) return;
  chain.ended = someToFree = true;
  Hold(&chain);
  StopWaiting(chain);
  chain.LeaveOwner();
  for (Chain* waiter : std::exchange(chain.waiters, {})) {
    waiter->awaited = nullptr;
    waiter->wait = {WaitKind::NEVER};
  }
  RoutineLevel* level = std::exchange(chain.innermost, nullptr);
  while (level) {
    RoutineLevel* outer = level->waiter;
    level->frame.destroy();
    level = outer;
  }
  Drop(&chain);
}

// Runs one slice. Afterwards the chain waits, or has ended.
void RunSlice(Chain& chain) {
  chain.running = true;
  chain.innermost->frame.resume();
  chain.running = false;
}

std::exception_ptr Finish(Chain& chain) {
  chain.ended = someToFree = true;
  chain.LeaveOwner();
  std::exception_ptr error = std::exchange(chain.outermost->error, nullptr);
  chain.outermost->frame.destroy();
  return error;
}

void LogEnd(const std::string& origin, const std::exception_ptr& error) {
  try {
    std::rethrow_exception(error);
  } catch (const std::exception& exception) {
    ReportFailure(origin, exception.what());
  } catch (...) {
    ReportFailure(origin, "an unknown error");
  }
}

// Whoever waits for the handle of a routine that ends goes on before any other routine does.
std::vector<Chain*> ready;

void RunOne(Chain& chain) {
  // No function goes on once its object has gone.
  if (chain.orphans > 0) return Free(chain);
  StopWaiting(chain);
  RunSlice(chain);
  if (chain.innermost) {
    if (chain.stopped || chain.orphans > 0) Free(chain);
    return;
  }
  const std::string origin = chain.outermost->error ? OriginOf(chain) : std::string();
  if (const std::exception_ptr error = Finish(chain)) LogEnd(origin, error);
  for (Chain* waiter : chain.waiters) {
    waiter->awaited = nullptr;
    Hold(waiter);
    ready.push_back(waiter);
  }
  chain.waiters.clear();
}

// The scheduler holds its chains until FreeEnded.
void Run(Chain& first) {
  const std::size_t base = ready.size();
  RunOne(first);
  while (ready.size() > base) {
    Chain* chain = ready[base];
    ready.erase(ready.begin() + static_cast<std::ptrdiff_t>(base));
    if (!chain->ended && !chain->running) RunOne(*chain);
    Drop(chain);
  }
}

bool IsOver(const Chain& chain, std::int64_t frame) {
  if (chain.waitsSince == frame) return false;
  switch (chain.wait.kind) {
    case WaitKind::FRAME:
      return true;
    case WaitKind::SECONDS:
      return clock::GameSeconds() >= chain.wait.until;
    case WaitKind::REAL_SECONDS:
      return clock::RealSeconds() >= chain.wait.until;
    default:
      return false;
  }
}

// The test may stop its own routine, in whose frame it lies: that waits until it has returned.
bool ConditionHolds(Chain& chain) {
  bool holds = false;
  chain.running = true;
  try {
    holds = (*chain.wait.condition)();
  } catch (...) {
    LogEnd(OriginOf(chain) + ", whose condition failed,", std::current_exception());
    chain.stopped = true;
  }
  chain.running = false;
  if (!chain.stopped && chain.orphans == 0) return holds;
  Free(chain);
  return false;
}

}  // namespace

RoutineLevel::RoutineLevel(Living* method_of) : object(method_of) {
  if (!object) return;
  next = object->m_Levels;
  if (next) next->previous = this;
  object->m_Levels = this;
}

RoutineLevel::~RoutineLevel() {
  if (orphaned && chain) --chain->orphans;
  if (!object) return;
  if (previous)
    previous->next = next;
  else
    object->m_Levels = next;
  if (next) next->previous = previous;
}

void RoutineLevel::Orphan(Living&, RoutineLevel*& levels) {
  for (RoutineLevel* level = std::exchange(levels, nullptr); level;) {
    RoutineLevel* following = level->next;
    level->object = nullptr;
    level->previous = level->next = nullptr;
    level->orphaned = true;
    if (level->chain) ++level->chain->orphans;
    someToFree = true;
    level = following;
  }
}

void Hold(Chain* chain) {
  ++chain->holders;
}
void Drop(Chain* chain) {
  if (--chain->holders == 0) delete chain;
}

double SecondsFromNow(WaitKind kind, double seconds) {
  // A sum of frames may fall short of the length by its rounding.
  constexpr double ROUNDING = 1e-6;
  return (kind == WaitKind::SECONDS ? clock::GameSeconds() : clock::RealSeconds()) + seconds - ROUNDING;
}

void Suspend(RoutineLevel& level, WaitKind kind, double until, const Callable<bool()>* condition) {
  Chain& chain = *level.chain;
  chain.wait = {kind, until, condition};
  chain.waitsSince = clock::FrameNumber();
  if (kind != WaitKind::END_OF_FRAME) return;
  ++endOfFrameWaits;
  if (frameIsComplete) ++chain.waitsSince;
}

bool SuspendFor(RoutineLevel& level, Chain* other) {
  if (other == level.chain) {  // it would wait for itself
    Suspend(level, WaitKind::NEVER);
    return true;
  }
  Suspend(level, WaitKind::ROUTINE);
  level.chain->awaited = other;
  other->waiters.push_back(level.chain);
  return true;
}

std::coroutine_handle<> Enter(RoutineLevel& waiter, RoutineLevel& child) {
  if (child.orphaned) throw MissingObject("a routine was awaited whose object has gone");
  child.waiter = &waiter;
  child.chain = waiter.chain;
  waiter.chain->innermost = &child;
  return child.frame;
}

std::coroutine_handle<> Leave(RoutineLevel& level) noexcept {
  Chain& chain = *level.chain;
  RoutineLevel* waiter = level.waiter;
  // No function goes on once its object has gone: the chain is freed with this level still in it.
  if (waiter && waiter->orphaned) return std::noop_coroutine();
  if (level.orphaned) {
    level.orphaned = false;
    --chain.orphans;
  }
  chain.innermost = waiter;
  return waiter ? waiter->frame : std::noop_coroutine();
}

}  // namespace detail

using detail::Chain;
using detail::WaitKind;

bool Routine::IsRunning() const {
  return m_Chain && !m_Chain->ended && !m_Chain->stopped;
}

void Routine::Stop() {
  if (!IsRunning()) return;
  m_Chain->stopped = true;
  if (!m_Chain->running) detail::Free(*m_Chain);
}

HandRoutine::HandRoutine(Step step) : m_Chain(new Chain) {
  if (!step || step.Level().orphaned) {
    m_Chain->ended = true;
    return;
  }
  m_Chain->outermost = m_Chain->innermost = step.Release();
  m_Chain->innermost->chain = m_Chain;
}

HandRoutine::~HandRoutine() {
  detail::Free(*m_Chain);
  detail::Drop(m_Chain);
}

bool HandRoutine::Next() {
  if (m_Chain->ended) return false;
  if (m_Chain->orphans == 0) {
    detail::StopWaiting(*m_Chain);
    detail::RunSlice(*m_Chain);
  }
  if (m_Chain->innermost) {
    if (m_Chain->orphans == 0) return true;
    detail::Free(*m_Chain);
    return false;
  }
  if (std::exception_ptr error = detail::Finish(*m_Chain)) std::rethrow_exception(error);
  return false;
}

bool HandRoutine::IsWaiting() const {
  return !m_Chain->ended;
}

bool HandRoutine::IsWaitOver() const {
  if (m_Chain->ended || m_Chain->wait.kind == WaitKind::NONE) return true;
  if (m_Chain->wait.kind == WaitKind::CONDITION) return (*m_Chain->wait.condition)();
  if (m_Chain->wait.kind == WaitKind::ROUTINE) return !m_Chain->awaited || m_Chain->awaited->ended;
  return detail::IsOver(*m_Chain, clock::FrameNumber());
}

namespace routines {

Routine Start(Component& owner, Step step) {
  Ref<Node> node = owner.GetNode();
  if (!step || step.Level().orphaned || owner.IsGone() || !node || !node->ActiveInTree()) return {};
  Chain* chain = new Chain;
  chain->outermost = chain->innermost = step.Release();
  chain->innermost->chain = chain;
  chain->BelongTo(owner);
  detail::chains.push_back(chain);
  Routine routine(chain);
  detail::Run(*chain);
  return routine;
}

void StopAllOf(Component& owner) {
  std::vector<Routine> running;
  for (Chain* chain = Chain::FirstOf(owner); chain; chain = chain->nextOfOwner) running.emplace_back(chain);
  for (Routine& routine : running) routine.Stop();
}

void Resume() {
  const std::int64_t frame = clock::FrameNumber();
  // Those started meanwhile have had their slice of this frame.
  for (std::size_t i = 0, count = detail::chains.size(); i < count; ++i) {
    // Thousands of routines do not fit into the cache: fetch those whose turn comes soon.
    if (i + 8 < count) __builtin_prefetch(detail::chains[i + 8]);
    if (i + 4 < count) {
      // An ended one has none.
      if (const auto* level = reinterpret_cast<const std::byte*>(detail::chains[i + 4]->innermost)) {
        __builtin_prefetch(level);
        __builtin_prefetch(level + 64);
      }
    }
    Chain& chain = *detail::chains[i];
    if (chain.ended || chain.running) continue;
    if (chain.orphans > 0) {
      detail::Free(chain);
    } else if (chain.wait.kind == WaitKind::CONDITION) {
      if (chain.waitsSince != frame && detail::ConditionHolds(chain)) detail::Run(chain);
    } else if (detail::IsOver(chain, frame)) {
      detail::Run(chain);
    }
  }
  FreeEnded();
}

void ResumeEndOfFrame() {
  if (detail::endOfFrameWaits == 0) return;
  const std::int64_t frame = clock::FrameNumber();
  detail::frameIsComplete = true;
  for (std::size_t i = 0, count = detail::chains.size(); i < count; ++i) {
    Chain& chain = *detail::chains[i];
    if (chain.ended || chain.running || chain.wait.kind != WaitKind::END_OF_FRAME) continue;
    if (chain.waitsSince <= frame) detail::Run(chain);
  }
  detail::frameIsComplete = false;
}

void FreeEnded() {
  if (!detail::someToFree) return;
  detail::someToFree = false;
  for (std::size_t i = 0; i < detail::chains.size(); ++i) {
    Chain& chain = *detail::chains[i];
    if (chain.orphans > 0 && !chain.running) detail::Free(chain);
  }
  std::erase_if(detail::chains, [](Chain* chain) {
    if (!chain->ended) return false;
    detail::Drop(chain);
    return true;
  });
}

std::size_t Count() {
  return static_cast<std::size_t>(
      std::ranges::count_if(detail::chains, [](Chain* chain) { return !chain->ended; }));
}

std::string Describe() {
  static constexpr const char* WAITS[] = {"nothing",         "the next frame", "seconds",
                                          "real seconds",    "a condition",    "the end of the frame",
                                          "another routine", "nothing ever"};
  std::string text;
  for (Chain* chain : detail::chains) {
    if (chain->ended) continue;
    text +=
        Format("{0}, waiting for {1}\n", detail::OriginOf(*chain), WAITS[static_cast<int>(chain->wait.kind)]);
  }
  return text;
}

}  // namespace routines
}  // namespace engine
