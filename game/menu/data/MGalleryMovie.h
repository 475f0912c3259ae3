// The films of the gallery.
#pragma once

#include <string>

#include "game/util/Table.h"

namespace game {

struct MGalleryMovieOne {
  int id = 0;
  int chara_id = 0;  // 0: a film of the main story
  std::string file_name;
  bool gallery = false;
  std::int64_t story_id = 0;  // kind × 100,000,000 + id: its reading opens the film
  std::int64_t frame_id = 0;  // the same: its reading lists a film of the main story

  static void Columns(ColumnList<MGalleryMovieOne>& columns) {
    using One = MGalleryMovieOne;
    columns("id", &One::id)("chara_id", &One::chara_id)("file_name", &One::file_name);
    columns("gallery", &One::gallery)("story_id", &One::story_id)("frame_id", &One::frame_id);
  }
};

class MGalleryMovie : public KeyedTable<MGalleryMovie, MGalleryMovieOne, &MGalleryMovieOne::id> {
 public:
  using One = MGalleryMovieOne;

  std::vector<int> GetIdList() const {
    return KeysWhere([](const One&) { return true; });
  }
};

}  // namespace game
