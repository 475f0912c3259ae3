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

}  // namespace engine::screen
