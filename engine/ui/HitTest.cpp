// What lies under a point of the screen. It follows drawing: the highest camera, then the canvas's order,
// then the nearer plane, then the later sibling.
#include <algorithm>
#include <tuple>

#include "engine/base/Number.h"
#include "engine/render/Camera.h"
#include "engine/render/Layers.h"
#include "engine/render/SceneParts.h"
#include "engine/scene/SceneAccess.h"
#include "engine/ui/Label.h"
#include "engine/ui/MaskShape.h"
#include "engine/ui/Pointer.h"

namespace engine::pointer {
namespace {

// A camera as one touch sees it.
struct Eye {
  const Camera* camera;
  Matrix screenFromWorld;
  // Place in the list of registered cameras; at equal depth the later one counts as higher.
  std::ptrdiff_t age;
  bool isMet;  // it shows its picture at that point of the screen
};

// UP alone does not count: a component that takes nothing but that kind leaves the words below it
// mute.
bool TakesPresses(const Component& component) {
  const auto* receiver = dynamic_cast<const PointerReceiver*>(&component);
  return receiver && component.IsOn() &&
         (receiver->Takes(PointerKind::CLICK) || receiver->Takes(PointerKind::DOWN) ||
          receiver->Takes(PointerKind::DRAG));
}

// Words catch a touch only on behalf of a control that they are part of.
bool IsMute(const Graphic& graphic, const Node* node) {
  if (!dynamic_cast<const Label*>(&graphic)) return false;
  for (; node; node = SceneAccess::ParentOf(*node)) {
    for (const auto& component : node->Components()) {
      if (TakesPresses(*component)) return false;
    }
  }
  return true;
}

class Search {
 public:
  Search(const SceneParts& scene, Vec2 screen) : m_Scene(scene), m_Screen(screen) {
    // Filled front to back: a group reads the answer of the one above it, so that one must stand
    // earlier in the scene's list. A group that ignores those above answers for itself alone.
    for (const auto& group : scene.groups) {
      const bool isFree = group.above < 0 || group.component->IgnoresGroupsAbove();
      m_Catches.push_back(group.component->CatchesTouches() &&
                          (isFree || m_Catches[static_cast<std::size_t>(group.above)]));
    }
  }

  // Topmost first.
  std::vector<Hit> Run() {
    for (std::size_t i = 0; i < m_Scene.parts.size(); ++i) {
      const ScenePart& part = m_Scene.parts[i];
      if (!part.graphic || part.canvas < 0 || !part.graphic->CatchesTouches()) continue;
      if (part.group >= 0 && !m_Catches[static_cast<std::size_t>(part.group)]) continue;
      const CanvasPart& canvas = m_Scene.canvases[static_cast<std::size_t>(part.canvas)];
      if (!canvas.camera || !(canvas.camera->Mask() & layers::Bit(part.node->Layer()))) continue;
      const Eye& eye = EyeOf(*canvas.camera);
      // The part's own rectangle is tested before the masks, which may need a walk through several
      // scopes and a look at a picture.
      if (!eye.isMet || !Contains(eye, *part.node, Vec4(0)) || IsCutOff(eye, part.mask)) continue;
      if (IsMute(*part.graphic, part.node)) continue;
      // Measured to the canvas, not the part, so parts of one canvas tie here and their order in
      // the scene's list decides.
      const float distance = canvas.camera->WorldToScreen(canvas.node->Position()).z;
      // Distances are compared in thousandths: 5.0001 and 5.0003 both become -5000 and count as
      // one plane. The minus sign makes the nearer one greater.
      m_Found.push_back({canvas.camera->Depth(), eye.age, canvas.canvas->Order(),
                         RoundToInt(-1000 * distance), i, distance});
    }
    std::sort(m_Found.begin(), m_Found.end());
    std::vector<Hit> hits;
    for (const Found& found : m_Found) hits.push_back({m_Scene.parts[found.part].node, found.distance});
    return hits;
  }

 private:
  struct Found {
    float depth;
    std::ptrdiff_t cameraAge;
    int order;
    int nearness;
    std::size_t part;
    float distance;
    // Topmost first.
    bool operator<(const Found& other) const {
      // The sides are swapped, so the greater value sorts first; the part's index comes last and
      // puts the later part on top.
      return std::tie(other.depth, other.cameraAge, other.order, other.nearness, other.part) <
             std::tie(depth, cameraAge, order, nearness, part);
    }
  };

  // Works out each camera once per search. A new entry may move the others in the vector, so a
  // returned reference holds only until the next call.
  const Eye& EyeOf(const Camera& camera) {
    for (const Eye& eye : m_Eyes) {
      if (eye.camera == &camera) return eye;
    }
    const std::vector<Camera*>& all = Registered<Camera>::All();
    // What a camera draws into a texture has no place of its own on the screen.
    const bool isMet = !camera.Target() && camera.PixelArea().Contains(m_Screen);
    return m_Eyes.emplace_back(Eye{&camera, camera.Projection() * camera.ViewMatrix(),
                                   std::ranges::find(all, &camera) - all.begin(), isMet});
  }

  // Climbs from the innermost mask to the outermost; a point that misses one of them is cut off.
  bool IsCutOff(const Eye& eye, int mask) const {
    while (mask >= 0) {
      const MaskScope& scope = m_Scene.masks[static_cast<std::size_t>(mask)];
      if (scope.rect && !Contains(eye, *scope.node, scope.rect->Insets())) return true;
      if (scope.picture) {
        // Its picture switched off means no clipping.
        const Ref<Graphic> picture = scope.node->Get<Graphic>();
        if (picture && picture->Enabled()) {
          const std::optional<Vec2> point =
              eye.camera->ScreenToPlaneOf(m_Screen, eye.screenFromWorld, *scope.node);
          if (!point || !CoversPoint(*picture, *point)) return true;
        }
      }
      mask = scope.above;
    }
    return false;
  }

  // Insets come as left, bottom, right, top: an area 100 wide with 10 and 20 at its sides leaves
  // 70, starting 10 further in. Negative ones widen it.
  bool Contains(const Eye& eye, const Node& node, const Vec4& insets) const {
    if (!node.HasRect()) return false;
    const std::optional<Vec2> point = eye.camera->ScreenToPlaneOf(m_Screen, eye.screenFromWorld, node);
    const Rect area = node.Area();
    const Rect shown{area.x + insets.x, area.y + insets.y, area.width - insets.x - insets.z,
                     area.height - insets.y - insets.w};
    return point && shown.Contains(*point);
  }

  const SceneParts& m_Scene;
  const Vec2 m_Screen;
  std::vector<bool> m_Catches;  // by group
  std::vector<Eye> m_Eyes;
  std::vector<Found> m_Found;
};

}  // namespace

std::vector<Hit> HitsAt(Vec2 screen) {
  // Kept between calls and never destroyed; Update must run before the search, which only holds a
  // reference to it.
  static SceneParts& scene = *new SceneParts;
  scene.Update();
  return Search(scene, screen).Run();
}

}  // namespace engine::pointer
