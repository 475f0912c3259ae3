/*
 * Opens sound and film files with FFmpeg through callbacks of its own, so that bytes in memory and
 * files on disk take the same path. OpenBytes and OpenPath set the source, then Open builds the
 * input and format contexts and probes the streams under limits on size. Callers pick a stream
 * with BestStream, open its decoder with OpenDecoder and read packets from Format().
 * SoundConverter stands apart: it sets itself up from the first decoded frame and resamples those
 * that follow to stereo at SOUND_RATE.
 */
#include "engine/audio/MediaFile.h"

#include "engine/audio/SoundClip.h"

extern "C" {
#include <libavutil/opt.h>
}

namespace engine::media {

namespace {
constexpr int BUFFER = 32768;

// Far more than any sound or film needs, since a few damaged bytes can claim gigabytes.
constexpr std::size_t LARGEST_BLOCK = 64 << 20;
constexpr int MOST_STREAMS = 8;           // languages, subtitles, chapters, a timecode and covers count too
constexpr int LARGEST_PACKET = 1 << 17;   // samples of all channels
// As many as 4096 by 4096.
constexpr int LARGEST_PICTURE = 1 << 24;  // pixels

// FFmpeg writes to the standard error stream on its own; what matters arrives as an error code.
const bool s_IsQuiet = (av_log_set_level(AV_LOG_QUIET), true);

// FFmpeg calls this when a container refers to another file or address, as playlists do. Its own
// input is not opened this way, since that is handed over ready-made.
int RefuseOthers(AVFormatContext*, AVIOContext**, const char*, int, AVDictionary**) {
  return AVERROR(EACCES);
}
}  // namespace

std::string ErrorText(int code) {
  char text[AV_ERROR_MAX_STRING_SIZE] = {};
  av_strerror(code, text, sizeof text);
  return text;
}

std::unique_ptr<MediaFile> MediaFile::OpenBytes(std::string_view bytes, const char* formats,
                                                std::string& error) {
  // The constructor is private, which std::make_unique could not call.
  std::unique_ptr<MediaFile> file(new MediaFile);
  // Only a view: the caller must keep the bytes alive as long as the file is read.
  file->m_Bytes = bytes;
  if (!file->Open(formats, error)) return nullptr;
  return file;
}

std::unique_ptr<MediaFile> MediaFile::OpenPath(const std::string& path, const char* formats,
                                               std::string& error) {
  std::unique_ptr<MediaFile> file(new MediaFile);
  file->m_File.reset(std::fopen(path.c_str(), "rb"));
  if (!file->m_File) {
    error = std::strerror(errno);
    return nullptr;
  }
  if (!file->Open(formats, error)) return nullptr;
  return file;
}

bool MediaFile::Open(const char* formats, std::string& error) {
  (void)s_IsQuiet;
  // This limit holds for the whole process, not just for this file, and applies to each single
  // allocation.
  av_max_alloc(LARGEST_BLOCK);
  m_Input.reset(avio_alloc_context(static_cast<unsigned char*>(av_malloc(BUFFER)), BUFFER, 0, this, &Read,
                                   nullptr, &Seek));
  AVFormatContext* format = avformat_alloc_context();
  // FFmpeg does not close an input that it was given. m_Input owns it and is declared before
  // m_Format, so it is destroyed after the context that uses it.
  format->pb = m_Input.get();
  format->io_open = &RefuseOthers;
  format->max_streams = MOST_STREAMS;
  // The context frees this string itself, so it needs a copy from FFmpeg's own allocator.
  format->format_whitelist = av_strdup(formats);
  // Frees the context when it fails.
  int result = avformat_open_input(&format, nullptr, nullptr, nullptr);
  if (result >= 0) {
    m_Format.reset(format);
    // This decodes the beginning of every stream.
    std::vector<AVDictionary*> limits(format->nb_streams);
    // One dictionary for each stream, as avformat_find_stream_info expects. It may replace them,
    // so they are freed afterwards, whatever the result.
    for (AVDictionary*& limit : limits) {
      av_dict_set_int(&limit, "max_samples", LARGEST_PACKET, 0);
      av_dict_set_int(&limit, "max_pixels", LARGEST_PICTURE, 0);
    }
    result = avformat_find_stream_info(format, limits.data());
    for (AVDictionary*& limit : limits) av_dict_free(&limit);
  }
  if (result < 0) error = ErrorText(result);
  return result >= 0;
}

int MediaFile::Read(void* self, std::uint8_t* buffer, int size) {
  MediaFile& file = *static_cast<MediaFile*>(self);
  std::size_t count = 0;
  if (file.m_File) {
    count = std::fread(buffer, 1, static_cast<std::size_t>(size), file.m_File.get());
  } else {
    // Seek keeps the place within the bytes, so substr cannot throw; at the very end the rest is
    // empty.
    const std::string_view rest = file.m_Bytes.substr(static_cast<std::size_t>(file.m_Place));
    count = std::min(rest.size(), static_cast<std::size_t>(size));
    std::memcpy(buffer, rest.data(), count);
    file.m_Place += static_cast<std::int64_t>(count);
  }
  // FFmpeg wants the end told by this code and not by 0. A failed read of a file looks like its
  // end too.
  return count > 0 ? static_cast<int>(count) : AVERROR_EOF;
}

std::int64_t MediaFile::Seek(void* self, std::int64_t offset, int whence) {
  MediaFile& file = *static_cast<MediaFile*>(self);
  // The flag may be mixed into whence and would spoil the comparisons below.
  whence &= ~AVSEEK_FORCE;
  if (file.m_File) {
    std::FILE* source = file.m_File.get();
    if (whence != AVSEEK_SIZE) return fseeko(source, offset, whence) == 0 ? ftello(source) : -1;
    // Asking for the size must not move the reader, so the place is restored.
    const off_t place = ftello(source);
    fseeko(source, 0, SEEK_END);
    const off_t size = ftello(source);
    fseeko(source, place, SEEK_SET);
    return size;
  }
  const auto size = static_cast<std::int64_t>(file.m_Bytes.size());
  if (whence == AVSEEK_SIZE) return size;
  const std::int64_t start = whence == SEEK_CUR ? file.m_Place : whence == SEEK_END ? size : 0;
  // Compared before adding, so that a huge offset cannot overflow. With 100 bytes and the place at
  // 40, 60 onwards is allowed and lands on the end, while 61 is refused.
  if (offset < -start || offset > size - start) return -1;
  return file.m_Place = start + offset;
}

AVStream* MediaFile::BestStream(AVMediaType type) const {
  const int index = av_find_best_stream(m_Format.get(), type, -1, -1, nullptr, 0);
  return index >= 0 ? m_Format->streams[index] : nullptr;
}

Owned<AVCodecContext> MediaFile::OpenDecoder(const AVStream* stream, int threads, std::string& error) {
  const AVCodec* codec = avcodec_find_decoder(stream->codecpar->codec_id);
  if (!codec) {
    error = "no decoder for it";
    return nullptr;
  }
  Owned<AVCodecContext> decoder(avcodec_alloc_context3(codec));
  int result = avcodec_parameters_to_context(decoder.get(), stream->codecpar);
  // Lets the decoder make sense of the timestamps in the packets, which are in the stream's unit.
  decoder->pkt_timebase = stream->time_base;
  // This and the limit below must be set before avcodec_open2, which sets up the threads.
  decoder->thread_count = threads;
  decoder->max_samples = LARGEST_PACKET;
  if (result >= 0) result = avcodec_open2(decoder.get(), codec, nullptr);
  if (result < 0) {
    error = ErrorText(result);
    return nullptr;
  }
  return decoder;
}

bool SoundConverter::Adapt(const AVFrame& frame) {
  if (m_Converter && frame.sample_rate == m_Rate && frame.ch_layout.nb_channels == m_Channels &&
      frame.format == m_SourceFormat) {
    return true;
  }
  // A change in mid-file only comes with damage.
  const bool isUsual = frame.sample_rate >= 1000 && frame.sample_rate <= 192000;
  // A converter that exists by now was made for another form of sound.
  if (m_Converter || !isUsual || frame.ch_layout.nb_channels < 1) return false;
  m_Rate = frame.sample_rate;
  m_Channels = frame.ch_layout.nb_channels;
  m_SourceFormat = frame.format;
  AVChannelLayout from;
  AVChannelLayout stereo = AV_CHANNEL_LAYOUT_STEREO;
  // Only the number of channels counts: the layout that the frame itself claims is not used.
  av_channel_layout_default(&from, m_Channels);
  SwrContext* converter = nullptr;
  const int result = swr_alloc_set_opts2(&converter, &stereo, m_Format, SOUND_RATE, &from,
                                         static_cast<AVSampleFormat>(frame.format), m_Rate, 0, nullptr);
  av_channel_layout_uninit(&from);
  m_Converter.reset(converter);
  if (result < 0) return false;
  // One channel goes to both sides as loud as it is.
  const double both[] = {1, 1};
  // Two outputs from one input, a factor for each. It only counts when set before swr_init.
  if (m_Channels == 1) swr_set_matrix(converter, both, 1);
  return swr_init(converter) >= 0;
}

int SoundConverter::Room(const AVFrame* frame) const {
  // The lower bound keeps a damaged frame with a rate of 0 from dividing by zero.
  const std::int64_t rate = std::max(frame ? frame->sample_rate : m_Rate, 1000);
  const std::int64_t waiting = m_Converter ? swr_get_delay(m_Converter.get(), SOUND_RATE) : 0;
  // At half of SOUND_RATE, 1000 samples make 2000 pairs. What still waits in the converter and 64
  // to spare for rounding come on top.
  const std::int64_t fresh = frame ? static_cast<std::int64_t>(frame->nb_samples) * SOUND_RATE / rate : 0;
  return static_cast<int>(std::min<std::int64_t>(waiting + fresh + 64, std::numeric_limits<int>::max()));
}

int SoundConverter::Convert(const AVFrame* frame, void* output, int room) {
  if (frame && !Adapt(*frame)) return AVERROR_INVALIDDATA;
  // Flushing before any frame has come gives nothing and is no error.
  if (!m_Converter) return 0;
  // A single pointer is enough only for interleaved formats, so m_Format must be one.
  auto* target = static_cast<std::uint8_t*>(output);
  const std::uint8_t** source = frame ? const_cast<const std::uint8_t**>(frame->extended_data) : nullptr;
  return swr_convert(m_Converter.get(), &target, room, source, frame ? frame->nb_samples : 0);
}

}  // namespace engine::media
