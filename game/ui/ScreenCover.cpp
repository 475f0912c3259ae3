/*
 * Scales its node to cover the screen, touching it only when the factor changes.
 */
#include "game/ui/ScreenCover.h"

#include <algorithm>
#include <utility>

#include "engine/ui/Canvas.h"
#include "game/util/ScreenPoints.h"

namespace game {

ENGINE_COMPONENT(ScreenCover);

void ScreenCover::OnUpdate() {
  const Ref<Canvas> canvas = Canvas::Of(GetNode());
  const Vec2 needed = Util::ScreenScale();
  // The larger axis wins. Without a canvas, needs of 1.5 and 1.2 give 1.25.
  const float scale = std::max(needed.x, needed.y) / (canvas ? canvas->ScaleFactor() : needed.y);
  if (std::exchange(m_Scale, scale) == scale) return;
  GetNode()->SetLocalScale(Vec3(scale, scale, 1));
}

}  // namespace game
