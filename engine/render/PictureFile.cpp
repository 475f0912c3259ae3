// Picture files: sizes from their headers, decoding and encoding.

#include "engine/render/PictureFile.h"

#include <SDL.h>
#include <SDL_image.h>
#include <zlib.h>

#include "engine/base/Log.h"
#include "engine/render/Texture.h"

namespace engine {
namespace {

constexpr int LARGEST_SIDE = 8192;
constexpr std::string_view PNG_SIGNATURE = "\x89PNG\r\n\x1A\n";

// Highest byte first: 0, 0, 1, 0 is 256. The caller makes sure that the bytes are there. Without
// the cast, bytes from 0x80 up could count as negative and spoil the higher ones.
std::uint32_t Big(std::string_view bytes, std::size_t at, int count) {
  std::uint32_t value = 0;
  for (int i = 0; i < count; ++i) value = value << 8 | static_cast<std::uint8_t>(bytes[at + i]);
  return value;
}
// Lowest byte first, so it goes from the end: 0, 1 is 256.
std::uint32_t Little(std::string_view bytes, std::size_t at, int count) {
  std::uint32_t value = 0;
  for (int i = count - 1; i >= 0; --i) value = value << 8 | static_cast<std::uint8_t>(bytes[at + i]);
  return value;
}

std::optional<PictureSize> PngSize(std::string_view bytes) {
  // After the 8 bytes of the signature come 4 of length, then the name of the first chunk at 12,
  // the width at 16 and the height at 20.
  if (bytes.size() < PNG_HEADER_SIZE || bytes.substr(12, 4) != "IHDR") return std::nullopt;
  const std::uint32_t width = Big(bytes, 16, 4), height = Big(bytes, 20, 4);
  // Larger ones would turn negative as int.
  if (width > INT32_MAX || height > INT32_MAX) return std::nullopt;
  return PictureSize{static_cast<int>(width), static_cast<int>(height)};
}

// The decoder would wait for ever for the rest of a file that is cut. It also unpacks each text and profile,
// up to 8 MB, however many there are.
bool HasPngEnd(std::string_view bytes) {
  constexpr std::size_t SIGNATURE = 8, FRAME = 12;  // around a chunk's data: length, name, checksum
  // At 8 MB each, 20 of them keep the unpacking within 160 MB.
  constexpr int MOST_PACKED = 20;
  int packed = 0;
  // Goes from chunk to chunk by their lengths: the first, with 13 bytes of data, leads from 8 to
  // 33. A length that points past the end stops the loop, and the file counts as cut.
  for (std::size_t at = SIGNATURE; at + FRAME <= bytes.size(); at += FRAME + Big(bytes, at, 4)) {
    const std::string_view kind = bytes.substr(at + 4, 4);
    if (kind == "IEND") return true;
    if ((kind == "zTXt" || kind == "iTXt" || kind == "iCCP") && ++packed > MOST_PACKED) return false;
  }
  return false;
}

std::optional<PictureSize> JpegSize(std::string_view bytes) {
  std::size_t at = 2;
  // The frame's width ends at the ninth byte from here, so that many have to be there.
  while (at + 9 < bytes.size()) {
    if (bytes[at] != '\xFF') return std::nullopt;
    const int marker = static_cast<std::uint8_t>(bytes[at + 1]);
    if (marker == 0xFF) {  // a fill byte
      ++at;
      continue;
    }
    // The three left out lie in the same range but are no frames: C4 holds Huffman tables, C8 is
    // reserved and CC is for arithmetic coding.
    const bool isFrame =
        marker >= 0xC0 && marker <= 0xCF && marker != 0xC4 && marker != 0xC8 && marker != 0xCC;
    if (isFrame) {
      // After the marker come two bytes of length and one of precision, then the height before the
      // width.
      return PictureSize{static_cast<int>(Big(bytes, at + 7, 2)), static_cast<int>(Big(bytes, at + 5, 2))};
    }
    // These have no length, or come after the frame.
    if (marker <= 0x01 || (marker >= 0xD0 && marker <= 0xDA)) return std::nullopt;
    // The length counts its own two bytes but not the marker: 16 leads from 2 to 20. Taking at
    // least 2 keeps a length of 0 from being less than its own field.
    at += 2 + std::max<std::size_t>(Big(bytes, at + 2, 2), 2);
  }
  return std::nullopt;
}

std::optional<PictureSize> WebpSize(std::string_view bytes) {
  // The furthest reads below end at byte 30.
  if (bytes.size() < 30) return std::nullopt;
  const std::string_view kind = bytes.substr(12, 4);
  if (kind == "VP8X") {
    // Sides are stored less one, in three bytes each: 99 means 100.
    return PictureSize{static_cast<int>(Little(bytes, 24, 3)) + 1,
                       static_cast<int>(Little(bytes, 27, 3)) + 1};
  }
  if (kind == "VP8L") {
    // Two sides of 14 bits, each less one, packed behind a signature byte.
    const std::uint32_t sizes = Little(bytes, 21, 4);
    return PictureSize{static_cast<int>(sizes & 0x3FFF) + 1, static_cast<int>(sizes >> 14 & 0x3FFF) + 1};
  }
  if (kind == "VP8 ") {
    // The upper two bits of each are a scale and not part of the size.
    return PictureSize{static_cast<int>(Little(bytes, 26, 2) & 0x3FFF),
                       static_cast<int>(Little(bytes, 28, 2) & 0x3FFF)};
  }
  return std::nullopt;
}

// The decoder fills up what a cut JPEG lacks, so its end is looked for here.
bool HasJpegEnd(std::string_view bytes) {
  // Past the first two bytes, which the caller has checked, so there are at least two. The mark
  // may stand anywhere, as some files carry more data behind it.
  return bytes.substr(2).rfind("\xFF\xD9") != std::string_view::npos;
}

// It goes over the whole picture for each scan. Usual files have a dozen; a profile may look like some more.
bool HasFewScans(std::string_view bytes) {
  constexpr std::string_view SCAN = "\xFF\xDA";
  constexpr int MOST = 200;
  int count = 0;
  // Stops at the 201st, so a file full of marks is not searched to its end. Packed picture data
  // cannot hold this pair, since a zero follows each 0xFF in it.
  for (std::size_t at = bytes.find(SCAN); at != std::string_view::npos && count <= MOST; ++count)
    at = bytes.find(SCAN, at + SCAN.size());
  return count <= MOST;
}

std::string BigBytes(std::size_t value) {
  std::string bytes;
  // 13 becomes the bytes 0, 0, 0, 13.
  for (int shift = 24; shift >= 0; shift -= 8) bytes += static_cast<char>(value >> shift);
  return bytes;
}

std::string PngChunk(const char* name, const std::string& data) {
  const std::string named = name + data;
  // The length counts the data alone, while the checksum covers name and data.
  return BigBytes(data.size()) + named +
         BigBytes(crc32_z(0, reinterpret_cast<const Bytef*>(named.data()), named.size()));
}

using Surface = std::unique_ptr<SDL_Surface, decltype(&SDL_FreeSurface)>;

void SpreadShades(const SDL_Surface& from, Pixels& to) {
  auto pixel = to.bytes.begin();
  for (int y = 0; y < to.height; ++y) {
    // Rows of a surface may have padding at their end, so each one starts by the pitch. A pair
    // 128, 255 becomes 128, 128, 128, 255.
    const std::uint8_t* pair = static_cast<const std::uint8_t*>(from.pixels) + std::ptrdiff_t{y} * from.pitch;
    for (int x = 0; x < to.width; ++x, pair += 2) {
      pixel = std::fill_n(pixel, 3, pair[0]);
      *pixel++ = pair[1];
    }
  }
}

}  // namespace

std::optional<PictureSize> SizeOfPng(std::string_view header) {
  const std::optional<PictureSize> size = header.starts_with(PNG_SIGNATURE) ? PngSize(header) : std::nullopt;
  // Sides from 1 to 8192 pass, the same limits as in DecodePicture.
  const auto fits = [](int side) { return side > 0 && side <= LARGEST_SIDE; };
  return size && fits(size->width) && fits(size->height) ? size : std::nullopt;
}

// Gives rows of RGBA without gaps, or none after a warning. Size and end are checked on the bytes
// first, so that a refused file never reaches the decoder or takes memory for its pixels.
std::optional<Pixels> DecodePicture(std::string_view bytes, const std::string& name) {
  const auto refuse = [&](std::string_view why) {
    LogWarning("Picture {0}: {1}", name, why);
    return std::nullopt;
  };
  std::optional<PictureSize> size;
  SDL_Surface* (*load)(SDL_RWops*) = nullptr;  // left to choose, the library reads drawings in words, too
  const bool isJpeg = bytes.starts_with("\xFF\xD8");
  if (bytes.starts_with(PNG_SIGNATURE)) {
    if (HasPngEnd(bytes)) size = PngSize(bytes);
    load = &IMG_LoadPNG_RW;
  } else if (isJpeg) {
    size = JpegSize(bytes);
    // Without a size the file is refused as damaged below.
    if (!HasJpegEnd(bytes) || !HasFewScans(bytes)) size.reset();
    load = &IMG_LoadJPG_RW;
  } else if (bytes.starts_with("RIFF") && bytes.size() > 12 && bytes.substr(8, 4) == "WEBP") {
    size = WebpSize(bytes);
    load = &IMG_LoadWEBP_RW;
  } else {
    return refuse("is neither PNG nor JPEG nor WebP");
  }
  if (!size || size->width <= 0 || size->height <= 0) return refuse("is damaged");
  // This bounds the result to 8192 * 8192 * 4 bytes, which is 256 MB.
  if (size->width > LARGEST_SIDE || size->height > LARGEST_SIDE) return refuse("is too large");

  // SDL reads straight from these bytes without a copy, so they have to stay until the picture is
  // loaded.
  SDL_RWops* file = SDL_RWFromConstMem(bytes.data(), static_cast<int>(bytes.size()));
  Surface loaded(load(file), &SDL_FreeSurface);
  SDL_RWclose(file);
  if (!loaded) return refuse(IMG_GetError());
  // The buffer below is laid out by the header's size, so the surface has to match it.
  if (loaded->w != size->width || loaded->h != size->height) return refuse("is damaged");
  const int channels = loaded->format->BytesPerPixel;
  if (isJpeg && channels == 4) return refuse("is in the four colours of printers");
  Pixels pixels{size->width, size->height, {}};
  const std::size_t row = static_cast<std::size_t>(pixels.width) * 4;
  pixels.bytes.resize(row * pixels.height);
  if (channels == 2) {  // the decoder's shade and alpha, for which SDL has no format
    SpreadShades(*loaded, pixels);
    return pixels;
  }
  if (loaded->format->palette || SDL_HasColorKey(loaded.get())) {  // only a surface knows those
    loaded.reset(SDL_ConvertSurfaceFormat(loaded.get(), SDL_PIXELFORMAT_RGBA32, 0));
    if (!loaded) return refuse(SDL_GetError());
  }
  // Also drops the padding of the surface's rows, as the target's pitch is just the row.
  if (SDL_ConvertPixels(pixels.width, pixels.height, loaded->format->format, loaded->pixels, loaded->pitch,
                        SDL_PIXELFORMAT_RGBA32, pixels.bytes.data(), static_cast<int>(row)) != 0) {
    return refuse(SDL_GetError());
  }
  return pixels;
}

// Quick rather than small: each row as its difference from the one above, lightly packed.
std::string EncodePng(const Pixels& pixels) {
  constexpr char FROM_ABOVE = 2;
  // The length is given because the zeros would otherwise end the text early.
  constexpr std::string_view EIGHT_BITS_RGBA("\x08\x06\0\0\0", 5);
  const std::size_t row = static_cast<std::size_t>(pixels.width) * 4;
  if (pixels.width <= 0 || pixels.height <= 0 || pixels.bytes.size() < row * pixels.height) return {};
  // Each row starts with a byte for its filter. All bytes are filled with it, and the differences
  // then overwrite all but the first of each row. With a width of 2 a row takes 9 bytes, and the
  // second row's data starts at 10.
  std::vector<std::uint8_t> rows((row + 1) * pixels.height, FROM_ABOVE);
  // Above the first row everything counts as 0, so its differences are its own bytes.
  std::memcpy(&rows[1], pixels.bytes.data(), row);
  for (int y = 1; y < pixels.height; ++y) {
    const std::uint8_t* from = &pixels.bytes[row * y];
    // Differences wrap around at 256: 10 below 250 gives 16, and the reader's 250 + 16 gives 10
    // again.
    std::transform(from, from + row, from - row, &rows[(row + 1) * y + 1], std::minus<std::uint8_t>());
  }
  // Room for the worst case; compress2 puts the true size in its place, and the text is cut to it.
  uLongf size = compressBound(rows.size());
  std::string packed(size, '\0');
  if (compress2(reinterpret_cast<Bytef*>(packed.data()), &size, rows.data(), rows.size(), Z_BEST_SPEED) !=
      Z_OK)
    return {};
  packed.resize(size);
  return std::string(PNG_SIGNATURE) +
         PngChunk("IHDR", BigBytes(pixels.width) + BigBytes(pixels.height) + std::string(EIGHT_BITS_RGBA)) +
         PngChunk("IDAT", packed) + PngChunk("IEND", "");
}

std::string EncodeJpeg(const Pixels& pixels, int quality) {
  if (pixels.width <= 0 || pixels.height <= 0) return {};
  // The surface borrows the pixels without a copy, and encoding only reads them, hence the
  // const_cast.
  Surface surface(
      SDL_CreateRGBSurfaceWithFormatFrom(const_cast<std::uint8_t*>(pixels.bytes.data()), pixels.width,
                                         pixels.height, 32, pixels.width * 4, SDL_PIXELFORMAT_RGBA32),
      &SDL_FreeSurface);
  std::string bytes;
  SDL_RWops* out = SDL_AllocRW();
  if (!surface || !out) return {};
  out->type = SDL_RWOPS_UNKNOWN;
  // The stream's writes are appended to this string, so it has to outlive the stream.
  out->hidden.unknown.data1 = &bytes;
  out->size = [](SDL_RWops* self) {
    return static_cast<Sint64>(static_cast<std::string*>(self->hidden.unknown.data1)->size());
  };
  out->seek = [](SDL_RWops* self, Sint64 offset, int) {  // encoders only ask where they are
    // All is written at the end, so the place is the size. A real move is refused.
    return offset ? Sint64{-1}
                  : static_cast<Sint64>(static_cast<std::string*>(self->hidden.unknown.data1)->size());
  };
  out->read = [](SDL_RWops*, void*, size_t, size_t) -> size_t { return 0; };
  out->write = [](SDL_RWops* self, const void* data, size_t size, size_t count) {
    static_cast<std::string*>(self->hidden.unknown.data1)
        ->append(static_cast<const char*>(data), size * count);
    return count;
  };
  out->close = [](SDL_RWops*) { return 0; };
  // The 0 leaves the stream to this function, which frees it in either case before it looks at the
  // result.
  const int result = IMG_SaveJPG_RW(surface.get(), out, 0, quality);
  SDL_FreeRW(out);
  if (result == 0) return bytes;
  LogError("A picture could not be encoded: {0}", IMG_GetError());
  return {};
}

}  // namespace engine
