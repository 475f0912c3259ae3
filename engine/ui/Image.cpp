/*
 * Turns pictures and textures into meshes that fill a node's rectangle, and hands them to the draw
 * list. Setters that alter a mesh only mark a change; Prepare asks TakeChange and rebuilds if the
 * mark is set or the rectangle differs, and Draw uses whatever mesh was built last. So Prepare has
 * to come before Draw for such a change to be seen. The helpers at the top append one layout each,
 * such as nine parts, tiles or a clock hand, with texture places given as fractions of the whole
 * texture. The masks hold settings here and draw nothing.
 */
#include "engine/ui/Image.h"

#include <numbers>

#include "engine/scene/Description.h"
#include "engine/scene/SceneAccess.h"

namespace engine {

ENGINE_COMPONENT(Image);
ENGINE_COMPONENT(RawImage);
ENGINE_COMPONENT(Glass);
ENGINE_COMPONENT(RectMask);
ENGINE_COMPONENT(PictureMask);

namespace {

constexpr std::uint32_t PLAIN = 0xFFFFFFFF;

// From a picture's rectangle on the canvas to its place in the texture.
struct Stretch {
  Rect place, texture;
  Vec2 TextureAt(Vec2 point) const {
    // A side of zero length would divide by zero, so it counts as 1. With a place from 100 to 300
    // and a texture from 0.5 to 0.9, point 150 is a quarter along and gives 0.6.
    const Vec2 size(place.width != 0 ? place.width : 1, place.height != 0 ? place.height : 1);
    return texture.Min() + (point - place.Min()) / size * texture.Size();
  }
  Vertex At(Vec2 point) const { return {{point, 0}, TextureAt(point), PLAIN}; }
};

// The picture's pixels as fractions of its texture: 64 pixels from 128 on, in a texture 256 wide,
// become 0.25 from 0.5 on.
Rect TextureArea(const Picture& picture) {
  const Vec2 whole(std::max(picture.texture->Width(), 1), std::max(picture.texture->Height(), 1));
  return {picture.area.x / whole.x, picture.area.y / whole.y, picture.area.width / whole.x,
          picture.area.height / whole.y};
}

// Nine parts: corners keep their size, edges stretch one way. Where two borders do not fit, they shrink.
void AddSliced(Mesh& mesh, const Picture& picture, const Rect& place) {
  const Rect texture = TextureArea(picture);
  float placesX[4], placesY[4], texturesX[4], texturesY[4];
  const auto cut = [](float* places, float* textures, float start, float size, float from, float part,
                      float pixels, float low, float high) {
    // Borders of 20 and 20 on a side of 30 shrink by 0.75 to 15 each, which leaves the middle no
    // room. The texture cuts stay as they are, so corners are drawn smaller but whole.
    const float shrink = low + high > size ? size / (low + high) : 1;
    const float scale = pixels > 0 ? part / pixels : 0;
    places[0] = start;
    places[1] = start + low * shrink;
    places[2] = start + size - high * shrink;
    places[3] = start + size;
    textures[0] = from;
    textures[1] = from + low * scale;
    textures[2] = from + part - high * scale;
    textures[3] = from + part;
  };
  const Vec4& border = picture.border;
  cut(placesX, texturesX, place.x, place.width, texture.x, texture.width, picture.area.width, border.x,
      border.z);
  cut(placesY, texturesY, place.y, place.height, texture.y, texture.height, picture.area.height, border.y,
      border.w);
  for (int y = 0; y < 3; ++y) {
    for (int x = 0; x < 3; ++x) {
      const Rect part{placesX[x], placesY[y], placesX[x + 1] - placesX[x], placesY[y + 1] - placesY[y]};
      if (!(part.width > 0 && part.height > 0)) continue;
      mesh.AddRect(
          part,
          {texturesX[x], texturesY[y], texturesX[x + 1] - texturesX[x], texturesY[y + 1] - texturesY[y]},
          PLAIN);
    }
  }
}

void AddTiled(Mesh& mesh, const Picture& picture, const Rect& place) {
  const Vec2 size = picture.area.Size();
  const Rect texture = TextureArea(picture);
  constexpr float MOST = 10000;  // tiles; a mesh has room for a few more
  // At least 1 each way, so a strip thinner than a tile still counts its full number of tiles
  // along its length.
  const Vec2 tiles = glm::max(place.Size() / size, Vec2(1));
  // A picture without size would keep the loops below from advancing, and too many tiles would
  // overrun the mesh, so nothing is added.
  if (!(size.x > 0 && size.y > 0) || tiles.x * tiles.y > MOST) return;
  for (float y = 0; y < place.height; y += size.y) {
    for (float x = 0; x < place.width; x += size.x) {
      // The last tile of a row or column is cut, not squeezed: a place 250 wide with tiles of 100
      // ends in one of 50 that shows half the picture.
      const Vec2 part(std::min(size.x, place.width - x), std::min(size.y, place.height - y));
      const Vec2 share = part / size * texture.Size();
      mesh.AddRect({place.x + x, place.y + y, part.x, part.y}, {texture.x, texture.y, share.x, share.y},
                   PLAIN);
    }
  }
}

// A clock hand from the top; corners of the rectangle that it has passed belong to the shape.
void AddClockwise(Mesh& mesh, const Stretch& stretch, float amount) {
  constexpr float TURN = 2 * std::numbers::pi_v<float>;
  const Vec2 middle = stretch.place.Center(), half = stretch.place.Size() * 0.5f;
  const auto onEdge = [&](float share) {
    const Vec2 way(std::sin(share * TURN), std::cos(share * TURN));
    // Dividing by the longer component pushes the point from the circle out to the rectangle's
    // edge: share 0 is the middle of the top, 0.125 the upper right corner, 0.25 the middle of the
    // right side.
    const float reach = std::max(std::abs(way.x), std::abs(way.y));
    return middle + way / reach * half;
  };
  std::vector<float> stops{0};
  // Each corner passed becomes a stop, or a triangle would cut straight across it. For 0.5 the
  // stops are 0, 0.125, 0.375 and 0.5, which makes three triangles around the middle.
  for (const float corner : {0.125f, 0.375f, 0.625f, 0.875f}) {
    if (corner < amount) stops.push_back(corner);
  }
  stops.push_back(amount);
  for (std::size_t i = 1; i < stops.size(); ++i) {
    const auto first = static_cast<std::uint16_t>(mesh.vertices.size());
    for (const Vec2 point : {middle, onEdge(stops[i - 1]), onEdge(stops[i])})
      mesh.vertices.push_back(stretch.At(point));
    for (int corner = 0; corner < 3; ++corner)
      mesh.indices.push_back(static_cast<std::uint16_t>(first + corner));
  }
}

void AddFilled(Mesh& mesh, const Picture& picture, const Rect& place, Image::Fill fill, float amount) {
  const Stretch stretch{place, TextureArea(picture)};
  Rect part = place;
  switch (fill) {
    case Image::Fill::LEFT:
      // Growing to the left keeps the right edge in place: at 0.25 a width of 200 starts 150
      // further on, and the next case cuts it to 50.
      part.x += place.width * (1 - amount);
      [[fallthrough]];
    case Image::Fill::RIGHT:
      part.width *= amount;
      break;
    case Image::Fill::DOWN:
      part.y += place.height * (1 - amount);
      [[fallthrough]];
    case Image::Fill::UP:
      part.height *= amount;
      break;
    case Image::Fill::CLOCKWISE:
      // A full turn is the plain rectangle, so it takes the common way below.
      if (amount < 1) return AddClockwise(mesh, stretch, amount);
      break;
  }
  // The texture is cut by the same share as the rectangle, so the picture is revealed and not
  // squeezed.
  const Vec2 from = stretch.TextureAt(part.Min()), to = stretch.TextureAt(part.Max());
  mesh.AddRect(part, {from.x, from.y, to.x - from.x, to.y - from.y}, PLAIN);
}

Rect WithAspect(const Rect& area, Vec2 size) {
  if (!(size.x > 0 && size.y > 0)) return area;
  // The smaller ratio makes both sides fit: a 50 by 50 picture in 200 by 100 grows by 2 to 100 by
  // 100, and half of the spare width, 50, goes on each side.
  const Vec2 shown = size * std::min(area.width / size.x, area.height / size.y);
  return {area.x + (area.width - shown.x) * 0.5f, area.y + (area.height - shown.y) * 0.5f, shown.x, shown.y};
}

}  // namespace

void Image::Describe(Description& description) {
  description.Extends<Graphic>();
  description.Field("picture", &Image::GetPicture, &Image::SetPicture);
  description.Choice(
      "mode", &Image::GetMode, &Image::SetMode,
      {{"simple", Mode::SIMPLE}, {"sliced", Mode::SLICED}, {"filled", Mode::FILLED}, {"tiled", Mode::TILED}});
  description.Choice("fill", &Image::m_Fill,
                     {{"right", Fill::RIGHT},
                      {"left", Fill::LEFT},
                      {"up", Fill::UP},
                      {"down", Fill::DOWN},
                      {"clockwise", Fill::CLOCKWISE}});
  description.Field("amount", &Image::FillAmount, &Image::SetFillAmount);
  description.Field("keepsAspect", &Image::KeepsAspect, &Image::SetKeepsAspect);
  description.Method("TakePictureSize", &Image::TakePictureSize);  // for size="picture"
}

void Image::SetPicture(PicturePtr picture) {
  if (m_Picture == picture) return;
  m_Picture = std::move(picture);
  MarkChanged();
}

void Image::SetMode(Mode mode) {
  if (m_Mode == mode) return;
  m_Mode = mode;
  MarkChanged();
}

void Image::SetFillAmount(float amount) {
  amount = amount > 0 ? std::min(amount, 1.0f) : 0;
  if (m_FillAmount == amount) return;
  m_FillAmount = amount;
  // The other modes ignore the amount; a later switch to FILLED marks the change itself and then
  // reads the kept value.
  if (m_Mode == Mode::FILLED) MarkChanged();
}

void Image::SetKeepsAspect(bool keeps) {
  if (m_KeepsAspect == keeps) return;
  m_KeepsAspect = keeps;
  MarkChanged();
}

void Image::TakePictureSize() {
  Node* node = SceneAccess::NodeOf(*this);
  if (!m_Picture || !node) return;
  node->SetWidth(m_Picture->Width());
  node->SetHeight(m_Picture->Height());
}

Vec2 Image::PreferredSize() const {
  return m_Picture ? m_Picture->area.Size() : Vec2(0);
}

void Image::Prepare() {
  if (!TakeChange()) return;
  // Cleared before the checks, so a picture that was taken away or a rectangle without size leaves
  // nothing old to draw.
  m_Mesh.Clear();
  if (!m_Picture || !m_Picture->texture || !(m_Area.width > 0 && m_Area.height > 0)) return;
  const Rect place = m_KeepsAspect ? WithAspect(m_Area, m_Picture->area.Size()) : m_Area;
  switch (m_Mode) {
    case Mode::SLICED:
      return AddSliced(m_Mesh, *m_Picture, place);
    case Mode::TILED:
      return AddTiled(m_Mesh, *m_Picture, place);
    case Mode::FILLED:
      if (m_FillAmount > 0) AddFilled(m_Mesh, *m_Picture, place, m_Fill, m_FillAmount);
      return;
    case Mode::SIMPLE:
      m_Mesh.AddRect(place, TextureArea(*m_Picture), PLAIN);
  }
}

void Image::Draw(DrawList& list) {
  if (!m_Picture) return;
  list.Add(m_Mesh, SceneAccess::NodeOf(*this)->WorldMatrix(), m_Picture->texture, m_Material, GetColor());
}

void RawImage::Describe(Description& description) {
  description.Extends<Graphic>();
  description.Field("texture", &RawImage::GetTexture, &RawImage::SetTexture);
  description.Method("TakePictureSize", &RawImage::TakePictureSize);
}

void RawImage::SetTexture(TexturePtr texture) {
  if (m_Texture == texture) return;
  m_Texture = std::move(texture);
  MarkChanged();
}

void RawImage::SetTextureArea(const Rect& area) {
  if (m_TextureArea == area) return;
  m_TextureArea = area;
  MarkChanged();
}

void RawImage::TakePictureSize() {
  Node* node = SceneAccess::NodeOf(*this);
  if (!m_Texture || !node) return;
  node->SetWidth(static_cast<float>(m_Texture->Width()));
  node->SetHeight(static_cast<float>(m_Texture->Height()));
}

Vec2 RawImage::PreferredSize() const {
  return m_Texture ? Vec2(m_Texture->Width(), m_Texture->Height()) : Vec2(0);
}

void RawImage::Prepare() {
  if (!TakeChange()) return;
  m_Mesh.Clear();
  m_Mesh.AddRect(m_Area, m_TextureArea, PLAIN);
}

void RawImage::Draw(DrawList& list) {
  list.Add(m_Mesh, SceneAccess::NodeOf(*this)->WorldMatrix(), m_Texture, m_Material, GetColor());
}

void Glass::Describe(Description& description) {
  description.Extends<Graphic>();
  description.Field("factor", &Glass::m_Factor);
}

void Glass::Prepare() {
  if (!TakeChange()) return;
  m_Mesh.Clear();
  m_Mesh.AddRect(m_Area, {0, 0, 1, 1}, PLAIN);
}

void Glass::Draw(DrawList& list) {
  if (!m_Glass) m_Glass = Material::Create("Glass");
  // Set at each draw, so a new factor shows without a rebuilt mesh.
  m_Glass->Set("_Factor", m_Factor);
  list.Add(m_Mesh, SceneAccess::NodeOf(*this)->WorldMatrix(), nullptr, m_Glass, GetColor());
}

void RectMask::Describe(Description& description) {
  description.Field("insets", &RectMask::m_Insets);
}

void PictureMask::Describe(Description& description) {
  description.Field("showsPicture", &PictureMask::m_ShowsPicture);
}

}  // namespace engine
