// The sound effects of stories.
#pragma once

#include <string>

#include "game/util/Table.h"

namespace game {

// Gives each sound effect a number and the name of its file; the number is the key.
struct MStorySeConstDataOne {
  int id_ = 0;
  std::string filename_;

  static void Columns(ColumnList<MStorySeConstDataOne>& columns) {
    columns.WholeNumber("id", &MStorySeConstDataOne::id_);
    columns("file_name", &MStorySeConstDataOne::filename_);
  }
};

class MStorySeConstData
    : public UniqueTable<MStorySeConstData, MStorySeConstDataOne, &MStorySeConstDataOne::id_> {
 public:
  using One = MStorySeConstDataOne;
  using ConstDataElem = One;

  // Forwards to Get, so both give the same row for a number.
  Row<One> getElem(int seId) const { return Get(seId); }
};

}  // namespace game
