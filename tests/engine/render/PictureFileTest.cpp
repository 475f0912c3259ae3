/*
 * Writes pictures, reads them back and feeds the decoder odd, damaged and greedy files. Pattern
 * supplies pixels whose place can be told from their colour; GreyPng and SmallJpeg put files
 * together byte by byte that the encoders here are not asked for. MendChecksums must follow a
 * change to a PNG whenever the decoder is to judge the contents and not the checksum. The later
 * tests load files through the resources, with decoding shared between the caller and a worker.
 */
#include <filesystem>
#include <random>

#include <gtest/gtest.h>
#include <zlib.h>

#include "engine/assets/Resources.h"
#include "engine/base/Worker.h"
#include "engine/device/Files.h"
#include "engine/render/Texture.h"

namespace engine {
namespace {

// Pixel (2, 3) becomes 10, 21, 6 with alpha 249. Products above 255 wrap around in the cast, which
// does no harm as only equality matters.
Pixels Pattern(int width, int height, bool withAlpha) {
  Pixels pixels{width, height, {}};
  for (int i = 0; i < width * height; ++i) {
    const int x = i % width, y = i / width;
    for (const int value : {x * 5, y * 7, x * y, withAlpha ? 255 - x * 3 : 255}) {
      pixels.bytes.push_back(static_cast<std::uint8_t>(value));
    }
  }
  return pixels;
}

// Reads four bytes, highest first: 0, 0, 1, 2 give 258. The cast to an unsigned byte keeps values
// from 0x80 up from spilling into the higher bits. The caller sees to it that four bytes are
// there.
std::uint32_t Big(const std::string& bytes, std::size_t at) {
  std::uint32_t value = 0;
  for (std::size_t i = 0; i < 4; ++i) value = value << 8 | static_cast<std::uint8_t>(bytes[at + i]);
  return value;
}

// So that altered bytes reach the decoder.
void MendChecksums(std::string& png) {
  // After the signature of 8 bytes, a chunk is length, name, data and checksum, 12 bytes more than
  // its data.
  for (std::size_t at = 8; at + 12 <= png.size();) {
    const std::size_t length = Big(png, at);
    // An altered length may point past the end; the rest is then left as it is. The loop's
    // condition keeps the subtraction from going below zero.
    if (length > png.size() - at - 12) return;
    const auto* start = reinterpret_cast<const Bytef*>(png.data() + at + 4);
    // The sum covers the name and the data but not the length, hence the 4.
    const std::uint32_t sum = static_cast<std::uint32_t>(crc32(0, start, static_cast<uInt>(length + 4)));
    for (std::size_t i = 0; i < 4; ++i) png[at + 8 + length + i] = static_cast<char>(sum >> (24 - 8 * i));
    at += length + 12;
  }
}

TEST(PictureFiles, KeepTheirPixels) {
  const Pixels pixels = Pattern(40, 30, true);
  const std::optional<Pixels> back = DecodePicture(EncodePng(pixels), "test");
  ASSERT_TRUE(back);
  EXPECT_EQ(back->bytes, pixels.bytes);
  // JPEG loses detail and has no alpha, so only the size and a full alpha can be expected.
  const std::optional<Pixels> jpeg = DecodePicture(EncodeJpeg(Pattern(40, 30, false), 95), "test");
  ASSERT_TRUE(jpeg);
  EXPECT_EQ(jpeg->width, 40);
  EXPECT_EQ(jpeg->bytes[3], 255);
}

// One row of greys, of which one is clear: the smallest way to write a shadow or a scribble.
std::string GreyPng(std::string row, char clear) {
  // The length fits into one byte here, so data must stay below 256 bytes. The four zeros hold the
  // place of the checksum until MendChecksums fills it in.
  const auto chunk = [](const std::string& name, const std::string& data) {
    return std::string(3, '\0') + static_cast<char>(data.size()) + name + data + std::string(4, '\0');
  };
  // Taken before the filter byte joins the row, as the width counts pixels only. Strings with
  // zeros in them need their length spelled out.
  const std::string size =
      std::string("\0\0\0", 3) + static_cast<char>(row.size()) + std::string("\0\0\0\1", 4);
  row.insert(0, 1, '\0');  // no filter
  std::string packed(64, '\0');
  // Goes in as the room there is and comes back as the bytes used. The 64 bytes are meant for rows
  // of a few pixels.
  uLongf length = packed.size();
  compress(reinterpret_cast<Bytef*>(packed.data()), &length, reinterpret_cast<const Bytef*>(row.data()),
           row.size());
  packed.resize(length);
  std::string png = "\x89PNG\r\n\x1A\n" + chunk("IHDR", size + std::string("\x08\0\0\0\0", 5)) +
                    chunk("tRNS", {'\0', clear}) + chunk("IDAT", packed) + chunk("IEND", "");
  MendChecksums(png);
  return png;
}

// One grey pixel in so many colours.
std::string SmallJpeg(int colors) {
  // A segment's length includes its own two bytes, so empty data would already count 2. Only the
  // lower byte is written, which limits the data to 253 bytes.
  const auto segment = [](char marker, const std::string& data) {
    return std::string{'\xFF', marker, '\0', static_cast<char>(data.size() + 2)} + data;
  };
  std::string frame{8, 0, 1, 0, 1, static_cast<char>(colors)}, scan{static_cast<char>(colors)};
  for (char color = 1; color <= colors; ++color) {
    frame += {color, 0x11, 0};
    scan += {color, 0};
  }
  const std::string only_code = '\1' + std::string(16, '\0');  // it says "nothing more"
  // With that single code of one bit, a colour takes two bits, one for each table. Even four
  // colours fit into the one zero byte before the end marker.
  return "\xFF\xD8" + segment('\xDB', '\0' + std::string(64, '\1')) + segment('\xC0', frame) +
         segment('\xC4', '\0' + only_code) + segment('\xC4', '\x10' + only_code) +
         segment('\xDA', scan + std::string{0, 63, 0}) + std::string(1, '\0') + "\xFF\xD9";
}

TEST(PictureFiles, ThoseOfOtherProgramsKeepTheirColoursOrAreRefused) {
  const std::optional<Pixels> grey = DecodePicture(GreyPng("\x10\x80\xF0", '\x80'), "grey");
  ASSERT_TRUE(grey);
  // The clear grey keeps its colour and loses only its alpha.
  EXPECT_EQ(grey->bytes, (std::vector<std::uint8_t>{16, 16, 16, 255, 128, 128, 128, 0, 240, 240, 240, 255}));
  EXPECT_TRUE(DecodePicture(SmallJpeg(3), "for screens"));
  EXPECT_FALSE(DecodePicture(SmallJpeg(4), "for printers"));
}

TEST(PictureFiles, DamagedOnesAreRefused) {
  const std::string png = EncodePng(Pattern(40, 30, true)), jpeg = EncodeJpeg(Pattern(40, 30, false));
  EXPECT_FALSE(DecodePicture("", "empty"));
  EXPECT_FALSE(DecodePicture("plain text", "text"));
  // The header chunk ends at 33. Cutting at 41 leaves only the next chunk's length and name, at 45
  // four bytes more; the last size lacks just the empty end chunk.
  for (const std::size_t size : {std::size_t{41}, std::size_t{45}, png.size() / 2, png.size() - 12})
    EXPECT_FALSE(DecodePicture(png.substr(0, size), "cut")) << size;
  EXPECT_FALSE(DecodePicture(jpeg.substr(0, jpeg.size() / 2), "cut"));
  std::string huge = png;
  // The width stands in bytes 16 to 19. Its 40 is 0x28, so this makes it 0x2028.
  huge[18] = '\x20';  // 8,232 wide
  MendChecksums(huge);
  EXPECT_FALSE(DecodePicture(huge, "huge"));
}

// Small files that once took minutes and gigabytes.
TEST(PictureFiles, GreedyOnesAreRefused) {
  const std::string drawing = "RIFFsizeWEBPVP8Lsize/\x02\x81\x40\x10<svg width='259' height='259'/>";
  EXPECT_FALSE(DecodePicture(drawing, "a drawing in words"));
  const std::string jpeg = SmallJpeg(3);
  // Whoever takes FF D0 for a segment with a length skips to byte 4 + 65,499, exactly where the
  // second frame begins; whoever does not finds the first frame.
  std::string frames = "\xFF\xD8\xFF\xD0" + jpeg.substr(2);  // "length" 0xFFDB
  frames.resize(4 + 0xFFDB);
  EXPECT_FALSE(DecodePicture(frames + jpeg.substr(2), "two frames"));
  std::string scans = jpeg, texts = EncodePng(Pattern(4, 3, false));
  for (int i = 0; i < 300; ++i) {
    // The place found in the unchanged file stays right, since nothing before it moves.
    scans.insert(jpeg.find("\xFF\xDA"), std::string("\xFF\xDA\0\x08\1\1\0\0\x3F\0", 10));
    texts.insert(texts.find("IDAT") - 4, std::string("\0\0\0\0zTXtsum!", 12));
  }
  EXPECT_FALSE(DecodePicture(scans, "many scans"));
  EXPECT_FALSE(DecodePicture(texts, "many texts"));
}

TEST(PictureFiles, WhiteAndClearNeedNone) {
  resources::ClearRoots();
  for (const auto& [path, alpha] : {std::pair("Default/white", 255), std::pair("Default/clear", 0)}) {
    const PicturePtr picture = LoadPicture(path);
    ASSERT_TRUE(picture) << path;
    EXPECT_EQ(picture->texture->Read().bytes[3], alpha);
  }
}

TEST(PictureFiles, BuiltInOnesAreWholeWhoeverDecodesThem) {
  // The process number keeps test runs side by side out of each other's files.
  const std::string folder = testing::TempDir() + "built-in-pictures-" + std::to_string(getpid());
  const Pixels pixels = Pattern(40, 31, true);
  const std::string png = EncodePng(pixels);
  for (const char* name : {"at-once", "later", "dropped"}) files::Write(folder + "/" + name + ".png", png);
  files::Write(folder + "/cut.png", png.substr(0, png.size() / 2));
  resources::AddRoot(folder);
  // Read back from a texture too, so that both sides of the comparison have taken the same way.
  const std::vector<std::uint8_t> expected = Texture::Create(pixels)->Read().bytes;

  // Read at once, without waiting for the worker.
  EXPECT_EQ(LoadTexture("at-once")->Read().bytes, expected);
  const TexturePtr later = LoadTexture("later");
  EXPECT_EQ(later->Height(), 31);
  while (!worker::IsIdle() && worker::WaitForResults(10)) worker::HandOver();
  EXPECT_EQ(later->Read().bytes, expected);
  const TexturePtr dropped = LoadTexture("dropped");
  // The worker ends before it has handed over its result; reading must still bring the whole
  // picture.
  worker::Stop();
  EXPECT_EQ(dropped->Read().bytes, expected);
  // The header still tells the size, so a broken file gives a clear picture of that size.
  EXPECT_EQ(LoadTexture("cut")->Read().bytes, std::vector<std::uint8_t>(expected.size()));
  worker::Stop();
  std::filesystem::remove_all(folder);
}

TEST(PictureFiles, AlteredOnesDoNoHarm) {
  testing::internal::CaptureStderr();  // the decoders have much to say
  // A fixed seed makes a failing round repeatable.
  std::mt19937 random(11);
  const std::string files[] = {EncodePng(Pattern(40, 30, true)), EncodeJpeg(Pattern(40, 30, false))};
  for (int round = 0; round < 3000; ++round) {
    std::string bytes = files[round % 2];
    // The limit is drawn anew at each check, which gives one to four changed bytes.
    for (unsigned i = 0; i <= random() % 4; ++i) bytes[random() % bytes.size()] = static_cast<char>(random());
    if (random() % 4 == 0) bytes.resize(random() % bytes.size());
    MendChecksums(bytes);
    const std::optional<Pixels> pixels = DecodePicture(bytes, "altered");
    // Refusing is fine; a picture that is accepted must have four bytes for each pixel it claims.
    if (!pixels) continue;
    ASSERT_EQ(pixels->bytes.size(), static_cast<std::size_t>(pixels->width) * pixels->height * 4);
  }
  testing::internal::GetCapturedStderr();
}

}  // namespace
}  // namespace engine
