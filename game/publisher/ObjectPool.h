// Objects that are used again instead of made anew. The pool keeps as many idle ones as were in use at once,
// and lets one go every ten seconds while nobody needs it. For any thread.
#pragma once

#include <functional>
#include <memory>
#include <mutex>
#include <stdexcept>
#include <typeinfo>
#include <vector>

#include "engine/base/Living.h"
#include "game/publisher/AccurateTimer.h"
#include "game/publisher/Concurrency.h"

namespace game::publisher {

// The rules, without the clock.
template <class T>
class IdleObjects {
 public:
  std::shared_ptr<T> Spawn() {
    {
      const std::lock_guard guard(m_Lock);
      if (!m_Idle.empty()) {
        std::shared_ptr<T> object = std::move(m_Idle.back());
        m_Idle.pop_back();
        return object;
      }
      ++m_MaxCount;
    }
    return std::make_shared<T>();
  }

  void Despawn(std::shared_ptr<T> object) {
    if (!object) return;
    if (resetAction) resetAction(*object);
    const std::lock_guard guard(m_Lock);
    if (m_Idle.size() < m_MaxCount) m_Idle.push_back(std::move(object));
  }

  bool Shrink() {  // false when there was nothing to let go
    const std::lock_guard guard(m_Lock);
    if (m_Idle.empty()) return false;
    m_Idle.pop_back();
    --m_MaxCount;
    return true;
  }

  std::size_t IdleCount() const {
    const std::lock_guard guard(m_Lock);
    return m_Idle.size();
  }

  std::function<void(T&)> resetAction;

 private:
  mutable std::mutex m_Lock;
  std::vector<std::shared_ptr<T>> m_Idle;
  std::size_t m_MaxCount = 0;
};

template <class T>
struct ObjectPool {
  static std::shared_ptr<T> Spawn() { return Pool().Spawn(); }
  static void Despawn(std::shared_ptr<T> object) { Pool().Despawn(std::move(object)); }

  // What is done to each object that comes back. Only once for each kind, before the first comes back.
  static void SetResetAction(std::function<void(T&)> action) {
    if (Pool().resetAction) {
      throw std::logic_error(engine::detail::ReadableName(typeid(T)) + " is already had Reset Action.");
    }
    Pool().resetAction = std::move(action);
  }

 private:
  static constexpr std::int64_t SHRINK = 10'000, SHRINK_WHEN_EMPTY = 100'000;  // milliseconds

  static IdleObjects<T>& Pool() {
    static IdleObjects<T>& pool = *new IdleObjects<T>;
    // Once the pool is there: the timer keeps its own lists in one.
    static ConcurrentBoolIndicator isShrinking;
    if (!isShrinking.CheckAndToggle()) AccurateTimer::Schedule(Shrink, SHRINK);
    return pool;
  }
  static void Shrink() { AccurateTimer::Schedule(Shrink, Pool().Shrink() ? SHRINK : SHRINK_WHEN_EMPTY); }
};

}  // namespace game::publisher
