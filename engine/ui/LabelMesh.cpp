/*
 * Builds a label's quads and sorts them into meshes, one for each pair of page and layer.
 * BuildMeshes walks the lines with a pen in pixels, AddSign makes up to three quads for a sign,
 * ApplyEffects lets mesh effects change them, and Shaped::Add files them layer by layer. Places
 * are reckoned in pixels but stored in canvas units. The meshes point into glyph pages, so
 * HoldsItsPages has to be asked before old meshes are drawn again.
 */
#include "engine/ui/LabelMesh.h"

#include "engine/base/Number.h"
#include "engine/scene/SceneAccess.h"

namespace engine {
namespace {

// Gives the enabled effects in the order of the components, which is also the order in which they
// change the mesh. The pointers are borrowed from the node and used within one build.
std::vector<MeshEffect*> EffectsOf(const Node& node) {
  std::vector<MeshEffect*> effects;
  for (const auto& component : node.Components()) {
    if (component->IsGone() || !component->Enabled()) continue;
    if (auto* effect = dynamic_cast<MeshEffect*>(component.get())) effects.push_back(effect);
  }
  return effects;
}

std::uint32_t Mixed(const Color& a, const Color& b, float share) {
  return Color{a.r + (b.r - a.r) * share, a.g + (b.g - a.g) * share, a.b + (b.b - a.b) * share,
               a.a + (b.a - a.a) * share}
      .Packed();
}

}  // namespace

// The &= does not stop at the first failure, so pages::Use is called for each mesh in use. A label
// without meshes holds its pages.
bool Label::Shaped::HoldsItsPages() const {
  bool holds = true;
  for (std::size_t i = 0; i < meshCount; ++i) holds &= pages::Use(meshes[i].page, meshes[i].generation);
  return holds;
}

void Label::Shaped::Add(const GlyphQuad& quad) {
  std::size_t place = 0;
  while (place < meshCount && (meshes[place].page != quad.page || meshes[place].layer != quad.layer)) ++place;
  // A slot left from an earlier build is taken before the list grows. It still has its old quads,
  // hence the Clear.
  if (place == meshCount) {
    if (meshCount == meshes.size()) meshes.emplace_back();
    PageMesh& added = meshes[meshCount++];
    added.page = quad.page;
    added.generation = quad.generation;
    added.layer = quad.layer;
    added.mesh.Clear();
  }
  meshes[place].mesh.AddQuad(quad.corners[0], quad.corners[1], quad.corners[2], quad.corners[3]);
}

// Adds the shadow, the outline and the sign itself. `pen` is on the baseline, in pixels; `left` the sign
// before it on the line, if any.
void Label::AddSign(int place, Vec2 pen, const PlacedSign& left, std::vector<GlyphQuad>& quads) const {
  const Shaped& shaped = *m_Shaped;
  const text::Unit& unit = shaped.text->units[place];
  const float pixels = shaped.pixels;
  const bool hasOutline = m_OutlineWidth > 0 && m_OutlineColor.a > 0;
  // Half of the stroke lies outside the sign: a width of 4 at 2 pixels a unit gives 4 pixels on
  // each side.
  const float outline = hasOutline ? m_OutlineWidth * 0.5f * pixels : 0;

  // Rounds to the nearest quarter pixel. 10.3 gives 41, which is pixel 10 and quarter 1; -0.3
  // gives -1, which is pixel -1 and quarter 3.
  const auto quartersOf = [](float x) { return FloorToInt(x * 4 + 0.5f); };
  const auto add = [&](GlyphQuad::Layer layer, Vec2 offset, float width, std::uint32_t top,
                       std::uint32_t bottom) {
    const Vec2 at = pen + offset;
    const int quarters = quartersOf(at.x), whole = quarters >> 2;
    font::Neighbour neighbour;
    // The left sign counts only for a stroke whose packed colour has a top byte below 255, and
    // only at the same size. Both places get the same offset, so a shadow is told the distance of
    // the signs themselves.
    if (width > 0 && top >> 24 < 255 && left.unit && left.unit->size == unit.size) {
      neighbour = {left.unit->sign, quarters - quartersOf(left.pen.x + offset.x)};
    }
    const font::GlyphPicture& picture =
        font::PictureOf(*unit.sign, unit.size * pixels, quarters & 3, width, neighbour);
    const PageArea& area = picture.area;
    // It ends in the middle of its clear border: drawn to the very edge and scaled, it would show a line of
    // its neighbour on the page.
    constexpr float SIDE = pages::SIDE, HALF = 0.5f;
    const Vec2 size(area.width - 1, area.height - 1);
    // The picture is made for its quarter pixel across, so only the whole pixel is added here.
    // Upwards there are no quarters, and the place is rounded.
    const Vec2 low = Vec2(static_cast<float>(whole + picture.left) + HALF,
                          std::round(at.y) + static_cast<float>(picture.bottom) + HALF) /
                     pixels;
    const Vec2 high = low + size / pixels;
    const Vec2 from = (Vec2(area.x, area.y) + HALF) / SIDE, to = from + size / SIDE;
    quads.push_back({layer,
                     area.page,
                     area.generation,
                     place,
                     {{{low, 0}, from, bottom},
                      {{low.x, high.y, 0}, {from.x, to.y}, top},
                      {{high, 0}, to, top},
                      {{high.x, low.y, 0}, {to.x, from.y}, bottom}}});
  };

  // The shadow gets the width of the outline, so it is cast by the outlined sign.
  if (m_ShadowColor.a > 0 && m_ShadowOffset != Vec2(0)) {
    const std::uint32_t color = m_ShadowColor.Packed();
    add(GlyphQuad::SHADOW, m_ShadowOffset * pixels, outline, color, color);
  }
  if (hasOutline) {
    const std::uint32_t color = m_OutlineColor.Packed();
    add(GlyphQuad::OUTLINE, {0, 0}, outline, color, color);
  }
  // A colour from a tag goes before the label's own. The label's alpha is left at 1 because Draw
  // brings it in with the tint.
  std::uint32_t top = unit.hasColor ? unit.color : GetColor().WithAlpha(1).Packed(), bottom = top;
  add(GlyphQuad::SIGN, {0, 0}, 0, top, bottom);
  if (m_GradientTop && m_GradientBottom) {
    // Over the height of a full sign, so that low and high ones agree.
    const float foot = pen.y / pixels - 0.12f * unit.size;
    // The sign was added last, so shadow and outline stay plain. The gradient also replaces
    // colours from tags. At size 50 it runs from 6 below the baseline to 44 above, and corners
    // beyond take the end colours.
    for (Vertex& corner : quads.back().corners) {
      const float share = std::clamp((corner.position.y - foot) / unit.size, 0.0f, 1.0f);
      corner.color = Mixed(*m_GradientBottom, *m_GradientTop, share);
    }
  }
}

void Label::BuildMeshes(float pixels) {
  // Has to come first, since Top, LineStart and AddSign read what it leaves in m_Shaped.
  Shaped& shaped = Lines();
  shaped.pixels = pixels;
  shaped.meshCount = 0;
  const std::vector<text::Unit>& units = shaped.text->units;
  const std::vector<text::Line>& lines = shaped.lines.lines;
  const std::vector<MeshEffect*> effects = EffectsOf(*SceneAccess::NodeOf(*this));
  // Shared by all labels, so two builds must not overlap, nor may an effect start one.
  static std::vector<GlyphQuad> quads;  // only their memory outlives the call
  static std::vector<Vec2> pens;
  quads.clear();
  pens.assign(effects.empty() ? 0 : units.size(), Vec2(0));

  const float top = Top(m_Area);
  for (int line = 0; line < static_cast<int>(lines.size()); ++line) {
    // Lines begin at whole pixels; signs keep their distances.
    PlacedSign left;
    Vec2 pen(std::round(LineStart(m_Area, line) * pixels), std::round((top - lines[line].baseline) * pixels));
    for (int unit = lines[line].first; unit < lines[line].end; ++unit) {
      if (!effects.empty()) pens[unit] = pen / pixels;
      if (units[unit].kind == text::UnitKind::SIGN) {
        AddSign(unit, pen, left, quads);
        // Blanks do not reset it: the first sign of a word still knows the last one of the word
        // before. A new line starts without.
        left = {&units[unit], pen};
      }
      pen.x += units[unit].advance * pixels;
    }
  }
  if (!effects.empty()) ApplyEffects(effects, pens, quads);
  // Add opens meshes in the order of the quads, and Draw keeps that order. In a single pass, the
  // outline of one sign could cover the sign before it.
  for (const GlyphQuad::Layer layer : {GlyphQuad::SHADOW, GlyphQuad::OUTLINE, GlyphQuad::SIGN}) {
    for (const GlyphQuad& quad : quads) {
      if (quad.layer == layer) shaped.Add(quad);
    }
  }
}

// Effects know six vertices a unit of the text. What they do to a sign, its outline and shadow follow.
void Label::ApplyEffects(const std::vector<MeshEffect*>& effects, const std::vector<Vec2>& pens,
                         std::vector<GlyphQuad>& quads) const {
  constexpr int CORNER[6] = {1, 2, 3, 3, 0, 1};
  const std::uint32_t color = GetColor().WithAlpha(1).Packed();
  std::vector<Vertex> vertices;
  vertices.reserve(pens.size() * 6);
  // Blanks and line ends have no quad. Their six vertices stay together at the pen, which keeps
  // the count at six a unit.
  for (const Vec2 pen : pens) vertices.insert(vertices.end(), 6, {{pen, 0}, {0, 0}, color});
  for (const GlyphQuad& quad : quads) {
    if (quad.layer != GlyphQuad::SIGN) continue;
    for (int i = 0; i < 6; ++i)
      vertices[static_cast<std::size_t>(quad.unit) * 6 + i] = quad.corners[CORNER[i]];
  }
  const std::vector<Vertex> before = vertices;
  for (MeshEffect* effect : effects) effect->ChangeMesh(vertices);
  // An effect may leave more or fewer vertices, but the indices below need the old count.
  vertices.resize(before.size());

  for (GlyphQuad& quad : quads) {
    const std::size_t first = static_cast<std::size_t>(quad.unit) * 6;
    const Vertex* now = &vertices[first];
    // Vertices 3 and 5 repeat 2 and 0 and are not read back, so a change to them alone is lost.
    if (quad.layer == GlyphQuad::SIGN) {
      quad.corners[0] = now[4];
      quad.corners[1] = now[0];
      quad.corners[2] = now[1];
      quad.corners[3] = now[2];
      continue;
    }
    // Outlines and shadows reach beyond the sign, so their corners are taken as shares of its old
    // box and laid into the new one. For a sign from 10 to 20, a corner at 8 has the share -0.2;
    // if the sign now runs from 10 to 30, the corner goes to 6. The upper right corner is not
    // asked, so they follow moves, turns, scaling and slanting.
    const Vec3 oldFoot = before[first + 4].position, oldTop = before[first + 1].position;
    const Vec3 foot = now[4].position, right = now[2].position - foot, up = now[0].position - foot;
    const Vec2 size(oldTop - oldFoot);
    for (Vertex& corner : quad.corners) {
      const Vec2 share = Vec2(corner.position - oldFoot) / size;
      corner.position = foot + right * share.x + up * share.y;
    }
  }
}

}  // namespace engine
