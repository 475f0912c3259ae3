/*
 * Turns points between screen pixels, view fractions, world space and a node's plane, and keeps
 * the settings that this depends on. The conversions start from PixelArea(), the view's share of
 * the target's size, and most also use the node's position and rotation; they are worked out
 * afresh at each call. Setters that change the geometry of the picture mark the canvases, but only
 * when the value differs. Planes are hit through ScreenToPlaneOf, which takes the combined matrix
 * so that a caller can compute it once for many planes.
 */
#include "engine/render/Camera.h"

#include <glm/gtc/matrix_transform.hpp>

#include "engine/base/Text.h"
#include "engine/host/Screen.h"
#include "engine/render/Layers.h"
#include "engine/scene/Description.h"
#include "engine/ui/Layout.h"

namespace engine {
namespace {

// How far a camera sees, in world units. Stories stand a thousand apart.
constexpr float NEAREST = 0.1f, FARTHEST = 1000;

}  // namespace

void Camera::Describe(Description& description) {
  description.Field("depth", &Camera::m_Depth);
  description.Field("layers", &Camera::LayerNames, &Camera::SetLayerNames);
  // Bound to the setters from here to the field of view, because those mark the canvases; a bare
  // member would change without that.
  description.Field("view", &Camera::View, &Camera::SetView);
  description.Field("perspective", &Camera::IsPerspective, &Camera::SetPerspective);
  description.Field("halfHeight", &Camera::HalfHeight, &Camera::SetHalfHeight);
  description.Field("fieldOfView", &Camera::FieldOfView, &Camera::SetFieldOfView);
  description.Field("clear", &Camera::m_ClearColor);
  description.Field("main", &Camera::m_Main);
}

std::string Camera::LayerNames() const {
  if (m_Mask == layers::ALL) return "all";
  std::vector<std::string> names;
  for (int layer = 0; layer < 64; ++layer) {
    if (m_Mask & layers::Bit(layer)) names.emplace_back(layers::Name(layer));
  }
  return Join(names, ", ");
}

void Camera::SetLayerNames(const std::string& names) {
  // The mask starts afresh, so an empty text leaves no layers. The loop passes over "all" so that
  // it is not looked up as a layer's name.
  m_Mask = names == "all" ? layers::ALL : 0;
  for (const std::string& part : Split(names, ",")) {
    const std::string_view name = TrimBlanks(part);
    if (!name.empty() && name != "all") m_Mask |= layers::Bit(layers::Number(name));
  }
}

void Camera::SetView(const Rect& view) {
  constexpr float MOST = 100;  // screens: graphics drivers crash at views of millions of pixels
  for (const float share : {view.x, view.y, view.width, view.height}) {
    // Negated so that NaN fails too. One bad share keeps the whole old view; a width of 100 is
    // already too much.
    if (!(std::abs(share) < MOST)) return;
  }
  if (m_View == view) return;
  m_View = view;
  layout::MarkCanvases();
}
void Camera::SetPerspective(bool perspective) {
  if (m_Perspective == perspective) return;
  m_Perspective = perspective;
  layout::MarkCanvases();
}
void Camera::SetHalfHeight(float units) {
  if (m_HalfHeight == units) return;
  m_HalfHeight = units;
  layout::MarkCanvases();
}
void Camera::SetFieldOfView(float degrees) {
  if (m_FieldOfView == degrees) return;
  m_FieldOfView = degrees;
  layout::MarkCanvases();
}
void Camera::SetTarget(RenderTexturePtr target) {
  if (m_Target == target) return;
  m_Target = std::move(target);
  layout::MarkCanvases();
}

std::vector<Ref<Camera>> Camera::All() {
  std::vector<Ref<Camera>> cameras;
  for (Camera* camera : Registered<Camera>::All()) {
    if (camera->IsGone()) continue;
    const Ref<Node> node = camera->GetNode();
    if (node && node->ActiveInTree()) cameras.emplace_back(camera);
  }
  return cameras;
}

Ref<Camera> Camera::Main() {
  const std::vector<Ref<Camera>> cameras = All();
  // The first marked camera wins when several are marked. Null comes back only when no camera is
  // on an active node.
  for (const Ref<Camera>& camera : cameras) {
    if (camera->m_Main) return camera;
  }
  return cameras.empty() ? nullptr : cameras.front();
}

Vec2 Camera::TargetSize() const {
  return m_Target ? Vec2(m_Target->Width(), m_Target->Height()) : screen::Size();
}

Rect Camera::PixelArea() const {
  // A view of {0.5, 0, 0.5, 1} on a target of 800 by 600 gives {400, 0, 400, 600}.
  const Vec2 size = TargetSize();
  return {m_View.x * size.x, m_View.y * size.y, m_View.width * size.x, m_View.height * size.y};
}

float Camera::HalfHeightAt(float distance) const {
  // At 60 degrees and a distance of 10 this is 10 × tan 30°, about 5.77 units. A negative distance
  // gives a negative result.
  return m_Perspective ? distance * std::tan(glm::radians(m_FieldOfView) * 0.5f) : m_HalfHeight;
}

// The member only holds the latest result, so a reference kept from one call changes with the
// next. The conjugate undoes the node's rotation, which takes a unit quaternion.
const Matrix& Camera::ViewMatrix() const {
  const Ref<Node> node = GetNode();
  if (!node) return m_ViewMatrix = Matrix(1);
  // Its scale does not count, so a camera below a scaled part sees as usual.
  return m_ViewMatrix = glm::mat4_cast(glm::conjugate(node->WorldRotation())) *
                        glm::translate(Matrix(1), -node->Position());
}

const Matrix& Camera::Projection() const {
  const Rect area = PixelArea();
  const float aspect = area.height > 0 ? area.width / area.height : 1;
  if (m_Perspective) {
    return m_Projection = glm::perspectiveLH_NO(glm::radians(m_FieldOfView), aspect, NEAREST, FARTHEST);
  }
  const float height = m_HalfHeight, width = height * aspect;
  // Depth may begin at 0 here; a perspective matrix needs a near plane above 0 to tell depths
  // apart.
  return m_Projection = glm::orthoLH_NO(-width, width, -height, height, 0.0f, FARTHEST);
}

Vec2 Camera::ScreenToView(Vec2 screen) const {
  const Rect area = PixelArea();
  return {area.width > 0 ? (screen.x - area.x) / area.width : 0,
          area.height > 0 ? (screen.y - area.y) / area.height : 0};
}

Vec3 Camera::WorldToScreen(Vec3 world) const {
  const Vec3 seen = Vec3(ViewMatrix() * Vec4(world, 1));
  const Rect area = PixelArea();
  // A point in the camera's own plane has no place on a perspective screen; its direction does.
  const float distance = m_Perspective && seen.z == 0 ? NEAREST : seen.z;
  const float half = HalfHeightAt(distance);
  // Pixels per world unit at that depth: a view 1080 high with a half height of 3.75 gives 540 /
  // 3.75 = 144. Behind a perspective camera it is negative and mirrors the point, so callers must
  // look at z.
  const float pixels = half != 0 ? area.height * 0.5f / half : 0;
  return {area.x + area.width * 0.5f + seen.x * pixels, area.y + area.height * 0.5f + seen.y * pixels,
          seen.z};
}

// The reverse of WorldToScreen, with the distance measured along the view's axis and not along the
// ray. A view without height gives the point straight ahead.
Vec3 Camera::ScreenToWorld(Vec2 screen, float distance) const {
  const Rect area = PixelArea();
  const float unit = area.height > 0 ? HalfHeightAt(distance) / (area.height * 0.5f) : 0;
  const Vec2 offset = (screen - area.Center()) * unit;
  const Ref<Node> node = GetNode();
  if (!node) return Vec3(offset, distance);
  return node->Position() + node->WorldRotation() * Vec3(offset, distance);
}

std::optional<Vec2> Camera::ScreenToPlaneOf(Vec2 screen, const Matrix& screenFromWorld,
                                            const Node& plane) const {
  // The plane's points (x, y, 0) go to the screen by three columns of the whole matrix. Setting the place on
  // the screen gives two linear equations for x and y; a scale of 0 on z does no harm.
  const Matrix whole = screenFromWorld * plane.WorldMatrix();
  const Vec2 view = ScreenToView(screen) * 2.0f - 1.0f;
  // From clip[axis] = seen × w at z = 0: the factors of x and y, then the constant, of a sum that
  // must be 0. glm takes the column first.
  const auto row = [&whole](int axis, float seen) {
    return Vec3(whole[0][axis] - seen * whole[0][3], whole[1][axis] - seen * whole[1][3],
                whole[3][axis] - seen * whole[3][3]);
  };
  const Vec3 first = row(0, view.x), second = row(1, view.y);
  const float determinant = first.x * second.y - first.y * second.x;
  // The determinant grows with the square of the factors, so its limit does too; a fixed one would
  // depend on the plane's size.
  const float scale =
      std::max(std::abs(first.x) + std::abs(first.y), std::abs(second.x) + std::abs(second.y));
  // Seen from its edge; rounding leaves a trace of a width.
  if (!(std::abs(determinant) > 1e-6f * scale * scale)) return std::nullopt;
  // Cramer's rule: rows (2, 0, -4) and (0, 1, -3) have the determinant 2 and give the point (2,
  // 3).
  const Vec2 point((first.y * second.z - first.z * second.y) / determinant,
                   (first.z * second.x - first.x * second.z) / determinant);
  // This is w, positive only in front of a perspective camera. For an orthographic one it is 1
  // everywhere, so points behind it pass.
  const float depth = whole[0][3] * point.x + whole[1][3] * point.y + whole[3][3];
  if (!(depth > 0) || !std::isfinite(point.x) || !std::isfinite(point.y)) return std::nullopt;
  return point;
}

std::optional<Vec3> Camera::ScreenToPlane(Vec2 screen, const Node& plane) const {
  const std::optional<Vec2> local = ScreenToPlaneOf(screen, Projection() * ViewMatrix(), plane);
  if (!local) return std::nullopt;
  return plane.ToWorld(Vec3(*local, 0));
}

Vec2 Camera::ScreenToLocal(Vec2 screen, const Node& plane) const {
  return ScreenToPlaneOf(screen, Projection() * ViewMatrix(), plane).value_or(Vec2(0));
}

ENGINE_COMPONENT(Camera);

}  // namespace engine
