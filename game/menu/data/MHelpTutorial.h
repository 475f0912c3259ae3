// The pages of the how-to-play window that a question of the help window opens, under the question's id.
#pragma once

#include "game/util/Table.h"

namespace game {

struct MHelpTutorialOne {
  int id = 0;
  int start_id = 0, end_id = 0;  // both included

  static void Columns(ColumnList<MHelpTutorialOne>& columns) {
    using One = MHelpTutorialOne;
    columns("id", &One::id)("start_id", &One::start_id)("end_id", &One::end_id);
  }
};

class MHelpTutorial : public KeyedTable<MHelpTutorial, MHelpTutorialOne, &MHelpTutorialOne::id> {
 public:
  using One = MHelpTutorialOne;
};

}  // namespace game
