#include "engine/host/Screen.h"

#include <algorithm>
#include <optional>

#include "engine/ui/Layout.h"

namespace engine::screen {
namespace {

Vec2 size{DESIGN_WIDTH, DESIGN_HEIGHT};
std::optional<Rect> safeArea;

}  // namespace

Vec2 Size() {
  return size;
}

void SetSize(int width, int height) {
  const Vec2 wanted(std::max(width, 1), std::max(height, 1));
  if (wanted == size) return;
  size = wanted;
  layout::MarkCanvases();
}

Rect SafeArea() {
  return safeArea.value_or(Rect{0, 0, size.x, size.y});
}
void SetSafeArea(const Rect& area) {
  safeArea = area;
}
void ClearSafeArea() {
  safeArea.reset();
}

}  // namespace engine::screen
