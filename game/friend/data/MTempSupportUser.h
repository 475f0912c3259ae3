// Guests who lend a card when no friend can: fixed ones in the first lessons, others by chance.
#pragma once

#include <string>

#include "engine/base/Random.h"
#include "game/util/Table.h"

namespace game {

struct MTempSupportUserOne {
  int user_id = 0;
  std::string user_name;
  int card_id = 0;
  int card_lv = 0;
  int limitover = 0;
  int image_no = 0;
  int tutorial = 0;      // the quest that the guest comes to
  bool general = false;  // may come to any other

  static void Columns(ColumnList<MTempSupportUserOne>& columns) {
    using One = MTempSupportUserOne;
    columns("id", &One::user_id)("user_name", &One::user_name)("card_id", &One::card_id);
    columns("card_lv", &One::card_lv)("limitover", &One::limitover)("image_no", &One::image_no);
    columns("tutorial", &One::tutorial).Flag("general", &One::general);
  }
};

class MTempSupportUser : public ListTable<MTempSupportUser, MTempSupportUserOne> {
 public:
  using One = MTempSupportUserOne;

  std::vector<Row<One>> GetRandomList(int count) const {
    std::vector<Row<One>> guests = Where([](const One& one) { return one.general; });
    random::Shuffle(guests);
    if (static_cast<int>(guests.size()) > count) guests.resize(std::max(count, 0));
    return guests;
  }
  std::vector<Row<One>> GetTutorialNPC(int quest_id) const {
    return Where([=](const One& one) { return one.tutorial == quest_id; });
  }
};

}  // namespace game
