// What the labels of the local stops show in turn. Kinds that never meet on one stop share a frame, so that
// the round is short and all labels change together; what every stop has is left out.
#pragma once

#include <bitset>
#include <vector>

namespace game::BadgeFrames {

enum Kind { NONE = -1, PICKUP, DROP_PLUS, COIN_UP, LP_DOWN, EXP_UP, DROP_UP, KINDS };

using Badges = std::bitset<KINDS>;
using Frames = std::vector<int>;  // a kind each

std::vector<Frames> Pack(const std::vector<Badges>& stages);

enum class AnimationState { Default = 0, Start = 1, Keep = 2, End = 3 };

// A frame lasts three ticks: its badge comes, stays, and goes unless the next frame has the same.
int KindAt(const Frames& frames, int tick);
AnimationState NextState(AnimationState before, const Frames& frames, int tick);

}  // namespace game::BadgeFrames
