// Pictures composed of a drawing, a background and a person cut out of a waist-up.
#pragma once

#include <string>

#include "game/util/Table.h"

namespace game {

// Holds the parts of each composed picture: the names of the drawing and the background, the place
// of the person, and two areas of four numbers each. The table reads the rows and finds them by
// id_; it draws nothing itself.
struct MStoryPerformanceStillConstDataOne {
  int id_ = 0;
  std::string name_, cg_, bg_;
  float wuX_ = 0, wuY_ = 0;  // where the person stands
  // The numbers of both areas are stored as read, with no check of their order. A row that leaves
  // them at 0 describes an area without size.
  float rectL_ = 0, rectT_ = 0, rectR_ = 0, rectB_ = 0;
  float faceL_ = 0, faceT_ = 0, faceR_ = 0, faceB_ = 0;

  static void Columns(ColumnList<MStoryPerformanceStillConstDataOne>& columns) {
    using One = MStoryPerformanceStillConstDataOne;
    columns("id", &One::id_)("name", &One::name_)("cg", &One::cg_)("bg", &One::bg_);
    columns("wu_x", &One::wuX_)("wu_y", &One::wuY_);
    columns("rect_l", &One::rectL_)("rect_t", &One::rectT_)("rect_r", &One::rectR_)("rect_b", &One::rectB_);
    columns("face_l", &One::faceL_)("face_t", &One::faceT_)("face_r", &One::faceR_)("face_b", &One::faceB_);
  }
};

class MStoryPerformanceStillConstData
    : public KeyedTable<MStoryPerformanceStillConstData, MStoryPerformanceStillConstDataOne,
                        &MStoryPerformanceStillConstDataOne::id_> {
 public:
  using One = MStoryPerformanceStillConstDataOne;
  using ConstDataElem = One;
};

}  // namespace game
