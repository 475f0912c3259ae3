// For component classes of which services need all living objects, without a walk over the tree.
#pragma once

#include <algorithm>
#include <vector>

namespace engine {

//   class Camera : public Component {
//     ...
//     Registered<Camera> m_Registered{this};
//   };
template <class T>
class Registered {
 public:
  explicit Registered(T* object) : m_Object(object) { Entries().push_back(object); }
  ~Registered() { std::erase(Entries(), m_Object); }
  Registered(const Registered&) = delete;
  Registered& operator=(const Registered&) = delete;

  // By age, hidden ones and plain objects included; those that have gone may still be there.
  static const std::vector<T*>& All() { return Entries(); }

 private:
  static std::vector<T*>& Entries() {
    static std::vector<T*>& entries = *new std::vector<T*>;  // outlives every object
    return entries;
  }

  T* m_Object;
};

}  // namespace engine
