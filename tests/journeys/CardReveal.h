// The show with which a card is revealed.
#pragma once

#include "engine/pilot/Journey.h"
#include "engine/scene/Scenes.h"

namespace game {

// Waits for it, and taps until it is over.
inline void WatchReveal(engine::pilot::Journey& journey) {
  constexpr char SHOW[] = "GachaEffect";
  journey.WaitForPart(SHOW);
  for (int taps = 0; taps < 40 && engine::scenes::FindAnywhere(SHOW); ++taps) {
    journey.TapAt({667, 300});
    journey.Wait(0.5);
  }
}

}  // namespace game
