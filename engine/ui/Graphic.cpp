// What all visible parts of a canvas share.
#include "engine/scene/Description.h"
#include "engine/scene/SceneAccess.h"
#include "engine/ui/Canvas.h"

namespace engine {

void Graphic::Describe(Description& description) {
  description.Extends<Renderable>();
  description.Field("color", &Graphic::GetColor, &Graphic::SetColor);
  description.Field("touch", &Graphic::m_CatchesTouches);
  description.Field("followsGroups", &Graphic::m_FollowsGroups);
}

void Graphic::SetColor(const Color& color) {
  if (m_Color == color) return;
  // Alpha alone is applied when drawing.
  if (m_Color.WithAlpha(1) != color.WithAlpha(1)) m_Changed = true;
  m_Color = color;
}

// Multiplies the alpha of the enabled groups from the own node upward, so 0.5 inside 0.5 gives
// 0.25. A disabled group is passed over whole: it neither fades nor ends the walk.
float Graphic::GroupAlpha() const {
  float alpha = 1;
  for (const Node* node = SceneAccess::NodeOf(*this); node; node = SceneAccess::ParentOf(*node)) {
    const Ref<CanvasGroup> group = node->Get<CanvasGroup>();
    if (!group || !group->Enabled()) continue;
    alpha *= group->Alpha();
    if (group->IgnoresGroupsAbove()) break;
  }
  return alpha;
}

// Answers true once per change and then forgets it, so a caller must rebuild its mesh at once. A
// moved or resized rectangle counts too and lands in m_Area.
bool Graphic::TakeChange() {
  const Rect area = SceneAccess::NodeOf(*this)->Area();
  if (!m_Changed && area == m_Area) return false;
  m_Area = area;
  m_Changed = false;
  return true;
}

}  // namespace engine
