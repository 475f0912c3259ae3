// What stories need on the device, line by line of the lists that name it.
#pragma once

#include <string>

#include "game/story/data/MStoryMaterialData.h"

namespace game {

// What a line asks for. Music, effects and the like come with the start of the game.
enum StoryMaterialCategory {
  MAT_CAT_SUBEVENT = 0,
  MAT_CAT_BG = 3,
  MAT_CAT_STILL = 4,
  MAT_CAT_MINI_STILL = 5,
  MAT_CAT_HELP = 6,
  MAT_CAT_WU = 8,
  MAT_CAT_VOICE = 9,
  MAT_CAT_MOVIE = 10,
  MAT_CAT_CONWU = 11,
  MAT_CAT_BG_EFFECT = 12,
};

// Under which it is published; empty for what the application brings.
std::string StoryMaterialLabel(const MStoryMaterialDataOne& material);

}  // namespace game
