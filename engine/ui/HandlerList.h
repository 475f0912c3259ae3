// Handlers of an event that may change while they run: cleared ones run no more, new ones wait for the next
// time. Setting the same number of handlers again allocates nothing.
#pragma once

#include <cstdint>
#include <utility>
#include <vector>

#include "engine/base/Callable.h"

namespace engine {

template <class Signature>
class HandlerList;

template <class... Arguments>
class HandlerList<void(Arguments...)> {
 public:
  using Function = Callable<void(Arguments...)>;

  void Add(Function handler) {
    if (handler) m_Handlers.push_back(std::move(handler));
  }
  void Clear() {
    m_Handlers.clear();
    ++m_Version;
  }
  bool IsEmpty() const { return m_Handlers.empty(); }

  void Call(Arguments... arguments) const {
    const std::uint32_t version = m_Version;
    const std::size_t count = m_Handlers.size();
    for (std::size_t i = 0; i < count && version == m_Version; ++i) {
      // A copy, since the list may drop the handler while it runs.
      const Function handler = m_Handlers[i];
      handler(arguments...);
    }
  }

 private:
  std::vector<Function> m_Handlers;
  std::uint32_t m_Version = 0;
};

}  // namespace engine
