// What the guide of the first run says, page by page.
#pragma once

#include <string>
#include <vector>

#include "game/util/Table.h"

namespace game {

struct MFacialMessageOne {
  int id = 0;
  int pattern_id = 0;  // the talk to which the page belongs
  int chara_id = 0;
  int emotion_id = 0;
  int vector = 0;  // 0 has the window on the left, anything else on the right
  float pos_x = 0;
  float pos_y = 0;
  std::string text;

  static void Columns(ColumnList<MFacialMessageOne>& columns);
  void Finish(const CsvLeader& file, int row);
};

class MFacialMessage : public KeyedTable<MFacialMessage, MFacialMessageOne, &MFacialMessageOne::id> {
 public:
  using One = MFacialMessageOne;

  std::vector<Row<One>> Get(int pattern_id) const {  // by id
    return SortedBy(Where([=](const One& one) { return one.pattern_id == pattern_id; }), &One::id);
  }
};

}  // namespace game
