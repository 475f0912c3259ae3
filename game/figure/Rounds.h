// Motions that go round, taken up at any place: so that musicians play on the beat, and nobody breathes in
// step with the others.
#pragma once

#include "game/figure/VeldSpine.h"

namespace game {

// To where the motion is after so many of its own seconds; harmless for none.
void Wind(const engine::SkeletonEntryPtr& round, float seconds);

// The same for what a figure does to music. At another `place` in the row it is elsewhere in its phrase.
void PlayAlong(VeldSpine& figure, float seconds, int place);

}  // namespace game
