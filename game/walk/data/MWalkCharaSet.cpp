/*
 * Fills the rows of walk characters from their table, motions included, and picks those that a
 * stage's walk may show.
 */
#include "game/walk/data/MWalkCharaSet.h"

namespace game {

void MWalkCharaSetOne::Columns(ColumnList<MWalkCharaSetOne>& columns) {
  using One = MWalkCharaSetOne;
  columns("id", &One::id)("spine_id", &One::spine_id)("fan", &One::fan)("item_id", &One::item_id);
  columns("num", &One::num)("costume", &One::costume)("instrument", &One::instrument);
  columns.AllNumbered("map_", &One::map, [](OrderedMap<int, bool>& map, std::string_view text, int stage_id) {
    map.Set(stage_id, Util::ParseInt(text) > 0);
  });
  columns("quest_stage_id", &One::quest_stage_id);
}

void MWalkCharaSetOne::Finish(const CsvLeader& file, int row) {
  for (const int place : {1, 2}) {
    const int id = file.GetInt(row, Format("motion_{0}", place));
    // An empty place is skipped together with its repeat, which keeps both lists in step: if only
    // motion_2 is set, it becomes entry 0.
    if (id < 1) continue;
    motion.push_back(id);
    repeat.push_back(file.GetInt(row, Format("repeat_{0}", place)));
  }
}

std::vector<Row<MWalkCharaSetOne>> MWalkCharaSet::GetCharaSet(
    int stage_id, const Callable<bool(int stage_id, int spine_id)>& CheckWalkCondition) const {
  return Where([&](const One& one) {
    // The stage comes first, so the condition is asked only for characters placed there.
    return stage_id > 0 && one.map.Get(stage_id) && CheckWalkCondition(stage_id, one.spine_id);
  });
}

}  // namespace game
