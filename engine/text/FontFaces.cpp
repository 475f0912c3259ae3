/*
 * Opens font files through FreeType after Fontconfig has chosen them. The constructor finds a main
 * face for regular and one for bold; WithSign later adds faces for characters these lack. Faces
 * are known by their place in m_Faces, which only grows here, so a place handed out stays good.
 */
#include "engine/text/FontFaces.h"

#include <fontconfig/fontconfig.h>

#include "engine/base/Log.h"

#ifdef __has_feature
#if __has_feature(address_sanitizer)
// Fontconfig loses a little of what it reads from its own settings, and the software renderer a surface now
// and then.
extern "C" const char* __lsan_default_suppressions() {
  return "leak:libfontconfig\nleak:swrast_dri";
}
#endif
#endif

namespace engine::font {
namespace {

constexpr const char* FAMILY = "Noto Sans CJK TC";

using Pattern = std::unique_ptr<FcPattern, decltype(&FcPatternDestroy)>;

Pattern Wanted(bool bold) {
  Pattern wanted(FcPatternCreate(), &FcPatternDestroy);
  FcPatternAddString(wanted.get(), FC_FAMILY, reinterpret_cast<const FcChar8*>(FAMILY));
  FcPatternAddString(wanted.get(), FC_LANG, reinterpret_cast<const FcChar8*>("zh-tw"));
  FcPatternAddInteger(wanted.get(), FC_WEIGHT, bold ? FC_WEIGHT_BOLD : FC_WEIGHT_REGULAR);
  FcPatternAddBool(wanted.get(), FC_SCALABLE, FcTrue);
  // Fontconfig expects both substitutions, the settings' rules first and then the defaults, before
  // a pattern is matched or sorted.
  FcConfigSubstitute(nullptr, wanted.get(), FcMatchPattern);
  FcDefaultSubstitute(wanted.get());
  return wanted;
}

}  // namespace

Faces& Faces::Get() {
  // Left on the heap on purpose, so that no destructor runs at exit while something may still use
  // a face.
  static Faces& faces = *new Faces;
  return faces;
}

Faces::Faces() {
  FcInit();
  // On failure m_Faces stays empty, and LookUp in Font.cpp then turns to blanks.
  if (FT_Init_FreeType(&m_Library) != 0) {
    LogError("Texts cannot be drawn: FreeType does not start");
    return;
  }
  for (const bool bold : {false, true})
    m_Main[bold] = static_cast<std::uint16_t>(std::max(FindMain(bold), 0));
}

// Its place among the faces, -1 when the file cannot be read.
int Faces::Open(void* pattern) {
  FcChar8* file = nullptr;
  int index = 0;
  auto* found = static_cast<FcPattern*>(pattern);
  if (FcPatternGetString(found, FC_FILE, 0, &file) != FcResultMatch) return -1;
  FcPatternGetInteger(found, FC_INDEX, 0, &index);
  const std::string name = reinterpret_cast<const char*>(file);
  // The same file and index give the same place, so a font chosen for many characters is opened
  // once.
  for (std::size_t i = 0; i < m_Faces.size(); ++i) {
    if (m_Faces[i].file == name && m_Faces[i].index == index) return static_cast<int>(i);
  }
  Face face{nullptr, name, index, 0};
  if (FT_New_Face(m_Library, name.c_str(), index, &face.face) != 0) {
    LogError("The font {0} cannot be read", name);
    return -1;
  }
  // AtSize asks for arbitrary sizes, which fonts made only of bitmaps cannot give.
  if (!FT_IS_SCALABLE(face.face)) {
    FT_Done_Face(face.face);
    return -1;
  }
  m_Faces.push_back(std::move(face));
  return static_cast<int>(m_Faces.size()) - 1;
}

int Faces::FindMain(bool bold) {
  const Pattern wanted = Wanted(bold);
  FcResult result = FcResultNoMatch;
  const Pattern match(FcFontMatch(nullptr, wanted.get(), &result), &FcPatternDestroy);
  if (!match) {
    LogError("There is no font: texts cannot be drawn");
    return -1;
  }
  FcChar8* family = nullptr;
  FcPatternGetString(match.get(), FC_FAMILY, 0, &family);
  // Fontconfig answers with the nearest font even if the family is absent, so the name has to be
  // checked. The substitute is still used.
  if (!family || !std::strstr(reinterpret_cast<const char*>(family), "CJK")) {
    LogWarning("The font {0} is not installed; texts will look different", FAMILY);
  }
  return Open(match.get());
}

int Faces::WithSign(char32_t character, bool bold) {
  const Pattern wanted = Wanted(bold);
  FcResult result = FcResultNoMatch;
  FcFontSet* fonts = FcFontSort(nullptr, wanted.get(), FcTrue, nullptr, &result);
  int found = -1;
  // The fonts are sorted by closeness to the wanted one. One that has the character but cannot be
  // opened gives -1, and the search goes on.
  for (int i = 0; fonts && i < fonts->nfont && found < 0; ++i) {
    FcCharSet* signs = nullptr;
    if (FcPatternGetCharSet(fonts->fonts[i], FC_CHARSET, 0, &signs) == FcResultMatch &&
        FcCharSetHasChar(signs, character)) {
      found = Open(fonts->fonts[i]);
    }
  }
  if (fonts) FcFontSetDestroy(fonts);
  return found;
}

// `size` is in 64ths of a pixel, as 72 dpi makes a point a pixel: 1024 means 16 pixels. The face
// is shared, so its size holds only until the next call for the same place.
FT_Face Faces::AtSize(std::uint16_t place, int size) {
  Face& face = m_Faces[place];
  if (face.size != size) FT_Set_Char_Size(face.face, size, size, 72, 72);
  face.size = size;
  return face.face;
}

}  // namespace engine::font
