// The motions of small figures by the numbers that scripts use.
#pragma once

#include <string>
#include <string_view>

#include "game/util/Table.h"

namespace game {

struct MSpineBodyMotionOne {
  int id = 0;
  std::string motionName;
  bool keepFaceAnim = false;  // the motion moves the face itself

  static void Columns(ColumnList<MSpineBodyMotionOne>& columns) {
    columns("id", &MSpineBodyMotionOne::id)("motion_name", &MSpineBodyMotionOne::motionName);
    columns.Flag("keep_face_anim", &MSpineBodyMotionOne::keepFaceAnim);
  }
};

class MSpineBodyMotion : public KeyedTable<MSpineBodyMotion, MSpineBodyMotionOne, &MSpineBodyMotionOne::id> {
 public:
  using One = MSpineBodyMotionOne;

  std::string GetMotionName(int id) const;       // empty for an unknown one
  int GetMotionNo(std::string_view name) const;  // -1 for an unknown one
  // Data up to version 12299 did not mark the motion that starts a concert.
  bool IsKeepFaceAnimMotion(std::string_view name) const;
  bool IsKeepFaceAnimMotion(int id) const { return IsKeepFaceAnimMotion(GetMotionName(id)); }
};

}  // namespace game
