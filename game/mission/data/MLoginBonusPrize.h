// What each day of a login bonus brings, and who hands it over.
#pragma once

#include <string>
#include <utility>
#include <vector>

#include "game/util/Table.h"

namespace game {

struct MLoginBonusPrizeOne {
  int loginbonus_id = 0;
  int day = 0;  // from 1
  int type = 0;
  int chara_card_id = 0;
  int chara_id1 = 0;  // speaks
  int chara_id2 = 0;
  int voice_type = 0;                      // 0: by the hour
  std::vector<std::pair<int, int>> voice;  // characters and their voices
  int bg_type = 0;                         // a BGTYPE_ of MLoginBonusPrize
  int bg_id = 0;                           // of a card
  int bg_id2 = 0;                          // of a still
  int bg_id3 = 0;                          // of the stories
  int event_id = 0;
  int chara_comment_type = 0;
  std::string chara_comment;
  int money = 0, dia = 0;
  int item_id = 0, item_num = 0, item_id2 = 0, item_num2 = 0, item_id3 = 0, item_num3 = 0;
  int interior_id = 0, interior_num = 0;
  int card_id = 0;
  int avatar_id = 0;
  int bgm_id = 0;  // 0: that of the home screen

  static void Columns(ColumnList<MLoginBonusPrizeOne>& columns);
  void Finish(const CsvLeader& file, int row);
};

class MLoginBonusPrize : public NestedTable<MLoginBonusPrize, MLoginBonusPrizeOne,
                                            &MLoginBonusPrizeOne::loginbonus_id, &MLoginBonusPrizeOne::day> {
 public:
  using One = MLoginBonusPrizeOne;

  static constexpr int TYPE_DAILY = 1, TYPE_STARTDASH = 2, TYPE_EVENT = 3, TYPE_COMEBACK = 4,
                       TYPE_BIRTHDAY = 5, TYPE_RELEASE = 6, TYPE_ANIV = 7;
  static constexpr int BGTYPE_CHARATABLE = 0, BGTYPE_CARD = 1, BGTYPE_STILL = 2, BGTYPE_STORYBG = 3,
                       BGTYPE_SCHOOL = 4;

  const OrderedMap<int, Row<One>>& Items(int loginbonus_id) const { return GetRows(loginbonus_id); }
  Row<One> ItemOne(int loginbonus_id, int day) const { return Get(loginbonus_id, day); }
};

}  // namespace game
