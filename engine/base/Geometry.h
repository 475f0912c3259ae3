// Vectors, rectangles and colours, as all of the engine names them.
#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include <glm/glm.hpp>
#include <glm/gtc/quaternion.hpp>

namespace engine {

using Vec2 = glm::vec2;
using Vec3 = glm::vec3;
using Vec4 = glm::vec4;
using Matrix = glm::mat4;
using Rotation = glm::quat;

// A rectangle with its origin in the lower left, y up.
struct Rect {
  float x = 0, y = 0, width = 0, height = 0;

  Vec2 Min() const { return {x, y}; }
  Vec2 Max() const { return {x + width, y + height}; }
  Vec2 Size() const { return {width, height}; }
  Vec2 Center() const { return {x + width * 0.5f, y + height * 0.5f}; }
  bool Contains(Vec2 point) const {
    return point.x >= x && point.y >= y && point.x < x + width && point.y < y + height;
  }
  Rect CutBy(const Rect& other) const;  // what both cover; of size 0 when they do not meet
  bool operator==(const Rect&) const = default;
};

// Red, green, blue and alpha from 0 to 1, not premultiplied.
struct Color {
  float r = 1, g = 1, b = 1, a = 1;

  Color operator*(const Color& other) const { return {r * other.r, g * other.g, b * other.b, a * other.a}; }
  Color WithAlpha(float alpha) const { return {r, g, b, alpha}; }
  std::uint32_t Packed() const;  // bytes r, g, b, a in memory order
  bool operator==(const Color&) const = default;

  // Reads "#RRGGBB" or "#RRGGBBAA" in either letter case; false when it is neither.
  static bool Parse(std::string_view text, Color& color);
  std::string ToText() const;
};

inline constexpr Color WHITE{1, 1, 1, 1};
inline constexpr Color CLEAR{0, 0, 0, 0};

// Degrees about z, then x, then y; positive z turns counter-clockwise.
Rotation RotationOf(Vec3 degrees);
Vec3 DegreesOf(const Rotation& rotation);  // each from 0 up to 360

}  // namespace engine
