// Music stays in memory as the frames of its FLAC file, and each is decoded when its turn to play comes. That
// takes a quarter less room than our own packing, and little time when it is loaded.
#pragma once

#include <mutex>
#include <vector>

#include "engine/audio/MediaFile.h"
#include "engine/audio/SoundClip.h"

namespace engine {

class FlacFrames {
 public:
  // Null unless the file is undamaged, of the mixer's own rate and form, and as long as music.
  static std::unique_ptr<FlacFrames> Index(std::string_view bytes);

  std::int64_t Length() const { return m_Frames.back().position; }
  // Left, right, left, right, from a position to the end of the room or of the frame.
  std::size_t Read(std::int64_t position, std::span<std::int16_t> room);

 private:
  struct Frame {
    std::size_t begin;  // in the bytes
    std::int64_t position;
  };

  bool Add(const AVPacket& packet);
  bool Decode(std::size_t number);

  std::string m_Bytes;
  std::vector<Frame> m_Frames{{0, 0}};  // the last one is where the next would begin
  std::mutex m_Lock;                    // for all below
  media::Owned<AVCodecContext> m_Decoder;
  media::Owned<AVPacket> m_Packet{av_packet_alloc()};
  media::Owned<AVFrame> m_Decoded{av_frame_alloc()};
  std::size_t m_Number = SIZE_MAX;  // of the decoded one
};

// A clip that has no blocks of its own is one of these.
struct FlacClip : SoundClip {
  std::unique_ptr<FlacFrames> frames;
};

}  // namespace engine
