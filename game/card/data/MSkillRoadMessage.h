// What the small figure beside a skill road may talk about.
#pragma once

#include "game/util/Table.h"

namespace game {

struct MSkillRoadMessageOne {
  int id = 0;
  int chara_id = 0;
  int card_id = 0;  // 0: with any card
  std::string voice_id;
  int st_nexus_lv = 0, ed_nexus_lv = 0;  // the trust levels from and to which it is said; 0: no bound
  std::string message;
  int motion_type = 0;
  int face_type = 0;
  int talk_id = 0;  // of MSkillRoadTalk

  static void Columns(ColumnList<MSkillRoadMessageOne>& columns) {
    using One = MSkillRoadMessageOne;
    columns("id", &One::id)("chara_id", &One::chara_id)("card_id", &One::card_id)("voice_id", &One::voice_id);
    columns("st_nexus_lv", &One::st_nexus_lv)("ed_nexus_lv", &One::ed_nexus_lv)("message_text",
                                                                                &One::message);
    columns("motion_type", &One::motion_type)("face_type", &One::face_type)("talk_id", &One::talk_id);
  }
};

class MSkillRoadMessage : public TableBase<MSkillRoadMessage, MSkillRoadMessageOne> {
 public:
  using One = MSkillRoadMessageOne;

  void Put(Row<One> one);
  // The character's lines, then those of the card. A negative trust level keeps them all.
  std::vector<Row<One>> Get(int chara_id, int card_id, int nexus_lv) const;

 private:
  OrderedMap<int, OrderedMap<int, std::vector<Row<One>>>> dict;  // by character and card
};

}  // namespace game
