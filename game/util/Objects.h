// Whole trees of nodes at once: copies, ends, layers, what is drawn, and what lies in front of everything.
#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/render/Camera.h"
#include "engine/render/Renderable.h"
#include "engine/scene/Template.h"

namespace game::Util {

using engine::Node;
using engine::Ref;

// --- Copies and ends ---

Ref<Node> InstantiateGameObject(Node* obj);
Ref<Node> InstantiateGameObject(Node* obj, engine::Vec3 position, Node* parent);
Ref<Node> InstantiateGameObject(std::string_view path);  // a built-in template
void DestroyGameObject(Node* obj);
inline void DestroyAny(engine::Component* component) {
  engine::Destroy(component);
}
void DontDestroyOnLoad(Node* obj);

// --- Trees ---

inline Ref<Node> FindChild(Node& obj, std::string_view name) {
  return obj.FindByName(name);
}
inline std::string GetHierarchyPath(const Node& obj) {
  return obj.Path();
}
void SetTag(Node& obj, std::string_view tag);
void SetLayer(Node& obj, int layer);
void SetLayer(Node& obj, std::string_view layer);
void TakeLayer(Node& obj);  // that of its parent, unless it has one of its own
void SetCanvasSortOrder(Node& obj, int order);
void SetParticleSystemRenderer(Node& obj, engine::MaskInteraction mask);
void ControlRenderer2D(Node& obj, bool isOn);  // pictures, texts and sprites
void ControlRenderer3D(Node& obj, bool isOn);  // figures and meshes

// --- In front of everything ---

// One more than the largest depth; a camera with the tag "OutDepth" does not count.
float LargestCameraDepth();
float LargestCameraDepth(const Node& obj);
// Puts them in front of all, keeping their order.
void RaiseCameras(const std::vector<Ref<engine::Camera>>& cameras);
int LargestSortingOrder();  // of all canvases but "DebugCanvas"

void SetCullingMask(engine::Camera& camera, std::string_view layer);  // shows this one alone
void AddCullingMask(engine::Camera& camera, std::string_view layer);
void RemoveCullingMask(engine::Camera& camera, std::string_view layer);

}  // namespace game::Util
