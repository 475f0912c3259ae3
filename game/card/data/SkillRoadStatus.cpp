/*
 * Rebuilds the totals from scratch out of the road's panels that are in the opened list. Walking
 * the road rather than the list means that repeated ids count once and unknown ones are ignored.
 */
#include "game/card/data/SkillRoadStatus.h"

namespace game {

void SkillRoadStatus::Update(const Row<MSkillRoad>& mSkillRoad, const std::vector<int>& unLockSkillRoad) {
  Reset();
  if (!mSkillRoad) return;
  for (const auto& [id, panel] : mSkillRoad->GetAll()) {
    if (std::ranges::find(unLockSkillRoad, id) == unLockSkillRoad.end()) continue;
    LimitLv += panel->level_limit_plus;
    LimitTrust += panel->nexus_limit_plus;
    Melody += panel->param1_plus;
    Rhythm += panel->param2_plus;
    Harmony += panel->param3_plus;
    // Skill levels start from 1, so two panels of +1 give 3.
    ActiveSkillLv += panel->lvup_active_skill;
    PassiveSkillLv += panel->lvup_passive_skill;
    ConcertSkillLv += panel->lvup_concert_skill;
    if (panel->skill_slot_plus > 0) ++SkillSlot;
    if (panel->change_image > 0) imageChange = true;
  }
}

}  // namespace game
