// How well each character practises, level by level, and what that brings.
#pragma once

#include "game/util/Table.h"

namespace game {

struct MFreePracticeLvOne {
  int ID = 0;
  int Lv = 0;
  int CharaID = 0;
  int NeedExp = 0;     // to the next level
  int RewardType = 0;  // an ItemType; 0: no reward
  int RewardID = 0, RewardNum = 0;
  int StatusBonus = 0;  // thousandths of a card's status, added up over the levels
  std::optional<Date> Implementation;

  static void Columns(ColumnList<MFreePracticeLvOne>& columns) {
    using One = MFreePracticeLvOne;
    columns("id", &One::ID)("lv", &One::Lv)("chara_id", &One::CharaID)("need_exp", &One::NeedExp);
    columns("reward_type", &One::RewardType)("reward_id", &One::RewardID)("reward_num", &One::RewardNum);
    columns("status_bonus", &One::StatusBonus).Release("implementation_id", &One::Implementation);
  }
  bool IsImplemented() const { return IsReleased(Implementation); }
};

class MFreePracticeLv : public KeyedTable<MFreePracticeLv, MFreePracticeLvOne, &MFreePracticeLvOne::ID> {
 public:
  using One = MFreePracticeLvOne;

  int GetNeedExp(int chara_id, int lv) const;  // 0 at the last level
  // The totals also count levels that are still to come.
  int GetTotalNeedExp(int chara_id, int lv) const;
  int GetTotalStatusBonus(int chara_id, int lv) const;
  int GetMaxLevel(int chara_id) const;
  std::vector<Row<One>> GetValidRewardDataListByCharaID(int chara_id) const;
  std::vector<Row<One>> GetLevelUpRewardList(int chara_id, int before, int after) const;
};

}  // namespace game
