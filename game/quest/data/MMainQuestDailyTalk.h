// What the small figures say on the maps.
#pragma once

#include "game/util/Table.h"

namespace game {

class MChara;

struct MMainQuestDailyTalkOne {
  int chara_id = 0;
  int place_id = 0;
  int event_id = 0;
  int sd_id = 0;
  std::string text;

  static void Columns(ColumnList<MMainQuestDailyTalkOne>& columns) {
    using One = MMainQuestDailyTalkOne;
    columns("chara_id", &One::chara_id)("place_id", &One::place_id)("event_id", &One::event_id);
    columns("sd_id", &One::sd_id)("text", &One::text);
  }
};

class MMainQuestDailyTalk : public ListTable<MMainQuestDailyTalk, MMainQuestDailyTalkOne> {
 public:
  using One = MMainQuestDailyTalkOne;

  Row<One> GetRandom(int place_id, const MChara& characters) const;  // by a character who is out
  Row<One> GetRandomEvent(int event_id) const;
};

}  // namespace game
