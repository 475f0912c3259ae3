/*
 * Plays the "Default" state of three animators at each activation, passing over parts it cannot
 * find.
 */
#include "game/ui/ShortLoad.h"

#include "engine/animation/Animator.h"

namespace game {

ENGINE_COMPONENT(ShortLoad);

void ShortLoad::OnActivated() {
  for (const char* part : {"Mask/ShortLoad", "Mask/BusMove/Bus", "Mask/TextMove/TextAnim"}) {
    if (const Ref<Animator> animator = Find<Animator>(part)) animator->Play("Default", 0);
  }
}

}  // namespace game
