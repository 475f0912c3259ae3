// What lies under a point of the screen. It follows drawing: the highest camera, then the canvas's order,
// then the later sibling.
#include <algorithm>

#include "engine/render/Camera.h"
#include "engine/scene/SceneAccess.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/Pointer.h"

namespace engine::pointer {
namespace {

// One canvas before its camera.
class Search {
 public:
  Search(const Camera& camera, Vec2 screen)
      : m_Camera(camera), m_Screen(screen), m_ScreenFromWorld(camera.Projection() * camera.ViewMatrix()) {}

  // From the back to the front.
  std::vector<Node*> Run(const Node& canvas) {
    Above above;
    ReadAbove(SceneAccess::ParentOf(canvas), above);
    if (!above.cutOff) Visit(const_cast<Node&>(canvas), above);
    return std::move(m_Hits);
  }

 private:
  // What the nodes above a part have to say about it.
  struct Above {
    bool catches = true;
    bool cutOff = false;
  };

  void Visit(Node& node, Above above) {
    if (Read(node, above)) m_Hits.push_back(&node);
    if (above.cutOff) return;
    for (const auto& child : node.OwnedChildren()) {
      // A canvas inside has an order of its own and is searched by itself.
      if (child->ActiveInTree() && !child->Get<Canvas>()) Visit(*child, above);
    }
  }

  void ReadAbove(const Node* node, Above& above) const {
    if (!node) return;
    ReadAbove(SceneAccess::ParentOf(*node), above);
    Read(*node, above);
  }

  // Whether the node itself catches the touch; `above` then holds what counts below it.
  bool Read(const Node& node, Above& above) const {
    const Graphic* graphic = nullptr;
    const RectMask* rectMask = nullptr;
    bool hasPictureMask = false;
    for (const auto& component : node.Components()) {
      if (!component->Enabled() || component->IsGone()) continue;
      const Component& part = *component;
      const std::type_info& type = typeid(part);
      if (type == typeid(CanvasGroup)) {
        const auto& group = static_cast<const CanvasGroup&>(part);
        above.catches = group.CatchesTouches() && (above.catches || group.IgnoresGroupsAbove());
      } else if (type == typeid(RectMask)) {
        rectMask = static_cast<const RectMask*>(&part);
      } else if (type == typeid(PictureMask)) {
        hasPictureMask = true;
      } else if (!graphic) {
        graphic = dynamic_cast<const Graphic*>(&part);
      }
    }
    const bool under = graphic && Contains(node, Vec4(0));
    if (rectMask && !Contains(node, rectMask->Insets())) above.cutOff = true;
    if (hasPictureMask && graphic && !under) above.cutOff = true;
    return under && graphic->CatchesTouches() && above.catches;
  }

  bool Contains(const Node& node, const Vec4& insets) const {
    if (!node.HasRect()) return false;
    const std::optional<Vec2> point = m_Camera.ScreenToPlaneOf(m_Screen, m_ScreenFromWorld, node);
    const Rect area = node.Area();
    const Rect shown{area.x + insets.x, area.y + insets.y, area.width - insets.x - insets.z,
                     area.height - insets.y - insets.w};
    return point && shown.Contains(*point);
  }

  const Camera& m_Camera;
  const Vec2 m_Screen;
  const Matrix m_ScreenFromWorld;
  std::vector<Node*> m_Hits;
};

struct Layer {
  Ref<Canvas> canvas;
  Ref<Camera> camera;
  std::ptrdiff_t cameraAge;
  std::size_t canvasAge;
};

// What is created later lies on top; the registries are in that order.
bool LiesBelow(const Layer& a, const Layer& b) {
  if (a.camera->Depth() != b.camera->Depth()) return a.camera->Depth() < b.camera->Depth();
  if (a.cameraAge != b.cameraAge) return a.cameraAge < b.cameraAge;
  if (a.canvas->Order() != b.canvas->Order()) return a.canvas->Order() < b.canvas->Order();
  return a.canvasAge < b.canvasAge;
}

}  // namespace

std::vector<Hit> HitsAt(Vec2 screen) {
  std::vector<Layer> layers;
  const std::vector<Camera*>& cameras = Registered<Camera>::All();
  for (const Ref<Canvas>& canvas : Canvas::All()) {
    const Ref<Camera> camera = canvas->GetCamera();
    // What a camera draws into a texture has no place of its own on the screen.
    if (!canvas->IsOn() || !camera || !camera->IsOn() || camera->Target()) continue;
    if (!camera->PixelArea().Contains(screen)) continue;
    layers.push_back(
        {canvas, camera, std::ranges::find(cameras, camera.Get()) - cameras.begin(), layers.size()});
  }
  std::ranges::sort(layers, LiesBelow);

  std::vector<Hit> hits;
  for (auto layer = layers.rbegin(); layer != layers.rend(); ++layer) {
    const Ref<Node> top = layer->canvas->GetNode();
    const std::vector<Node*> found = Search(*layer->camera, screen).Run(*top);
    for (auto node = found.rbegin(); node != found.rend(); ++node) {
      hits.push_back({*node, layer->camera->WorldToScreen((*node)->Position()).z});
    }
  }
  return hits;
}

}  // namespace engine::pointer
