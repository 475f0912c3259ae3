// The pieces of the gallery.
#pragma once

#include <string>

#include "game/util/Table.h"

namespace game {

struct MGalleryMusicOne {
  int id = 0;
  // "|" breaks the line.
  std::string name, composer, lyricist, arranger, info;
  std::string file_name;
  std::int64_t story_id =
      0;  // kind × 100,000,000 + id: its reading opened the piece before pieces were bought
  std::int64_t frame_id = 0;  // the same: its reading lists the piece
  std::string sort_name, sort_composer;

  static void Columns(ColumnList<MGalleryMusicOne>& columns) {
    using One = MGalleryMusicOne;
    columns("id", &One::id)("name", &One::name)("composer", &One::composer)("lyricist", &One::lyricist);
    columns("arranger", &One::arranger)("info", &One::info)("file_name", &One::file_name);
    columns("story_id", &One::story_id)("frame_id", &One::frame_id)("sort_name", &One::sort_name);
    columns("sort_composer", &One::sort_composer);
  }
  std::string Name1Line() const { return ReplaceAll(name, "|", ""); }
};

class MGalleryMusic : public KeyedTable<MGalleryMusic, MGalleryMusicOne, &MGalleryMusicOne::id> {
 public:
  using One = MGalleryMusicOne;

  using KeyedTable::Get;
  std::vector<Row<One>> Get() const { return Rows(); }
  std::vector<int> GetIdList() const {
    return KeysWhere([](const One&) { return true; });
  }
};

}  // namespace game
