/*
 * Ties table columns to the fields of a page; Finish then settles the height and the line breaks,
 * for which text must already be filled.
 */
#include "game/ui/data/MFacialMessage.h"

namespace game {
namespace {

constexpr float HEIGHTS[] = {277, 138, 0, -138, -277};

}  // namespace

void MFacialMessageOne::Columns(ColumnList<MFacialMessageOne>& columns) {
  using One = MFacialMessageOne;
  columns("id", &One::id)("pattern_id", &One::pattern_id)("chara_id", &One::chara_id);
  columns("emotion_id", &One::emotion_id)("vector", &One::vector);
  columns("pos_x", &One::pos_x)("pos_y", &One::pos_y)("text", &One::text);
}

void MFacialMessageOne::Finish(const CsvLeader& file, int row) {
  if (!file.IsExist(row, "pos_y")) {
    const int type = file.GetInt(row, "pos_y_type");
    // Type 1 gives 138; 5 or -1 lies outside the table and gives 0, as type 2 does.
    pos_y = type >= 0 && type < static_cast<int>(std::size(HEIGHTS)) ? HEIGHTS[type] : 0;
  }
  text = ReplaceAll(std::move(text), "|", "\n");
}

}  // namespace game
