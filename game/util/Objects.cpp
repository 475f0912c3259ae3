/*
 * Helpers for nodes of the scene: they copy and remove them, hand tags and layers down the tree,
 * switch drawing on and off, and work out which camera or canvas is in front. Most are thin calls
 * into the engine; the camera helpers share InFrontOf, which decides what depth lies before a set
 * of cameras.
 */
#include "game/util/Objects.h"

#include "engine/particles/ParticleSystem.h"
#include "engine/render/Layers.h"
#include "engine/scene/Scenes.h"
#include "engine/skeleton/SkeletonFigure.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "game/util/ClassExtensions.h"

namespace game::Util {
namespace {

// A camera without a node, or with one tagged OutDepth, has no say in what counts as the front.
bool CountsForDepth(const engine::Camera& camera) {
  const Ref<Node> node = camera.GetNode();
  return node && node->Tag() != "OutDepth";
}

float InFrontOf(const std::vector<Ref<engine::Camera>>& cameras) {
  // Starting from 0 means the result is at least 1: depths 0 and 4 give 5, a lone -3 gives 1.
  float largest = 0;
  for (const Ref<engine::Camera>& camera : cameras) {
    if (CountsForDepth(*camera)) largest = std::max(largest, camera->Depth());
  }
  return largest + 1;
}

}  // namespace

Ref<Node> InstantiateGameObject(Node* obj) {
  return engine::Clone(obj, nullptr);
}

Ref<Node> InstantiateGameObject(Node* obj, engine::Vec3 position, Node* parent) {
  Ref<Node> copy = engine::Clone(obj, parent);
  // Cloning may yield nothing, and then the empty reference is passed on to the caller.
  if (copy) {
    copy->SetPosition(position);
    copy->SetLocalAngles(engine::Vec3(0));
  }
  return copy;
}

Ref<Node> InstantiateGameObject(std::string_view path) {
  return engine::Instantiate(engine::LoadTemplate(path));
}

void DestroyGameObject(Node* obj) {
  engine::Destroy(obj);
}

void DontDestroyOnLoad(Node* obj) {
  engine::scenes::KeepAcrossScenes(obj);
}

void SetTag(Node& obj, std::string_view tag) {
  obj.SetTag(std::string(tag));
  // Each child repeats this for its own children, so the tag reaches the whole tree below.
  for (const auto& child : obj.OwnedChildren()) SetTag(*child, tag);
}

void SetLayer(Node& obj, int layer) {
  ClassExtensions::SetLayer(&obj, layer, true);
}

void SetLayer(Node& obj, std::string_view layer) {
  SetLayer(obj, engine::layers::Number(layer));
}

void TakeLayer(Node& obj) {
  const Ref<Node> parent = obj.Parent();
  // Layer 0 is taken as not chosen yet; a node with another layer keeps it, and so does one
  // without a parent.
  if (parent && obj.Layer() == 0) SetLayer(obj, parent->Layer());
}

void SetCanvasSortOrder(Node& obj, int order) {
  for (const auto& canvas : obj.GetAllBelow<engine::Canvas>(false)) canvas->SetOrder(order);
}

void SetParticleSystemRenderer(Node& obj, engine::MaskInteraction mask) {
  for (const auto& particles : obj.GetAllBelow<engine::ParticleSystem>()) particles->SetMaskInteraction(mask);
}

void ControlRenderer2D(Node& obj, bool isOn) {
  for (const auto& image : obj.GetAllBelow<engine::Image>(false)) image->SetEnabled(isOn);
  for (const auto& image : obj.GetAllBelow<engine::RawImage>(false)) image->SetEnabled(isOn);
  for (const auto& label : obj.GetAllBelow<engine::Label>(false)) label->SetEnabled(isOn);
  for (const auto& sprite : obj.GetAllBelow<engine::Sprite>(false)) sprite->SetEnabled(isOn);
}

void ControlRenderer3D(Node& obj, bool isOn) {
  for (const auto& figure : obj.GetAllBelow<engine::SkeletonFigure>(false)) figure->SetEnabled(isOn);
}

float LargestCameraDepth() {
  return InFrontOf(engine::Camera::All());
}

float LargestCameraDepth(const Node& obj) {
  return InFrontOf(obj.GetAllBelow<engine::Camera>(false));
}

void RaiseCameras(const std::vector<Ref<engine::Camera>>& cameras) {
  // Taken once before the loop, since every raised camera would push the next one further. With 4
  // as the largest depth, cameras at 0 and 1 move to 5 and 6 and keep their order.
  const float front = LargestCameraDepth();
  for (const Ref<engine::Camera>& camera : cameras) camera->SetDepth(camera->Depth() + front);
}

int LargestSortingOrder() {
  // The result is the highest order itself, with no 1 added as for cameras, and it is never below
  // 0.
  int largest = 0;
  for (const auto& canvas : engine::Canvas::All()) {
    if (canvas->GetNode()->Name() != "DebugCanvas") largest = std::max(largest, canvas->Order());
  }
  return largest;
}

void SetCullingMask(engine::Camera& camera, std::string_view layer) {
  // Replaces the whole mask, so the camera sees this layer alone; the two functions below change
  // one bit and leave the others.
  camera.SetMask(engine::layers::Bit(engine::layers::Number(layer)));
}

void AddCullingMask(engine::Camera& camera, std::string_view layer) {
  camera.SetMask(camera.Mask() | engine::layers::Bit(engine::layers::Number(layer)));
}

void RemoveCullingMask(engine::Camera& camera, std::string_view layer) {
  camera.SetMask(camera.Mask() & ~engine::layers::Bit(engine::layers::Number(layer)));
}

}  // namespace game::Util
