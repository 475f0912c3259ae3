// What characters study.
#pragma once

#include <string>

#include "game/util/Table.h"

namespace game {

struct MSubjectDataOne {
  int id = 0;
  std::string name;

  static void Columns(ColumnList<MSubjectDataOne>& columns) {
    columns("id", &MSubjectDataOne::id)("name", &MSubjectDataOne::name);
  }
};

// Adds nothing to the keyed lookup: a subject is found by its id and gives its name.
class MSubjectData : public KeyedTable<MSubjectData, MSubjectDataOne, &MSubjectDataOne::id> {
 public:
  using One = MSubjectDataOne;
};

}  // namespace game
