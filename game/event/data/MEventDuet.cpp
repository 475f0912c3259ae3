/*
 * Reads duet events, with the characters' motions collected from numbered column pairs in Finish.
 */
#include "game/event/data/MEventDuet.h"

namespace game {

void MEventDuetOne::Columns(ColumnList<MEventDuetOne>& columns) {
  using One = MEventDuetOne;
  columns("id", &One::duet_id)("event_schedule_id", &One::event_id);
  columns.Numbered("duet_item_{0}", &One::duet_item_list)("duet_item_name", &One::duet_item_name);
  columns("duet_background", &One::duet_background)("duet_tutorial", &One::duet_tutorial);
}

void MEventDuetOne::Finish(const CsvLeader& file, int row) {
  for (int place = 1; place <= 30; ++place) {
    const int chara_id = file.GetInt(row, Format("duet_chara_{0}", place));
    // Empty places are skipped, so gaps among the 30 do no harm. If a character is listed twice,
    // the motion of the first place stays.
    if (chara_id != 0)
      duet_chara_dict.PutIfAbsent(chara_id, file.GetInt(row, Format("duet_chara_{0}_spine", place)));
  }
}

}  // namespace game
