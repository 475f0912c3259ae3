/*
 * Finds out whether a figure may be on a stage's walk by looking for one row that bars it.
 */
#include "game/walk/data/MWalkCondition.h"

namespace game {

bool MWalkCondition::Check(int stage_id, int spine_id, const Callable<bool(int story_id)>& IsReadMainStory,
                           const Callable<bool(int quest_id)>& IsClearMap) const {
  return !First([&](const One& one) {
    if (one.stage_id != stage_id || one.spine_id != spine_id) return false;
    if (one.type != Type::Appear && one.type != Type::DisAppear) return false;
    const bool keepsAway = one.type == Type::DisAppear;
    // An Appear row with both ids bars until both are done, a DisAppear row as soon as either is.
    return (one.read_main_story_id > 0 && IsReadMainStory(one.read_main_story_id) == keepsAway) ||
           (one.clear_quest_id > 0 && IsClearMap(one.clear_quest_id) == keepsAway);
  });
}

}  // namespace game
