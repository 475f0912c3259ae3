/*
 * Keeps the size of the game's screen in the device facts and works out which size suits a
 * monitor.
 */
#include "engine/host/Screen.h"

#include <algorithm>

#include "engine/device/Device.h"
#include "engine/ui/Layout.h"

namespace engine::screen {

Vec2 Size() {
  return device::Facts().screen;
}

void SetSize(int width, int height) {
  const Vec2 size(std::max(width, 1), std::max(height, 1));
  device::Facts().screen = size;
  device::Facts().safeArea = {0, 0, size.x, size.y};
  layout::MarkCanvases();
}

float DesignScale(Vec2 size) {
  return std::min(size.x / DESIGN_WIDTH, size.y / DESIGN_HEIGHT);
}

Vec2 SizeFor(Vec2 monitor, bool hasCard) {
  constexpr float NARROWEST = 4 / 3.0f, WIDEST = 13 / 6.0f, MOST_LINES = 1440;
  if (!(monitor.x > 0 && monitor.y > 0)) return {DESIGN_WIDTH, DESIGN_HEIGHT};
  const float shape = std::clamp(monitor.x / monitor.y, NARROWEST, WIDEST);
  // `monitor.x / shape` counts where the shape was clamped: 1280x1024 is narrower than 4:3, so a
  // card draws 1280 / (4 / 3) = 960 lines, and the picture is 1280x960.
  const float lines = hasCard ? std::min({monitor.y, monitor.x / shape, MOST_LINES})
                              : std::max<float>(DESIGN_HEIGHT, DESIGN_WIDTH / shape);
  return glm::round(Vec2(lines * shape, lines));
}

}  // namespace engine::screen
