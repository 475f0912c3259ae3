// The kind of road of each assist card. No such file is published at present.
#pragma once

#include "game/util/Table.h"

namespace game {

struct MAssistSkillRoadTypeOne {
  int type = 0, assist_card_id = 0;

  static void Columns(ColumnList<MAssistSkillRoadTypeOne>& columns) {
    using One = MAssistSkillRoadTypeOne;
    columns("type", &One::type)("assist_card_id", &One::assist_card_id);
  }
};

class MAssistSkillRoadType : public KeyedTable<MAssistSkillRoadType, MAssistSkillRoadTypeOne,
                                               &MAssistSkillRoadTypeOne::assist_card_id> {
 public:
  using One = MAssistSkillRoadTypeOne;
};

}  // namespace game
