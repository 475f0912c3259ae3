/*
 * Restarts a video whose frame number has stood still for more than half a second while it should
 * be playing.
 */
#include "game/title/MovieSurveillance.h"

#include "engine/base/Clock.h"

namespace game {

Step MovieSurveillance::MovieSurveillanceUpdate(Ref<VideoPlayer> player) {
  constexpr float PATIENCE = 0.5f;  // seconds with the same picture
  std::int64_t last = -1;
  for (float stuck = 0; player; co_await NextFrame()) {
    const std::int64_t picture = player->FrameNumber();
    const bool shouldMove = player->IsOn() && player->IsPlaying() && player->Speed() >= 1 && picture >= 0;
    // A new picture, a pause or slow playback sets the count back to 0.
    stuck = shouldMove && picture == last ? stuck + clock::FrameSeconds() : 0;
    last = picture;
    if (stuck <= PATIENCE) continue;
    stuck = 0;
    player->Pause();
    co_await NextFrame();
    // The player may have gone during the frame between pause and play.
    if (player) player->Play();
  }
}

}  // namespace game
