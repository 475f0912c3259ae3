#include "game/assets/MovieSurveillance.h"

#include "engine/base/Clock.h"

namespace game {

bool MovieSurveillance::IsStuck(const VideoPlayer& player) const {
  const std::int64_t picture = player.FrameNumber();
  return isMoviePlay && picture >= 0 && picture == movie_preframe && !player.IsPaused() &&
         player.IsPlaying() && player.Speed() >= 1;
}

Step MovieSurveillance::MovieSurveillanceUpdate(Ref<VideoPlayer> player) {
  isEnd = false;
  for (; !isBreak; co_await NextFrame()) {
    if (!player || !player->GetNode()->ActiveInTree()) continue;
    wait_time_ = IsStuck(*player) ? wait_time_ + clock::FrameSeconds() : 0;
    if (wait_time_ > movie_wait_time) {
      wait_time_ = 0;
      player->Pause();
      co_await NextFrame();
      if (player) player->Play();
      co_await NextFrame();
    }
    if (player) movie_preframe = player->FrameNumber();
  }
  isEnd = true;
}

Step MovieSurveillance::EndWait() {
  isBreak = true;
  co_await Until([this] { return isEnd; });
}

}  // namespace game
