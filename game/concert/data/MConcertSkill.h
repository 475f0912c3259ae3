// What a card adds to a whole concert.
#pragma once

#include "game/card/data/SkillOne.h"

namespace game {

struct MConcertSkillOne : SkillOne {
  int target = SkillTarget::SELF;
  int target_type = 0;

  static void Columns(ColumnList<MConcertSkillOne>& columns) {
    SkillOne::Columns(columns);
    columns("target", &MConcertSkillOne::target)("target_type", &MConcertSkillOne::target_type);
  }
};

class MConcertSkill : public SkillTable<MConcertSkill, MConcertSkillOne> {
 public:
  using One = MConcertSkillOne;
};

}  // namespace game
