// What each level of trust brings, in the order of the levels. No such file is published at present.
#pragma once

#include "game/util/Table.h"

namespace game {

struct MCharaTrustItemOne {
  int id = 0, lv = 0, chara_story_id = 0, chara_voice_id = 0, item_id = 0, item_num = 0, gold = 0, dia = 0;

  static void Columns(ColumnList<MCharaTrustItemOne>& columns) {
    using One = MCharaTrustItemOne;
    columns("id", &One::id)("lv", &One::lv)("chara_story_id", &One::chara_story_id)(
        "chara_voice_id", &One::chara_voice_id)("item_id", &One::item_id)("item_num", &One::item_num)(
        "gold", &One::gold)("dia", &One::dia);
  }
};

// The lookups take the first row that fits, so the "next" ones give the nearest level only while
// the list is in rising order.
class MCharaTrustItem : public ListTable<MCharaTrustItem, MCharaTrustItemOne> {
 public:
  using One = MCharaTrustItemOne;

  Row<One> GetByLevel(int lv) const {
    return First([=](const One& one) { return one.lv == lv; });
  }
  // Strictly above lv: with rows for 2, 5 and 9, level 5 gives the row of 9.
  Row<One> GetNext(int lv) const {
    return First([=](const One& one) { return one.lv > lv; });
  }
  // Rows that open no story hold 0 in chara_story_id and are passed over.
  Row<One> GetNextStory(int lv) const {
    return First([=](const One& one) { return one.lv > lv && one.chara_story_id > 0; });
  }
  // Expects an id above 0, since 0 would fit the first row that opens no story.
  Row<One> GetByStory(int story_id) const {
    return First([=](const One& one) { return one.chara_story_id == story_id; });
  }
};

}  // namespace game
