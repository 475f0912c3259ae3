// What need not be painted: parts behind one that covers the view, the clear margins of pictures, and a view
// that looks as it did before. Without a graphics card each pixel costs.

#include "engine/render/Batcher.h"
#include "engine/render/TextureContent.h"

namespace engine {
namespace {

// A hair inside, for the last digits of a part that is exactly as large as the view.
constexpr float EDGE = 0.9995f;
constexpr Vec3 VIEW_CORNERS[] = {{-EDGE, -EDGE, 1}, {-EDGE, EDGE, 1}, {EDGE, EDGE, 1}, {EDGE, -EDGE, 1}};

// `edge` is a line in the form (a, b, c), and the sign of the product tells on which side of it a
// corner lies. The view is convex, so its four corners speak for all of it.
bool HoldsView(const Vec3& edge) {
  return std::ranges::all_of(VIEW_CORNERS, [&](const Vec3& corner) { return glm::dot(edge, corner) > 0; });
}

void Mix(std::size_t& hash, std::size_t value) {
  hash = (hash ^ value) * 0x100000001B3 + (hash >> 29);
}

void Mix(std::size_t& hash, const std::vector<CardVertex>& vertices) {
  const auto* bytes = reinterpret_cast<const char*>(vertices.data());
  Mix(hash, std::hash<std::string_view>()({bytes, vertices.size() * sizeof(CardVertex)}));
}

void Mix(std::size_t& hash, const TexturePtr& texture) {
  Mix(hash, texture ? TextureAccess::Of(*texture).version : 0);
}

// Corners as of Mesh::AddQuad. False, and they stay, when nothing shows.
bool ShrinkQuad(const Texture& texture, CardVertex* corners) {
  const Vec2 low = corners[0].place, high = corners[2].place, size = high - low;
  const bool isUpright = size.x > 0 && size.y > 0 && corners[1].place == Vec2(low.x, high.y) &&
                         corners[3].place == Vec2(high.x, low.y);
  // A quad whose cut of the texture is turned or mirrored is left whole: the shares below count on
  // corners that start at the low end and go up first.
  if (!isUpright) return true;
  const Vec2 pixels(texture.Width(), texture.Height());
  const Rect area{low.x * pixels.x, low.y * pixels.y, size.x * pixels.x, size.y * pixels.y};
  const Rect paint = TextureAccess::Of(texture).PaintIn(area, texture.Width(), texture.Height());
  if (!(paint.width > 0 && paint.height > 0)) return false;
  if (paint == area) return true;
  const Vec3 start = corners[0].position, up = corners[1].position - start,
             across = corners[3].position - start;
  // Shares of the quad's width and height. If the cut is 100 pixels wide and the paint lies from
  // 25 to 75, they run from 0.25 to 0.75; positions and places move in by the same shares, so the
  // picture stays where it was.
  const Vec2 from = (paint.Min() - area.Min()) / area.Size(), to = (paint.Max() - area.Min()) / area.Size();
  const Vec2 shares[] = {from, {from.x, to.y}, to, {to.x, from.y}};
  for (int i = 0; i < 4; ++i) {
    corners[i].position = start + across * shares[i].x + up * shares[i].y;
    corners[i].place = low + size * shares[i];
  }
  return true;
}

template <class Use>
void ForTexturesOf(const Material& material, Use use) {
  for (const ShaderProperty& property : FindShader(material.Shader()).properties) {
    if (const TexturePtr texture = material.GetTexture(property.name)) use(texture);
  }
}

}  // namespace

bool Batcher::IsOpaque(const Item& item) {
  // What a material's shader paints is not known here, so an item with a material never counts as
  // opaque.
  if (item.material || item.blend != Blend::NORMAL || item.tint.a < 1) return false;
  return TextureAccess::Of(*item.texture).isOpaque &&
         std::ranges::all_of(item.mesh->vertices,
                             [](const Vertex& vertex) { return vertex.color >> 24 == 255; });
}

bool Batcher::FillsView(const Item& item) {
  if (item.mesh->vertices.size() != 4 || item.mesh->indices.size() != 6 || item.stencil != 0) return false;
  Transform(item, Vec2(0), Vec2(1));
  int left = 0, right = 0;  // edges that have all of the view on that side
  for (std::size_t i = 0; i < 4; ++i) {
    // A corner that is not in front of the eye has no proper place on the screen, and the products
    // below could tell the wrong side.
    if (!(m_Vertices[i].position.z > 0)) return false;
    const Vec3 edge = glm::cross(m_Vertices[i].position, m_Vertices[(i + 1) % 4].position);
    left += HoldsView(edge);
    right += HoldsView(-edge);
  }
  // The quad may be wound either way, but all four edges must have the view on the same side.
  if (left < 4 && right < 4) return false;
  if (item.mask < 0) return true;
  const ResolvedMask& mask = Resolve(item.mask);
  return !mask.hidesAll && std::ranges::all_of(mask.edges, HoldsView);
}

bool Batcher::IsVeil(const Item& item, float leastSize) {
  return item.material && item.material->Shader() == "Glass" && item.tint == WHITE &&
         item.material->GetFloat("_Factor") >= leastSize && FillsView(item);
}

void Batcher::NoteTextures(const Item& item, bool isSeen) {
  const auto note = [isSeen](const TexturePtr& texture) { TextureAccess::Of(*texture).NoteUse(isSeen); };
  if (item.texture) note(item.texture);
  if (item.material) ForTexturesOf(*item.material, note);
}

void Batcher::Finish(Share share, float leastVeil) {
  Order();
  m_CoversView = false;
  m_VeilSize = 0;
  // Items from `first` up to, not including, `end` are painted. The walk goes from the front item
  // backwards and stops at one that covers the view: of ten items with number 6 covering, `first`
  // ends at 6, so 6 to 9 are painted and 0 to 5 only have their textures noted as unseen. With
  // Share::NOTHING `first` stays at the end and nothing is painted.
  std::size_t first = m_Ordered.size(), end = first;
  for (; first > 0 && share != Share::NOTHING && !m_CoversView; --first) {
    const Item& item = m_Items[m_Ordered[first - 1]];
    if (share != Share::ALL && m_VeilSize == 0 && IsVeil(item, leastVeil)) {
      m_VeilSize = item.material->GetFloat("_Factor");
      // Leaves `first` just above the veil, so what lies in front of it is painted. For the
      // remaining share `end` moves down to the veil instead, and the walk goes on behind it.
      if (share == Share::BEFORE_VEIL) break;
      end = first - 1;
    }
    m_CoversView = IsOpaque(item) && FillsView(item);
  }
  for (std::size_t i = 0; i < end; ++i) {
    const Item& item = m_Items[m_Ordered[i]];
    NoteTextures(item, i >= first);
    if (i >= first) AddToBatch(item);
  }
}

bool Batcher::CutToPaint(const Item& item) {
  const Rect& painted = TextureAccess::Of(*item.texture).painted;
  const Vec2 low = painted.Min(), high = painted.Max();
  // Beyond a picture's edge its outermost pixels go on.
  const auto cut = [this](bool hasMargin, Vec3 edge) {
    // The product is the distance from the margin's edge, positive on the painted side: with paint
    // from 0.2 on, a place of 0.5 gives 0.3 and one of 0.1 gives -0.1.
    return !hasMargin ||
           CutBy([&](const CardVertex& vertex) { return glm::dot(edge, Vec3(vertex.place, 1)); });
  };
  return cut(low.x > 0, {1, 0, -low.x}) && cut(high.x < 1, {-1, 0, high.x}) &&
         cut(low.y > 0, {0, 1, -low.y}) && cut(high.y < 1, {0, -1, high.y});
}

// The pictures that skeletons cut from a sheet have wide clear margins, and many are clear all over.
void Batcher::ShrinkToPaint(const Item& item) {
  // The item must have a material; a texture of its own goes before the item's.
  const TexturePtr own = item.material->GetTexture("_MainTex");
  const Texture& texture = own ? *own : *item.texture;
  std::size_t kept = 0;
  for (std::size_t i = 0; i < m_Indices.size();) {
    const std::uint32_t* at = &m_Indices[i];
    // The six indices of one quad, in the pattern 0 1 2 0 2 3; anything else passes as a single
    // triangle, unchanged. What is kept is packed to the front in place, and since `kept` never
    // passes `i`, nothing unread is overwritten.
    const bool isQuad = i + 5 < m_Indices.size() && at[1] == at[0] + 1 && at[2] == at[0] + 2 &&
                        at[3] == at[0] && at[4] == at[2] && at[5] == at[0] + 3;
    const std::size_t count = isQuad ? 6 : 3;
    if (!isQuad || ShrinkQuad(texture, &m_Vertices[at[0]])) {
      std::copy_n(at, count, &m_Indices[kept]);
      kept += count;
    }
    i += count;
  }
  m_Indices.resize(kept);
}

bool Batcher::AddLook(std::size_t& hash) const {
  for (const int side : {m_View.x, m_View.y, m_View.width, m_View.height}) Mix(hash, side);
  for (std::size_t i = 0; i < m_BatchCount; ++i) {
    const Batch& batch = m_Batches[i];
    Mix(hash, batch.vertices);
    Mix(hash, batch.texture);
    Mix(hash, static_cast<std::size_t>(batch.blend) + 8 * batch.indices.size());
    if (batch.material) {
      // Such a shader may paint something new from the same input, so no hash can stand for its
      // look.
      if (FindShader(batch.material->Shader()).readsTime) return false;
      // The address tells two materials of the same version apart; the version tells a changed
      // material from what it was.
      Mix(hash, reinterpret_cast<std::uintptr_t>(batch.material.get()));
      Mix(hash, batch.material->Version());
      ForTexturesOf(*batch.material, [&](const TexturePtr& texture) { Mix(hash, texture); });
    }
    Mix(hash, static_cast<std::size_t>(m_Stencils[batch.stencil].side) + 4 * batch.stencil);
  }
  for (const StencilShape& shape : m_Shapes) {
    Mix(hash, shape.vertices);
    Mix(hash, shape.texture);
    Mix(hash, std::hash<float>()(shape.threshold));
  }
  return true;
}

}  // namespace engine
