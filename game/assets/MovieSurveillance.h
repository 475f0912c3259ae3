// Keeps a film going whose picture has got stuck. One that pauses, or runs slowly on purpose, is left alone.
//
//   MovieSurveillance watcher;   // a routine of its own, beside what the film is for
//   const Routine watch = StartRoutine(watcher.MovieSurveillanceUpdate(player));
//   ...
//   watcher.End();
#pragma once

#include "engine/video/VideoPlayer.h"

namespace game {

class MovieSurveillance : public engine::Living {
 public:
  static constexpr float movie_wait_time = 0.5f;  // seconds with the same picture

  bool isMoviePlay = true;  // off: it only looks on

  engine::Step MovieSurveillanceUpdate(engine::Ref<engine::VideoPlayer> player);
  void End() { isBreak = true; }  // with the next frame
  engine::Step EndWait();

 private:
  bool IsStuck(const engine::VideoPlayer& player) const;

  std::int64_t movie_preframe = -2;
  float wait_time_ = 0;
  bool isBreak = false, isEnd = false;
};

}  // namespace game
