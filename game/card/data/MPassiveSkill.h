// Skills that always count, as long as the deck is as they want it.
#pragma once

#include "game/card/data/SkillOne.h"

namespace game {

// The deck that a passive skill wants. The digits say whether cards of attribute 1, 2 and 3 may be in it, and
// whether the guest's card must be of an allowed one, too. 0 means any deck.
namespace PassiveSkillAttr {
inline constexpr int ATTR_1001 = 1, ATTR_0101 = 2, ATTR_0011 = 3, ATTR_1101 = 4, ATTR_1011 = 5, ATTR_0111 = 6;
inline constexpr int ATTR_1000 = 11, ATTR_0100 = 12, ATTR_0010 = 13, ATTR_1100 = 14, ATTR_1010 = 15,
                     ATTR_0110 = 16;
}  // namespace PassiveSkillAttr

struct MPassiveSkillOne : SkillOne {
  int target = SkillTarget::SELF;
  int target_type = 0;
  int attr = 0;

  static void Columns(auto& columns) {
    SkillOne::Columns(columns);
    columns("target", &MPassiveSkillOne::target)("target_type", &MPassiveSkillOne::target_type);
    columns("attr", &MPassiveSkillOne::attr);
  }
};

class MPassiveSkill : public SkillTable<MPassiveSkill, MPassiveSkillOne> {
 public:
  using One = MPassiveSkillOne;
};

}  // namespace game
