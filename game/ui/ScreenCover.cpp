#include "game/ui/ScreenCover.h"

#include <algorithm>
#include <utility>

#include "engine/scene/Description.h"
#include "engine/ui/Canvas.h"
#include "game/util/ScreenPoints.h"

namespace game {

ENGINE_COMPONENT(ScreenCover);

void ScreenCover::Describe(Description& description) {
  description.Field("lean", &ScreenCover::m_Lean);
}

void ScreenCover::OnUpdate() {
  const Ref<Canvas> canvas = Canvas::Of(GetNode());
  const Vec2 needed = Util::ScreenScale();
  const float scale = std::max(needed.x, needed.y) / (canvas ? canvas->ScaleFactor() : needed.y);
  if (std::exchange(m_Scale, scale) == scale) return;
  GetNode()->SetLocalScale(Vec3(scale, scale, 1));
  if (canvas && m_Lean != 0)
    GetNode()->SetAnchoredX(m_Lean * (GetNode()->Width() * scale - canvas->GetNode()->Width()));
}

}  // namespace game
