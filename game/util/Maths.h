// Small arithmetic of screens: angles in degrees, shares of a whole, curves and chances.
#pragma once

#include <cmath>
#include <concepts>
#include <cstdint>
#include <cstdlib>

#include "engine/base/Geometry.h"
#include "engine/base/Number.h"
#include "engine/base/Random.h"

namespace game::Util {

// The design's, on every screen. What the screen itself has is screen::Size().
inline constexpr int SCREEN_WIDTH = 1334, SCREEN_HEIGHT = 750;
inline constexpr int SCREEN_WIDTH_HARF = 667, SCREEN_HEIGHT_HARF = 375;

// --- Angles ---

inline constexpr float DEGREE = 0.017453292f, PI = 3.1415927f;

constexpr float DegreeToRadian(float degrees) {
  return degrees * PI / 180;
}
constexpr float RadianToDegree(float radians) {
  return radians * 180 / PI;
}
inline float SinDeg(float degrees) {
  return std::sin(degrees * DEGREE);
}
inline float CosDeg(float degrees) {
  return std::cos(degrees * DEGREE);
}
inline float TanDeg(float degrees) {
  return std::tan(degrees * DEGREE);
}
inline float AtanDeg(float value) {
  return std::atan(value * DEGREE);
}
float InRangeDegree360(float degrees);  // by whole turns; 360 stays 360

inline float Between2PointRadian(engine::Vec2 a, engine::Vec2 b) {
  return std::atan2(b.y - a.y, b.x - a.x);
}
inline float Between2PointDegree(engine::Vec2 a, engine::Vec2 b) {
  return RadianToDegree(Between2PointRadian(a, b));
}

// --- Numbers ---

inline int Floor(float value) {
  return engine::FloorToInt(value);
}
inline engine::Vec3 Floor(engine::Vec3 value) {
  return glm::floor(value);
}
inline int Ceil(float value) {
  return engine::CeilToInt(value);
}
inline float Pow(float f, float p) {
  return std::pow(f, p);
}
inline int Distance(int a, int b) {
  return engine::ClampToInt(std::abs(std::int64_t{a} - b));
}
inline float Distance(float a, float b) {
  return std::abs(a - b);
}

// --- Shares from 0 to 1 ---

constexpr float NormalizeValue(float value, float max) {
  if (!(value > 0) || !(max > 0)) return 0;
  return value >= max ? 1 : value / max;
}
constexpr float mNormalizeValue(float value, float max) {  // below 0 for a value below 0
  if (value == 0 || !(max > 0)) return 0;
  return value >= max ? 1 : value / max;
}
constexpr float Normalize255(float value) {
  return NormalizeValue(value, 255);
}
constexpr engine::Color GetColor(int r, int g, int b, int a) {
  return {Normalize255(static_cast<float>(r)), Normalize255(static_cast<float>(g)),
          Normalize255(static_cast<float>(b)), Normalize255(static_cast<float>(a))};
}

// A curve from the start to the target that leans towards a point between them; `t` from 0 to 1.
engine::Vec3 GetPoint(engine::Vec3 start_pos, engine::Vec3 comp_pos_1, engine::Vec3 target_pos, float t);

// --- Chances ---

inline int RandInt(int min, int max) {
  return engine::random::Between(min, max);
}
inline float RandFloat(float min, float max) {
  return engine::random::Between(min, max);
}
inline int Rand100() {
  return RandInt(0, 99);
}
inline bool RandBool() {
  return RandInt(0, 1) == 1;
}

}  // namespace game::Util
