/*
 * Answers what a mission brings, and finds single reward rows across all missions by going through
 * them one by one.
 */
#include "game/mission/data/MMissionReward.h"

namespace game {

bool MMissionReward::CheckType(int mission_id, int type) const {
  // The order is that of REWARD_TYPE, whose numbers index this list: CARD is 3 and picks card_id.
  // Change both together.
  constexpr int One::* COLUMNS[] = {&One::dia,      &One::money,        &One::fp,    &One::card_id,
                                    &One::item_id,  &One::achievement,  &One::voice, &One::avatar_id,
                                    &One::story_id, &One::gallerybgm_id};
  if (type < 0 || type >= static_cast<int>(std::size(COLUMNS))) return false;
  return std::ranges::any_of(Get(mission_id), [=](const Row<One>& one) { return (*one).*COLUMNS[type] > 0; });
}

template <class Test>
Row<MMissionRewardOne> MMissionReward::First(Test test) const {
  for (const auto& [mission_id, rewards] : dict) {
    for (const Row<One>& one : rewards) {
      if (test(*one)) return one;
    }
  }
  return nullptr;
}

Row<MMissionRewardOne> MMissionReward::GetOne(std::int64_t id) const {
  return First([=](const One& one) { return one.id == id; });
}

// Needs a real achievement: 0 would match the first row that brings none.
Row<MMissionRewardOne> MMissionReward::GetOneFormAchievement(int achievement_id) const {
  return First([=](const One& one) { return one.achievement == achievement_id; });
}

}  // namespace game
