#include "engine/render/Texture.h"

#include "engine/base/Log.h"
#include "engine/render/GraphicsDevice.h"
#include "engine/render/Renderer.h"
#include "engine/render/TextureContent.h"

namespace engine {
namespace {

std::uint8_t Times(int value, int alpha) {
  const int product = value * alpha + 128;
  return static_cast<std::uint8_t>((product + (product >> 8)) >> 8);
}

std::vector<std::uint8_t> Premultiply(const Pixels& pixels) {
  const std::size_t row = static_cast<std::size_t>(pixels.width) * 4;
  std::vector<std::uint8_t> result(row * pixels.height);
  if (pixels.bytes.size() < result.size()) return result;
  for (int y = 0; y < pixels.height; ++y) {
    const std::uint8_t* from = &pixels.bytes[row * y];
    std::uint8_t* to = &result[row * (pixels.height - 1 - y)];
    for (std::size_t i = 0; i < row; i += 4) {
      const int alpha = from[i + 3];
      if (alpha == 255) {
        std::memcpy(to + i, from + i, 4);
      } else if (alpha > 0) {
        to[i] = Times(from[i], alpha);
        to[i + 1] = Times(from[i + 1], alpha);
        to[i + 2] = Times(from[i + 2], alpha);
        to[i + 3] = from[i + 3];
      }
    }
  }
  return result;
}

Pixels Unpremultiply(int width, int height, const std::vector<std::uint8_t>& bytes) {
  Pixels pixels{width, height, {}};
  const std::size_t row = static_cast<std::size_t>(width) * 4;
  pixels.bytes.resize(row * height);
  if (bytes.size() < pixels.bytes.size()) return pixels;
  for (int y = 0; y < height; ++y) {
    const std::uint8_t* from = &bytes[row * (height - 1 - y)];
    std::uint8_t* to = &pixels.bytes[row * y];
    for (std::size_t i = 0; i < row; i += 4) {
      const int alpha = from[i + 3];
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

Texture::Texture(int width, int height, TextureFilter filter)
    : m_Content(std::make_unique<Content>()), m_Width(width), m_Height(height), m_Filter(filter) {}

Texture::~Texture() {
  GraphicsDevice::Forget(*this);
}

std::shared_ptr<Texture> Texture::Create(Pixels pixels, TextureFilter filter) {
  std::shared_ptr<Texture> texture(
      new Texture(std::max(pixels.width, 0), std::max(pixels.height, 0), filter));
  texture->m_Content->pixels = Premultiply(pixels);
  texture->m_Content->changed = true;
  return texture;
}

void Texture::SetFilter(TextureFilter filter) {
  if (m_Filter == filter) return;
  m_Filter = filter;
  m_Content->filterChanged = true;
}

void Texture::Update(const Pixels& pixels) {
  if (m_Content->isTarget && (pixels.width != m_Width || pixels.height != m_Height)) return;
  m_Width = std::max(pixels.width, 0);
  m_Height = std::max(pixels.height, 0);
  m_Content->pixels = Premultiply(pixels);
  m_Content->changed = true;
  m_Content->rewritten = true;
}

Pixels Texture::Read() const {
  if (m_Content->pixels.empty()) return Unpremultiply(m_Width, m_Height, GraphicsDevice::Get().Read(*this));
  return Unpremultiply(m_Width, m_Height, m_Content->pixels);
}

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
  m_Content->pixels.clear();
  m_Content->toClear = true;
}

Pixels RenderTexture::Read() const {
  renderer::FinishFrame();
  return Texture::Read();
}

PicturePtr WholePicture(TexturePtr texture, std::string name) {
  if (!texture) return nullptr;
  auto picture = std::make_shared<Picture>();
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
