// Every small figure that can be shown.
#pragma once

#include <string>

#include "game/util/Table.h"

namespace game {

struct MMiniCharaListOne {
  int sd_id = 0;
  std::string name;
  int type = 0;  // MMiniCharaList::Type

  static void Columns(ColumnList<MMiniCharaListOne>& columns) {
    using One = MMiniCharaListOne;
    columns("id", &One::sd_id)("name", &One::name)("type", &One::type);
  }
  void Finish() { name = ReplaceAll(std::move(name), "ＭＣ人物・", ""); }  // the word of the scripts
};

class MMiniCharaList : public KeyedTable<MMiniCharaList, MMiniCharaListOne, &MMiniCharaListOne::sd_id> {
 public:
  using One = MMiniCharaListOne;

  struct Type {  // the skeleton
    static constexpr int NORMAL = 0, CHILD = 1, CAT = 2, STANDALONE = 3;
  };
};

}  // namespace game
