// The two halves of each walk.
#pragma once

#include "game/util/Table.h"

namespace game {

struct MWalkMapInitOne {
  int id = 0;
  int chapter = 0;  // the stage
  int live_bg_sky = 0, live_bg_top = 0, live_bg_bot = 0;
  int season = 0;
  int time_zone = 0;
  int asset_id = 0;
  int index = 0;  // 0: the left half, 1: the right one
  int se = 0;
  int bgm = 0;     // of the whole walk; the first row's counts
  int hms_id = 0;  // the piece whose parts the figures play

  static void Columns(ColumnList<MWalkMapInitOne>& columns) {
    using One = MWalkMapInitOne;
    columns("id", &One::id)("chapter", &One::chapter)("live_bg_sky", &One::live_bg_sky);
    columns("live_bg_top", &One::live_bg_top)("live_bg_bot", &One::live_bg_bot)("season", &One::season);
    columns("time_zone", &One::time_zone)("asset_id", &One::asset_id)("index", &One::index)("se", &One::se);
    columns("bgm", &One::bgm)("hms_id", &One::hms_id);
  }
};

class MWalkMapInit : public KeyedTable<MWalkMapInit, MWalkMapInitOne, &MWalkMapInitOne::id> {
 public:
  using One = MWalkMapInitOne;

  std::vector<Row<One>> GetChapterList(int chapter) const {  // empty for a stage without a walk
    return Where([=](const One& one) { return one.chapter == chapter; });
  }
  Row<One> GetChapter(int chapter, int half) const {
    return First([=](const One& one) { return one.chapter == chapter && one.index == half; });
  }
};

}  // namespace game
