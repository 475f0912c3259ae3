/*
 * Works out which badge each label shows at which tick. Pack lists the groups of kinds that never
 * share a stage, picks the fewest that hold every kind once, and gives each stage a frame for each
 * group in which the stages differ. The lists follow the order of the stages. KindAt and NextState
 * keep no state: the caller passes in the tick and the state before.
 */
#include "game/quest/data/BadgeFrames.h"

#include <algorithm>
#include <bit>

namespace game::BadgeFrames {
namespace {

using Group = unsigned;  // a bit for each kind
constexpr Group ALL_KINDS = (1u << KINDS) - 1;
constexpr std::size_t MOST_GROUPS = 17;  // all their subsets are tried
constexpr int TICKS = 3;

Group Within(const Badges& stage, Group group) {
  return static_cast<Group>(stage.to_ulong()) & group;
}

// A kind alone meets no other, so the six groups of one kind always qualify and a cover exists.
std::vector<Group> GroupsThatNeverMeet(const std::vector<Badges>& stages) {
  std::vector<Group> groups;
  for (Group group = 1; group <= ALL_KINDS; ++group) {
    const auto meets = [group](const Badges& stage) { return std::popcount(Within(stage, group)) > 1; };
    if (std::ranges::none_of(stages, meets)) groups.push_back(group);
  }
  return groups;
}

// The first of the smallest choices that hold every kind once.
std::vector<Group> SmallestCover(const std::vector<Group>& groups) {
  std::vector<Group> best, chosen;
  for (unsigned subset = 1; subset < 1u << groups.size(); ++subset) {
    // A cover that is no smaller cannot replace the best one, so the first of equal size stays.
    if (!best.empty() && std::popcount(subset) >= static_cast<int>(best.size())) continue;
    chosen.clear();
    Group covered = 0, twice = 0;
    for (std::size_t i = 0; i < groups.size() && !twice; ++i) {
      if (!(subset >> i & 1)) continue;
      twice = covered & groups[i];
      covered |= groups[i];
      chosen.push_back(groups[i]);
    }
    if (!twice && covered == ALL_KINDS) best = chosen;
  }
  std::ranges::sort(best, {}, [](Group group) { return std::countr_zero(group); });
  return best;
}

// A frame for each group in which the stages differ.
std::vector<Frames> FramesOf(const std::vector<Badges>& stages, const std::vector<Group>& groups) {
  std::vector<Frames> lists(stages.size());
  for (const Group group : groups) {
    const auto isLikeFirst = [&](const Badges& stage) {
      return Within(stage, group) == Within(stages[0], group);
    };
    // Without stages this holds for each group, so stages[0] is not read.
    if (std::ranges::all_of(stages, isLikeFirst)) continue;
    for (std::size_t i = 0; i < stages.size(); ++i) {
      const Group own = Within(stages[i], group);
      // At most one bit is left here, and its position is the kind: 8 gives 3, LP_DOWN.
      lists[i].push_back(own ? std::countr_zero(own) : NONE);
    }
  }
  return lists;
}

// The second round carries the last badge over to the gaps at the start.
void FillGaps(Frames& frames) {
  int carried = NONE;
  for (int round = 0; round < 2; ++round) {
    // NONE, 2, NONE becomes NONE, 2, 2 in the first round and 2, 2, 2 in the second.
    for (int& kind : frames) carried = kind = kind == NONE ? carried : kind;
  }
}

}  // namespace

std::vector<Frames> Pack(const std::vector<Badges>& stages) {
  const std::vector<Group> groups = GroupsThatNeverMeet(stages);
  if (groups.size() > MOST_GROUPS) {
    std::vector<Frames> lists = FramesOf(stages, {1, 2, 4, 8, 16, 32});
    // Here a stage shows just its own badges, so the lists can differ in length.
    for (Frames& frames : lists) std::erase(frames, NONE);
    return lists;
  }
  std::vector<Frames> lists = FramesOf(stages, SmallestCover(groups));
  std::ranges::for_each(lists, FillGaps);
  return lists;
}

int KindAt(const Frames& frames, int tick) {
  // Ticks 0 to 2 show the first frame and 3 to 5 the second; with two frames, tick 6 is back at
  // the first.
  return frames.empty() ? NONE : frames[tick / TICKS % frames.size()];
}

AnimationState NextState(AnimationState before, const Frames& frames, int tick) {
  // With frames 0 and 2, ticks 0 to 3 give Start, Keep, End, Start. A single frame stays at Keep.
  if (before == AnimationState::Default || before == AnimationState::End) return AnimationState::Start;
  return KindAt(frames, tick + 1) == KindAt(frames, tick) ? AnimationState::Keep : AnimationState::End;
}

}  // namespace game::BadgeFrames
