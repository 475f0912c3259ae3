// Something that the player holds by the piece.
#pragma once

#include <optional>

#include "game/util/Date.h"

namespace game {

struct HaveItem {
  int item_id = 0;
  int num = 0;
  std::optional<Date> limit;  // by the calendar clock; one that never expires has the permanent date

  HaveItem() = default;
  HaveItem(int item_id, int num, const std::optional<Date>& limit = {});

  void SetNum(int count) { num = count; }
  bool IsExpire() const;  // itself, or everything of its kind
};

struct ItemPair {
  int m_ItemID = 0;
  int m_Count = 0;
};

}  // namespace game
