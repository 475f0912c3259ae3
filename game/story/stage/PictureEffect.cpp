/*
 * Turns the words and numbers a script gives for a picture into values, and moves alphas frame by
 * frame for the fades.
 */
#include "game/story/stage/PictureEffect.h"

#include <charconv>

namespace game {

std::optional<PictureEffect> PictureEffect::Of(std::string_view word) {
  using enum Kind;
  constexpr Color BLACK{0, 0, 0, 1};
  static const std::pair<std::string_view, PictureEffect> EFFECTS[] = {
      {"", {FADE}},
      {"なし", {CUT}},
      {"オーバーラップ", {FADE}},
      {"遅オーバーラップ", {FADE, true}},
      {"ホワイト", {FLASH, false, WHITE}},
      {"遅ホワイト", {FLASH, true, WHITE}},
      {"ブラック", {FLASH, false, BLACK}},
      {"遅ブラック", {FLASH, true, BLACK}},
  };
  for (const auto& [name, effect] : EFFECTS) {
    if (name == word) return effect;
  }
  return std::nullopt;
}

Color ReadBrightness(std::string_view text) {
  if (text.empty()) return WHITE;
  std::uint32_t bits = 0;
  const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), bits, 16);
  // Text that is not hexadecimal to its last character makes the picture invisible, not fully lit.
  if (error != std::errc() || end != text.data() + text.size()) return CLEAR;
  const auto part = [bits](int shift) { return static_cast<float>(bits >> shift & 0xFF) / 255; };
  // The colour takes red, green, blue, alpha, but the digits run otherwise: 80FF0040 has alpha
  // 128/255, green 1, blue 0 and red 64/255.
  return {part(0), part(16), part(8), part(24)};
}

Vec2 ReadPosition(std::string_view text) {
  const std::size_t space = text.find(' ');
  if (space == std::string_view::npos) return {ReadFloat(text).value_or(0), 0};
  std::string_view y = text.substr(space + 1);
  y = y.substr(0, y.find(' '));
  return {ReadFloat(text.substr(0, space)).value_or(0), ReadFloat(y).value_or(0)};
}

bool RaiseAlpha(float& alpha, float frame, float seconds) {
  // A frame of 0.1 in a fade of 0.5 adds 0.2; the cap keeps the last step from overshooting.
  alpha = std::min(alpha + (seconds > 0 ? frame / seconds : 1), 1.f);
  return alpha >= 1;
}

bool LowerAlpha(float& alpha, float frame, float seconds) {
  alpha = std::max(alpha - (seconds > 0 ? frame / seconds : 1), 0.f);
  return alpha <= 0;
}

}  // namespace game
