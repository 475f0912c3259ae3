// The backgrounds behind each case.
#pragma once

#include <vector>

#include "game/util/Table.h"

namespace game {

// Rows are read from the table here and then filed twice by Put: once under every case they name,
// and once under their own background id. Get therefore answers with all backgrounds of a case,
// while Get2 and GetAll work on single backgrounds. The list of cases has to be complete before
// Put runs, as the index by case is built from it there.
struct MGachaBgOne {
  std::vector<int> gacha_id;  // the cases that show it
  int bg_id = 0;
  bool movieFlag = false;

  static void Columns(ColumnList<MGachaBgOne>& columns) {
    using One = MGachaBgOne;
    columns("id", &One::bg_id).Flag("movie_flag", &One::movieFlag);
    columns.Add("gacha_id", &One::gacha_id, [](std::vector<int>& cases, std::string_view text) {
      cases.push_back(Util::ParseInt(text));
    });
    columns.AllNumbered("gacha_id_", &One::gacha_id,
                        [](std::vector<int>& cases, std::string_view text, int number) {
                          // Numbered columns that hold 0 or less are unused places and add no
                          // case.
                          if (const int gacha_id = Util::ParseInt(text); gacha_id > 0)
                            cases.push_back(gacha_id);
                        });
  }
};

class MGachaBg : public TableBase<MGachaBg, MGachaBgOne> {
 public:
  using One = MGachaBgOne;

  std::vector<Row<One>> Get(int gacha_id) const { return dict.Get(gacha_id); }
  Row<One> Get2(int bg_id) const { return dict2.Get(bg_id); }
  const OrderedMap<int, Row<One>>& GetAll() const { return dict2; }
  void Put(Row<One> one) {
    for (const int gacha_id : one->gacha_id) dict[gacha_id].push_back(one);
    // The key is copied out first, because one is moved from in the next call.
    const int key = one->bg_id;
    dict2.Set(key, std::move(one));
  }

 private:
  OrderedMap<int, std::vector<Row<One>>> dict;  // by case
  OrderedMap<int, Row<One>> dict2;              // by background
};

}  // namespace game
