// Text on a canvas.
//
// Tags, nested and across lines: <color=#RRGGBB>, <color=#RRGGBBAA>, <size=30>, with or without quotes around
// the value. Whatever else looks like a tag, and a tag without its partner, shows as typed. A blank wraps,
// U+00A0 does not.
#pragma once

#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/ui/Canvas.h"

namespace engine {

enum class Align { START, MIDDLE, END };  // left, centre, right; or top, middle, bottom

// Changes the finished mesh of a label. Vertex 6 × i is the first of the text's i-th 16-bit unit, blanks and
// line ends included: top left, top right, bottom right, bottom right, bottom left, top left.
class MeshEffect {
 public:
  virtual ~MeshEffect() = default;
  virtual void ChangeMesh(std::vector<Vertex>& vertices) = 0;
};

struct GlyphQuad;
struct PlacedSign;

class Label : public Graphic {
 public:
  Label();
  ~Label() override;
  static void Describe(Description& description);

  const std::string& Text() const { return m_Text; }  // as it was set
  void SetText(std::string_view text);                // an unchanged one costs nothing
  float FontSize() const { return m_FontSize; }
  void SetFontSize(float size);
  bool Bold() const { return m_Bold; }
  Align AlignX() const { return m_AlignX; }
  void SetAlignX(Align align);
  Align AlignY() const { return m_AlignY; }
  void SetAlignY(Align align);
  bool Wraps() const { return m_Wraps; }
  void SetWraps(bool wraps);
  bool ReadsTags() const { return m_ReadsTags; }  // off in input fields
  void SetReadsTags(bool reads);
  float LineSpacing() const { return m_LineSpacing; }  // 1 is the font's own
  void SetLineSpacing(float factor);
  float LetterSpacing() const { return m_LetterSpacing; }
  void SetLetterSpacing(float units);
  // The width of the whole stroke, as in our drawings: half of it shows around the signs.
  float OutlineWidth() const { return m_OutlineWidth; }
  const Color& OutlineColor() const { return m_OutlineColor; }
  void SetOutline(float width, const Color& color);  // 0 or transparent for none
  void SetShadow(Vec2 offset, const Color& color);

  // Right in the call that sets the text, on a hidden label too. Tags count only by their sizes.
  float PreferredWidth() const;   // without wrapping, in canvas units
  float PreferredHeight() const;  // for the present width
  Vec2 PreferredSize() const override;
  bool GivesWay() const override { return true; }
  int LineCount() const;
  // The place of each 16-bit unit on its line, for carets and typed texts.
  struct Mark {
    float left, right, baseline;
    int line;
  };
  std::vector<Mark> Marks() const;

  // For mesh effects that change with the time: they are asked again before the next drawing.
  void Redraw() { MarkChanged(); }

  bool SnapsToPixels() const override { return true; }
  void Prepare() override;
  void Draw(DrawList& list) override;

 private:
  struct Shaped;
  void MarkTextChanged();
  Shaped& Shape() const;  // the signs, measured
  Shaped& Lines() const;  // and in lines, for the present width
  float Top(const Rect& area) const;
  float LineStart(const Rect& area, int line) const;
  void BuildMeshes(float pixels);
  void AddSign(int place, Vec2 pen, const PlacedSign& left, std::vector<GlyphQuad>& quads) const;
  void ApplyEffects(const std::vector<MeshEffect*>& effects, const std::vector<Vec2>& pens,
                    std::vector<GlyphQuad>& quads) const;

  std::string m_Text;
  float m_FontSize = 22;
  bool m_Bold = false;
  Align m_AlignX = Align::START;
  Align m_AlignY = Align::START;
  bool m_Wraps = true;
  bool m_ReadsTags = true;
  float m_LineSpacing = 1;
  float m_LetterSpacing = 0;
  float m_OutlineWidth = 0;
  Color m_OutlineColor{0, 0, 0, 1};
  Vec2 m_ShadowOffset{0};
  Color m_ShadowColor{0, 0, 0, 0};
  std::optional<Color> m_GradientTop, m_GradientBottom;
  std::unique_ptr<Shaped> m_Shaped;
};

}  // namespace engine
