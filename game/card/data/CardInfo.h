// What a card needs from one level to the next, by rarity.
#pragma once

#include "game/util/Table.h"

namespace game {

struct CardInfoOne {
  int rarity = 0;
  int level = 0;
  int next_exp_total_ = 0;  // 0 or less: the level cannot be left
  int lvup_money_ = 0;
  int spoint_ = 0;

  static void Columns(ColumnList<CardInfoOne>& columns) {
    columns("rarity", &CardInfoOne::rarity)("level", &CardInfoOne::level)("next",
                                                                          &CardInfoOne::next_exp_total_);
    columns("tribute", &CardInfoOne::lvup_money_)("spoint", &CardInfoOne::spoint_);
  }
};

class CardInfo : public TableBase<CardInfo, CardInfoOne> {
 public:
  static constexpr int MAX_RARE_ = 6;
  using One = CardInfoOne;
  struct Rare {
    using One = CardInfoOne;
    OrderedMap<int, Row<One>> card_exp_table;  // by level
  };

  CardInfo();  // every rarity is there, if without a level
  void Put(Row<One> one);

  Row<Rare> GetRare(int type) const { return dict.Get(type); }
  Row<One> GetOne(int type, int Lv) const;
  int GetExp(int type, int Lv) const;
  // All that is needed above NowLv, up to LimitLv.
  int GetMaxExp(int type, int NowLv, int LimitLv) const;

 private:
  OrderedMap<int, Row<Rare>> dict;
};

}  // namespace game
