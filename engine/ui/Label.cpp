/*
 * Measures a text and draws it from a cache in m_Shaped. Setters that bear on the measures drop
 * the shaped text and mark the layout, while alignment, outline and shadow only ask for new
 * meshes. Shape and Lines fill the cache when a measure, a caret or a mesh needs it. Prepare comes
 * before Draw: it decides whether the meshes still serve and has them rebuilt if not, and Draw
 * merely lists them.
 */
#include "engine/ui/Label.h"

#include "engine/base/Text.h"
#include "engine/render/Renderer.h"
#include "engine/scene/Description.h"
#include "engine/scene/SceneAccess.h"
#include "engine/ui/LabelMesh.h"
#include "engine/ui/Layout.h"

namespace engine {

ENGINE_COMPONENT(Label);

Label::Label() : m_Shaped(std::make_unique<Shaped>()) {}
Label::~Label() = default;

void Label::Describe(Description& description) {
  description.Extends<Graphic>();
  description.Field("text", &Label::m_Text);
  description.Field("fontSize", &Label::m_FontSize);
  description.Field("bold", &Label::m_Bold);
  description.Choice("alignX", &Label::m_AlignX,
                     {{"left", Align::START}, {"middle", Align::MIDDLE}, {"right", Align::END}});
  description.Choice("alignY", &Label::m_AlignY,
                     {{"top", Align::START}, {"middle", Align::MIDDLE}, {"bottom", Align::END}});
  description.Field("wraps", &Label::m_Wraps);
  description.Field("readsTags", &Label::m_ReadsTags);
  description.Field("lineSpacing", &Label::m_LineSpacing);
  description.Field("letterSpacing", &Label::m_LetterSpacing);
  description.Field("outline", &Label::m_OutlineWidth);
  description.Field("outlineColor", &Label::m_OutlineColor);
  description.Field("shadow", &Label::m_ShadowOffset);
  description.Field("shadowColor", &Label::m_ShadowColor);
  description.Field("gradientTop", &Label::m_GradientTop);
  description.Field("gradientBottom", &Label::m_GradientBottom);
}

// --- What it shows

void Label::MarkTextChanged() {
  // Without a shaped text, Shape makes a new one at the next question. The lines were cut from the
  // old text and must go with it.
  m_Shaped->text = nullptr;
  m_Shaped->hasLines = false;
  MarkChanged();
  // A new text may want another size, so the layout has to hear of it.
  if (const Node* node = SceneAccess::NodeOf(*this)) layout::Mark(node);
}

void Label::SetText(std::string_view text) {
  if (m_Text == text) return;
  m_Text = text;
  MarkTextChanged();
}

// Stores a value and tells whether it differed, so that setters mark real changes only.
template <class Value>
static bool Replace(Value& stored, const Value& value) {
  if (stored == value) return false;
  stored = value;
  return true;
}

void Label::SetFontSize(float size) {
  if (Replace(m_FontSize, size)) MarkTextChanged();
}
// Wrapping and line spacing do not enter Shape, but both can change the preferred height, so they
// too mark the layout.
void Label::SetWraps(bool wraps) {
  if (Replace(m_Wraps, wraps)) MarkTextChanged();
}
void Label::SetReadsTags(bool reads) {
  if (Replace(m_ReadsTags, reads)) MarkTextChanged();
}
void Label::SetLineSpacing(float factor) {
  if (Replace(m_LineSpacing, factor)) MarkTextChanged();
}
void Label::SetLetterSpacing(float units) {
  if (Replace(m_LetterSpacing, units)) MarkTextChanged();
}
// Alignment moves the lines without changing their breaks or measures, so new meshes are enough.
void Label::SetAlignX(Align align) {
  if (Replace(m_AlignX, align)) MarkChanged();
}
void Label::SetAlignY(Align align) {
  if (Replace(m_AlignY, align)) MarkChanged();
}
void Label::SetOutline(float width, const Color& color) {
  const bool isNew = Replace(m_OutlineWidth, width);
  // Replace stands first on purpose of the ||: with isNew in front, a new width would keep the
  // colour from being stored.
  if (Replace(m_OutlineColor, color) || isNew) MarkChanged();
}
void Label::SetShadow(Vec2 offset, const Color& color) {
  const bool isNew = Replace(m_ShadowOffset, offset);
  if (Replace(m_ShadowColor, color) || isNew) MarkChanged();
}

// --- Measures

Label::Shaped& Label::Shape() const {
  if (!m_Shaped->text) {
    m_Shaped->text = text::Shape(m_Text, {m_FontSize, m_LetterSpacing, m_Bold, m_ReadsTags});
    m_Shaped->hasLines = false;
  }
  return *m_Shaped;
}

Label::Shaped& Label::Lines() const {
  Shaped& shaped = Shape();
  const Node* node = SceneAccess::NodeOf(*this);
  // Lines that do not wrap have the width -1, which stays the same when the node is resized, so
  // they are not cut again. Wrapping ones have 0 or more, and another node width cuts them anew.
  const float width = m_Wraps && node ? std::max(node->Width(), 0.0f) : -1;
  if (shaped.hasLines && shaped.linesWidth == width) return shaped;
  text::BreakLines(*shaped.text, width, m_LineSpacing, shaped.lines);
  shaped.linesWidth = width;
  shaped.hasLines = true;
  return shaped;
}

float Label::PreferredWidth() const {
  return Shape().text->width;
}
// Hangs on the node's width when the text wraps, so the width has to be settled before this is
// asked.
float Label::PreferredHeight() const {
  return Lines().lines.height;
}
Vec2 Label::PreferredSize() const {
  return {PreferredWidth(), PreferredHeight()};
}
int Label::LineCount() const {
  return static_cast<int>(Lines().lines.lines.size());
}

// The room is negative when the content is larger than the area, and it then juts out: in the
// middle, -20 gives -10, half on either side.
static float Aligned(Align align, float room) {
  return align == Align::START ? 0 : align == Align::END ? room : room * 0.5f;
}

float Label::Top(const Rect& area) const {
  return area.y + area.height - Aligned(m_AlignY, area.height - m_Shaped->lines.height);
}

float Label::LineStart(const Rect& area, int line) const {
  return area.x + Aligned(m_AlignX, area.width - m_Shaped->lines.lines[line].width);
}

std::vector<Label::Mark> Label::Marks() const {
  const Shaped& shaped = Lines();
  const Node* node = SceneAccess::NodeOf(*this);
  const Rect area = node ? node->Area() : Rect{};
  std::vector<Mark> marks;
  marks.reserve(shaped.text->units.size());
  const std::vector<text::Line>& lines = shaped.lines.lines;
  for (int line = 0; line < static_cast<int>(lines.size()); ++line) {
    float pen = LineStart(area, line);
    const float baseline = Top(area) - lines[line].baseline;
    for (int unit = lines[line].first; unit < lines[line].end; ++unit) {
      const float advance = shaped.text->units[unit].advance;
      marks.push_back({pen, pen + advance, baseline, line});
      pen += advance;
    }
  }
  return marks;
}

// --- Drawing

// Glyphs are made for the size at which the canvas shows them; only a strong zoom is worth new ones.
static float GlyphScale(float zoom) {
  // Each step serves up to a quarter above itself: a zoom of 1.2 still takes 1, while 1.3 takes
  // 1.5. Small changes of zoom thus keep their glyphs.
  for (const float step : {0.25f, 0.5f, 1.0f, 1.5f, 2.0f, 3.0f, 4.0f}) {
    if (zoom <= step * 1.25f) return step;
  }
  return 6;
}

void Label::Prepare() {
  const renderer::UnitScale scale = renderer::PreparedScale();
  const float zoom =
      glm::length(Vec3(SceneAccess::NodeOf(*this)->WorldMatrix()[1])) * scale.worldUnit / scale.canvasUnit;
  // A label scaled to nothing has no size to make glyphs for and keeps the pixels it had.
  const float pixels = zoom > 0 ? scale.canvasUnit * GlyphScale(zoom) : m_Shaped->pixels;
  const bool isChanged = TakeChange();
  if (isChanged || pixels != m_Shaped->pixels || !m_Shaped->HoldsItsPages()) BuildMeshes(pixels);
}

void Label::Draw(DrawList& list) {
  const Matrix& place = SceneAccess::NodeOf(*this)->WorldMatrix();
  const Color tint = WHITE.WithAlpha(Alpha());  // the meshes have the other channels
  // Slots from meshCount on are left from earlier builds and must not be drawn.
  for (std::size_t i = 0; i < m_Shaped->meshCount; ++i) {
    const Shaped::PageMesh& one = m_Shaped->meshes[i];
    list.Add(one.mesh, place, pages::TextureOf(one.page), m_Material, tint);
  }
}

}  // namespace engine
