// Events for two: players give characters a pair of gifts and learn their shared stories.
#pragma once

#include <string>

#include "game/event/data/MEventSchedule.h"
#include "game/util/Table.h"

namespace game {

struct MEventDuetOne {
  int duet_id = 0;
  int event_id = 0;
  std::array<int, 2> duet_item_list{};
  std::string duet_item_name;
  int duet_background = 0;
  int duet_tutorial = 0;                 // a page of the how-to-play window; 0: none
  OrderedMap<int, int> duet_chara_dict;  // how each character moves while players choose

  static void Columns(ColumnList<MEventDuetOne>& columns);
  void Finish(const CsvLeader& file, int row);
};

class MEventDuet : public KeyedTable<MEventDuet, MEventDuetOne, &MEventDuetOne::event_id> {
 public:
  using One = MEventDuetOne;

  // A later run has the gifts of the first unless it brings its own.
  Row<One> OfRun(const MEventScheduleOne& run) const {
    const Row<One> own = Get(run.schedule_id);
    return own ? own : Get(run.event_id);
  }
  static int GetSpineMotion(const One& one, int chara_id) { return one.duet_chara_dict.Get(chara_id, 1); }
};

}  // namespace game
