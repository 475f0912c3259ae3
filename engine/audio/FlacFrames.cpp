#include "engine/audio/FlacFrames.h"

#include <atomic>
#include <mutex>
#include <optional>

#include "engine/audio/FlacSubframes.h"

extern "C" {
#include <libavutil/crc.h>
}

namespace engine {
namespace {

constexpr std::size_t LONGEST_FRAME = 4608;  // samples
constexpr std::size_t MAGIC = 4, BLOCK_HEADER = 4, STREAM_INFO = 34, LONGEST_HEADER = 16;
constexpr int BITS = 16;
enum ChannelCode { APART = 1, LEFT_SIDE = 8, SIDE_RIGHT = 9, MID_SIDE = 10 };

std::uint32_t Checksum(AVCRCId kind, std::string_view bytes, std::uint32_t start = 0) {
  return av_crc(av_crc_get_table(kind), start, reinterpret_cast<const std::uint8_t*>(bytes.data()),
                bytes.size());
}

struct Lengths {
  std::size_t whole = 0, frame = 0;  // in samples
};

// Zeros for a stream of another form.
Lengths LengthsOf(std::string_view bytes) {
  if (!bytes.starts_with("fLaC") || bytes.size() < MAGIC + BLOCK_HEADER + STREAM_INFO) return {};
  flac::Bits info(bytes.substr(MAGIC + BLOCK_HEADER));
  const std::size_t frame = info.Take(16);
  if (info.Take(16) != frame || frame == 0 || frame > LONGEST_FRAME) return {};
  info.Take(24), info.Take(24);  // the sizes of frames
  const bool fits = info.Take(20) == SOUND_RATE && info.Take(3) + 1 == 2 && info.Take(5) + 1 == BITS;
  return fits && info.Take(4) == 0 ? Lengths{info.Take(32), frame} : Lengths{};
}

std::size_t FirstFrame(std::string_view bytes) {
  std::size_t at = MAGIC;
  for (bool isLast = false; !isLast && at < bytes.size();) {
    flac::Bits block(bytes.substr(at));
    isLast = block.Take(8) & 0x80;
    at += BLOCK_HEADER + block.Take(24);
  }
  return std::min(at, bytes.size());
}

struct Header {
  std::size_t size;
  int channelCode;
};

// None unless the frame of that number begins here.
std::optional<Header> ReadHeader(std::string_view bytes, std::size_t number) {
  if (bytes.size() < 6 || !bytes.starts_with("\xFF\xF8")) return std::nullopt;
  flac::Bits bits(bytes.substr(2, LONGEST_HEADER));
  const std::uint32_t lengthCode = bits.Take(4), rateCode = bits.Take(4), channelCode = bits.Take(4);
  bits.Take(4);
  const auto lead = static_cast<std::uint8_t>(bits.Take(8));  // the number is written like a sign in UTF-8
  const int ones = std::countl_one(lead), more = std::max(ones - 1, 0);
  std::uint64_t read = lead & 0x7F >> ones;
  for (int i = 0; i < more; ++i) read = read << 6 | (bits.Take(8) & 0x3F);
  const std::size_t size = 6 + more +
                           (lengthCode == 6   ? 1
                            : lengthCode == 7 ? 2
                                              : 0) +
                           (rateCode == 12  ? 1
                            : rateCode > 12 ? 2
                                            : 0);
  const bool isStereo = channelCode == APART || (channelCode >= LEFT_SIDE && channelCode <= MID_SIDE);
  if (read != number || !isStereo || size > bytes.size()) return std::nullopt;
  if (Checksum(AV_CRC_8_ATM, bytes.substr(0, size)) != 0) return std::nullopt;
  return Header{size, static_cast<int>(channelCode)};
}

// A frame does not tell its size: it ends where its checksum comes out even, before the next one.
std::size_t EndOfFrame(std::string_view bytes, std::size_t begin, std::size_t number, bool isLast) {
  std::uint32_t sum = 0;
  for (std::size_t summed = begin, at = begin; at < bytes.size();) {
    at = isLast ? bytes.size() : bytes.find("\xFF\xF8", at + 1);
    if (!isLast && (at == bytes.npos || !ReadHeader(bytes.substr(at), number + 1))) continue;
    sum = Checksum(AV_CRC_16_ANSI, bytes.substr(summed, at - summed), sum);
    if (sum == 0) return at;
    summed = at;
  }
  return bytes.npos;
}

// Silence for one that makes no sense in spite of its checksum.
void Decode(std::string_view bytes, int channelCode, std::span<std::int16_t> pairs) {
  const std::size_t count = pairs.size() / 2;
  std::int32_t first[LONGEST_FRAME], second[LONGEST_FRAME];
  flac::Bits bits(bytes);
  const bool isSideFirst = channelCode == SIDE_RIGHT, isSideSecond = channelCode != APART && !isSideFirst;
  if (!flac::ReadSubframe(bits, BITS + isSideFirst, {first, count}) ||
      !flac::ReadSubframe(bits, BITS + isSideSecond, {second, count})) {
    std::ranges::fill(pairs, 0);
    return;
  }
  for (std::size_t i = 0; i < count; ++i) {
    std::int64_t left = first[i], right = second[i];
    if (channelCode == MID_SIDE) left += (right + (right & 1)) >> 1;
    if (isSideFirst) left += right;
    if (isSideSecond) right = left - right;
    pairs[i * 2] = static_cast<std::int16_t>(left);
    pairs[i * 2 + 1] = static_cast<std::int16_t>(right);
  }
}

// The frames that are being played, of all files: more than pieces of music ever sound together.
struct Decoded {
  std::uint64_t serial = 0, lastUse = 0;
  std::size_t number = 0;
  std::int16_t pairs[LONGEST_FRAME * 2];
};
std::mutex decoded_lock;
Decoded decoded[32];
std::uint64_t uses = 0;

}  // namespace

std::unique_ptr<FlacFrames> FlacFrames::Index(std::string_view bytes) {
  static std::atomic<std::uint64_t> serials = 0;
  const auto [length, frameLength] = LengthsOf(bytes);
  if (length == 0 || bytes.size() > UINT32_MAX) return nullptr;
  auto file = std::make_unique<FlacFrames>();
  const std::size_t count = (length + frameLength - 1) / frameLength;
  for (std::size_t number = 0, at = FirstFrame(bytes); number < count; ++number) {
    const std::optional<Header> header = ReadHeader(bytes.substr(at), number);
    const std::size_t end = header ? EndOfFrame(bytes, at, number, number + 1 == count) : bytes.npos;
    if (end == bytes.npos || end < at + header->size) return nullptr;
    file->m_Frames.push_back({static_cast<std::uint32_t>(at + header->size), static_cast<std::uint32_t>(end),
                              header->channelCode});
    at = end;
  }
  file->m_Bytes = bytes;
  file->m_Length = static_cast<std::int64_t>(length);
  file->m_FrameLength = frameLength;
  file->m_Serial = ++serials;
  return file;
}

std::size_t FlacFrames::Read(std::int64_t position, std::span<std::int16_t> room) const {
  const std::size_t number = position / m_FrameLength, skipped = position % m_FrameLength * 2;
  const std::size_t size = std::min<std::size_t>(m_FrameLength, m_Length - number * m_FrameLength) * 2;
  const std::lock_guard lock(decoded_lock);
  Decoded* place = std::ranges::find_if(
      decoded, [&](const Decoded& one) { return one.serial == m_Serial && one.number == number; });
  if (place == std::end(decoded)) {
    place = std::ranges::min_element(decoded, {}, &Decoded::lastUse);
    place->serial = m_Serial;
    place->number = number;
    const Frame& frame = m_Frames[number];
    Decode(std::string_view(m_Bytes).substr(frame.begin, frame.end - frame.begin), frame.channelCode,
           {place->pairs, size});
  }
  place->lastUse = ++uses;
  const std::size_t count = std::min(room.size(), size - skipped);
  std::copy_n(place->pairs + skipped, count, room.begin());
  return count;
}

}  // namespace engine
