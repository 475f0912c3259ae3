// What each case can give.
#pragma once

#include "game/util/Table.h"

namespace game {

// Holds one row for each prize of a case, a card or an item, and picks out those of one case. Each
// query walks the whole table, as rows are keyed by prize and not by case. GetList and GetDrop
// order their results by prize id, so callers see the same order whatever the order of the table.
struct MGachaDropOne {
  int prize_id = 0;
  int gacha_id = 0;
  int card_id = 0;  // 0: an item
  int rarity = 0;
  int item_id = 0, item_num = 0;
  int pick_up = 0;  // above 0: featured
  bool tuto_flag = false;
  int scout_trade = 0;  // above 0: draw points buy it

  static void Columns(ColumnList<MGachaDropOne>& columns) {
    using One = MGachaDropOne;
    columns("id", &One::prize_id)("gacha_id", &One::gacha_id)("card_id", &One::card_id);
    columns("rarity", &One::rarity)("item_id", &One::item_id)("item_num", &One::item_num);
    columns("pick_up", &One::pick_up)("scout_trade", &One::scout_trade);
    columns.Flag("tuto_confirm", &One::tuto_flag);
  }
};

class MGachaDrop : public KeyedTable<MGachaDrop, MGachaDropOne, &MGachaDropOne::prize_id> {
 public:
  using One = MGachaDropOne;

  std::vector<Row<One>> GetList(int gacha_id) const {
    return SortedBy(Where([=](const One& one) { return one.gacha_id == gacha_id; }), &One::prize_id);
  }
  std::vector<Row<One>> GetDrop(int gacha_id, int rarity) const {
    return SortedBy(Where([=](const One& one) { return one.gacha_id == gacha_id && one.rarity == rarity; }),
                    &One::prize_id);
  }
  // Cards come in table order and are not made unique. A featured item would add a 0, since its
  // card_id is 0.
  std::vector<int> GetPickUpCard(int gacha_id) const {
    std::vector<int> cards;
    for (const auto& [id, one] : dict) {
      if (one->gacha_id == gacha_id && one->pick_up > 0) cards.push_back(one->card_id);
    }
    return cards;
  }
};

}  // namespace game
