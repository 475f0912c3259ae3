// The music of stories.
#pragma once

#include <string>

#include "game/util/Table.h"

namespace game {

// Gives each piece of music a number and the name of its file, and finds the row by that number.
struct MStoryMemorialBgmConstDataOne {
  int id_ = 0;
  std::string filename_;

  static void Columns(ColumnList<MStoryMemorialBgmConstDataOne>& columns) {
    columns.WholeNumber("id", &MStoryMemorialBgmConstDataOne::id_);
    columns("file_name", &MStoryMemorialBgmConstDataOne::filename_);
  }
};

class MStoryMemorialBgmConstData
    : public UniqueTable<MStoryMemorialBgmConstData, MStoryMemorialBgmConstDataOne,
                         &MStoryMemorialBgmConstDataOne::id_> {
 public:
  using One = MStoryMemorialBgmConstDataOne;
  using ConstDataElem = One;

  // The same lookup as Get, under the name that the tables of sounds, stills and backgrounds also
  // offer.
  Row<One> getElem(int bgmId) const { return Get(bgmId); }
};

}  // namespace game
