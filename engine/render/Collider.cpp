/*
 * Finds the nearest collider under a screen point by meeting the ray with the plane of each one in
 * turn, with the camera's matrix computed once for all.
 */
#include "engine/render/Collider.h"

#include "engine/render/Layers.h"
#include "engine/scene/Description.h"

namespace engine {

void Collider::Describe(Description& description) {
  description.Field("area", &Collider::m_Area);
}

Ref<Collider> FindCollider(const Camera& camera, Vec2 screen, float distance, std::uint64_t layers) {
  Ref<Collider> nearest;
  const Matrix screenFromWorld = camera.Projection() * camera.ViewMatrix();
  for (Collider* collider : Registered<Collider>::All()) {
    if (collider->IsGone() || !collider->IsOn()) continue;
    const Node& node = *collider->GetNode();
    if (!(layers & layers::Bit(node.Layer()))) continue;
    const std::optional<Vec2> point = camera.ScreenToPlaneOf(screen, screenFromWorld, node);
    if (!point || !collider->Area().Contains(*point)) continue;
    const float away = camera.WorldToScreen(node.ToWorld(Vec3(*point, 0))).z;
    // The limit shrinks with each hit, so at equal distance the later one wins. Negative distances
    // must go, as ScreenToPlaneOf lets them through for orthographic cameras.
    if (away < 0 || away > distance) continue;
    distance = away;
    nearest = collider;
  }
  return nearest;
}

ENGINE_COMPONENT(Collider);

}  // namespace engine
