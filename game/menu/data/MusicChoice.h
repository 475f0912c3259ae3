// The order of a list of music, and what it shows.
#pragma once

#include <vector>

#include "game/menu/data/MGalleryMusic.h"

namespace game::MusicChoice {

struct SORT {
  static constexpr int SONG_NAME = 0, COMPOSER_NAME = 1, NUM = 2, INIT = SONG_NAME;
};
struct FILTER {  // bits, in two groups
  static constexpr int STATE_GOTTEN = 1, STATE_NOTGOTTEN = 2, STATE_ALL = 3;
  static constexpr int STORY_MAIN = 4, STORY_CHARA = 8, STORY_OTHER = 16, STORY_ALL = 28;
  static constexpr int NONE = 0, INIT = STATE_ALL | STORY_ALL;
};

// A switch stands for one bit of a group, or for the whole group. The first single one narrows the group to
// itself, and a group is never left empty.
int Switched(int filter, int group, int bits);
bool IsOn(int filter, int group, int bits);

bool Admits(int filter, const MGalleryMusic::One& music, bool isUnlocked);
std::vector<Row<MGalleryMusic::One>> Sorted(std::vector<Row<MGalleryMusic::One>> pieces, int sort);

}  // namespace game::MusicChoice
