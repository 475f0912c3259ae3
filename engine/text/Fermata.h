// The fermata 𝄐, sign of the stops and of the orchestra: no common font has it.
#pragma once

#include <array>
#include <type_traits>

#include <ft2build.h>
#include FT_FREETYPE_H

namespace engine::font {

inline constexpr float FERMATA_ADVANCE = 1;

struct Fermata {
  explicit Fermata(float size);  // in 64ths of a pixel
  Fermata(const Fermata&) = delete;

  FT_Outline outline{};

 private:
  void Add(float x, float y, char tag);
  void Move(float x, float y) { Add(x, y, FT_CURVE_TAG_ON); }
  void Curve(float x1, float y1, float x2, float y2, float x3, float y3);

  float m_Size;
  std::array<FT_Vector, 40> m_Points{};
  // Their types differ between versions of the library.
  std::array<std::remove_pointer_t<decltype(FT_Outline::tags)>, 40> m_Tags{};
  std::array<std::remove_pointer_t<decltype(FT_Outline::contours)>, 2> m_Ends{};
};

}  // namespace engine::font
