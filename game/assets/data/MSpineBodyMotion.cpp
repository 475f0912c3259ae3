/*
 * Translates motion numbers into names by key, and names back into numbers by a search through the
 * rows.
 */
#include "game/assets/data/MSpineBodyMotion.h"

#include "game/assets/data/SpineMotion.h"
#include "game/util/ConstData.h"

namespace game {

std::string MSpineBodyMotion::GetMotionName(int id) const {
  const Row<One> row = Get(id);
  return row ? row->motionName : std::string();
}

int MSpineBodyMotion::GetMotionNo(std::string_view name) const {
  const Row<One> row = First([=](const One& one) { return one.motionName == name; });
  return row ? row->id : -1;
}

bool MSpineBodyMotion::IsKeepFaceAnimMotion(std::string_view name) const {
  // This comes before the table is asked, so with older data the row's own flag for this motion
  // does not count.
  if (ConstData::ServerVersion < ConstData::Version_1_23_00 && SpineMotion::Body::start == name) return true;
  const Row<One> row = First([=](const One& one) { return one.motionName == name; });
  return row && row->keepFaceAnim;
}

}  // namespace game
