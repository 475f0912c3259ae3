// Reads films: pictures by their number, sound by its time. Private to the engine's video.
#pragma once

#include <memory>
#include <span>
#include <string>
#include <vector>

#include "engine/audio/MediaFile.h"
#include "engine/render/Texture.h"

extern "C" {
#include <libswscale/swscale.h>
}

namespace engine {

struct VideoClip;

// Where a film comes from: bytes in memory, or a file.
struct FilmSource {
  std::shared_ptr<const VideoClip> clip;
  std::string path;

  std::unique_ptr<media::MediaFile> Open(std::string& error) const;
};

struct FilmFacts {
  int width = 0, height = 0;
  double picturesPerSecond = 0;
  std::int64_t pictureCount = 0;
  bool hasSound = false;
  std::string error;  // why it cannot be shown; empty when it can
};
FilmFacts ReadFilmFacts(const FilmSource& source);

class PictureReader {
 public:
  // Null with a reason in `error`.
  static std::unique_ptr<PictureReader> Open(const FilmSource& source, std::string& error);
  const FilmFacts& Facts() const { return m_Facts; }

  // The picture with this number, or the last one before it that can be read; scaled when a size is given.
  // Reading on is cheap, anything else starts at the key picture before it. False when there is none.
  bool Read(std::int64_t number, Pixels& pixels, int width = 0, int height = 0);

 private:
  struct FreeScaler {
    void operator()(SwsContext* value) const { sws_freeContext(value); }
  };

  bool Seek(std::int64_t number);
  bool Decode();  // the next picture into m_Frame, which otherwise keeps the last
  std::int64_t NumberOf(const AVFrame& frame) const;

  std::unique_ptr<media::MediaFile> m_File;
  AVStream* m_Stream = nullptr;
  media::Owned<AVCodecContext> m_Decoder;
  media::Owned<AVFrame> m_Frame{av_frame_alloc()}, m_Next{av_frame_alloc()};
  media::Owned<AVPacket> m_Packet{av_packet_alloc()};
  std::unique_ptr<SwsContext, FreeScaler> m_Scaler;
  FilmFacts m_Facts;
  std::vector<std::uint8_t> m_Rows;  // of the picture being read, with room at their ends
  std::int64_t m_Number = -1;        // of what m_Frame holds
  bool m_IsAtEnd = false;
};

class SoundReader {
 public:
  // Null also when the film is silent.
  static std::unique_ptr<SoundReader> Open(const FilmSource& source);

  void Seek(double seconds);
  // The next few pairs; none at the end. Valid until the next call.
  std::span<const float> Read();

 private:
  media::Owned<AVCodecContext> m_Decoder;
  std::unique_ptr<media::MediaFile> m_File;
  AVStream* m_Stream = nullptr;
  media::Owned<AVFrame> m_Frame{av_frame_alloc()};
  media::Owned<AVPacket> m_Packet{av_packet_alloc()};
  media::SoundConverter m_Converter{AV_SAMPLE_FMT_FLT};
  std::vector<float> m_Samples;
  double m_Start = 0;  // what comes before is dropped
  bool m_IsAtEnd = false;
};

}  // namespace engine
