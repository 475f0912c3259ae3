// What listeners leave behind.
#pragma once

#include "game/util/Table.h"
#include "game/util/TableParts.h"

namespace game {

struct MMainQuestDropOne : RewardBase {
  int quest_id = 0;
  int rarity = 0;
  int basis_point = 0;  // the chance in parts of 10,000

  MMainQuestDropOne() = default;
  explicit MMainQuestDropOne(int one_item_id) {
    item_id = one_item_id;
    item_num = 1;
  }

  static void Columns(ColumnList<MMainQuestDropOne>& columns) {
    using One = MMainQuestDropOne;
    RewardBase::Columns(columns);
    columns("quest_id", &One::quest_id)("rarity", &One::rarity)("basis_point", &One::basis_point);
  }
};

struct MMainQuestDropOneQuest {
  std::vector<Row<MMainQuestDropOne>> list;
  int allDrop = 0;  // the sum of the chances

  Row<MMainQuestDropOne> RandamDrop() const;   // or nothing, for what is missing to 10,000
  Row<MMainQuestDropOne> MinimumDrop() const;  // always something, if there is anything
};

class MMainQuestDrop : public TableBase<MMainQuestDrop, MMainQuestDropOne> {
 public:
  using One = MMainQuestDropOne;
  using OneQuest = MMainQuestDropOneQuest;

  void Put(Row<One> one);
  Row<OneQuest> Get(int quest_id) const { return dict.Get(quest_id); }
  OrderedMap<int, Row<OneQuest>> Get_ItemID(int item_id) const;  // the quests where an item drops

 private:
  OrderedMap<int, Row<OneQuest>> dict;
  OrderedMap<int, std::vector<int>> itemQuestDict;
};

}  // namespace game
