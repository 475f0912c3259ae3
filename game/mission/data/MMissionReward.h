// What missions bring. The screen shows the first row of a mission, the summary all of them.
#pragma once

#include <string>

#include "game/util/Table.h"

namespace game {

// One row of rewards. A single row can bring several things at once, and a mission can have
// several rows. CheckType counts a field as a reward only when it is above 0.
struct MMissionRewardOne {
  std::int64_t id = 0;
  int mission_id = 0;
  int money = 0, dia = 0, fp = 0;
  int card_id = 0;
  int item_id = 0, item_qty = 0;
  int story_id = 0, story_type = 0;
  std::string comment;
  int achievement = 0;
  int voice = 0;
  int avatar_id = 0;
  int gallerybgm_id = 0;

  static void Columns(ColumnList<MMissionRewardOne>& columns) {
    using One = MMissionRewardOne;
    columns("id", &One::id)("mission_id", &One::mission_id)("money", &One::money)("dia", &One::dia);
    columns("fp", &One::fp)("card_id", &One::card_id)("item_id", &One::item_id)("item_qty", &One::item_qty);
    columns("story_id", &One::story_id)("story_type", &One::story_type)("comment", &One::comment);
    // The column is called voice_id, the field just voice.
    columns("achievement", &One::achievement)("voice_id", &One::voice)("avatar_id", &One::avatar_id);
    columns("gallerybgm_id", &One::gallerybgm_id);
  }
};

class MMissionReward
    : public GroupedTable<MMissionReward, MMissionRewardOne, &MMissionRewardOne::mission_id> {
 public:
  using One = MMissionRewardOne;

  // Positions in the column list of CheckType, so these numbers run from 0 without gaps.
  struct REWARD_TYPE {
    static constexpr int DIA = 0, MONEY = 1, FP = 2, CARD = 3, ITEM = 4, ACHIEVEMENT = 5, VOICE = 6,
                         AVATAR = 7, STORY = 8, MUSIC = 9;
  };

  const std::vector<Row<One>>& Get(int mission_id) const { return GetList(mission_id); }
  // One matching row among those of the mission is enough. A type outside REWARD_TYPE gives false.
  bool CheckType(int mission_id, int type) const;  // the mission brings something of this REWARD_TYPE
  // Takes the id of a reward row, not that of a mission, and gives null when there is none.
  Row<One> GetOne(std::int64_t id) const;
  Row<One> GetOneFormAchievement(int achievement_id) const;

 private:
  // Returns the first row that passes the test, mission by mission in the order of the table, or
  // null.
  template <class Test>
  Row<One> First(Test test) const;
};

}  // namespace game
