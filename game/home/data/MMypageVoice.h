// What a character may say on the home screen, by date and hour. A group is a conversation that goes on from
// one tap to the next.
#pragma once

#include "game/util/Table.h"

namespace game {

struct MMypageVoiceOne {
  int chara_id = 0;  // 0: anybody
  int card_id = 0;   // 0: with any card
  int type = 0;      // with `pattern`, the system voice
  int pattern = 0;
  std::string start_date, end_date;  // MM-DD; empty for today
  std::string start_time, end_time;  // HH:MM; empty for the present minute
  int group_id = 0;
  int group_order_id = 0;  // from 1

  static void Columns(ColumnList<MMypageVoiceOne>& columns);
  bool IsOpen(const Date& now) const;
};

class MMypageVoice : public ListTable<MMypageVoice, MMypageVoiceOne> {
 public:
  using One = MMypageVoiceOne;

  std::vector<Row<One>> GetList(int chara_id, int card_id) const;  // now; of a group only its beginning
  Row<One> GetNextVoice(const Row<One>& voice) const;              // at any hour
};

}  // namespace game
