// What scripts say about every kind of picture: how it comes and goes, its light and its place.
#pragma once

#include <optional>
#include <string_view>

#include "engine/base/Geometry.h"

namespace game {

struct PictureEffect {
  enum class Kind {
    CUT,
    FADE,
    FLASH,  // a colour covers the screen while the pictures change
  };
  Kind kind = Kind::FADE;
  bool isSlow = false;
  engine::Color color = {};  // of a flash

  bool IsFlash() const { return kind == Kind::FLASH; }
  float Seconds(float usual, float slow) const { return kind == Kind::CUT ? 0 : isSlow ? slow : usual; }

  // The usual fade when the script names none; nothing for a word that is none.
  static std::optional<PictureEffect> Of(std::string_view word);
};

// Eight digits: alpha, green, blue, red, or an empty text for full light.
engine::Color ReadBrightness(std::string_view text);
// "x y"; what is missing or no number is 0. Scripts count y downwards.
engine::Vec2 ReadPosition(std::string_view text);

// One frame of a fade; true when it has ended. One without a length ends in its first frame.
bool RaiseAlpha(float& alpha, float frame, float seconds);
bool LowerAlpha(float& alpha, float frame, float seconds);

}  // namespace game
