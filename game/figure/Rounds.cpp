/*
 * Moves a looping motion to the point it reaches after a given time, and redraws the figure there.
 */
#include "game/figure/Rounds.h"

#include <cmath>

namespace game {

void Wind(const engine::SkeletonEntryPtr& round, float seconds) {
  if (!round || round->End() <= 0) return;
  const float time = std::fmod(seconds, round->End());
  // fmod keeps the sign, so in a round of 2 seconds a time of -0.5 becomes 1.5.
  round->JumpTo(time < 0 ? time + round->End() : time);
}

void PlayAlong(VeldSpine& figure, float seconds, int place) {
  constexpr float TWO_BEATS = 1;
  Wind(figure.m_SkeletonAnimation->Current(VeldSpine::MotionTrack::Body),
       seconds + TWO_BEATS * static_cast<float>(place));
  figure.UpdateMotion();
}

}  // namespace game
