/*
 * Starts the blink at the game clock's time instead of at zero, so panels switched on at different
 * moments share one phase.
 */
#include "game/ui/PanelBlink.h"

#include "engine/base/Clock.h"

namespace game {

ENGINE_COMPONENT(PanelBlink);

void PanelBlink::SetActive(bool isActive) {
  GetNode()->SetActive(isActive);
  const Ref<Animator> animator = Get<Animator>();
  if (isActive && animator) animator->Play("AlphaBlink", static_cast<float>(clock::GameSeconds()));
}

}  // namespace game
