// The small figures that have costumes.
#pragma once

#include <string>

#include "game/util/Table.h"

namespace game {

struct MMiniCharaListMainOne {
  int sd_id = 0;
  std::string name;

  static void Columns(ColumnList<MMiniCharaListMainOne>& columns) {
    using One = MMiniCharaListMainOne;
    columns("id", &One::sd_id)("name", &One::name);
  }
  void Finish() { name = ReplaceAll(std::move(name), "ＭＣ人物・", ""); }  // the word of the scripts
};

class MMiniCharaListMain
    : public KeyedTable<MMiniCharaListMain, MMiniCharaListMainOne, &MMiniCharaListMainOne::sd_id> {
 public:
  using One = MMiniCharaListMainOne;
};

}  // namespace game
