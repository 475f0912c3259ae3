// The questions that the help desk answers.
#pragma once

#include <string>

#include "game/util/Table.h"

namespace game {

// A question is keyed by its own id, and many can share one category_id.
struct MQuestionDeskContentsOne {
  int id = 0;
  int category_id = 0;
  std::string title;
  std::string text;  // "|" breaks the line

  static void Columns(ColumnList<MQuestionDeskContentsOne>& columns) {
    using One = MQuestionDeskContentsOne;
    columns("id", &One::id)("category_id", &One::category_id)("title", &One::title)("text", &One::text);
  }
};

class MQuestionDeskContents
    : public KeyedTable<MQuestionDeskContents, MQuestionDeskContentsOne, &MQuestionDeskContentsOne::id> {
 public:
  using One = MQuestionDeskContentsOne;

  // Matches category_id, not the row's key, and gives an empty list for a category without
  // questions. Unlike MHelpContens::Get it does not sort.
  std::vector<Row<One>> Get(int category_id) const {
    return Where([=](const One& one) { return one.category_id == category_id; });
  }
};

}  // namespace game
