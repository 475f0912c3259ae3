/*
 * Turns ordered items into batches and hands these to the device. AddToBatch moves the mesh of one
 * item into m_Vertices and m_Indices, cuts it there by its masks, measures which tiles of the view
 * it covers and appends it to a batch that BatchFor picks. Those two lists are shared working
 * space, overwritten by Transform for the next item, so the steps in between depend on their
 * order. Batches are drawn in the order in which they were opened, which is why an item may join
 * an older one only if nothing drawn since overlaps it.
 */
#include "engine/render/Batcher.h"

#include "engine/render/TextureContent.h"

namespace engine {
namespace {

constexpr std::size_t LOOK_BACK = 24;  // batches that a part may join
constexpr float LARGE_PART = 0.05f;    // of the view

// Rounds to the nearest step: 0.5 gives 128, and values outside 0 to 1 end at 0 or 255.
std::uint8_t Byte(float value) {
  return static_cast<std::uint8_t>(std::clamp(value, 0.0f, 1.0f) * 255 + 0.5f);
}

// Premultiplied; without an alpha it adds light.
std::uint32_t Premultiplied(std::uint32_t color, const Color& tint, bool adds) {
  // Alpha is the top byte. The color 0x80FFFFFF with a white tint gives 0x80808080, or 0x00808080
  // when it adds light; with that zero alpha, added and normal parts can go through the same
  // blending.
  const float alpha = static_cast<float>(color >> 24) * tint.a / 255;
  const auto channel = [&](int shift, float factor) {
    return static_cast<std::uint32_t>(Byte(static_cast<float>(color >> shift & 0xFF) / 255 * factor * alpha))
           << shift;
  };
  return channel(0, tint.r) | channel(8, tint.g) | channel(16, tint.b) |
         static_cast<std::uint32_t>(adds ? 0 : Byte(alpha)) << 24;
}

// What both have alike stays exactly so.
CardVertex Between(const CardVertex& a, const CardVertex& b, float share) {
  CardVertex result{a.position + (b.position - a.position) * share, a.place + (b.place - a.place) * share,
                    a.color, a.extra + (b.extra - a.extra) * share};
  if (a.color == b.color) return result;
  result.color = 0;
  for (int shift = 0; shift < 32; shift += 8) {
    const float from = static_cast<float>(a.color >> shift & 0xFF),
                to = static_cast<float>(b.color >> shift & 0xFF);
    // Each byte is mixed and rounded by itself: halfway from 0 to 255 is 128.
    result.color |= static_cast<std::uint32_t>(from + (to - from) * share + 0.5f) << shift;
  }
  return result;
}

bool IsParallelogram(const CardVertex& a, const CardVertex& b, const CardVertex& c, const CardVertex& d) {
  constexpr float HAIR = 0.00001f;
  // In a parallelogram both diagonals have the same middle, so a + c equals b + d. Depth is
  // compared as well, which keeps out shapes that merely look like one.
  return glm::length(a.position - b.position + c.position - d.position) < HAIR;
}

// With its outermost pixels twice, so that nothing of its neighbours shows at the edges.
std::vector<std::uint8_t> WithBorder(const std::vector<std::uint8_t>& pixels, int width, int height) {
  // Four bytes for each pixel. A picture of 2 by 1 becomes 4 by 3, so 48 bytes.
  std::vector<std::uint8_t> result(static_cast<std::size_t>(width + 2) * (height + 2) * 4);
  for (int y = -1; y <= height; ++y) {
    // The rows above and below the picture are clamped to its first and last row, which fills the
    // corners too.
    const std::uint8_t* from = &pixels[static_cast<std::size_t>(std::clamp(y, 0, height - 1)) * width * 4];
    std::uint8_t* to = &result[static_cast<std::size_t>(y + 1) * (width + 2) * 4];
    std::memcpy(to, from, 4);
    std::memcpy(to + 4, from, static_cast<std::size_t>(width) * 4);
    std::memcpy(to + (width + 1) * 4, from + (width - 1) * 4, 4);
  }
  return result;
}

// The shared page that holds a small picture, and its place there; else the texture itself.
const TexturePtr& PageOf(const TexturePtr& texture, bool isHalf, Vec2& offset, Vec2& scale) {
  // Offset and scale are left untouched when the texture itself is returned, so the caller must
  // have set them to 0 and 1.
  auto& content = TextureAccess::Of(*texture);
  int width = texture->Width(), height = texture->Height();
  const bool fits =
      width > 0 && height > 0 && width <= pages::LARGEST_PICTURE && height <= pages::LARGEST_PICTURE;
  if (!fits || content.isTarget || content.rewritten || content.pixels.empty() ||
      texture->Filter() == TextureFilter::SHARP) {
    return texture;
  }
  // Odd sides round down. The caller asks for halves through IsSmall, which wants at least 150
  // pixels a side, so neither becomes zero.
  if (isHalf) width /= 2, height /= 2;
  // The full and the half picture have areas of their own, since one texture may be shown in both
  // sizes.
  PageArea& area = isHalf ? content.halfArea : content.area;
  if (!pages::Use(area)) {
    // The area includes the border of one pixel on each side. The callback holds its own reference
    // to the texture, which keeps the pixels alive for as long as it is kept.
    area = pages::Place(width + 2, height + 2, [texture, isHalf, width, height] {
      const std::vector<std::uint8_t>& pixels = TextureAccess::Of(*texture).pixels;
      return isHalf ? WithBorder(Halved(pixels.data(), texture->Width(), texture->Height()), width, height)
                    : WithBorder(pixels, width, height);
    });
  }
  constexpr float SIDE = pages::SIDE;
  // Steps over the border, so places from 0 to 1 fall on the picture proper.
  offset = Vec2(area.x + 1, area.y + 1) / SIDE;
  scale = Vec2(width, height) / SIDE;
  return pages::TextureOf(area.page);
}

}  // namespace

Batcher::Tiles::Row Batcher::Tiles::Columns() const {
  // From 2 to 4 the right shift by 123 leaves the bits 0 to 4 and the left shift clears 0 and 1,
  // so 2, 3 and 4 remain. Both ends must lie in 0 to 127, as a shift by 128 is undefined.
  const Row all = ~Row{0};
  return all >> (COLUMNS - 1 - right) & all << left;
}

// Fills the working lists with undivided positions, whose z is the depth, as InView does. The last
// color is remembered, so a mesh of one color is converted once.
void Batcher::Transform(const Item& item, Vec2 offset, Vec2 scale) {
  const bool adds = item.blend == Blend::ADD;
  std::uint32_t lastColor = 0xFFFFFFFF, lastResult = Premultiplied(lastColor, item.tint, adds);
  const std::vector<Vertex>& vertices = item.mesh->vertices;
  const Vec3 x(item.toView[0][0], item.toView[0][1], item.toView[0][3]);
  const Vec3 y(item.toView[1][0], item.toView[1][1], item.toView[1][3]);
  const Vec3 z(item.toView[2][0], item.toView[2][1], item.toView[2][3]);
  const Vec3 origin(item.toView[3][0], item.toView[3][1], item.toView[3][3]);
  m_Vertices.resize(vertices.size());
  for (std::size_t i = 0; i < vertices.size(); ++i) {
    const Vertex& from = vertices[i];
    CardVertex& to = m_Vertices[i];
    to.position = x * from.position.x + y * from.position.y + z * from.position.z + origin;
    to.place = from.place * scale + offset;
    to.extra = from.extra;
    if (from.color != lastColor) {
      lastColor = from.color;
      lastResult = Premultiplied(lastColor, item.tint, adds);
    }
    to.color = lastResult;
  }
  // Widens the 16-bit indices, because a batch can gather more vertices than those could number.
  m_Indices.assign(item.mesh->indices.begin(), item.mesh->indices.end());
}

// A thin line gets a width of whole pixels: with another it would be thicker at some places than at others.
// Where a design unit is a pixel, it has one.
void Batcher::EvenOutLine() {
  constexpr float THINNEST = 0.75f, THICKEST = 4, HAIR = 0.00001f;
  if (m_DesignScale == 1 || m_Vertices.size() != 4) return;
  const Vec3 low = m_Vertices[0].position, high = m_Vertices[2].position, third = m_Vertices[1].position;
  const float depth = low.z;
  // Asks for an upright rectangle at one depth: corner 1 must lie straight above or below corner
  // 0. Others are left as they are.
  if (!(depth > 0) || depth != high.z || std::abs(third.x - low.x) > HAIR * depth) return;
  // The view is 2 wide at depth 1, so with 800 pixels one of them measures 0.0025.
  const Vec2 pixel = Vec2(2 * depth) / Vec2(m_View.width, m_View.height);
  for (int axis = 0; axis < 2; ++axis) {
    const float width = std::abs(high[axis] - low[axis]) / pixel[axis];
    if (width < THINNEST || width > THICKEST) continue;
    const float middle = (low[axis] + high[axis]) * 0.5f;
    // Half pixels always go the same way, whatever the last digits say.
    const float half = std::floor(width + 0.51f) * pixel[axis] * 0.5f;
    for (CardVertex& corner : m_Vertices)
      corner.position[axis] = corner.position[axis] > middle ? middle + half : middle - half;
  }
}

// Rectangles stay rectangles where they can, to the last digit: without a graphics card those are drawn
// several times faster than other shapes.
bool Batcher::CutBy(const std::function<float(const CardVertex&)>& inside) {
  constexpr float SAME_SHARE = 0.00001f;
  std::size_t outside = 0;
  // Vertices that an earlier cut left unused are counted too. That can only miss the two quick
  // answers below; the full pass then finds the same result.
  for (const CardVertex& vertex : m_Vertices) outside += inside(vertex) < 0;
  if (outside == 0) return true;
  if (outside == m_Vertices.size()) return false;
  std::vector<std::uint32_t> kept;
  for (std::size_t i = 0; i + 2 < m_Indices.size();) {
    const std::uint32_t* at = &m_Indices[i];
    // A rectangle comes as the indices a b c a c d. Taken as one shape with four corners, it is
    // not split along its diagonal by the cut.
    const bool isQuad =
        i + 5 < m_Indices.size() && at[3] == at[0] && at[4] == at[2] &&
        IsParallelogram(m_Vertices[at[0]], m_Vertices[at[1]], m_Vertices[at[2]], m_Vertices[at[5]]);
    const std::uint32_t whole[] = {at[0], at[1], at[2], isQuad ? at[5] : 0};
    const int corners = isQuad ? 4 : 3;
    i += isQuad ? 6 : 3;
    std::uint32_t left[6];  // rounding lets an edge cross all sides of a sliver
    int count = 0;
    float lastShare = -1;
    for (int corner = 0; corner < corners; ++corner) {
      const std::uint32_t a = whole[corner], b = whole[(corner + 1) % corners];
      const float atA = inside(m_Vertices[a]), atB = inside(m_Vertices[b]);
      if (atA >= 0) left[count++] = a;
      if ((atA >= 0) == (atB >= 0)) continue;
      // Measured from the corner inside, whichever way the edge runs: 3 inside and -1 outside give
      // 0.75. Two opposite sides of a rectangle thus get nearly the same share, and the next line
      // makes it exactly the same.
      float share = atA >= 0 ? atA / (atA - atB) : atB / (atB - atA);  // from the one inside
      if (std::abs(share - lastShare) < SAME_SHARE) share = lastShare;
      lastShare = share;
      left[count++] = static_cast<std::uint32_t>(m_Vertices.size());
      const CardVertex cut = Between(m_Vertices[atA >= 0 ? a : b], m_Vertices[atA >= 0 ? b : a], share);
      m_Vertices.push_back(cut);
    }
    // A fan around the first corner. Four corners give 0 1 2 and 0 2 3, which the next cut can
    // recognise as a rectangle again; fewer than three give nothing.
    for (int corner = 2; corner < count; ++corner) {
      kept.insert(kept.end(), {left[0], left[corner - 1], left[corner]});
    }
  }
  m_Indices = std::move(kept);
  return !m_Indices.empty();
}

// Each edge cuts what the one before it left, and the first that leaves nothing ends it.
bool Batcher::CutByMask(const Item& item) {
  if (item.mask < 0) return true;
  const ResolvedMask& mask = Resolve(item.mask);
  return !mask.hidesAll && std::ranges::all_of(mask.edges, [this](const Vec3& edge) {
    return CutBy([&](const CardVertex& vertex) { return glm::dot(edge, vertex.position); });
  });
}

// Whether the picture is drawn so small that pixels of it would be left out.
bool Batcher::IsSmall(const Item& item) const {
  constexpr float SMALL = 0.55f;
  constexpr int LEAST_SIDE = 150;
  const std::vector<Vertex>& corners = item.mesh->vertices;
  const Vec2 size(item.texture->Width(), item.texture->Height());
  if (corners.size() < 4 || std::min(size.x, size.y) < LEAST_SIDE) return false;
  // The fourth component is 0 because this is a direction, so the origin of the matrix has no part
  // in it.
  const Vec4 way = item.toView * Vec4(corners[2].position - corners[0].position, 0);
  const float depth = (item.toView * Vec4(corners[0].position, 1)).w;
  const Vec2 seen = Vec2(way) * Vec2(m_View.width, m_View.height) * 0.5f;
  const Vec2 shown = (corners[2].place - corners[0].place) * size;
  // Compares the diagonal on the screen with that in the picture. One of 400 by 400 shown at 200
  // by 200 has 283 against 0.55 * 566 = 311 and is small; at 240 by 240 it has 339 and is not.
  // Multiplying by the depth avoids a division.
  return depth > 0 && glm::length(seen) < SMALL * depth * glm::length(shown);
}

void Batcher::AddToBatch(const Item& item) {
  // An item without a material has a texture, which Add sees to, so it can be read here and below
  // unchecked.
  if (!item.material && item.blend != Blend::OPAQUE && TextureAccess::Of(*item.texture).IsClear()) return;
  Vec2 offset{0}, scale{1};
  // The texture is held by reference below, and this gives it something lasting to refer to when
  // there is none.
  static const TexturePtr none;
  const bool wantsWhole = item.material != nullptr;  // its shader may count on places from 0 to 1
  const TexturePtr& texture = !item.texture ? none
                              : wantsWhole  ? item.texture
                                            : PageOf(item.texture, IsSmall(item), offset, scale);
  Transform(item, offset, scale);
  // Has to come before any cutting, since it expects exactly the four corners of a rectangle.
  if (!item.material && TextureAccess::Of(*item.texture).isWhite) EvenOutLine();
  const bool isPlainWhole = !item.material && texture == item.texture && item.blend != Blend::OPAQUE;
  if (isPlainWhole && !CutToPaint(item)) return;
  const bool hasMargins =
      item.material && item.blend != Blend::OPAQUE && FindShader(item.material->Shader()).shrinks;
  if (item.texture && hasMargins) ShrinkToPaint(item);
  if (!CutByMask(item)) return;

  // Starts turned inside out, so the first point sets both. The loop follows the indices rather
  // than the vertices, because cuts leave vertices behind that are no longer drawn.
  Vec2 low(2), high(-2);
  for (const std::uint32_t index : m_Indices) {
    const Vec3& position = m_Vertices[index].position;
    // Such a point cannot be divided by its depth, so the whole view counts as covered.
    if (position.z <= 0) {  // reaches behind the camera
      low = Vec2(-1), high = Vec2(1);
      break;
    }
    const Vec2 place = Vec2(position) / position.z;
    low = glm::min(low, place);
    high = glm::max(high, place);
  }
  if (!(low.x < 1 && low.y < 1 && high.x > -1 && high.y > -1)) return;
  low = glm::max(low, Vec2(-1));
  high = glm::min(high, Vec2(1));
  const auto tile = [](float place, int count) {
    return std::clamp(static_cast<int>((place + 1) * 0.5f * static_cast<float>(count)), 0, count - 1);
  };
  constexpr float HAIR = 0.0005f;  // neighbours that only touch do not overlap
  // If one part ends at 0 and the next begins there, the first reaches column 63 and the second
  // starts at 64. Without the hair both would claim 64.
  const Tiles tiles{tile(low.x + HAIR, Tiles::COLUMNS), tile(high.x - HAIR, Tiles::COLUMNS),
                    tile(low.y + HAIR, Tiles::ROWS), tile(high.y - HAIR, Tiles::ROWS)};

  const bool readsBehind = item.material && FindShader(item.material->Shader()).readsBehind;
  // Large parts are worth a batch of their own that neither reads a white picture nor blends an opaque one.
  const bool isLarge = !item.material && (high.x - low.x) * (high.y - low.y) / 4 > LARGE_PART;
  const bool isColor = isLarge && TextureAccess::Of(*item.texture).isWhite;
  // Added light already has an alpha of zero from Transform, so it can join normal batches.
  const Blend blend = isLarge && IsOpaque(item)  ? Blend::OPAQUE
                      : item.blend == Blend::ADD ? Blend::NORMAL
                                                 : item.blend;
  Batch& batch = BatchFor(item, isColor ? none : texture, blend, tiles, readsBehind);
  if (readsBehind) {
    const Vec2 size(m_View.width, m_View.height);
    // Rounded outwards to whole pixels, so the copied area holds the full part. In a view 800
    // wide, -0.5 becomes pixel 200, to which the start of the view is added.
    const Vec2 from = glm::floor((low + 1.0f) * 0.5f * size), to = glm::ceil((high + 1.0f) * 0.5f * size);
    batch.area = {m_View.x + static_cast<int>(from.x), m_View.y + static_cast<int>(from.y),
                  static_cast<int>(to.x - from.x), static_cast<int>(to.y - from.y)};
    batch.deviation = 6 * item.material->GetFloat("_Factor") * m_DesignScale;
  }
  // Taken before the vertices are appended, as their indices shift by it: with 8 in the batch,
  // index 2 becomes 10.
  const auto first = static_cast<std::uint32_t>(batch.vertices.size());
  batch.vertices.insert(batch.vertices.end(), m_Vertices.begin(), m_Vertices.end());
  // A multiple of six, since each item fills up the list behind it. Nine indices get three more
  // that repeat one vertex, a triangle without area.
  const std::size_t start = batch.indices.size();
  batch.indices.resize(start + m_Indices.size());
  for (std::size_t i = 0; i < m_Indices.size(); ++i) batch.indices[start + i] = m_Indices[i] + first;
  // The driver looks for rectangles in pairs of triangles.
  while (batch.indices.size() % 6 != 0) batch.indices.push_back(first);
  const Tiles::Row columns = tiles.Columns();
  for (int row = tiles.bottom; row <= tiles.top; ++row) batch.covered[row] |= columns;
}

// The earliest one with the same look, so that little comes to stand between it and what follows.
Batcher::Batch& Batcher::BatchFor(const Item& item, const TexturePtr& texture, Blend blend,
                                  const Tiles& tiles, bool readsBehind) {
  // Walks back from the newest batch and stops at the first that overlaps. That one may still be
  // joined, since the item is then drawn after what is in it; passing beneath it would hide the
  // item.
  const Tiles::Row columns = tiles.Columns();
  Batch* found = nullptr;
  for (std::size_t back = 1; !readsBehind && back <= std::min(m_BatchCount, LOOK_BACK); ++back) {
    Batch& batch = m_Batches[m_BatchCount - back];
    // It copies what was drawn before it, so an item moved ahead of it would wrongly show up in
    // that copy.
    if (batch.readsBehind) break;
    if (batch.texture == texture && batch.material == item.material && batch.blend == blend &&
        batch.stencil == item.stencil) {
      // The search goes on, and an earlier match replaces this one.
      found = &batch;
    }
    bool overlaps = false;
    for (int row = tiles.bottom; row <= tiles.top && !overlaps; ++row)
      overlaps = (batch.covered[row] & columns) != 0;
    if (overlaps) break;
  }
  if (found) return *found;
  Batch& batch = NewBatch();
  batch.texture = texture;
  batch.material = item.material;
  batch.blend = blend;
  batch.stencil = item.stencil;
  batch.readsBehind = readsBehind;
  return batch;
}

// Takes up a batch of an earlier round with its memory if there is one. Look and stencil keep old
// values until BatchFor sets them; area and deviation count only when the batch reads behind.
// Growing the list can move the batches, so no reference to one may be held across this call.
Batcher::Batch& Batcher::NewBatch() {
  if (m_BatchCount == m_Batches.size()) m_Batches.emplace_back();
  Batch& batch = m_Batches[m_BatchCount++];
  batch.vertices.clear();
  batch.indices.clear();
  batch.covered.fill(0);
  return batch;
}

void Batcher::Forget() {
  m_Items.clear();
  m_Shapes.clear();
  // Goes through the unused batches as well, because they may still hold textures from a fuller
  // picture. Masks and stencils keep pointers to the shapes cleared above, so Begin must come
  // before further parts.
  for (Batch& batch : m_Batches) {
    batch.texture = nullptr;
    batch.material = nullptr;
  }
  m_BatchCount = 0;
}

void Batcher::Draw(GraphicsDevice& device) const {
  for (std::size_t i = 0; i < m_BatchCount; ++i) {
    const Batch& batch = m_Batches[i];
    // The copy has to be made right before the batch is drawn, when everything behind it is in the
    // target and nothing in front.
    if (batch.readsBehind) device.CopyBehind(batch.area, batch.deviation);
    device.Draw({batch.vertices.data(), batch.vertices.size(), batch.indices.data(), batch.indices.size()},
                batch.texture.get(), batch.material.get(), batch.blend, m_Stencils[batch.stencil]);
  }
}

}  // namespace engine
