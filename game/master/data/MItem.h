// Everything that a player holds by the piece: drinks, lessons, tickets, gifts, tokens.
#pragma once

#include <optional>
#include <string>

#include "game/util/Kinds.h"
#include "game/util/Table.h"

namespace game {

struct MItemOne {
  int item_id = 0;
  std::string name;
  std::string info;
  std::string info2;  // some screens show this one, with "|" for a new line
  int icon = 0;       // the item's own id when the table names none
  int item_type = 0;  // UseItemType
  int limit = 0;      // the most that a player may hold
  std::optional<Date> expire;
  int stamina_heal = 0;       // LP
  int stamina_heal_rate = 0;  // of the player's full LP, when the former is 0
  int compose_exp = 0;        // for the card that takes the lesson
  int compose_cost = 0;       // money
  int gacha_id = 0;           // what a ticket draws from
  int use_time_sec = 0;
  int nexus_point = 0;    // trust gained by a gift
  int gift_chara_id = 0;  // 0 suits anyone
  bool add_up = false;    // quest rewards also count into a running total
  int sort_id = 0;

  static void Columns(ColumnList<MItemOne>& columns);
  void Finish() {
    if (icon < 1) icon = item_id;
  }
  bool IsExpire() const;  // its last second still counts
};

class MItem : public KeyedTable<MItem, MItemOne, &MItemOne::item_id> {
 public:
  using One = MItemOne;
};

}  // namespace game
