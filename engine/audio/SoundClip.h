// Sounds that lie in memory, packed without loss and ready to be mixed.
#pragma once

#include <array>
#include <cstdint>
#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

inline constexpr int SOUND_RATE = 48000;  // of every clip, every stream and the mixer, in stereo

class SoundClip;
using SoundClipPtr = std::shared_ptr<const SoundClip>;

// Built-in sounds by their path below content/, without ending ("Sound/Se/SESY0056"). Shared, none when
// missing.
SoundClipPtr LoadSound(std::string_view path);

// One sample here is a pair, left and right. Sixteen bits each: what the files hold, at half the room of
// floats.
class SoundClip {
 public:
  // From the bytes of a FLAC, OGG, WAV, MP3 or AAC file. Null and a line in the log when they are damaged;
  // `name` is for that line. Callable on any thread: long music is best decoded by a worker.
  static SoundClipPtr Decode(std::string_view bytes, std::string_view name);
  static SoundClipPtr FromSamples(std::vector<std::int16_t> interleaved);

  // Exact, without the padding of the file's format: what is scheduled at the end of a clip follows without a
  // gap.
  std::int64_t Length() const { return m_Length; }
  double Seconds() const { return static_cast<double>(Length()) / SOUND_RATE; }

  // Left, right, left, right: from a position to the end of its block. Quick, and allocates nothing.
  static constexpr std::size_t BLOCK = 256;
  using Block = std::array<std::int16_t, BLOCK * 2>;
  std::span<const std::int16_t> Unpack(std::int64_t position, Block& room) const;
  std::vector<std::int16_t> Samples() const;  // all of them

 private:
  SoundClip() = default;

  std::int64_t m_Length = 0;
  std::vector<std::uint8_t> m_Packed;
  std::vector<std::uint32_t> m_Starts;  // of its blocks
};

}  // namespace engine
