// The titles of the chapters; chapter N stands under N - 1.
#pragma once

#include <string>

#include "game/util/Table.h"

namespace game {

struct MChapterTitleOne {
  int id = 0;
  std::string chapter_name1, chapter_name2;

  static void Columns(ColumnList<MChapterTitleOne>& columns) {
    columns("id", &MChapterTitleOne::id)("name1", &MChapterTitleOne::chapter_name1);
    columns("name2", &MChapterTitleOne::chapter_name2);
  }
};

class MChapterTitle : public KeyedTable<MChapterTitle, MChapterTitleOne, &MChapterTitleOne::id> {
 public:
  using One = MChapterTitleOne;
};

}  // namespace game
