// The font files in use.
#pragma once

#include <string>
#include <vector>

#include <ft2build.h>
#include FT_FREETYPE_H

namespace engine::font {

inline constexpr std::uint16_t DRAWN = 0xFFFF;  // the face of signs that are kept as paths

class Faces {
 public:
  static Faces& Get();

  FT_Library Library() const { return m_Library; }
  bool IsEmpty() const { return m_Faces.empty(); }
  std::uint16_t Main(bool bold) const { return m_Main[bold]; }
  FT_Face At(std::uint16_t face) const { return m_Faces[face].face; }
  FT_Face AtSize(std::uint16_t face, int size);  // in 64ths of a pixel
  int WithSign(char32_t character, bool bold);   // -1 when no installed font has it

 private:
  struct Face {
    FT_Face face = nullptr;
    std::string file;
    int index = 0;
    int size = 0;  // the one set
  };
  Faces();
  int Open(void* pattern);
  int FindMain(bool bold);

  FT_Library m_Library = nullptr;
  std::vector<Face> m_Faces;
  std::uint16_t m_Main[2] = {0, 0};
};

}  // namespace engine::font
