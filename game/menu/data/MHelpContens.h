// The questions of the help window.
#pragma once

#include <string>

#include "game/util/Table.h"

namespace game {

struct MHelpContensOne {
  int id = 0;
  int category_id = 0;
  int sort_id = 0;
  std::string title;
  std::string text;    // "|" breaks the line
  std::string text_2;  // replaces the former unless it is empty

  static void Columns(ColumnList<MHelpContensOne>& columns) {
    using One = MHelpContensOne;
    columns("id", &One::id)("category_id", &One::category_id)("sort_id", &One::sort_id);
    columns("title", &One::title)("text", &One::text)("text_2", &One::text_2);
  }
};

class MHelpContens : public KeyedTable<MHelpContens, MHelpContensOne, &MHelpContensOne::id> {
 public:
  using One = MHelpContensOne;

  std::vector<Row<One>> Get(int category_id) const {
    return SortedBy(SortedBy(Where([=](const One& one) { return one.category_id == category_id; }), &One::id),
                    &One::sort_id);
  }
};

}  // namespace game
