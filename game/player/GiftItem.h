// A present that waits in the box.
#pragma once

#include <string>

#include "game/player/HaveItem.h"

namespace game {

class GiftItem : public HaveItem {
 public:
  int type = 0;         // an ItemType, which says what the item's id means
  std::string comment;  // "|" parts its two halves
  Date getTime;

  // Both dates are universal time; the present keeps them by the calendar clock.
  GiftItem(int type, int item_id, int num, std::string_view comment, const std::optional<Date>& limit,
           const Date& get_time);
};

}  // namespace game
