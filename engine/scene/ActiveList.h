// Components that take their turn in a part of the frame beside the callbacks: animators, skeletons,
// particles.
#pragma once

#include <vector>

#include "engine/base/Living.h"

namespace engine {

// In the order in which they were added. The list may change while it is walked: who is added takes its turn
// in the same walk, who is removed takes none.
template <class T>
class ActiveList {
 public:
  void Add(T* item) {
    if (std::find(m_Items.begin(), m_Items.end(), item) == m_Items.end()) m_Items.push_back(item);
  }
  void Remove(T* item) { std::replace(m_Items.begin(), m_Items.end(), item, static_cast<T*>(nullptr)); }

  template <class Visit>
  void ForEach(Visit visit) {
    for (std::size_t i = 0; i < m_Items.size(); ++i) {
      if (m_Items[i]) visit(*m_Items[i]);
    }
    m_Items.erase(std::remove(m_Items.begin(), m_Items.end(), nullptr), m_Items.end());
  }

 private:
  std::vector<T*> m_Items;
};

}  // namespace engine
