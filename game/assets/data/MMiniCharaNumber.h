// The costumes of the small figures, by their files.
#pragma once

#include <string>
#include <vector>

#include "game/util/Table.h"

namespace game {

// Splits the number in a file name into a figure and its costume, and lists the costumes of one
// figure in ascending order.
struct MMiniCharaNumberOne {
  std::string chara;
  std::string costume;
  int chara_id = 0;
  int costume_id = 0;

  static void Columns(ColumnList<MMiniCharaNumberOne>& columns) {
    using One = MMiniCharaNumberOne;
    columns("chara", &One::chara)("costume", &One::costume);
    columns.Add("file", &One::costume_id, [](int& value, std::string_view text) {  // "sd_0010030"
      value = Util::ParseInt(ReplaceAll(std::string(text), "sd_", ""));
    });
  }
  void Finish() {
    // The figure must be taken first, while costume_id still holds the whole number: 10030 gives
    // figure 1, and then costume 30.
    chara_id = costume_id / 10000;
    costume_id %= 10000;
  }
};

class MMiniCharaNumber : public ListTable<MMiniCharaNumber, MMiniCharaNumberOne> {
 public:
  using One = MMiniCharaNumberOne;

  // A figure without rows gives an empty list.
  std::vector<Row<One>> GetCharaList(int chara_id) const {  // by costume
    std::vector<Row<One>> rows;
    for (const Row<One>& row : list) {
      if (row->chara_id == chara_id) rows.push_back(row);
    }
    return SortedBy(std::move(rows), &One::costume_id);
  }
};

}  // namespace game
