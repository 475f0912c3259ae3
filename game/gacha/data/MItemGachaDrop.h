// What lies in each lucky bag.
#pragma once

#include <string>

#include "game/util/Table.h"

namespace game {

// Describes the prizes of lucky bags, keyed first by bag and then by row id. GetGroupList turns
// one bag's rows into a list in wheel order, so that callers need not know about the nesting. The
// numbers and dates are kept as the table gives them.
struct MItemGachaDropOne {
  int id = 0;
  int group_id = 0;  // the bag
  int probability = 0;
  int item_id = 0, item_num = 0;
  int rarity = 0;
  int dia = 0;
  int money = 0;
  int position = 0;  // on the wheel
  std::optional<Date> expire;
  std::string comment;

  static void Columns(ColumnList<MItemGachaDropOne>& columns) {
    using One = MItemGachaDropOne;
    columns("id", &One::id)("group_id", &One::group_id)("probability", &One::probability);
    columns("item_id", &One::item_id)("item_num", &One::item_num)("rarity", &One::rarity);
    columns("dia", &One::dia)("money", &One::money)("position", &One::position);
    columns("expire", &One::expire)("comment", &One::comment);
  }
};

class MItemGachaDrop : public NestedTable<MItemGachaDrop, MItemGachaDropOne, &MItemGachaDropOne::group_id,
                                          &MItemGachaDropOne::id> {
 public:
  using One = MItemGachaDropOne;

  // The rows are gathered in their stored order first and then sorted, so position alone decides
  // the sequence and not the id.
  std::vector<Row<One>> GetGroupList(int group_id) const {
    std::vector<Row<One>> prizes;
    for (const auto& [id, one] : GetRows(group_id)) prizes.push_back(one);
    return SortedBy(std::move(prizes), &One::position);
  }
};

}  // namespace game
