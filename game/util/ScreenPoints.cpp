/*
 * Converts points between screen pixels, design units, canvases and worlds, and fits the fixed
 * design to the real screen. Most conversions between two cameras go through screen pixels: the
 * first camera projects the point, the second turns the pixel back into a place. The fitting
 * functions all build on ScreenScale, except SetObjectScaleScreenRaito, which compares aspect
 * ratios.
 */
#include "game/util/ScreenPoints.h"

#include "engine/device/Device.h"
#include "engine/host/Screen.h"
#include "engine/ui/Pointer.h"

namespace game::Util {
namespace {

// The caller passes in main so that the reference to the scene's camera stays held while the
// result is in use.
const Camera& OrMain(const Camera* camera, Ref<Camera>& main) {
  if (camera) return *camera;
  main = Camera::Main();
  return *main;
}

// Gives the spot where the second camera's view through that pixel meets the plane, or the origin
// when there is none.
Vec3 InPlane(Vec3 world, const Camera& seenBy, const Camera& shownBy, const Node& plane) {
  const Vec2 screen(seenBy.WorldToScreen(world));
  return shownBy.ScreenToPlane(screen, plane).value_or(Vec3(0));
}

}  // namespace

// --- Input ---

bool IsPressEscape() {
  return IsEnablePressEscape && pointer::BackReleased();
}

bool IsTouch() {
  return pointer::Held();
}

Vec2 GetScreenPosition2D() {
  return GetScreenPosition2D(pointer::Position());
}

// On a screen of 2668 × 1500 the scale is 2, so the pixel (200, 1400) becomes (100, -50).
Vec2 GetScreenPosition2D(Vec2 point) {
  return Vec2(point.x, point.y - screen::Size().y) / ScreenScale();
}

// --- The screen and the design ---

Vec2 ScreenScale() {
  return screen::Size() / Vec2(SCREEN_WIDTH, SCREEN_HEIGHT);
}

// The side with the smaller scale is filled and the other shares its scale. At 2668 × 1000 the
// scales are 2 and 1.33, which gives (0.67, 1).
Vec2 ScreenScaleNormalize() {
  const Vec2 scale = ScreenScale();
  return scale.x < scale.y ? Vec2(1, scale.x / scale.y) : Vec2(scale.y / scale.x, 1);
}

Rect ScreenViewPort() {
  const Vec2 share = ScreenScaleNormalize();
  return {(1 - share.x) / 2, (1 - share.y) / 2, share.x, share.y};
}

// Takes design units and answers in shares of the screen. When the screen has the design's
// proportions, (667, 0, 667, 750) gives (0.5, 0, 0.5, 1).
Rect ScreenViewPort(float x, float y, float width, float height) {
  const Rect whole = ScreenViewPort();
  const Vec2 unit = whole.Size() / Vec2(SCREEN_WIDTH, SCREEN_HEIGHT);
  return {x * unit.x + whole.x, y * unit.y + whole.y, width * unit.x, height * unit.y};
}

float SetObjectScaleScreenRaito(Node& obj) {
  const Vec2 size = screen::Size();
  // A screen of 1024 × 768 gives about 0.75; wider screens than the design stay at 1.
  const float scale = std::min(size.x / size.y / DESIGN_RATIO, 1.f);
  obj.SetLocalScale(Vec3(scale, scale, 1));
  return scale;
}

Rect SafeArea() {
  return device::Facts().safeArea;
}

float ScreenOrthoScaleFloat(const Camera* camera) {
  Ref<Camera> main;
  // The scale is 1 at a half height of 3 and 0.5 at 6, so a scaled object keeps its size on an
  // orthographic screen.
  return 3 / OrMain(camera, main).HalfHeight();
}

Vec3 ScreenOrthoScaleVector(const Camera* camera) {
  const float scale = ScreenOrthoScaleFloat(camera);
  return {scale, scale, 1};
}

// --- Points ---

Vec3 ScreenPosition(Vec3 world, const Camera* camera) {
  Ref<Camera> main;
  return OrMain(camera, main).WorldToScreen(world);
}

Vec3 WorldPosition(Vec3 point, const Camera* camera) {
  Ref<Camera> main;
  const Camera& seenBy = OrMain(camera, main);
  const Vec3 world = seenBy.ScreenToWorld({point.x, point.y * 1.14f}, point.z);
  // The same shift is taken from x and z while y becomes 0. It grows with the height of the point
  // and of the camera, and falls as the half height grows.
  const float back = world.y + seenBy.GetNode()->Position().y - seenBy.HalfHeight() / 5 - 23.2f;
  return {world.x - back, 0, world.z - back};
}

Vec3 WorldPosition() {
  return WorldPosition(Vec3(pointer::Position(), 0));
}

Vec3 WorldToWorld(Vec3 world, const Camera& beforeCamera, const Camera& afterCamera) {
  const Vec3 point = beforeCamera.WorldToScreen(world);
  // The depth seen by the first camera is handed to the second, so the point lies as far in front
  // of it.
  return afterCamera.ScreenToWorld(Vec2(point), point.z);
}

Vec2 ScreenToCanvasPostion(Vec2 point, const Camera& camera, const Node& canvasRect) {
  // A view runs from 0 to 1, so taking away 0.5 puts zero in the middle: 0.75 across a canvas 1334
  // wide gives 333.5.
  return (camera.ScreenToView(point) - 0.5f) * Vec2(canvasRect.Width(), canvasRect.Height());
}

Vec3 ScreenToCanvasPostion3D(Vec2 point, const Camera& camera, const Node& canvasRect) {
  return Vec3(ScreenToCanvasPostion(point, camera, canvasRect), 0);
}

Vec2 WorldToCanvas(Vec3 world, const Camera& worldCamera, const Camera& canvasCamera,
                   const Node& canvasRect) {
  return ScreenToCanvasPostion(Vec2(worldCamera.WorldToScreen(world)), canvasCamera, canvasRect);
}

Vec3 WorldToCanvas3D(Vec3 world, const Camera& worldCamera, const Camera& canvasCamera,
                     const Node& canvasRect) {
  return InPlane(world, worldCamera, canvasCamera, canvasRect);
}

Vec3 CanvasToWorld(const Node& rect, const Camera& canvasCamera, const Node& canvasRect,
                   const Camera& worldCamera) {
  return CanvasToWorld(rect.Position(), canvasCamera, canvasRect, worldCamera);
}

Vec3 CanvasToWorld(Vec3 position, const Camera& canvasCamera, const Node& canvasRect,
                   const Camera& worldCamera) {
  return InPlane(position, canvasCamera, worldCamera, canvasRect);
}

Vec2 GetRectTransFormToLocalPos(const Node& rect, Vec2 point, const Camera& camera) {
  return camera.ScreenToLocal(point, rect);
}

// Climbs from the node to the topmost rect, adding the offset of each middle from its parent's
// middle. A node 100 wide with pivot 0, anchored at 20 from the left edge of a parent 400 wide,
// gives 20 + 50 - 200 = -130.
Vec2 RectTransformToCanvasPos(const Node& rect) {
  Vec2 place(0);
  Ref<Node> part = const_cast<Node*>(&rect);
  for (;;) {
    const Vec2 size(part->Width(), part->Height());
    place += part->AnchoredPosition() - size * (part->Pivot() - 0.5f);
    const Ref<Node> parent = part->Parent();
    if (!parent || !parent->HasRect()) return place;
    place += Vec2(parent->Width(), parent->Height()) * (part->AnchorMin() - 0.5f);
    part = parent;
  }
}

Vec2 TransformTouchPoint(const Node& rect, Vec2 point) {
  const Vec2 size(rect.Width(), rect.Height());
  const Vec2 scales = screen::Size() / size;
  // The smaller scale is that at which the rect fits the screen whole. Adding the pivot's share
  // moves the zero from the pivot to the lower left corner, and the return turns y over.
  const Vec2 place = (point - Vec2(rect.Position())) / std::min(scales.x, scales.y) + size * rect.Pivot();
  return {place.x, size.y - place.y};
}

bool IsInRect(const Node& rect, Vec2 point) {
  const Vec2 size(rect.Width(), rect.Height());
  // Measured from the lower left corner, whatever the pivot; points on the edges count as inside.
  const Vec2 from = point - Vec2(rect.Position()) + size * rect.Pivot();
  return from.x >= 0 && from.y >= 0 && from.x <= size.x && from.y <= size.y;
}

bool IsGazingObject(Vec3 target, const Camera& camera, float angle) {
  const Ref<Node> node = camera.GetNode();
  const Vec3 forward = node->WorldRotation() * Vec3(0, 0, 1);
  // The cosine falls as the angle widens, so a larger dot product means closer to the line of
  // sight. For 30 degrees the bound is 0.87; a target 45 degrees off gives 0.71 and fails.
  return CosDeg(angle) < glm::dot(forward, glm::normalize(target - node->Position()));
}

Rotation RotateBillboard(const Camera& camera) {
  const Vec3 forward = camera.GetNode()->WorldRotation() * Vec3(0, 0, 1);
  // Only the heading is taken over, so the thing stays upright however the camera tilts. A camera
  // looking along +x gives 90 degrees.
  return RotationOf({0, -RadianToDegree(std::atan2(-forward.x, forward.z)), 0});
}

}  // namespace game::Util
