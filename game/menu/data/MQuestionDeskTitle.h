// The categories of questions that the help desk answers.
#pragma once

#include <string>

#include "game/util/Table.h"

namespace game {

// Keyed by id, not by category_id, which is the number that MQuestionDeskContents::Get takes.
struct MQuestionDeskTitleOne {
  int id = 0;
  int category_id = 0;
  std::string title;

  static void Columns(ColumnList<MQuestionDeskTitleOne>& columns) {
    using One = MQuestionDeskTitleOne;
    columns("id", &One::id)("category_id", &One::category_id)("title", &One::title);
  }
};

class MQuestionDeskTitle
    : public KeyedTable<MQuestionDeskTitle, MQuestionDeskTitleOne, &MQuestionDeskTitleOne::id> {
 public:
  using One = MQuestionDeskTitleOne;

  // Hands out the rows unsorted, so a caller that needs a certain order has to sort them itself.
  std::vector<Row<One>> Get() const { return Rows(); }
};

}  // namespace game
