// The characters that stand first in the member list, in the order of the table.
#pragma once

#include <string>

#include "game/util/Table.h"

namespace game {

struct MPickUpMemberOne {
  int id = 0;
  int chara_id = 0;
  std::string start_time;
  std::string end_time;

  static void Columns(ColumnList<MPickUpMemberOne>& columns) {
    columns("id", &MPickUpMemberOne::id)("chara_id", &MPickUpMemberOne::chara_id);
    columns("start_time", &MPickUpMemberOne::start_time)("end_time", &MPickUpMemberOne::end_time);
  }
};

class MPickUpMember : public KeyedTable<MPickUpMember, MPickUpMemberOne, &MPickUpMemberOne::id> {
 public:
  using One = MPickUpMemberOne;
};

}  // namespace game
