// The passive skills that an assist card brings, one to four by their order.
#pragma once

#include "game/card/data/MPassiveSkill.h"

namespace game {

struct MAssistSkillOne : MPassiveSkillOne {
  int assist_card_id = 0;
  int order = 0;

  static void Columns(ColumnList<MAssistSkillOne>& columns) {
    MPassiveSkillOne::Columns(columns);
    columns("assist_card_id", &MAssistSkillOne::assist_card_id)("order", &MAssistSkillOne::order);
  }
};

class MAssistSkill : public SkillTable<MAssistSkill, MAssistSkillOne> {
 public:
  using One = MAssistSkillOne;
  using SkillTable::Get;

  OrderedMap<int, Row<One>> GetCardDict(int assist_card_id) const {  // by order
    OrderedMap<int, Row<One>> skills;
    for (const auto& [id, one] : dict) {
      if (one->assist_card_id == assist_card_id) skills.Set(one->order, one);
    }
    return skills;
  }
  Row<One> Get(int assist_card_id, int order) const { return GetCardDict(assist_card_id).Get(order); }
};

}  // namespace game
