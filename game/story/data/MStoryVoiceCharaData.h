// Who has a voice in stories.
#pragma once

#include <string>

#include "game/util/Table.h"

namespace game {

struct MStoryVoiceCharaDataOne {
  int id_ = 0;  // the character
  std::string name_;

  static void Columns(ColumnList<MStoryVoiceCharaDataOne>& columns) {
    columns("id", &MStoryVoiceCharaDataOne::id_)("name", &MStoryVoiceCharaDataOne::name_);
  }
};

// Rows are keyed by id_, so whether a character has a voice is a lookup by its number; name_ plays
// no part in it.
class MStoryVoiceCharaData
    : public KeyedTable<MStoryVoiceCharaData, MStoryVoiceCharaDataOne, &MStoryVoiceCharaDataOne::id_> {
 public:
  using One = MStoryVoiceCharaDataOne;
};

}  // namespace game
