// The stages on which small figures stand, in stories and on many screens: three pictures, one before the
// other.
#pragma once

#include <string>

#include "game/util/Table.h"

namespace game {

struct MStoryMCTalkBackGroundConstDataOne {
  int id_ = 0;
  std::string name_;
  std::string top_, bot_, sky_;
  std::string questMapIcon_;
  std::string stepSound_;  // what one walks on
  std::string placeName_;

  static void Columns(ColumnList<MStoryMCTalkBackGroundConstDataOne>& columns) {
    using One = MStoryMCTalkBackGroundConstDataOne;
    columns("id", &One::id_)("name", &One::name_)("top", &One::top_)("bot", &One::bot_)("sky", &One::sky_);
    columns("quest_map_icon", &One::questMapIcon_)("step_sound", &One::stepSound_);
    columns("place_name", &One::placeName_);
  }
};

class MStoryMCTalkBackGroundConstData
    : public KeyedTable<MStoryMCTalkBackGroundConstData, MStoryMCTalkBackGroundConstDataOne,
                        &MStoryMCTalkBackGroundConstDataOne::id_> {
 public:
  using One = MStoryMCTalkBackGroundConstDataOne;
  using ConstDataElem = One;

  Row<One> getElem(int bg_id) const { return Get(bg_id); }
};

}  // namespace game
