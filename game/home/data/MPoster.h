// Posters for the members' screen.
#pragma once

#include "game/util/Table.h"

namespace game {

struct MPosterOne {
  int id = 0;
  std::string name;
  int thumb_id = 0;  // that of the still unless the table says otherwise
  int still_id = 0;
  int voice_id = 0;  // 0: none is heard
  int sort_id = 0;
  std::optional<Date> implementation;

  bool IsImplemented() const { return IsReleased(implementation); }

  static void Columns(ColumnList<MPosterOne>& columns) {
    using One = MPosterOne;
    columns("id", &One::id)("name", &One::name)("thumb_id", &One::thumb_id)("still_id", &One::still_id);
    columns("voice_id", &One::voice_id)("sort_id", &One::sort_id);
    columns.Release("implementation_id", &One::implementation);
  }
  void Finish(const CsvLeader& file, int row) {
    if (!file.IsExist(row, "thumb_id")) thumb_id = still_id;
  }
};

class MPoster : public KeyedTable<MPoster, MPosterOne, &MPosterOne::id> {
 public:
  using One = MPosterOne;
};

}  // namespace game
