/*
 * Walks through the archive's bytes and tells by the four-byte mark at each place which record
 * begins there. File records are unpacked into the caller's map; the directory and its end are
 * stepped over. Load and LoadFile share one running place, which LoadFile moves behind the data
 * before it unpacks. For a file whose sizes follow its data, SizesBehind consults the marks that
 * FindMarks gathers once, on first need.
 */
#include "game/util/Zip.h"

#include <map>

#include "engine/base/Digest.h"
#include "game/util/Checksums.h"
#include "game/util/Texts.h"

namespace game {
namespace {

constexpr std::uint32_t Pk0304 = 0x04034B50;  // a file
constexpr std::uint32_t Pk0102 = 0x02014B50;  // an entry of the directory
constexpr std::uint32_t Pk0506 = 0x06054B50;  // the end of the directory
constexpr std::uint32_t Pk0708 = 0x08074B50;  // sizes that follow their data
// The mark, the checksum and two sizes, four bytes each.
constexpr std::size_t MARK_LENGTH = 16;
constexpr std::uint32_t LARGEST = 0x7FFFFFFF;

struct Sizes {
  std::uint32_t crc = 0, packed = 0, plain = 0;
};

class Archive {
 public:
  explicit Archive(std::string_view data) : m_Data(data) {}

  bool Load(Zip::Files& files) {
    for (std::size_t place = 0; place + 4 < m_Data.size();) {
      const std::uint32_t kind = Number(place, 4);
      // Bytes that begin no known record are passed one at a time.
      std::size_t length = 1;
      if (kind == Pk0304) {
        if (!LoadFile(files, place)) return false;
        // LoadFile has moved the place already.
        continue;
      }
      if (kind == Pk0102) {
        if (!Has(place, 46)) return false;
        // The fixed part, then name, extra field and comment: 46 + 5 + 0 + 0 puts the next record
        // 51 bytes on.
        length = 46 + Number(place + 28, 2) + Number(place + 30, 2) + Number(place + 32, 2);
      } else if (kind == Pk0506) {
        if (!Has(place, 22)) return false;
        length = 22 + Number(place + 20, 2);
      } else if (kind == Pk0708) {
        length = MARK_LENGTH;
      }
      place += length;
    }
    return true;
  }

 private:
  bool Has(std::size_t place, std::size_t length) const {
    // Subtracting, instead of adding place and length, keeps a large length from overflowing the
    // sum.
    return place <= m_Data.size() && length <= m_Data.size() - place;
  }

  // Lowest byte first: 50 4B 03 04 reads as 0x04034B50. The caller has to make sure that the bytes
  // exist.
  std::uint32_t Number(std::size_t place, int bytes) const {
    std::uint32_t number = 0;
    for (int i = bytes - 1; i >= 0; --i) number = number << 8 | static_cast<unsigned char>(m_Data[place + i]);
    return number;
  }

  Sizes SizesAt(std::size_t place) const {
    return {Number(place, 4), Number(place + 4, 4), Number(place + 8, 4)};
  }

  // The sizes behind the data of a file whose header lacks them. Their mark may also stand inside the data,
  // so the one counts whose size is its distance from there; if none fits, the first.
  Sizes SizesBehind(std::size_t start, const Sizes& written) {
    if (!m_Searched) FindMarks();
    const auto fitting = m_MarkOfStart.find(start);
    if (fitting != m_MarkOfStart.end()) return SizesAt(fitting->second + 4);
    // Works because FindMarks collects the places in rising order.
    const auto next = std::lower_bound(m_Marks.begin(), m_Marks.end(), start);
    return next == m_Marks.end() ? written : SizesAt(*next + 4);
  }

  void FindMarks() {
    m_Searched = true;
    constexpr std::string_view MARK = "PK\x07\x08";
    for (std::size_t place = m_Data.find(MARK); place != std::string_view::npos;
         place = m_Data.find(MARK, place + 1)) {
      if (!Has(place, MARK_LENGTH)) break;
      m_Marks.push_back(place);
      const std::size_t packed = Number(place + 8, 4);
      // A mark at 150 with packed size 50 speaks for data from 100. If several marks name the same
      // start, emplace keeps the first.
      if (packed <= place) m_MarkOfStart.emplace(place - packed, place);
    }
  }

  bool LoadFile(Zip::Files& files, std::size_t& place) {
    if (!Has(place, 30)) return false;
    const std::uint32_t flags = Number(place + 6, 2), method = Number(place + 8, 2);
    const std::uint32_t name_length = Number(place + 26, 2), extra_length = Number(place + 28, 2);
    if (!Has(place + 30, name_length + extra_length)) return false;
    const std::size_t start = place + 30 + name_length + extra_length;
    Sizes sizes = SizesAt(place + 14);
    // Bit 3 says that checksum and sizes follow the data.
    if (flags & 8) sizes = SizesBehind(start, sizes);
    const std::string name = Util::BytesToUTF8(m_Data.substr(place + 30, name_length));
    place = start;
    if (sizes.packed == 0 || sizes.packed > LARGEST) return true;
    if (!Has(start, sizes.packed)) return false;
    place += sizes.packed;
    // The place is already behind the data, so a known name is skipped without unpacking.
    if (files.Contains(name)) return true;

    const std::string_view packed = m_Data.substr(start, sizes.packed);
    if (method == 0) {
      if (sizes.plain != sizes.packed) return false;
      files.Set(name, std::string(packed));
      return true;
    }
    std::optional<std::string> plain = Inflate(packed);
    if (!plain || Crc32::Compute(*plain) != sizes.crc) return false;
    files.Set(name, std::move(*plain));
    return true;
  }

  std::string_view m_Data;
  bool m_Searched = false;
  std::vector<std::size_t> m_Marks;
  std::map<std::size_t, std::size_t> m_MarkOfStart;  // where the data would begin, and the mark that says so
};

}  // namespace

bool Zip::Load(Files& files, std::string_view data) {
  return Archive(data).Load(files);
}

}  // namespace game
