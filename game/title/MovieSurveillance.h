#pragma once

#include "engine/video/VideoPlayer.h"

namespace game {

struct MovieSurveillance {
  // Keeps a film going whose picture has got stuck, until this routine is stopped or the player goes. One
  // that pauses, or runs slowly on purpose, is left alone.
  static engine::Step MovieSurveillanceUpdate(engine::Ref<engine::VideoPlayer> player);
};

}  // namespace game
