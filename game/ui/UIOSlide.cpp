/*
 * Lays three copies of one page template side by side under a mask, which is sized to the middle
 * one.
 */
#include "game/ui/UIOSlide.h"

#include "engine/scene/Description.h"
#include "engine/ui/Image.h"

namespace game {

ENGINE_COMPONENT(UIOSlide);

void UIOSlide::Describe(Description& description) {
  description.Field("page", &UIOSlide::page);
}

bool UIOSlide::Initialize() {
  if (!page) return false;
  const Ref<Node> window = Node::CreateWithRect("Mask", GetNode());
  window->Add<RectMask>();
  for (int slot = left; slot <= right; ++slot) {
    const Ref<Node> node = Instantiate(page, window);
    if (!node) return false;
    goNode[static_cast<std::size_t>(slot)] = node;
    // With pages 600 wide the slots lie at -600, 0 and 600.
    node->SetLocalPosition({node->Width() * static_cast<float>(slot - center), 0, 0});
  }
  // Has to follow the loop, which makes the page that is measured here.
  window->SetSizeDelta(goNode[center]->Area().Size());
  return true;
}

}  // namespace game
