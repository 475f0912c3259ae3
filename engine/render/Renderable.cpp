/*
 * Turns pictures into textured quads and hands them to a draw list. A sprite keeps its mesh from
 * frame to frame; setters that alter its shape only mark it, and the next Draw rebuilds it through
 * AddSpriteMesh. Tint, material and world matrix go along with each Add instead, so changing them
 * costs no rebuild.
 */
#include "engine/render/Renderable.h"

#include "engine/scene/Description.h"
#include "engine/scene/SceneAccess.h"

namespace engine {

ENGINE_COMPONENT(Sprite);
ENGINE_COMPONENT(SpriteMask);
ENGINE_COMPONENT(SortingGroup);

void Mesh::AddQuad(const Vertex& a, const Vertex& b, const Vertex& c, const Vertex& d) {
  const auto first = static_cast<std::uint16_t>(vertices.size());
  // Indices have 16 bits, so a quad that would bring the mesh above 65,535 vertices is left out
  // silently: 65,528 may still grow to 65,532, but no further.
  if (vertices.size() + 4 > 0xFFFF) return;
  vertices.insert(vertices.end(), {a, b, c, d});
  for (const int corner : {0, 1, 2, 0, 2, 3}) indices.push_back(static_cast<std::uint16_t>(first + corner));
}

void Mesh::AddRect(const Rect& place, const Rect& texture, std::uint32_t color) {
  const Vec2 low = place.Min(), high = place.Max(), from = texture.Min(), to = texture.Max();
  AddQuad({{low, 0}, from, color}, {{low.x, high.y, 0}, {from.x, to.y}, color}, {{high, 0}, to, color},
          {{high.x, low.y, 0}, {to.x, from.y}, color});
}

void AddSpriteMesh(Mesh& mesh, const Picture& picture, bool flipX) {
  // Written as a negated comparison so that NaN is refused along with zero and negative values.
  if (!picture.texture || !(picture.pixelsPerUnit > 0)) return;
  const Vec2 size = picture.area.Size() / picture.pixelsPerUnit;
  const Vec2 whole(std::max(picture.texture->Width(), 1), std::max(picture.texture->Height(), 1));
  const Vec2 from = picture.area.Min() / whole, part = picture.area.Size() / whole;
  Rect place{-picture.pivot.x * size.x, -picture.pivot.y * size.y, size.x, size.y};
  // Mirrors around the pivot, not the middle: with a width of 2 and a pivot of 0.25, x = -0.5 and
  // width 2 become x = 0.5 and width -2.
  if (flipX) place.x = -place.x, place.width = -place.width;
  mesh.AddRect(place, {from.x, from.y, part.x, part.y}, 0xFFFFFFFF);
}

void Renderable::Describe(Description& description) {
  description.Field("order", &Renderable::SortingOrder, &Renderable::SetSortingOrder);
  description.Field("material", &Renderable::m_Material);
  description.Choice("masked", &Renderable::m_MaskInteraction,
                     {{"none", MaskInteraction::NONE},
                      {"inside", MaskInteraction::INSIDE},
                      {"outside", MaskInteraction::OUTSIDE}});
}

MaterialPtr Renderable::OwnMaterial() {
  if (!m_Material) m_Material = Material::Create("Plain");
  // A material that was set from outside may be shared, so it is copied before anyone changes it.
  // Later calls return the same copy until SetMaterial brings another one.
  if (!m_OwnsMaterial) m_Material = m_Material->Copy();
  m_OwnsMaterial = true;
  return m_Material;
}

void Sprite::Describe(Description& description) {
  description.Extends<Renderable>();
  // Goes through the setter, as does flipX, so that the mesh is marked for rebuilding. The color
  // needs no such mark, since the vertices are always white.
  description.Field("picture", &Sprite::GetPicture, &Sprite::SetPicture);
  description.Field("color", &Sprite::m_Color);
  description.Field("flipX", &Sprite::FlipX, &Sprite::SetFlipX);
}

void Sprite::SetPicture(PicturePtr picture) {
  if (m_Picture == picture) return;
  m_Picture = std::move(picture);
  m_Changed = true;
}

void Sprite::SetFlipX(bool flip) {
  if (m_FlipX == flip) return;
  m_FlipX = flip;
  m_Changed = true;
}

Vec2 Sprite::Size() const {
  if (!m_Picture || !(m_Picture->pixelsPerUnit > 0)) return Vec2(0);
  return m_Picture->area.Size() / m_Picture->pixelsPerUnit;
}

void Sprite::Draw(DrawList& list) {
  if (!m_Picture) return;
  if (m_Changed) {
    // Cleared before the first Add, so a second camera in the same frame gets the mesh untouched,
    // as DrawList demands.
    m_Changed = false;
    m_Mesh.Clear();
    AddSpriteMesh(m_Mesh, *m_Picture, m_FlipX);
  }
  list.Add(m_Mesh, SceneAccess::NodeOf(*this)->WorldMatrix(), m_Picture->texture, m_Material, m_Color);
}

void SpriteMask::Describe(Description& description) {
  description.Field("picture", &SpriteMask::m_Picture);
  description.Field("threshold", &SpriteMask::m_Threshold);
}

void SortingGroup::Describe(Description& description) {
  description.Field("order", &SortingGroup::m_Order);
}

}  // namespace engine
