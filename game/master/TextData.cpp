/*
 * Picks the fill and the outline colour for a class of text, both opaque. Each is a lookup of its
 * own, and they differ in what they know: character colours reach up to + 20 for the fill but up
 * to + 30 for the outline. A class that has a case in neither gets white text with a dark grey
 * outline.
 */
#include "game/master/TextData.h"

#include "game/util/Maths.h"

namespace game {
namespace {

constexpr Color Opaque(int r, int g, int b) {
  return Util::GetColor(r, g, b, 255);
}

constexpr int CHARA = TextData::COLOR_CHARA;

}  // namespace

Color TextData::GetTextColor(int textColorType) {
  switch (textColorType) {
    case COLOR_EMPHASIZE:
      return Opaque(241, 17, 46);
    case COLOR_SELECTED:
      return Opaque(255, 255, 150);
    case COLOR_WORD:
      return Opaque(100, 255, 200);
    case COLOR_NON_ACTIVE:
      return Opaque(166, 170, 170);
    case CHARA + 1:
    case CHARA + 9:
    case CHARA + 17:
      return Opaque(200, 200, 255);
    case CHARA + 2:
    case CHARA + 10:
    case CHARA + 18:
      return Opaque(255, 234, 255);
    // Fills repeat every eight characters, so + 11 and + 19 look like + 3; + 7 and + 15 share this
    // yellow too and differ from them only in the outline.
    case CHARA + 3:
    case CHARA + 7:
    case CHARA + 11:
    case CHARA + 15:
    case CHARA + 19:
      return Opaque(255, 255, 127);
    case CHARA + 4:
    case CHARA + 12:
    case CHARA + 20:
      return Opaque(255, 160, 255);
    case CHARA + 5:
    case CHARA + 13:
      return Opaque(255, 168, 84);
    case CHARA + 6:
    case CHARA + 14:
      return Opaque(255, 230, 255);
    case CHARA + 8:
    case CHARA + 16:
      return Opaque(127, 226, 170);
    // COLOR_DEF, COLOR_REDUCTION, COLOR_DIRECT_SET and characters + 21 to + 30 end here.
    default:
      return Opaque(255, 255, 255);
  }
}

Color TextData::GetTextFrameColor(int textColorType) {
  switch (textColorType) {
    case COLOR_SELECTED:
      return Opaque(150, 150, 40);
    case COLOR_WORD:
      return Opaque(40, 150, 100);
    case COLOR_NON_ACTIVE:
      return Opaque(20, 20, 20);
    case CHARA + 1:
    case CHARA + 9:
    case CHARA + 17:
    case CHARA + 27:
      return Opaque(100, 100, 255);
    case CHARA + 2:
    case CHARA + 10:
    case CHARA + 18:
    case CHARA + 28:
      return Opaque(67, 58, 70);
    case CHARA + 3:
    case CHARA + 11:
    case CHARA + 19:
    case CHARA + 21:
    case CHARA + 29:
      return Opaque(126, 100, 0);
    case CHARA + 4:
    case CHARA + 12:
    case CHARA + 20:
    case CHARA + 22:
    case CHARA + 30:
      return Opaque(109, 40, 72);
    case CHARA + 5:
      return Opaque(106, 28, 14);
    // + 13 leaves the step of eight: its outline differs from that of + 5, though their fills are
    // the same.
    case CHARA + 13:
    case CHARA + 23:
      return Opaque(106, 168, 84);
    case CHARA + 6:
    case CHARA + 14:
    case CHARA + 24:
      return Opaque(128, 60, 80);
    case CHARA + 7:
    case CHARA + 15:
    case CHARA + 25:
      return Opaque(92, 105, 0);
    case CHARA + 8:
    case CHARA + 16:
    case CHARA + 26:
      return Opaque(0, 56, 24);
    // COLOR_EMPHASIZE has a fill of its own but takes this outline.
    default:
      return Opaque(51, 51, 51);
  }
}

}  // namespace game
