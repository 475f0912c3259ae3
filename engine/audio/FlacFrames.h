// Music stays in memory as its FLAC file, and is decoded frame by frame while it plays. That takes a quarter
// less room than our own packing, and no time when it is loaded.
#pragma once

#include <cstdint>
#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "engine/audio/SoundClip.h"

namespace engine {

class FlacFrames {
 public:
  // Null unless the file is undamaged, of the mixer's own rate and form, and in frames of a usual length.
  static std::unique_ptr<FlacFrames> Index(std::string_view bytes);

  std::int64_t Length() const { return m_Length; }
  // Left, right, left, right, from a position to the end of the room or of the frame. Allocates nothing.
  std::size_t Read(std::int64_t position, std::span<std::int16_t> room) const;

 private:
  struct Frame {
    std::uint32_t begin, end;  // of what follows its header
    int channelCode;
  };

  std::string m_Bytes;
  std::vector<Frame> m_Frames;
  std::int64_t m_Length = 0;
  std::size_t m_FrameLength = 0;
  std::uint64_t m_Serial = 0;  // tells its decoded frames from those of others
};

// A clip that has no blocks of its own is one of these.
struct FlacClip : SoundClip {
  std::unique_ptr<FlacFrames> frames;
};

}  // namespace engine
