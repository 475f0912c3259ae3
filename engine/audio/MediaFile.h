// A sound or film file, opened by FFmpeg. Private to the engine's audio and video.
#pragma once

#include <cstdio>
#include <memory>
#include <string>
#include <string_view>

extern "C" {
#include <libavcodec/avcodec.h>
#include <libavformat/avformat.h>
#include <libavutil/intreadwrite.h>
#include <libswresample/swresample.h>
}

namespace engine::media {

struct Free {
  void operator()(AVFormatContext* value) const { avformat_close_input(&value); }
  void operator()(AVCodecContext* value) const { avcodec_free_context(&value); }
  void operator()(AVFrame* value) const { av_frame_free(&value); }
  void operator()(AVPacket* value) const { av_packet_free(&value); }
  void operator()(SwrContext* value) const { swr_free(&value); }
  void operator()(AVIOContext* value) const {
    av_freep(&value->buffer);
    avio_context_free(&value);
  }
  void operator()(std::FILE* value) const { std::fclose(value); }
};
template <class T>
using Owned = std::unique_ptr<T, Free>;

std::string ErrorText(int code);

// Reads only its own bytes: a damaged or hostile file cannot name others.
class MediaFile {
 public:
  // `formats` are the containers that are accepted, as FFmpeg names them. Null with a reason in `error`.
  static std::unique_ptr<MediaFile> OpenBytes(std::string_view bytes, const char* formats,
                                              std::string& error);
  static std::unique_ptr<MediaFile> OpenPath(const std::string& path, const char* formats,
                                             std::string& error);

  AVFormatContext* Format() const { return m_Format.get(); }
  AVStream* BestStream(AVMediaType type) const;  // null when there is none
  static Owned<AVCodecContext> OpenDecoder(const AVStream* stream, int threads, std::string& error);

 private:
  MediaFile() = default;
  bool Open(const char* formats, std::string& error);
  static int Read(void* self, std::uint8_t* buffer, int size);
  static std::int64_t Seek(void* self, std::int64_t offset, int whence);

  std::string_view m_Bytes;  // of the caller, or
  Owned<std::FILE> m_File;
  std::int64_t m_Place = 0;
  Owned<AVIOContext> m_Input;
  Owned<AVFormatContext> m_Format;
};

// Turns whatever a sound decoder gives into pairs at the engine's rate.
class SoundConverter {
 public:
  explicit SoundConverter(AVSampleFormat format) : m_Format(format) {}
  // Writes to `output`, which has room for `room` pairs, and returns how many came; null flushes. Below 0 on
  // failure.
  int Convert(const AVFrame* frame, void* output, int room);
  int Room(const AVFrame* frame) const;  // the pairs that the next call may give
  int SourceRate() const { return m_Rate; }

 private:
  bool Adapt(const AVFrame& frame);

  AVSampleFormat m_Format;
  Owned<SwrContext> m_Converter;
  int m_Rate = 0, m_Channels = 0, m_SourceFormat = -1;
};

}  // namespace engine::media
