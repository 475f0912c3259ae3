// What a finished practice has brought. It is taken from the reply before the player's state learns of it,
// since it also tells how things stood before.
#pragma once

#include <vector>

#include "engine/base/OrderedMap.h"
#include "game/util/JSON2.h"

namespace game {

// How well a character practises.
struct FreePracticeCharaStatus {
  int Level = 1, Exp = 0, MaxLevel = 1;

  FreePracticeCharaStatus() = default;
  FreePracticeCharaStatus(int level, int exp, int maxLevel) : Level(level), Exp(exp), MaxLevel(maxLevel) {}
  explicit FreePracticeCharaStatus(const JSON2Object& json)
      : Level(json.getInt("lv")), Exp(json.getInt("exp")), MaxLevel(json.getInt("maxlv")) {}
};
using FreePracticeCharaStatuses = engine::OrderedMap<int, FreePracticeCharaStatus>;  // by character

class FreePracticeSnapshot {
 public:
  static constexpr int GREAT_SUCCESS = 2;

  int ResultEffect = 0;
  int RewardPlayerExp = 0;  // no more than the last rank can take
  int RewardMoney = 0;
  std::vector<int> RewardIDList;  // rows of MFreePracticeReward
  int BeforePlayerLevel = 0, AfterPlayerLevel = 0;
  int BeforePlayerExp = 0, AfterPlayerExp = 0;
  int BeforeBgmExp = 0, AfterBgmExp = 0;
  FreePracticeCharaStatuses m_BeforeCharaStatus;  // without those who had not practised yet
  FreePracticeCharaStatuses m_AfterCharaStatus;

  FreePracticeSnapshot() = default;
  FreePracticeSnapshot(const JSON2Object& reply, int menu_id, const FreePracticeCharaStatuses& before);

  bool IsPlayerLevelUp() const { return BeforePlayerLevel < AfterPlayerLevel; }
  bool IsBgmLevelUp() const { return BeforeBgmExp < AfterBgmExp; }
  // False, with the values of the first level, for a character that is not there.
  bool GetBeforeCharaStatus(int charaID, int& level, int& exp, int& maxLevel) const;
  bool GetAfterCharaStatus(int charaID, int& level, int& exp, int& maxLevel) const;

  struct Rise {
    int CharaID = 0;
    int Before = 0, After = 0;
  };
  std::vector<Rise> GetBonusUpCharaIDList() const;  // both lists in the order of characters
  std::vector<Rise> GetLevelUpCharaIDList() const;
};

}  // namespace game
