/*
 * Keeps the pixels of textures as drawing needs them, premultiplied and with rows from the bottom,
 * and turns them back for reading. Create and Update hand pixels to SetPixels, which flips the
 * rows and ends in Premultiply; this also finds out where there is paint and whether the whole is
 * opaque or white. PaintIn later narrows an area by searching those pixels and remembers its
 * answers until new pixels come. A render texture starts without pixels and drops them in Clear,
 * and Read then asks the graphics device.
 */
#include "engine/render/Texture.h"

#include <atomic>

#include "engine/base/Log.h"
#include "engine/render/GraphicsDevice.h"
#include "engine/render/Renderer.h"
#include "engine/render/TextureContent.h"

namespace engine {
namespace {

// Divides by 255 with rounding but without a division: 200 at alpha 128 gives 25728, then (25728 +
// 100) >> 8 = 100.
std::uint8_t Times(int value, int alpha) {
  const int product = value * alpha + 128;
  return static_cast<std::uint8_t>((product + (product >> 8)) >> 8);
}

bool IsOpaqueRow(const std::uint8_t* row, std::size_t size) {
  // The alphas are joined by AND, so 255 is left only when all of them are 255.
  std::uint8_t alpha = 255;
  for (std::size_t i = 3; i < size; i += 4) alpha &= row[i];
  return alpha == 255;
}

// Returns where the row's paint begins and ends, in bytes.
std::pair<std::size_t, std::size_t> PremultiplyRow(std::uint8_t* row, std::size_t size) {
  // A clear row returns these values unchanged, and Premultiply knows it by the end of 0. A row of
  // four pixels with paint in the third alone gives {8, 12}.
  std::size_t begin = size, end = 0;
  for (std::size_t i = 0; i < size; i += 4) {
    const int alpha = row[i + 3];
    if (alpha == 0) {
      std::memset(row + i, 0, 4);
      continue;
    }
    begin = std::min(begin, i);
    end = i + 4;
    if (alpha == 255) continue;
    for (std::size_t channel = i; channel < i + 3; ++channel) row[channel] = Times(row[channel], alpha);
  }
  return {begin, end};
}

std::size_t RowSize(const Pixels& pixels) {
  return static_cast<std::size_t>(std::max(pixels.width, 0)) * 4;
}

// Surplus bytes are allowed. The height is tested before it is multiplied, as a negative one would
// become a huge unsigned number.
bool IsComplete(const Pixels& pixels) {
  return pixels.width > 0 && pixels.height > 0 && pixels.bytes.size() >= RowSize(pixels) * pixels.height;
}

Pixels Unpremultiply(int width, int height, const std::vector<std::uint8_t>& bytes) {
  Pixels pixels{width, height, {}};
  const std::size_t row = static_cast<std::size_t>(width) * 4;
  pixels.bytes.resize(row * height);
  // Too few bytes give a transparent picture of the full size.
  if (bytes.size() < pixels.bytes.size()) return pixels;
  for (int y = 0; y < height; ++y) {
    const std::uint8_t* from = &bytes[row * (height - 1 - y)];
    std::uint8_t* to = &pixels.bytes[row * y];
    for (std::size_t i = 0; i < row; i += 4) {
      const int alpha = from[i + 3];
      // Clear pixels keep the zeros from resize, which also avoids a division by 0. Rounding loses
      // a little: 200 at alpha 128 is stored as 100 and comes back as 199.
      for (std::size_t channel = 0; channel < 3 && alpha > 0; ++channel) {
        to[i + channel] =
            static_cast<std::uint8_t>(std::min(255, (from[i + channel] * 255 + alpha / 2) / alpha));
      }
      to[i + 3] = from[i + 3];
    }
  }
  return pixels;
}

}  // namespace

// Averages blocks of two by two pixels; the added 2 rounds the result. An odd last column or row
// is left out, so 5 x 3 pixels become 2 x 1. The input has to be premultiplied, so that clear
// pixels add no colour of their own.
std::vector<std::uint8_t> Halved(const std::uint8_t* pixels, int width, int height) {
  const std::size_t row = static_cast<std::size_t>(width) * 4;
  std::vector<std::uint8_t> half(static_cast<std::size_t>(width / 2) * (height / 2) * 4);
  std::uint8_t* to = half.data();
  for (int y = 0; y < height / 2; ++y) {
    const std::uint8_t *from = pixels + 2 * y * row, *above = from + row;
    for (int x = 0; x < width / 2; ++x, from += 8, above += 8) {
      for (int i = 0; i < 4; ++i)
        *to++ = static_cast<std::uint8_t>((from[i] + from[i + 4] + above[i] + above[i + 4] + 2) / 4);
    }
  }
  return half;
}

std::uint64_t Texture::Content::NewVersion() {
  static std::atomic<std::uint64_t> last = 0;  // workers make textures, too
  return ++last;
}

void Texture::Content::SetPixels(const Pixels& from) {
  const int height = std::max(from.height, 0);
  const std::size_t row = RowSize(from);
  const bool isComplete = IsComplete(from);
  pixels.resize(row * height);
  // The resize keeps old bytes, so they must be wiped for incomplete input to become transparent.
  if (!isComplete) std::ranges::fill(pixels, 0);
  for (int y = 0; isComplete && y < height; ++y)
    std::memcpy(&pixels[row * y], &from.bytes[row * (height - 1 - y)], row);
  Premultiply(std::max(from.width, 0), height, isComplete);
}

void Texture::Content::SetPixels(Pixels&& from) {
  // A named parameter is an lvalue, so this calls the copying overload, which deals with
  // incomplete input.
  if (!IsComplete(from)) return SetPixels(from);
  const std::size_t row = RowSize(from);
  pixels = std::move(from.bytes);
  pixels.resize(row * from.height);
  std::vector<std::uint8_t> spare(row);
  // Swaps rows from both ends towards the middle; with an odd height the middle row stays where it
  // is.
  for (std::uint8_t *top = pixels.data(), *bottom = top + pixels.size() - row; top < bottom;
       top += row, bottom -= row) {
    std::memcpy(spare.data(), top, row);
    std::memcpy(top, bottom, row);
    std::memcpy(bottom, spare.data(), row);
  }
  Premultiply(from.width, from.height, true);
}

// Notes on the way what drawing may spare itself.
void Texture::Content::Premultiply(int width, int height, bool isComplete) {
  const std::size_t row = static_cast<std::size_t>(width) * 4;
  changed = true;
  NoteChange();
  // The remembered answers belong to the old pixels.
  paintIn.clear();
  isOpaque = isComplete;
  // Inside out at first, so that the first painted row sets both corners. Without any paint the
  // size does not come out positive, which SetPainted takes as nothing painted.
  Vec2 low(width, height), high(0);
  for (int y = 0; isComplete && y < height; ++y) {
    std::pair<std::size_t, std::size_t> paint{0, row};
    if (!IsOpaqueRow(&pixels[row * y], row)) {
      isOpaque = false;
      paint = PremultiplyRow(&pixels[row * y], row);
    }
    if (paint.second == 0) continue;
    low = glm::min(low, Vec2(paint.first / 4, y));
    high = glm::max(high, Vec2(paint.second / 4, y + 1));
  }
  SetPainted({low.x, low.y, high.x - low.x, high.y - low.y}, width, height);
  isWhite = isOpaque && std::ranges::all_of(pixels, [](std::uint8_t value) { return value == 255; });
}

void Texture::Content::SetPainted(const Rect& area, int width, int height) {
  painted = {};
  if (!(area.width > 0 && area.height > 0)) return;
  // Smooth pictures reach a little further.
  const Vec2 size(width, height), low = (area.Min() - 1.0f) / size, high = (area.Max() + 1.0f) / size;
  // For paint from 10 to 40 of 100 pixels this runs from 0.09 to 0.41. Paint up to the edges gives
  // values slightly below 0 and above 1.
  painted = {low.x, low.y, high.x - low.x, high.y - low.y};
}

Rect Texture::Content::PaintIn(const Rect& area, int width, int height) {
  constexpr float REACH = 3;         // of a painted pixel, where the picture is drawn at half its size
  constexpr std::size_t MOST = 256;  // figures that are cut at an edge ask for another area in each frame
  const auto known = std::ranges::find(paintIn, area, &std::pair<Rect, Rect>::first);
  // Looked up before the limit is tested, so old answers still serve when the list is full.
  if (known != paintIn.end()) return known->second;
  const std::size_t row = static_cast<std::size_t>(width) * 4;
  // Here the whole area is the answer, and it is not remembered.
  if (isTarget || rewritten || paintIn.size() == MOST || pixels.size() < row * height) return area;
  // What shines in from beside the area counts.
  const Vec2 size(width, height), first = glm::clamp(glm::floor(area.Min() - REACH), Vec2(0), size),
                                  last = glm::clamp(glm::ceil(area.Max() + REACH), Vec2(0), size);
  Vec2 low = last, high = first;
  for (int y = static_cast<int>(first.y); y < static_cast<int>(last.y); ++y) {
    const auto isClear = [alphas = &pixels[row * y + 3]](int x) { return alphas[x * 4] == 0; };
    // The first loop stops at a painted pixel or at the end. Past the check that follows there is
    // such a pixel, so the second loop needs no bound.
    int begin = static_cast<int>(first.x), end = static_cast<int>(last.x);
    while (begin < end && isClear(begin)) ++begin;
    if (begin == end) continue;
    while (isClear(end - 1)) --end;
    low = glm::min(low, Vec2(begin, y));
    high = glm::max(high, Vec2(end, y + 1));
  }
  if (!(high.x > low.x)) return paintIn.emplace_back(area, Rect()).second;
  // Paint from 40 to 60 is widened to 37 to 63 before it is cut to the area.
  const Vec2 from = low - REACH, paint = high + REACH - from;
  return paintIn.emplace_back(area, area.CutBy({from.x, from.y, paint.x, paint.y})).second;
}

Texture::Texture(int width, int height, TextureFilter filter)
    : m_Content(std::make_unique<Content>()), m_Width(width), m_Height(height), m_Filter(filter) {}

Texture::~Texture() {
  // Runs while m_Content still exists, since members are destroyed after this body.
  GraphicsDevice::Forget(*this);
}

std::shared_ptr<Texture> Texture::Create(Pixels pixels, TextureFilter filter) {
  std::shared_ptr<Texture> texture(
      new Texture(std::max(pixels.width, 0), std::max(pixels.height, 0), filter));
  // The size has been taken above, before the pixels are moved away.
  texture->m_Content->SetPixels(std::move(pixels));
  return texture;
}

void Texture::SetFilter(TextureFilter filter) {
  if (m_Filter == filter) return;
  m_Filter = filter;
  m_Content->filterChanged = true;
  m_Content->NoteChange();
}

void Texture::Update(const Pixels& pixels) {
  if (m_Content->isTarget && (pixels.width != m_Width || pixels.height != m_Height)) return;
  m_Width = std::max(pixels.width, 0);
  m_Height = std::max(pixels.height, 0);
  // TextureAccess::Of calls TakePending while this is set, which must not happen once the new
  // pixels are in.
  m_Content->pending = nullptr;
  m_Content->SetPixels(pixels);
  m_Content->rewritten = true;
}

Pixels Texture::Read() const {
  // Of takes in a pending picture first, so the other return finds its pixels in m_Content.
  if (TextureAccess::Of(*this).pixels.empty())
    return Unpremultiply(m_Width, m_Height, GraphicsDevice::Get().Read(*this));
  return Unpremultiply(m_Width, m_Height, m_Content->pixels);
}

// The size is clamped: asking for 0 x 10000 gives 1 x 8192.
RenderTexture::RenderTexture(int width, int height, bool withDepth)
    : Texture(std::clamp(width, 1, 8192), std::clamp(height, 1, 8192), TextureFilter::SMOOTH) {
  m_Content->isTarget = true;
  m_Content->withDepth = withDepth;
  m_Content->toClear = true;
}

std::shared_ptr<RenderTexture> RenderTexture::Create(int width, int height, bool withDepth) {
  return std::shared_ptr<RenderTexture>(new RenderTexture(width, height, withDepth));
}

void RenderTexture::Clear() {
  // Empty pixels send Read to the graphics device. With them goes all knowledge of the content, so
  // it counts as painted everywhere and as neither opaque nor white.
  m_Content->pixels.clear();
  m_Content->painted = {0, 0, 1, 1};  // by whoever draws into it next
  m_Content->isOpaque = m_Content->isWhite = false;
  m_Content->NoteChange();
  m_Content->toClear = true;
}

Pixels RenderTexture::Read() const {
  renderer::FinishFrame();
  return Texture::Read();
}

PicturePtr WholePicture(TexturePtr texture, std::string name) {
  if (!texture) return nullptr;
  auto picture = std::make_shared<Picture>();
  // The size has to be read before the texture is moved into the picture.
  picture->area = {0, 0, static_cast<float>(texture->Width()), static_cast<float>(texture->Height())};
  picture->texture = std::move(texture);
  picture->name = std::move(name);
  return picture;
}

PicturePtr PartOf(TexturePtr texture, Rect area, Vec2 pivot) {
  if (!texture) return nullptr;
  auto picture = std::make_shared<Picture>();
  picture->texture = std::move(texture);
  picture->area = area;
  picture->pivot = pivot;
  return picture;
}

}  // namespace engine
