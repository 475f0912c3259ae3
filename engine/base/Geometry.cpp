/*
 * Intersects rectangles, turns colours into bytes or hex text and back, and converts between
 * angles in degrees and quaternions. ToText writes what Packed yields, so text and packed colour
 * share one clamping and rounding. DegreesOf takes apart the product y * x * z that RotationOf
 * builds, so a change of order in one needs the matching change in the other.
 */
#include "engine/base/Geometry.h"

#include <algorithm>
#include <cmath>

namespace engine {
namespace {

// Caps at 1 and rounds to the nearest byte: 0.5 gives 127.5 + 0.5, cut to 128, and 2 gives 255.
std::uint32_t ByteOf(float part) {
  // Not-a-number fails the comparison and gives 0.
  return part > 0 ? static_cast<std::uint32_t>(std::min(part, 1.0f) * 255.0f + 0.5f) : 0;
}

int HexDigit(char c) {
  if (c >= '0' && c <= '9') return c - '0';
  if (c >= 'a' && c <= 'f') return c - 'a' + 10;
  if (c >= 'A' && c <= 'F') return c - 'A' + 10;
  return -1;
}

// Takes results of asin and atan2, at least -180 degrees, so one added turn is enough: -90 reads
// as 270.
float WholeTurn(float radians) {
  const float degrees = glm::degrees(radians);
  if (degrees >= 0) return degrees;
  // The noise of a rotation that is really 0 must not read as nearly a full turn.
  return degrees > -1e-4f ? 0.0f : degrees + 360.0f;
}

}  // namespace

Rect Rect::CutBy(const Rect& other) const {
  const float left = std::max(x, other.x), bottom = std::max(y, other.y);
  const float right = std::min(x + width, other.x + other.width);
  const float top = std::min(y + height, other.y + other.height);
  if (!(right > left) || !(top > bottom)) return {left, bottom, 0, 0};
  return {left, bottom, right - left, top - bottom};
}

std::uint32_t Color::Packed() const {
  return ByteOf(r) | ByteOf(g) << 8 | ByteOf(b) << 16 | ByteOf(a) << 24;
}

bool Color::Parse(std::string_view text, Color& color) {
  if ((text.size() != 7 && text.size() != 9) || text[0] != '#') return false;
  float parts[4] = {0, 0, 0, 1};
  // The size check leaves whole pairs after '#', so i + 1 stays in range. i = 1, 3, 5, 7 fill
  // parts 0 to 3; without a fourth pair alpha stays 1.
  for (std::size_t i = 1; i < text.size(); i += 2) {
    const int high = HexDigit(text[i]), low = HexDigit(text[i + 1]);
    if (high < 0 || low < 0) return false;
    parts[i / 2] = static_cast<float>(high * 16 + low) / 255.0f;
  }
  color = {parts[0], parts[1], parts[2], parts[3]};
  return true;
}

std::string Color::ToText() const {
  static constexpr char DIGITS[] = "0123456789ABCDEF";
  std::string text = "#";
  const std::uint32_t packed = Packed();
  // Full alpha is left out: opaque red gives #FF0000, half transparent red #FF000080.
  const int bytes = packed >> 24 == 255 ? 3 : 4;
  for (int i = 0; i < bytes; ++i) {
    const std::uint32_t byte = packed >> (8 * i) & 255;
    text += DIGITS[byte >> 4];
    text += DIGITS[byte & 15];
  }
  return text;
}

Rotation RotationOf(Vec3 degrees) {
  const Vec3 half = glm::radians(degrees) * 0.5f;
  const Rotation x(std::cos(half.x), std::sin(half.x), 0, 0);
  const Rotation y(std::cos(half.y), 0, std::sin(half.y), 0);
  const Rotation z(std::cos(half.z), 0, 0, std::sin(half.z));
  return y * x * z;
}

Vec3 DegreesOf(const Rotation& rotation) {
  const glm::mat3 m = glm::mat3_cast(rotation);
  // glm indexes column first, so m[2][1] is minus the sine of x. The clamp keeps a rounding excess
  // over 1 from making asin return not-a-number.
  const float sine = std::clamp(-m[2][1], -1.0f, 1.0f);
  // Looking straight up or down, y and z turn about the same axis: all of the turn goes to y.
  if (std::abs(sine) > 0.999999f) {
    return {WholeTurn(std::asin(sine)), WholeTurn(std::atan2(-m[0][2], m[0][0])), 0};
  }
  // asin gives x only from -90 to 90, so other angles may come back for the same rotation: (120,
  // 0, 0) returns as (60, 180, 180).
  return {WholeTurn(std::asin(sine)), WholeTurn(std::atan2(m[2][0], m[2][2])),
          WholeTurn(std::atan2(m[0][1], m[1][1]))};
}

}  // namespace engine
