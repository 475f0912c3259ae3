// Words of advice for waiting players. The loading screen counts through them: ids run from 1 without a gap.
#pragma once

#include <string>

#include "game/util/Table.h"

namespace game {

struct MLoadingTipsOne {
  int tips_id = 0;
  std::string name;
  std::string info;
  int bg_id = 0;

  static void Columns(ColumnList<MLoadingTipsOne>& columns) {
    columns("id", &MLoadingTipsOne::tips_id)("name", &MLoadingTipsOne::name);
    columns("info", &MLoadingTipsOne::info)("bg_id", &MLoadingTipsOne::bg_id);
  }
};

class MLoadingTips : public KeyedTable<MLoadingTips, MLoadingTipsOne, &MLoadingTipsOne::tips_id> {
 public:
  using One = MLoadingTipsOne;
};

}  // namespace game
