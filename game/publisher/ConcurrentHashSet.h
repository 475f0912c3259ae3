// A set for any thread.
#pragma once

#include <algorithm>
#include <mutex>
#include <stdexcept>
#include <unordered_set>
#include <vector>

namespace game::publisher {

template <class T>
class ConcurrentHashSet {
 public:
  using value_type = T;

  bool TryAdd(const T& item) {
    const std::lock_guard guard(m_Lock);
    return m_Items.insert(item).second;
  }
  bool TryRemove(const T& item) {
    const std::lock_guard guard(m_Lock);
    return m_Items.erase(item) > 0;
  }
  // For algorithms that fill a container; an item that is there already is a mistake to them.
  void push_back(const T& item) {
    if (!TryAdd(item)) throw std::invalid_argument("Item already exists in set.");
  }

  bool Contains(const T& item) const {
    const std::lock_guard guard(m_Lock);
    return m_Items.contains(item);
  }
  std::size_t Count() const {
    const std::lock_guard guard(m_Lock);
    return m_Items.size();
  }
  void Clear() {
    const std::lock_guard guard(m_Lock);
    m_Items.clear();
  }

  // A copy, which nobody changes while it is walked.
  std::vector<T> Values() const {
    const std::lock_guard guard(m_Lock);
    return {m_Items.begin(), m_Items.end()};
  }
  template <class Output>
  void CopyTo(Output output) const {
    std::ranges::copy(Values(), output);
  }

 private:
  mutable std::mutex m_Lock;
  std::unordered_set<T> m_Items;
};

}  // namespace game::publisher
