// Pages of the how-to-play windows.
#pragma once

#include <string>
#include <vector>

#include "game/util/Table.h"

namespace game {

struct MHowToPlayDataOne {
  int id_ = 0;
  int patternID_ = 0;  // pages with the same pattern belong together
  int imageID_ = 0;
  std::string title_;
  std::string text_;
  std::string under_text_;  // below the picture

  static void Columns(ColumnList<MHowToPlayDataOne>& columns) {
    columns("id", &MHowToPlayDataOne::id_)("pattern_id", &MHowToPlayDataOne::patternID_);
    columns("image_id", &MHowToPlayDataOne::imageID_)("title", &MHowToPlayDataOne::title_);
    columns("text", &MHowToPlayDataOne::text_)("under_text", &MHowToPlayDataOne::under_text_);
  }
};

class MHowToPlayData : public KeyedTable<MHowToPlayData, MHowToPlayDataOne, &MHowToPlayDataOne::id_> {
 public:
  using One = MHowToPlayDataOne;

  // By rising id.
  std::vector<Row<One>> Get_Pattern(int pattern_id) const {
    return SortedBy(Where([=](const One& one) { return one.patternID_ == pattern_id; }), &One::id_);
  }
  std::vector<Row<One>> Get_Pattern(int SartID, int EndID) const {  // both ends included
    return SortedBy(Where([=](const One& one) { return one.id_ >= SartID && one.id_ <= EndID; }), &One::id_);
  }
};

}  // namespace game
