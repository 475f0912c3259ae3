// Who wants to hear of something. Any thread may add, remove and raise.
#pragma once

#include <functional>
#include <memory>
#include <mutex>
#include <utility>
#include <vector>

namespace game::publisher {

template <class... Arguments>
class Event {
 public:
  using Listener = std::function<void(Arguments...)>;

  // Gives the number by which the listener is removed.
  int Add(Listener listener) {
    const std::lock_guard guard(m_Lock);
    auto changed = std::make_shared<List>(*m_Listeners);
    changed->emplace_back(++m_Last, std::move(listener));
    m_Listeners = std::move(changed);
    return m_Last;
  }
  void Remove(int number) {
    const std::lock_guard guard(m_Lock);
    auto changed = std::make_shared<List>(*m_Listeners);
    std::erase_if(*changed, [number](const auto& entry) { return entry.first == number; });
    m_Listeners = std::move(changed);
  }
  void Clear() {
    const std::lock_guard guard(m_Lock);
    m_Listeners = std::make_shared<List>();
  }

  // In the order in which they were added; those who come or go meanwhile do not disturb it.
  void Raise(Arguments... arguments) const {
    const std::shared_ptr<const List> listeners = Listeners();  // kept until the last has heard
    for (const auto& [number, listener] : *listeners) listener(arguments...);
  }

 private:
  using List = std::vector<std::pair<int, Listener>>;
  std::shared_ptr<const List> Listeners() const {
    const std::lock_guard guard(m_Lock);
    return m_Listeners;
  }

  mutable std::mutex m_Lock;
  std::shared_ptr<const List> m_Listeners = std::make_shared<List>();
  int m_Last = 0;
};

}  // namespace game::publisher
