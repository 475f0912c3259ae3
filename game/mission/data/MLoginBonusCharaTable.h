// Who greets the player day by day.
#pragma once

#include "engine/base/Callable.h"
#include "game/util/Table.h"

namespace game {

class MChara;

struct MLoginBonusCharaTableOne {
  int sort = 0;  // the place in the round
  int chara_id = 0;
  // Stories after whose reading the character joins the round and leaves it; 0: none.
  std::int64_t open_scenario = 0, close_scenario = 0;
  std::optional<Date> open_date;
  int bg_id = 0;

  static void Columns(ColumnList<MLoginBonusCharaTableOne>& columns) {
    using One = MLoginBonusCharaTableOne;
    columns("sort", &One::sort)("chara_id", &One::chara_id)("open_scenario", &One::open_scenario);
    columns("close_scenario", &One::close_scenario)("open_date", &One::open_date)("bg_id", &One::bg_id);
  }
};

class MLoginBonusCharaTable : public ListTable<MLoginBonusCharaTable, MLoginBonusCharaTableOne> {
 public:
  using One = MLoginBonusCharaTableOne;
  using IsReadStory = Callable<bool(int kind, int story_id)>;

  std::vector<Row<One>> GetList(const MChara& characters, const IsReadStory& isRead) const;
  int GetBG(int chara_id, const MChara& characters, const IsReadStory& isRead) const;
  int GetSortID(int chara_id) const;  // also of those who are not in the round now
};

}  // namespace game
