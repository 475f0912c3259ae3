// Step routines: work that goes on over many frames, written as one function.
//
//   Step Window::Drive() {
//     co_await FadeIn();  // another routine: this one goes on in the frame in which it ends
//     co_await Until([this] { return m_Closed; });
//     co_await Seconds(0.5f);
//   }
//
// Calling such a function only makes the routine. It runs when it is started on a component (StartRoutine) or
// awaited, at once, up to its first wait. A started routine belongs to the object it was started on; an
// awaited one to its waiter's chain. A routine that is a method of a living object also ends when that object
// goes, with the whole chain in which it stands. Arguments are taken by value.
#pragma once

#include <concepts>
#include <coroutine>
#include <cstdint>
#include <exception>
#include <optional>
#include <string>
#include <type_traits>
#include <utility>

#include "engine/base/Callable.h"
#include "engine/base/Living.h"

namespace engine {

class Component;
template <class T>
class StepOf;
using Step = StepOf<void>;

namespace detail {

struct Chain;

// One function of a chain; the base of every promise.
struct RoutineLevel {
  std::coroutine_handle<> frame;
  RoutineLevel* waiter = nullptr;  // the level that awaits this one
  Chain* chain = nullptr;
  Living* object = nullptr;  // whose method it is
  bool orphaned = false;     // the object has gone
  RoutineLevel* previous = nullptr;
  RoutineLevel* next = nullptr;
  std::exception_ptr error;

  RoutineLevel() = default;
  explicit RoutineLevel(Living* method_of);
  ~RoutineLevel();
  RoutineLevel(const RoutineLevel&) = delete;
  RoutineLevel& operator=(const RoutineLevel&) = delete;

  static void Orphan(Living& object, RoutineLevel*& levels);
  static void* operator new(std::size_t size);
  static void operator delete(void* memory, std::size_t size);
};

enum class WaitKind : std::uint8_t {
  NONE,
  FRAME,
  SECONDS,
  REAL_SECONDS,
  CONDITION,
  END_OF_FRAME,
  ROUTINE,
  NEVER
};

void Suspend(RoutineLevel& level, WaitKind kind, double until = 0,
             const Callable<bool()>* condition = nullptr);
bool SuspendFor(RoutineLevel& level, Chain* other);
// Enters `child` as the innermost level; throws MissingObject when the object whose method it is has gone.
std::coroutine_handle<> Enter(RoutineLevel& waiter, RoutineLevel& child);
// The level has returned: whom to go on with.
std::coroutine_handle<> Leave(RoutineLevel& level) noexcept;
void Hold(Chain* chain);
void Drop(Chain* chain);
double SecondsFromNow(WaitKind kind, double seconds);

struct FinalWait {
  bool await_ready() noexcept { return false; }
  template <class Promise>
  std::coroutine_handle<> await_suspend(std::coroutine_handle<Promise> frame) noexcept {
    return Leave(frame.promise());
  }
  void await_resume() noexcept {}
};

template <class T>
struct Result {
  std::optional<T> value;
  template <class U>
    requires std::convertible_to<U, T>
  void return_value(U&& result) {
    value.emplace(std::forward<U>(result));
  }
  T Take() { return std::move(*value); }
};
template <>
struct Result<void> {
  void return_void() {}
  void Take() {}
};

template <class T>
struct StepWaiter;

template <class T>
struct Promise : RoutineLevel, Result<T> {
  Promise() { frame = std::coroutine_handle<Promise>::from_promise(*this); }
  // The first argument is the method's object. The pointer conversion fails quietly for the incomplete type
  // of a lambda.
  template <class Self, class... Rest>
  explicit Promise(Self& self, Rest&...) : RoutineLevel(AsLiving(self)) {
    frame = std::coroutine_handle<Promise>::from_promise(*this);
  }
  template <class Self>
  static Living* AsLiving(Self& self) {
    if constexpr (std::is_convertible_v<Self*, Living*>) {
      return &self;
    } else {
      return nullptr;
    }
  }

  StepOf<T> get_return_object();
  std::suspend_always initial_suspend() noexcept { return {}; }
  FinalWait final_suspend() noexcept { return {}; }
  void unhandled_exception() { error = std::current_exception(); }
};

}  // namespace detail

// A routine that has not been started yet: a movable value that may be stored, handed on, or dropped without
// ever running.
template <class T>
class [[nodiscard]] StepOf {
 public:
  using promise_type = detail::Promise<T>;

  StepOf() = default;
  StepOf(StepOf&& other) noexcept : m_Level(std::exchange(other.m_Level, nullptr)) {}
  StepOf& operator=(StepOf&& other) noexcept {
    std::swap(m_Level, other.m_Level);
    return *this;
  }
  ~StepOf() {
    if (m_Level) m_Level->frame.destroy();
  }
  explicit operator bool() const { return m_Level != nullptr; }

  // Awaiting an empty one goes on at once.
  detail::StepWaiter<T> operator co_await() && { return detail::StepWaiter<T>{std::move(*this)}; }

  // For the scheduler.
  promise_type& Level() { return *m_Level; }
  promise_type* Release() { return std::exchange(m_Level, nullptr); }

 private:
  friend promise_type;
  explicit StepOf(promise_type* level) : m_Level(level) {}
  promise_type* m_Level = nullptr;
};

namespace detail {

template <class T>
StepOf<T> Promise<T>::get_return_object() {
  return StepOf<T>(this);
}

template <class T>
struct StepWaiter {
  StepOf<T> step;
  Promise<T>* level = nullptr;

  bool await_ready() { return !step; }
  template <class Waiting>
  std::coroutine_handle<> await_suspend(std::coroutine_handle<Waiting> waiter) {
    std::coroutine_handle<> next = Enter(waiter.promise(), step.Level());
    level = step.Release();  // the chain owns it now
    return next;
  }
  T await_resume() {
    if (!level) return T();
    struct Ended {
      Promise<T>* level;
      ~Ended() { level->frame.destroy(); }
    } ended{level};
    if (level->error) std::rethrow_exception(std::exchange(level->error, nullptr));
    return level->Take();
  }
};

}  // namespace detail

// What a routine waits for. Each lasts at least to the next frame, but for Until, which tests its condition
// first.
struct NextFrame {
  bool await_ready() { return false; }
  template <class Promise>
  void await_suspend(std::coroutine_handle<Promise> frame) {
    detail::Suspend(frame.promise(), detail::WaitKind::FRAME);
  }
  void await_resume() {}
};

// After the picture of this frame is complete.
struct EndOfFrame {
  bool await_ready() { return false; }
  template <class Promise>
  void await_suspend(std::coroutine_handle<Promise> frame) {
    detail::Suspend(frame.promise(), detail::WaitKind::END_OF_FRAME);
  }
  void await_resume() {}
};

// Game time, which stands still while the game is in the background.
struct Seconds {
  explicit Seconds(double length) : seconds(length) {}
  double seconds;
  bool await_ready() { return false; }
  template <class Promise>
  void await_suspend(std::coroutine_handle<Promise> frame) {
    constexpr auto KIND = detail::WaitKind::SECONDS;
    detail::Suspend(frame.promise(), KIND, detail::SecondsFromNow(KIND, seconds));
  }
  void await_resume() {}
};

struct RealSeconds {
  explicit RealSeconds(double length) : seconds(length) {}
  double seconds;
  bool await_ready() { return false; }
  template <class Promise>
  void await_suspend(std::coroutine_handle<Promise> frame) {
    constexpr auto KIND = detail::WaitKind::REAL_SECONDS;
    detail::Suspend(frame.promise(), KIND, detail::SecondsFromNow(KIND, seconds));
  }
  void await_resume() {}
};

// Goes on at once when the condition holds, else tests it once a frame.
struct Until {
  explicit Until(Callable<bool()> test) : condition(std::move(test)) {}
  Callable<bool()> condition;
  bool await_ready() { return condition(); }
  template <class Promise>
  void await_suspend(std::coroutine_handle<Promise> frame) {
    detail::Suspend(frame.promise(), detail::WaitKind::CONDITION, 0, &condition);
  }
  void await_resume() {}
};

// Never goes on; the routine ends with its owner.
struct Forever {
  bool await_ready() { return false; }
  template <class Promise>
  void await_suspend(std::coroutine_handle<Promise> frame) {
    detail::Suspend(frame.promise(), detail::WaitKind::NEVER);
  }
  void await_resume() {}
};

// A started routine. Dropping the handle stops nothing. Awaiting it goes on when the routine ends, at once
// when it has ended already, and never when it is stopped meanwhile.
class Routine {
 public:
  Routine() = default;
  explicit Routine(detail::Chain* chain) : m_Chain(chain) {
    if (m_Chain) detail::Hold(m_Chain);
  }
  Routine(const Routine& other) : Routine(other.m_Chain) {}
  Routine(Routine&& other) noexcept : m_Chain(std::exchange(other.m_Chain, nullptr)) {}
  Routine& operator=(Routine other) noexcept {
    std::swap(m_Chain, other.m_Chain);
    return *this;
  }
  ~Routine() {
    if (m_Chain) detail::Drop(m_Chain);
  }

  bool IsRunning() const;
  // Stops it with everything it awaits, but not a started routine whose handle it waits for. Harmless when it
  // has ended. A routine that stops itself runs on to its next wait; if it returns before, it has ended
  // normally.
  void Stop();

  bool await_ready() const { return !IsRunning(); }
  template <class Promise>
  bool await_suspend(std::coroutine_handle<Promise> frame) {
    return detail::SuspendFor(frame.promise(), m_Chain);
  }
  void await_resume() const {}

 private:
  detail::Chain* m_Chain = nullptr;
};

// A routine stepped by hand, without a frame loop. Errors pass through to whoever steps it.
class HandRoutine {
 public:
  explicit HandRoutine(Step step);
  ~HandRoutine();
  HandRoutine(const HandRoutine&) = delete;
  HandRoutine& operator=(const HandRoutine&) = delete;

  // Runs to the next wait, whatever the last one was for. False when the routine has ended, now or before.
  bool Next();
  bool IsWaiting() const;   // false once it has ended
  bool IsWaitOver() const;  // whether what it waits for has come, so that the stepper can wait for it in turn

 private:
  detail::Chain* m_Chain;
};

// For the frame loop and for components.
namespace routines {
Routine Start(Component& owner, Step step);
void StopAllOf(Component& owner);
void Resume();  // everything whose wait is over, in start order
void ResumeEndOfFrame();
void FreeEnded();  // before the objects of this frame are freed
std::size_t Count();
std::string Describe();  // owner and wait of each running routine, a line each, for messages
}  // namespace routines

}  // namespace engine

// What a routine refers to may have gone before its next step: arguments are values. A lambda is its own
// first argument, and constant; its type is not complete yet, which tells it from others. It must not capture
// anything, since it may have gone as well.
template <class T, class First, class... Rest>
struct std::coroutine_traits<engine::StepOf<T>, First, Rest...> {
  static_assert((!std::is_reference_v<Rest> && ...), "routines take their arguments by value");
  using Self = std::remove_reference_t<First>;
  static constexpr bool IS_LAMBDA = !requires { sizeof(Self); };
  static_assert(!std::is_rvalue_reference_v<First> && (!std::is_const_v<Self> || IS_LAMBDA),
                "routines take their arguments by value");
  using promise_type = typename engine::StepOf<T>::promise_type;
};
