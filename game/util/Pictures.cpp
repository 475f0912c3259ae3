/*
 * Turns encoded bytes into textures and pictures, and writes what a render texture holds back out
 * as PNG or JPEG. CreateTexture2D looks at the first bytes: PNG and JPEG go to the engine's
 * decoder, everything else to the TGA reader here. A failure travels on as null, from texture to
 * picture, so callers need only test the end result.
 */
#include "game/util/Pictures.h"

#include "game/util/GameFiles.h"

namespace game::Util {
namespace {

constexpr std::string_view PNG = "\x89PNG", JPEG = "\xFF\xD8";

}  // namespace

TexturePtr CreateTexture2D(std::string_view data, TextureFilter filterMode) {
  if (!data.starts_with(PNG) && !data.starts_with(JPEG)) return CreateTexture2DTga(data, filterMode);
  std::optional<Pixels> pixels = DecodePicture(data, "a picture in memory");
  return pixels ? Texture::Create(std::move(*pixels), filterMode) : nullptr;
}

TexturePtr CreateTexture2DTga(std::string_view data, TextureFilter filterMode) {
  constexpr std::size_t HEADER = 18;
  constexpr int TRUE_COLOR = 2, LARGEST_SIDE = 8192;
  // The size is tested first, since data[2] and the later header bytes may be read only when all
  // 18 are there.
  if (data.size() < HEADER || data[2] != TRUE_COLOR) return nullptr;
  const auto byte = [&](std::size_t place) { return static_cast<std::uint8_t>(data[place]); };
  const int width = byte(12) | byte(13) << 8, height = byte(14) | byte(15) << 8;
  // Starting from size_t keeps the product out of int, which sides of 65535 would overflow before
  // the limits are tested.
  const std::size_t size = std::size_t{4} * width * height;
  if (size == 0 || width > LARGEST_SIDE || height > LARGEST_SIDE || data.size() - HEADER < size)
    return nullptr;

  Pixels pixels{width, height, std::vector<std::uint8_t>(size)};
  const std::size_t row = std::size_t{4} * width;
  for (int y = 0; y < height; ++y) {  // the file begins with the lowest row, its pixels with blue
    // In a picture 3 rows high, file row 0 lands in row 2. A pixel stored as 10 20 30 255 becomes
    // 30 20 10 255.
    const std::size_t from = HEADER + row * y;
    std::uint8_t* to = &pixels.bytes[row * (height - 1 - y)];
    for (std::size_t x = 0; x < row; x += 4) {
      to[x] = byte(from + x + 2);
      to[x + 1] = byte(from + x + 1);
      to[x + 2] = byte(from + x);
      to[x + 3] = byte(from + x + 3);
    }
  }
  return Texture::Create(std::move(pixels), filterMode);
}

PicturePtr Texture2DToSprite(TexturePtr texture) {
  return texture ? WholePicture(std::move(texture)) : nullptr;
}

PicturePtr Texture2DToSprite(TexturePtr texture, float x, float y, float w, float h) {
  return texture ? PartOf(std::move(texture), {x, y, w, h}) : nullptr;
}

PicturePtr CreateSprite(std::string_view data, TextureFilter filterMode) {
  return Texture2DToSprite(CreateTexture2D(data, filterMode));
}

PicturePtr LoadDefaultSprite() {
  return LoadPicture("Default/clear");
}

PicturePtr LoadWhiteSprite() {
  return LoadPicture("Default/white");
}

bool SaveRenderTextureToPng(const RenderTexture& texture, const std::string& path) {
  return SaveCacheFile(path, EncodePng(texture.Read()));
}

bool SaveRenderTextureToJpg(const RenderTexture& texture, const std::string& path) {
  return SaveCacheFile(path, EncodeJpeg(texture.Read()));
}

}  // namespace game::Util
