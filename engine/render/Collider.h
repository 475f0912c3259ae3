// Areas in the world that a ray meets, for tools that ask what stands under the pointer.
#pragma once

#include <cstdint>

#include "engine/render/Camera.h"
#include "engine/scene/Registered.h"

namespace engine {

// A rectangle in the plane of its node.
class Collider : public Component {
 public:
  static void Describe(Description& description);
  const Rect& Area() const { return m_Area; }
  void SetArea(const Rect& area) { m_Area = area; }

 private:
  Rect m_Area{-0.5f, -0.5f, 1, 1};
  Registered<Collider> m_Registered{this};
};

// The nearest one on these layers that the ray from a camera through a screen point meets within a distance.
Ref<Collider> FindCollider(const Camera& camera, Vec2 screen, float distance, std::uint64_t layers);

}  // namespace engine
