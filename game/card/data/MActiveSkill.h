// The skill that a card plays in a battle.
#pragma once

#include "game/card/data/SkillOne.h"

namespace game {

// What the three cards of a turn must share: all of their numbers lie in the skill's style_condition_type.
namespace ActiveSkillCondition {
inline constexpr int SCHOOL = 1, INST = 2, INST_TYPE = 3;
}

struct MActiveSkillOne : SkillOne {
  int icon_2 = 0, icon_3 = 0;
  int target = SkillTarget::SELF;
  int target_type = 0;
  int style_condition = 0;  // 0: none
  std::vector<int> style_condition_type;

  static void Columns(ColumnList<MActiveSkillOne>& columns) {
    using One = MActiveSkillOne;
    SkillOne::Columns(columns);
    columns("icon_2", &One::icon_2)("icon_3", &One::icon_3)("target", &One::target);
    columns("target_type", &One::target_type)("style_condition", &One::style_condition);
    columns.Numbered("style_condition_type{0}", &One::style_condition_type, 3);
  }
};

class MActiveSkill : public SkillTable<MActiveSkill, MActiveSkillOne> {
 public:
  using One = MActiveSkillOne;
};

}  // namespace game
