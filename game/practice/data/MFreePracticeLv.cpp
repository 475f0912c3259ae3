/*
 * Looks up what a character's practice levels cost and bring. The rows are keyed by ID, so each
 * question is answered by going through the table for the character's rows. The two totals add up
 * in 64 bits and clamp only the sum. They skip the release check the other lookups make, so they
 * can count levels GetMaxLevel does not reach yet.
 */
#include "game/practice/data/MFreePracticeLv.h"

namespace game {

int MFreePracticeLv::GetNeedExp(int chara_id, int lv) const {
  const Row<One> level =
      First([=](const One& one) { return one.CharaID == chara_id && one.Lv == lv && one.IsImplemented(); });
  return level ? level->NeedExp : 0;
}

int MFreePracticeLv::GetTotalNeedExp(int chara_id, int lv) const {
  std::int64_t total = 0;
  for (const auto& [id, one] : dict) {
    // Strictly below `lv`: reaching level 3 costs the rows of levels 1 and 2, as each leads to the
    // next.
    if (one->CharaID == chara_id && one->Lv < lv) total += one->NeedExp;
  }
  return ClampToInt(total);
}

int MFreePracticeLv::GetTotalStatusBonus(int chara_id, int lv) const {
  std::int64_t total = 0;
  for (const auto& [id, one] : dict) {
    if (one->CharaID == chara_id && one->Lv <= lv) total += one->StatusBonus;
  }
  return ClampToInt(total);
}

int MFreePracticeLv::GetMaxLevel(int chara_id) const {
  int highest = 0;
  for (const auto& [id, one] : dict) {
    if (one->CharaID == chara_id && one->IsImplemented()) highest = std::max(highest, one->Lv);
  }
  return highest;
}

std::vector<Row<MFreePracticeLvOne>> MFreePracticeLv::GetValidRewardDataListByCharaID(int chara_id) const {
  const auto isReward = [=](const One& one) {
    return one.CharaID == chara_id && one.RewardType > 0 && one.IsImplemented();
  };
  return SortedBy(SortedBy(Where(isReward), &One::ID), &One::Lv);
}

std::vector<Row<MFreePracticeLvOne>> MFreePracticeLv::GetLevelUpRewardList(int chara_id, int before,
                                                                           int after) const {
  std::vector<Row<One>> rewards = GetValidRewardDataListByCharaID(chara_id);
  // From level 3 to 5 this keeps the rewards of 4 and 5; that of 3 belongs to an earlier rise.
  std::erase_if(rewards, [=](const Row<One>& one) { return one->Lv <= before || one->Lv > after; });
  return rewards;
}

}  // namespace game
