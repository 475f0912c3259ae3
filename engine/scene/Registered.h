// For component classes of which services need all living objects, without a walk over the tree.
#pragma once

#include <algorithm>
#include <vector>

namespace engine {

//   class Camera : public Component, public Registered<Camera> { ... };
template <class T>
class Registered {
 public:
  // By age, hidden ones and plain objects included; those that have gone may still be there.
  static const std::vector<T*>& Registry() { return Entries(); }

 protected:
  Registered() { Entries().push_back(static_cast<T*>(this)); }
  ~Registered() { std::erase(Entries(), static_cast<T*>(this)); }

 private:
  static std::vector<T*>& Entries() {
    static std::vector<T*>& entries = *new std::vector<T*>;  // outlives every object
    return entries;
  }
};

}  // namespace engine
