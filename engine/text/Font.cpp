/*
 * Finds the face, glyph and advance for a character and remembers the answer, so the fonts are
 * asked once per character and weight. Blanks get their width from a table, the fermata is marked
 * as drawn, and the rest is looked up in the main face and then in other fonts.
 */
#include "engine/text/Font.h"

#include "engine/text/Fermata.h"
#include "engine/text/FontFaces.h"

namespace engine::font {
namespace {

constexpr char32_t FERMATA = 0x1D110;

// What blanks are wide by rule, of the font size; most fonts have only some of them. Negative for what is no
// blank.
float BlankWidth(char32_t character) {
  static const std::unordered_map<char32_t, float> widths{
      {0x2000, 0.5f},  {0x2001, 1.0f},     {0x2002, 0.5f},     {0x2003, 1.0f}, {0x2004, 1 / 3.0f},
      {0x2005, 0.25f}, {0x2006, 1 / 6.0f}, {0x2007, 0.555f},   {0x2008, 0.3f}, {0x2009, 0.2f},
      {0x200A, 0.1f},  {0x202F, 0.2f},     {0x205F, 2 / 9.0f}, {0x3000, 1.0f}, {' ', 0.224f},
      {0xA0, 0.224f},  {'\t', 1.0f}};
  if (const auto place = widths.find(character); place != widths.end()) return place->second;
  const bool isHidden = character < ' ' || (character >= 0x200B && character <= 0x200F) ||
                        character == 0x2060 || character == 0xFEFF ||
                        (character >= 0xFE00 && character <= 0xFE0F);
  return isHidden ? 0 : -1;
}

Sign LookUp(char32_t character, bool bold) {
  if (character == FERMATA) return {DRAWN, 0, FERMATA_ADVANCE, false};
  Faces& faces = Faces::Get();
  const float blank = BlankWidth(character);
  Sign sign{faces.Main(bold), 0, std::max(blank, 0.0f), blank >= 0};
  // Without a face nothing can be drawn, so other signs also count as blank, with an advance of 1.
  if (faces.IsEmpty()) return {0, 0, blank >= 0 ? blank : 1, true};
  if (blank == 0 || character == '\t') return sign;
  sign.glyph = FT_Get_Char_Index(faces.At(sign.face), character);
  // A blank which the main face lacks keeps its width by rule; no other font is searched for it.
  if (!sign.glyph && sign.isBlank) return sign;
  if (!sign.glyph) {
    if (const int other = faces.WithSign(character, bold); other >= 0) {
      sign.face = static_cast<std::uint16_t>(other);
      sign.glyph = FT_Get_Char_Index(faces.At(sign.face), character);
    }
  }
  const FT_Face face = faces.At(sign.face);
  // Glyph 0, the face's sign for a missing one, is measured too if no font has the character.
  // Unscaled units leave the size set on the shared face alone: 500 of 1000 units give 0.5.
  if (FT_Load_Glyph(face, sign.glyph, FT_LOAD_NO_SCALE | FT_LOAD_IGNORE_TRANSFORM) == 0) {
    sign.advance =
        static_cast<float>(face->glyph->metrics.horiAdvance) / static_cast<float>(face->units_per_EM);
  }
  return sign;
}

}  // namespace

const Sign& Find(char32_t character, bool bold) {
  // By blocks of 256 signs, which is quicker than a hash.
  struct Block {
    std::array<Sign, 256> signs;
    std::array<bool, 256> isKnown{};
  };
  using Blocks = std::array<std::array<std::unique_ptr<Block>, 0x1100>, 2>;
  // Blocks are not freed or moved, so returned references stay good. The table fills without a
  // lock.
  static Blocks& blocks = *new Blocks;
  // Keeps the index in range: 0x10FFFF >> 8 is 0x10FF, the last of 0x1100 blocks.
  if (character > 0x10FFFF) character = 0xFFFD;
  std::unique_ptr<Block>& block = blocks[bold][character >> 8];
  if (!block) block = std::make_unique<Block>();
  const std::size_t place = character & 0xFF;
  if (!block->isKnown[place]) {
    block->signs[place] = LookUp(character, bold);
    block->isKnown[place] = true;
  }
  return block->signs[place];
}

}  // namespace engine::font
