// Words that scripts write with their reading above them.
#pragma once

#include <string>

#include "game/util/Table.h"

namespace game {

// Pairs a word with its reading. The key is id_ and not the word, so whoever starts from a word
// has to go through the rows to find it.
struct MStoryRubyWordDataOne {
  int id_ = 0;
  std::string name_;
  std::string ruby_;

  static void Columns(ColumnList<MStoryRubyWordDataOne>& columns) {
    columns("id", &MStoryRubyWordDataOne::id_)("name", &MStoryRubyWordDataOne::name_);
    columns("ruby", &MStoryRubyWordDataOne::ruby_);
  }
};

class MStoryRubyWordData
    : public KeyedTable<MStoryRubyWordData, MStoryRubyWordDataOne, &MStoryRubyWordDataOne::id_> {
 public:
  using One = MStoryRubyWordDataOne;
};

}  // namespace game
