// How a clip lies in memory: without loss at about half its size, in blocks that are unpacked one by one
// while they are mixed. That needs no memory and no state, so any number of channels can begin anywhere.
//
// A block holds the left side, then right less left. Of each only the change of its bend is kept, in groups
// that share the number of bits that their largest needs.
#include <bit>
#include <cstring>

#include "engine/audio/FlacFrames.h"

namespace engine {
namespace {

constexpr std::size_t BLOCK = SoundClip::BLOCK;
constexpr std::size_t GROUP = 8;  // so that a group ends on a whole byte

static_assert(std::endian::native == std::endian::little, "a value is read from the bytes that it begins in");

// Small numbers of either sign become small.
std::uint32_t Fold(std::int32_t value) {
  return static_cast<std::uint32_t>(value) << 1 ^ static_cast<std::uint32_t>(value >> 31);
}
std::int32_t Unfold(std::uint32_t value) {
  return static_cast<std::int32_t>(value >> 1) ^ -static_cast<std::int32_t>(value & 1);
}

std::uint8_t* PackGroup(const std::uint32_t* values, std::uint8_t* to) {
  std::uint32_t all = 0;
  for (std::size_t i = 0; i < GROUP; ++i) all |= values[i];
  const int width = static_cast<int>(std::bit_width(all));
  *to++ = static_cast<std::uint8_t>(width);
  std::uint64_t waiting = 0;
  int bits = 0;
  for (std::size_t i = 0; i < GROUP; ++i) {
    waiting |= std::uint64_t{values[i]} << bits;
    for (bits += width; bits >= 8; bits -= 8, waiting >>= 8) *to++ = static_cast<std::uint8_t>(waiting);
  }
  return to;
}

std::uint8_t* PackSide(const std::int32_t* side, std::uint8_t* to) {
  std::uint32_t changes[BLOCK];
  std::int32_t last = 0, slope = 0, bend = 0;
  for (std::size_t i = 0; i < BLOCK; ++i) {
    changes[i] = Fold(side[i] - last - slope - bend);
    bend = side[i] - last - slope;
    slope = side[i] - last;
    last = side[i];
  }
  for (std::size_t i = 0; i < BLOCK; i += GROUP) to = PackGroup(changes + i, to);
  return to;
}

const std::uint8_t* UnpackSide(const std::uint8_t* from, std::int32_t* side) {
  std::int32_t last = 0, slope = 0, bend = 0;
  for (std::size_t group = 0; group < BLOCK; group += GROUP) {
    const std::size_t width = *from++;
    for (std::size_t i = 0; i < GROUP; ++i) {
      std::uint32_t word;
      std::memcpy(&word, from + i * width / 8, sizeof word);
      bend += Unfold(word >> i * width % 8 & ((1u << width) - 1));
      slope += bend;
      last += slope;
      side[group + i] = last;
    }
    from += width;
  }
  return from;
}

}  // namespace

SoundClipPtr SoundClip::FromSamples(std::vector<std::int16_t> interleaved) {
  std::shared_ptr<SoundClip> clip(new SoundClip);
  const std::size_t length = interleaved.size() / 2;
  clip->m_Length = static_cast<std::int64_t>(length);
  clip->m_Packed.reserve(length * 4);
  for (std::size_t start = 0; start < length; start += BLOCK) {
    std::int32_t left[BLOCK] = {}, difference[BLOCK] = {};
    const std::int16_t* pairs = &interleaved[start * 2];
    for (std::size_t i = 0; i < std::min(BLOCK, length - start); ++i) {
      left[i] = pairs[i * 2];
      difference[i] = pairs[i * 2 + 1] - left[i];
    }
    std::uint8_t bytes[sizeof left + sizeof difference];
    clip->m_Starts.push_back(static_cast<std::uint32_t>(clip->m_Packed.size()));
    clip->m_Packed.insert(clip->m_Packed.end(), bytes, PackSide(difference, PackSide(left, bytes)));
  }
  clip->m_Packed.resize(clip->m_Packed.size() + sizeof(std::uint32_t));  // for the word of the last value
  clip->m_Packed.shrink_to_fit();
  return clip;
}

std::span<const std::int16_t> SoundClip::Unpack(std::int64_t position, Block& room) const {
  if (position < 0 || position >= m_Length) return {};
  if (m_Starts.empty())
    return {room.data(), static_cast<const FlacClip*>(this)->frames->Read(position, room)};
  const auto at = static_cast<std::size_t>(position);
  std::int32_t left[BLOCK], difference[BLOCK];
  UnpackSide(UnpackSide(&m_Packed[m_Starts[at / BLOCK]], left), difference);
  for (std::size_t i = 0; i < BLOCK; ++i) {
    room[i * 2] = static_cast<std::int16_t>(left[i]);
    room[i * 2 + 1] = static_cast<std::int16_t>(left[i] + difference[i]);
  }
  const std::size_t count = std::min(BLOCK - at % BLOCK, static_cast<std::size_t>(m_Length) - at);
  return std::span(room).subspan(at % BLOCK * 2, count * 2);
}

std::vector<std::int16_t> SoundClip::Samples() const {
  std::vector<std::int16_t> all;
  Block room;
  for (std::int64_t position = 0; position < m_Length; position = std::ssize(all) / 2) {
    const std::span<const std::int16_t> part = Unpack(position, room);
    all.insert(all.end(), part.begin(), part.end());
  }
  return all;
}

}  // namespace engine
