// A passive skill that the player holds as an item and can equip cards with.
#pragma once

#include <algorithm>

#include "game/player/HaveItem.h"

namespace game {

class HaveSkillItem : public HaveItem {
 public:
  int equip_num = 0;  // on cards; `num` counts the others

  HaveSkillItem() = default;
  HaveSkillItem(int item_id, int num) : HaveItem(item_id, num) {}

  int all_num() const { return num + equip_num; }
  void Equip(int value) { equip_num += value; }
  void UnEquip(int value) { equip_num = std::max(0, equip_num - value); }
  void ResetUse() { equip_num = 0; }
};

}  // namespace game
