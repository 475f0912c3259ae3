// The categories of the help window.
#pragma once

#include <string>

#include "game/util/Table.h"

namespace game {

// A row is keyed by id; category_id is a separate number, named like the column by which
// MHelpContens::Get picks its questions.
struct MHelpTitleOne {
  int id = 0;
  int category_id = 0;
  std::string title;

  static void Columns(ColumnList<MHelpTitleOne>& columns) {
    using One = MHelpTitleOne;
    columns("id", &One::id)("category_id", &One::category_id)("title", &One::title);
  }
};

class MHelpTitle : public KeyedTable<MHelpTitle, MHelpTitleOne, &MHelpTitleOne::id> {
 public:
  using One = MHelpTitleOne;

  // Applies no sort of its own.
  std::vector<Row<One>> Get() const { return Rows(); }
};

}  // namespace game
