// What a new account begins with: lines of a key and up to three values.
#pragma once

#include <string>
#include <vector>

#include "game/util/Table.h"

namespace game {

struct MInitOne {
  std::string key;
  int value1 = 0;
  int value2 = 0;
  int value3 = 0;

  static void Columns(ColumnList<MInitOne>& columns) {
    columns("key", &MInitOne::key)("value1", &MInitOne::value1);
    columns("value2", &MInitOne::value2)("value3", &MInitOne::value3);
  }
};

class MInit : public TableBase<MInit, MInitOne> {
 public:
  struct Card {
    int card_id, lv;
  };
  struct Deck {
    int deck_id, deck_slot, card_slot;
  };
  struct Item {
    int item_id, num;
  };
  struct BattleBgm {
    int bgm_id, lv;
  };

  int lv = 0;
  int exp = 0;
  int money = 0;
  int coin = 0;
  int fp = 0;
  std::vector<Card> card;
  std::vector<Deck> deck;
  int lp = 0;
  int birthday = 0;
  std::vector<int> avatar;
  int equip_avatar = 0;
  std::vector<Item> items;
  std::vector<BattleBgm> battleBgms;

  void Put(Row<MInitOne> line);  // an unknown key says nothing
};

}  // namespace game
