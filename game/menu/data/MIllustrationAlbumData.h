// The pictures of the album.
#pragma once

#include "game/util/Table.h"

namespace game {

struct MIllustrationAlbumDataOne {
  int id_ = 0;
  int openStory_ = 0;
  int bgID_ = 0;
  int chara_id_ = 0;
  // Has no column in Columns, so it starts false and only SetCheck changes it.
  bool checked_ = false;  // since the tables were read

  static void Columns(ColumnList<MIllustrationAlbumDataOne>& columns) {
    using One = MIllustrationAlbumDataOne;
    columns("id", &One::id_)("open_story", &One::openStory_)("bg_id", &One::bgID_)("chara_id",
                                                                                   &One::chara_id_);
  }
};

class MIllustrationAlbumData
    : public KeyedTable<MIllustrationAlbumData, MIllustrationAlbumDataOne, &MIllustrationAlbumDataOne::id_> {
 public:
  using One = MIllustrationAlbumDataOne;

  // The exchange marks the row and hands back the former mark in one step, so a second call gives
  // false. An unknown id gives false too and marks nothing.
  bool SetCheck(int id) {  // true the first time
    const Row<One> one = Get(id);
    return one && !std::exchange(one->checked_, true);
  }
};

}  // namespace game
