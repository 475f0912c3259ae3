// Callables that never allocate: lists refill every visible row each frame, handlers included.
#pragma once

#include <cstddef>
#include <new>
#include <type_traits>
#include <utility>

namespace engine {

template <class Signature>
class Callable;

// Holds any callable of up to 64 bytes inside itself; larger captures do not compile (capture a Ref to the
// screen instead of its parts). An empty one does nothing when called and returns a default value.
template <class Result, class... Arguments>
class Callable<Result(Arguments...)> {
 public:
  // The room is fixed, so the size of a Callable does not depend on what it holds, and a capture
  // that outgrows it is stopped by the assertion in the constructor.
  static constexpr std::size_t ROOM = 64;

  Callable() = default;
  Callable(std::nullptr_t) {}
  // The first condition keeps this template away from Callable itself. Without it, copying a
  // Callable that is not const would match here better than the copy constructor and try to wrap
  // one inside another.
  template <class F>
    requires(!std::is_same_v<std::remove_cvref_t<F>, Callable> &&
             std::is_invocable_r_v<Result, std::remove_cvref_t<F>&, Arguments...>)
  Callable(F&& function) {
    using Stored = std::remove_cvref_t<F>;
    static_assert(sizeof(Stored) <= ROOM, "the captures of this handler are too large");
    static_assert(alignof(Stored) <= alignof(std::max_align_t));
    // A null function pointer leaves the Callable empty, so the bool test and the call treat it
    // like nullptr.
    if constexpr (std::is_pointer_v<Stored>) {
      if (!function) return;
    }
    new (m_Room) Stored(std::forward<F>(function));
    m_Kind = &KIND_OF<Stored>;
  }
  Callable(const Callable& other) : m_Kind(other.m_Kind) {
    if (m_Kind) m_Kind->copy(m_Room, other.m_Room);
  }
  Callable(Callable&& other) noexcept : m_Kind(other.m_Kind) {
    if (m_Kind) m_Kind->move(m_Room, other.m_Room);
    // A move leaves the old object alive in its room. Reset destroys it there and leaves the
    // source empty.
    other.Reset();
  }
  Callable& operator=(const Callable& other) {
    // The copy is finished in a temporary first, so if copying the captures throws, this one keeps
    // its old callable.
    if (this != &other) *this = Callable(other);
    return *this;
  }
  Callable& operator=(Callable&& other) noexcept {
    // Without this test, Reset would destroy the captures before they could be moved.
    if (this == &other) return *this;
    Reset();
    m_Kind = other.m_Kind;
    if (m_Kind) m_Kind->move(m_Room, other.m_Room);
    other.Reset();
    return *this;
  }
  ~Callable() { Reset(); }

  explicit operator bool() const { return m_Kind != nullptr; }
  Result operator()(Arguments... arguments) const {
    if (m_Kind) return m_Kind->call(m_Room, std::forward<Arguments>(arguments)...);
    if constexpr (!std::is_void_v<Result>) return Result{};
  }

 private:
  struct Kind {
    Result (*call)(void*, Arguments&&...);
    void (*copy)(void*, const void*);
    void (*move)(void*, void*);
    void (*destroy)(void*);
  };
  // One table for each stored type. Its address in m_Kind is all that remembers the type, and null
  // stands for empty.
  template <class F>
  static constexpr Kind KIND_OF = {
      [](void* room, Arguments&&... arguments) -> Result {
        if constexpr (std::is_void_v<Result>) {
          (*static_cast<F*>(room))(std::forward<Arguments>(arguments)...);
        } else {
          return (*static_cast<F*>(room))(std::forward<Arguments>(arguments)...);
        }
      },
      [](void* to, const void* from) { new (to) F(*static_cast<const F*>(from)); },
      [](void* to, void* from) { new (to) F(std::move(*static_cast<F*>(from))); },
      [](void* room) { static_cast<F*>(room)->~F(); },
  };

  void Reset() {
    // The mark is cleared before the captures are destroyed, so a destructor that reaches back
    // here finds an empty Callable.
    if (const Kind* kind = std::exchange(m_Kind, nullptr)) kind->destroy(m_Room);
  }

  // Mutable, because the call is const but runs the stored object as not const, so a lambda may
  // change its own captures.
  alignas(std::max_align_t) mutable std::byte m_Room[ROOM];
  const Kind* m_Kind = nullptr;
};

using Handler = Callable<void()>;

}  // namespace engine
