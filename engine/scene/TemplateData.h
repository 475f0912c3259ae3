// A template once it has been read: a flat list of nodes, components and values, with references as places in
// it. Copies of live objects go through the same form.
#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/scene/Description.h"
#include "engine/scene/SceneAccess.h"

namespace engine {

struct NodePlan {
  std::string name;
  std::string tag;
  int parent = -1;  // always an earlier one
  int layer = -1;   // none: its parent's
  bool active = true;
  bool hasRect = false;
  SceneAccess::RectData rect{{0, 0}, {1, 1}, {0.5f, 0.5f}, {0, 0}, {0, 0}};
  Vec2 at{0};  // where the anchor's own fraction of the rectangle lies, from the anchor
  Vec3 position{0};
  Vec3 angles{0};
  Rotation rotation{1, 0, 0, 0};
  Vec3 scale{1};

  // The fraction of the rectangle that `at` places: 0 left or bottom, 1 right or top.
  Vec2 Grip() const;
  void PlaceByGrip() { rect.anchoredPosition = at + (rect.pivot - Grip()) * rect.sizeDelta; }
};

struct ComponentPlan {
  int node = 0;
  const ComponentClass* kind = nullptr;
  bool enabled = true;
};

struct FieldPlan {
  int component = 0;
  const DescribedField* field = nullptr;
  FieldValue value;
  int scope = 0;  // where the nodes begin among which its references count
};

// Whose size is that of its picture, which is known only when it has been loaded.
struct SizePlan {
  int component = 0;
  const DescribedMethod* takeSize = nullptr;
};

class Template {
 public:
  std::string name;
  std::vector<NodePlan> nodes;
  std::vector<ComponentPlan> components;
  std::vector<FieldPlan> fields;  // by component, then in the order of its description
  std::vector<SizePlan> sizes;
};

// None when nothing can be made of the text. Faults are lines "name:line: what was expected".
std::shared_ptr<const Template> ParseTemplate(std::string_view xml, const std::string& name, bool checking,
                                              std::vector<std::string>& faults);

}  // namespace engine
