/*
 * Builds zip archives in memory, loads them with Zip::Load and checks which entries come out,
 * first with sound archives and then with damaged ones. File lays out one local entry from the
 * byte strings of Number and Deflated, and Names turns the loaded files into one string, so that a
 * single comparison covers names, contents and order. The archives have no central directory
 * entries, so the loader has to find its way by the local headers.
 */
#include "game/util/Zip.h"

#include <zlib.h>

#include "engine/base/Digest.h"
#include "engine/base/Random.h"

namespace game {
namespace {

// Puts the lowest byte first, as zip headers need it: Number(20, 2) gives the bytes 20 and 0. More
// than 4 bytes would shift a 32-bit value too far.
std::string Number(std::uint32_t value, int bytes) {
  std::string text;
  for (int i = 0; i < bytes; ++i) text += static_cast<char>(value >> (8 * i));
  return text;
}

std::string Deflated(const std::string& bytes) {
  z_stream stream{};
  // The negative window size yields a raw deflate stream without the zlib header and checksum,
  // which is what zip's method 8 holds.
  deflateInit2(&stream, 9, Z_DEFLATED, -MAX_WBITS, 8, Z_DEFAULT_STRATEGY);
  // With deflateBound's room a single call with Z_FINISH can complete the stream; the spare bytes
  // are cut off afterwards.
  std::string out(deflateBound(&stream, bytes.size()), '\0');
  stream.next_in = reinterpret_cast<Bytef*>(const_cast<char*>(bytes.data()));
  stream.avail_in = bytes.size();
  stream.next_out = reinterpret_cast<Bytef*>(out.data());
  stream.avail_out = out.size();
  deflate(&stream, Z_FINISH);
  out.resize(stream.total_out);
  deflateEnd(&stream);
  return out;
}

enum Form { STORED, DEFLATED, SIZES_BEHIND };

// Any damage other than 0 flips bits of the stored checksum while the data stays intact.
std::string File(const std::string& name, const std::string& plain, Form form, std::uint32_t damage = 0) {
  const std::string data = form == DEFLATED ? Deflated(plain) : plain;
  const std::string sizes =
      Number(engine::Crc32(plain) ^ damage, 4) + Number(data.size(), 4) + Number(plain.size(), 4);
  const bool behind = form == SIZES_BEHIND;
  // Flag 8 announces that checksum and sizes follow the data behind their own mark, so the header
  // holds zeros for them. The two bytes "xx" are an extra field that the loader must skip to reach
  // the data.
  return "PK\3\4" + Number(20, 2) + Number(behind ? 8 : 0, 2) + Number(form == DEFLATED ? 8 : 0, 2) +
         Number(0, 4) + (behind ? Number(0, 4) + Number(0, 4) + Number(0, 4) : sizes) +
         Number(name.size(), 2) + Number(2, 2) + name + "xx" + data + (behind ? "PK\7\x8" + sizes : "");
}

std::string Names(const Zip::Files& files) {
  std::string names;
  for (const auto& [name, bytes] : files) names += name + "=" + bytes + " ";
  return names;
}

TEST(Zip, ReadsEveryKindOfEntryInOrder) {
  Zip::Files files;
  files.Set("held", "old");
  // The data of "marked" holds what looks like the mark that ends it.
  const std::string marked = "12PK\7\x8" + std::string(12, '\1') + "34";
  // The junk in front must be passed over, "dir/" leaves no file, and "held" keeps its old content
  // and its place.
  const std::string archive = "junk" + File("z", "stored", STORED) + File("dir/", "", STORED) +
                              File("a", "deflated", DEFLATED) + File("held", "new", STORED) +
                              File("marked", marked, SIZES_BEHIND) + File("last", "x", STORED) + "PK\5\6" +
                              std::string(18, '\0');
  EXPECT_TRUE(Zip::Load(files, archive));
  EXPECT_EQ(Names(files), "held=old z=stored a=deflated marked=" + marked + " last=x ");
  EXPECT_TRUE(Zip::Load(files, ""));
}

TEST(Zip, StopsAtDamage) {
  Zip::Files files;
  EXPECT_FALSE(Zip::Load(files, File("a", "first", STORED) + File("b", "text", DEFLATED, 1)));
  EXPECT_EQ(Names(files), "a=first ");
  const std::string sound = File("a", "some text, some text", DEFLATED) + File("b", "plain", SIZES_BEHIND);
  // The header with name and extra field takes 30 + 1 + 2 = 33 bytes, so the cut leaves 7 bytes of
  // compressed data.
  EXPECT_FALSE(Zip::Load(files, sound.substr(0, 40)));
  // The fixed seed repeats the same damage in each run. Some altered archives may still load, so
  // the result is not checked; the loop asks only that Load comes back.
  random::Seed(1);
  for (int i = 0; i < 5000; ++i) {
    std::string altered = sound.substr(0, random::Between(1, static_cast<int>(sound.size())));
    for (int changes = 3; changes > 0; --changes) {
      altered[random::Between(0, static_cast<int>(altered.size()) - 1)] = static_cast<char>(random::Bits());
    }
    Zip::Files read;
    Zip::Load(read, altered);
  }
}

}  // namespace
}  // namespace game
