// The stories that a duet event tells, character by character.
#pragma once

#include "game/util/Table.h"

namespace game {

struct MEventDuetStoryOne {
  int duet_id = 0;
  int event_id = 0;
  // Needs 64 bits: kind 25 with id 7 would give 2,500,000,007, more than a 32-bit int holds.
  std::int64_t story_id = 0;  // kind × 100,000,000 + id
  int chara_id = 0;
  int episode = 0;
  int last_episode = 0;  // above 0: the character's last one

  static void Columns(ColumnList<MEventDuetStoryOne>& columns) {
    using One = MEventDuetStoryOne;
    columns("id", &One::duet_id)("event_schedule_id", &One::event_id)("story_id", &One::story_id);
    columns("chara_id", &One::chara_id)("episode", &One::episode)("last_episode", &One::last_episode);
  }
};

class MEventDuetStory : public KeyedTable<MEventDuetStory, MEventDuetStoryOne, &MEventDuetStoryOne::duet_id> {
 public:
  using One = MEventDuetStoryOne;

  // Hides the base table's Get by duet_id for callers of this class. The character isn't compared,
  // so if several share an episode number in an event, the first match is returned.
  Row<One> Get(int event_id, int episode) const {
    return First([=](const One& one) { return one.event_id == event_id && one.episode == episode; });
  }
  Row<One> GetByStoryId(int event_id, std::int64_t story_id) const {
    return First([=](const One& one) { return one.event_id == event_id && one.story_id == story_id; });
  }
  // Nothing is sorted by episode here; the rows come as Where yields them, and a character without
  // stories gives an empty list.
  std::vector<Row<One>> GetCharaStoryList(int event_id, int chara_id) const {
    return Where([=](const One& one) { return one.event_id == event_id && one.chara_id == chara_id; });
  }
};

}  // namespace game
