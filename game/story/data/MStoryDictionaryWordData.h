// Words that readers may look up while a story plays.
#pragma once

#include <string>

#include "game/util/Table.h"

namespace game {

struct MStoryDictionaryWordDataOne {
  int id_ = 0;
  std::string name_;
  std::string ruby_;
  std::string sort_;
  std::string info_;  // "|" breaks the line

  static void Columns(ColumnList<MStoryDictionaryWordDataOne>& columns) {
    using One = MStoryDictionaryWordDataOne;
    columns("id", &One::id_)("name", &One::name_)("ruby", &One::ruby_)("sort", &One::sort_);
    columns("info", &One::info_);
  }
};

class MStoryDictionaryWordData : public KeyedTable<MStoryDictionaryWordData, MStoryDictionaryWordDataOne,
                                                   &MStoryDictionaryWordDataOne::id_> {
 public:
  using One = MStoryDictionaryWordDataOne;
};

}  // namespace game
