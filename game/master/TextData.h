// One run of a message in the story's text window: text in a colour class, text with colours of its own, or
// an emoji.
#pragma once

#include <string>

#include "engine/base/Geometry.h"

namespace game {

struct TextData {
  enum TextCategory { TEXT_DEF = 0, TEXT_EMOJI = 1 };
  enum ColorType {
    COLOR_DEF = 0,
    COLOR_EMPHASIZE = 1,
    COLOR_SELECTED = 2,
    COLOR_REDUCTION = 3,
    COLOR_WORD = 4,
    COLOR_NON_ACTIVE = 5,
    COLOR_CHARA = 100,  // + 1 to 30: the colour of a character
    COLOR_DIRECT_SET = 300,
  };

  TextCategory category_ = TEXT_DEF;
  std::string textStr_;
  int textColorType_ = COLOR_DEF;
  int val_ = 0;  // the number of the emoji
  engine::Color color_;
  engine::Color frameColor_;

  static engine::Color GetTextColor(int textColorType);
  static engine::Color GetTextFrameColor(int textColorType);  // of the outline
};

}  // namespace game
