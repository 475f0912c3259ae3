// The order of a list of music, and what it shows.
#pragma once

#include "game/frame/NamePage.h"

namespace game {

class MusicFilterDialog : public NamePage {
 public:
  struct SORT {
    static constexpr int SONG_NAME = 0, COMPOSER_NAME = 1;
  };
  struct FILTER {  // bits
    static constexpr int STATE_GOTTEN = 1, STATE_NOTGOTTEN = 2, STORY_MAIN = 4, STORY_CHARA = 8,
                         STORY_OTHER = 16, INIT = 31;
  };

  int Sort = SORT::SONG_NAME, Filter = FILTER::INIT;  // as chosen

  bool IsFullScreen() const override { return false; }
  void SetData(int sort, int filter) {
    Sort = sort;
    Filter = filter;
  }
  static const char* SortName(int sort) { return sort == SORT::COMPOSER_NAME ? "作曲者名" : "樂曲名"; }
};

}  // namespace game
