/*
 * Lays pictures over one another in a render texture and repaints only the rectangle that has
 * changed. Set stores a layer and widens that rectangle; nothing is drawn until PaintThoseSeen
 * goes through the living collages and paints those whose texture is seen. Painting clears the
 * stale rectangle and draws each layer that cuts it, from back to front, so changes to an unseen
 * collage simply add up.
 */
#include "engine/render/Collage.h"

#include "engine/base/Number.h"
#include "engine/render/TextureContent.h"

namespace engine {
namespace {

std::vector<Collage*>& All() {
  static auto& all = *new std::vector<Collage*>;  // outlives every collage
  return all;
}

PixelRect Around(const PixelRect& a, const PixelRect& b) {
  // An empty rectangle adds nothing, wherever its corner lies, so a union can start from a default
  // one.
  if (a.IsEmpty() || b.IsEmpty()) return a.IsEmpty() ? b : a;
  const int left = std::min(a.x, b.x), bottom = std::min(a.y, b.y);
  return {left, bottom, std::max(a.x + a.width, b.x + b.width) - left,
          std::max(a.y + a.height, b.y + b.height) - bottom};
}

Rect ToRect(const PixelRect& area) {
  return {static_cast<float>(area.x), static_cast<float>(area.y), static_cast<float>(area.width),
          static_cast<float>(area.height)};
}

// In fractions of another.
Rect Within(const Rect& part, const Rect& whole) {
  return {(part.x - whole.x) / whole.width, (part.y - whole.y) / whole.height, part.width / whole.width,
          part.height / whole.height};
}

}  // namespace

Collage::Collage(int width, int height, int below)
    : m_Texture(RenderTexture::Create(width, height + below)), m_Below(static_cast<float>(below)) {
  TextureAccess::Of(*m_Texture).painted = {};
  All().push_back(this);
}

Collage::~Collage() {
  std::erase(All(), this);
}

PixelRect Collage::AreaOf(const Layer& layer) const {
  if (!layer.picture) return {};
  const Vec2 size(m_Texture->Width(), m_Texture->Height());
  const Vec2 low = glm::clamp(glm::floor(layer.place.Min()), Vec2(0), size);
  const Vec2 high = glm::clamp(glm::ceil(layer.place.Max()), Vec2(0), size);
  // Rounded outwards to whole pixels. A layer that reaches the line used in Paint also fills the
  // strip below: with 10 pixels below, a low edge of 11 gives 0, while 12 stays 12.
  const int left = ToInt(low.x), bottom = low.y <= m_Below + 1 ? 0 : ToInt(low.y);
  return {left, bottom, ToInt(high.x) - left, ToInt(high.y) - bottom};
}

void Collage::Set(std::size_t number, TexturePtr picture, const Rect& place, MaterialPtr material) {
  if (number >= m_Layers.size()) m_Layers.resize(number + 1);
  const Layer layer{
      std::move(picture), {place.x, place.y + m_Below, place.width, place.height}, std::move(material)};
  Layer& old = m_Layers[number];
  if (old == layer) return;
  // The old area must be cleared of the former picture and the new one painted.
  m_Stale = Around(m_Stale, Around(AreaOf(old), AreaOf(layer)));
  old = layer;

  PixelRect painted;
  for (const Layer& one : m_Layers) painted = Around(painted, AreaOf(one));
  auto& content = TextureAccess::Of(*m_Texture);
  content.SetPainted(ToRect(painted), m_Texture->Width(), m_Texture->Height());
  content.NoteChange();
}

void Collage::PaintThoseSeen(GraphicsDevice& device) {
  for (Collage* collage : All()) {
    if (TextureAccess::Of(*collage->m_Texture).IsSeen()) collage->Paint(device);
  }
}

void Collage::Paint(GraphicsDevice& device) {
  if (TextureAccess::Of(*m_Texture).toClear) m_Stale = {0, 0, m_Texture->Width(), m_Texture->Height()};
  if (m_Stale.IsEmpty()) return;
  device.SetTarget(*m_Texture, m_Stale);
  device.Clear({0, 0, 0, 0});
  for (const Layer& layer : m_Layers) {
    if (!AreaOf(layer).CutBy(m_Stale).IsEmpty()) Paint(device, layer);
  }
  m_Stale = {};
  ++device.passes;
}

void Collage::Paint(GraphicsDevice& device, const Layer& layer) const {
  const auto draw = [&](const Rect& place, const Rect& shown) {
    // Both rectangles become fractions: the place, of the stale part that is the target; the part
    // shown, of the whole layer. With a stale part from 100 to 300, a place at 150 starts at 0.25.
    device.DrawRect(Within(place, ToRect(m_Stale)), *layer.picture, Within(shown, layer.place), Blend::NORMAL,
                    layer.material.get());
  };
  const Rect& place = layer.place;
  const float line = m_Below + 1;  // clear of the picture's soft edge
  if (place.y > line) return draw(place, place);
  if (place.Max().y <= line) return;
  const Rect above{place.x, line, place.width, place.Max().y - line};
  draw(above, above);
  // The part shown has no height, so a single line of the picture is stretched down to the
  // texture's edge.
  draw({place.x, 0, place.width, line}, {place.x, line, place.width, 0});
}

}  // namespace engine
