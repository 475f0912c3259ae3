/*
 * Encodes RGBA pictures and interleaved float sound into an MP4 with FFmpeg. Create opens a file
 * with .new behind its name and writes the header; Add and AddSound then fill frames for the two
 * encoders, and Write passes their packets to the muxer. Finish comes last: it sends the remaining
 * sound, drains the encoders, writes the trailer and renames the file. Once Check has seen a
 * failure, Add, AddSound and Finish refuse at once.
 */
#include "engine/video/FilmWriter.h"

#include <filesystem>

#include "engine/audio/MediaFile.h"
#include "engine/audio/SoundClip.h"
#include "engine/base/Log.h"

extern "C" {
#include <libavutil/opt.h>
#include <libswscale/swscale.h>
}

namespace engine {

namespace {
constexpr int SOUND_BITS = 192000;  // a second
}

// An empty encoder means that the film lacks this track. The time counts in the encoder's time
// base: pictures for one track, sample pairs for the other.
struct FilmWriter::Track {
  AVStream* stream = nullptr;
  media::Owned<AVCodecContext> encoder;
  media::Owned<AVFrame> frame{av_frame_alloc()};
  std::int64_t time = 0;
};

struct FilmWriter::File {
  AVFormatContext* format = nullptr;
  SwsContext* converter = nullptr;
  media::Owned<AVPacket> packet{av_packet_alloc()};
  Track pictures, sound;

  // The output is reached through the format context, so it has to be closed before that is freed.
  // After Finish has closed it, the pointer is null and closing again does nothing.
  ~File() {
    sws_freeContext(converter);
    if (format) avio_closep(&format->pb);
    avformat_free_context(format);
  }
};

FilmWriter::FilmWriter() = default;

// A file still held means that Finish did not get as far as the renaming. It is closed before the
// removal, since some systems refuse to delete an open file.
FilmWriter::~FilmWriter() {
  if (!m_File) return;
  m_File.reset();
  std::error_code error;
  std::filesystem::remove(m_Path + ".new", error);
}

std::unique_ptr<FilmWriter> FilmWriter::Create(std::string path, const Settings& settings) {
  std::unique_ptr<FilmWriter> writer(new FilmWriter);
  writer->m_Path = std::move(path);
  writer->m_Settings = settings;
  return writer->Open(settings) ? std::move(writer) : nullptr;
}

// The first failure is logged and marks the writer for good. The false result lets callers return
// an error code straight through this.
bool FilmWriter::Check(int result) {
  if (result >= 0) return true;
  if (!std::exchange(m_HasFailed, true)) LogError("cannot write {0}: {1}", m_Path, media::ErrorText(result));
  return false;
}

bool FilmWriter::Open(const Settings& settings) {
  m_File = std::make_unique<File>();
  File& file = *m_File;
  const std::string name = m_Path + ".new";
  if (!Check(avformat_alloc_output_context2(&file.format, nullptr, "mp4", name.c_str()))) return false;
  // Chosen by name: the first H.264 coder that the library knows may need certain hardware.
  const AVCodec* coder = avcodec_find_encoder_by_name("libx264");
  if (!coder) return Check(AVERROR_ENCODER_NOT_FOUND);

  Track& pictures = file.pictures;
  pictures.encoder.reset(avcodec_alloc_context3(coder));
  AVCodecContext& encoder = *pictures.encoder;
  encoder.width = settings.width;
  encoder.height = settings.height;
  encoder.pix_fmt = AV_PIX_FMT_YUV420P;
  encoder.time_base = {1, settings.picturesPerSecond};
  encoder.framerate = {settings.picturesPerSecond, 1};
  encoder.gop_size = std::max(settings.picturesPerSecond / 2, 1);
  encoder.color_range = AVCOL_RANGE_MPEG;
  encoder.colorspace = AVCOL_SPC_BT709;
  encoder.color_primaries = AVCOL_PRI_BT709;
  encoder.color_trc = AVCOL_TRC_BT709;
  // MP4 keeps the coder's parameter sets in its header, so this must be set before the encoder is
  // opened.
  encoder.flags |= AV_CODEC_FLAG_GLOBAL_HEADER;
  av_opt_set(encoder.priv_data, "preset", "faster", 0);  // as good and small as the usual one here
  av_opt_set_int(encoder.priv_data, "crf", settings.quality, 0);
  av_opt_set_int(encoder.priv_data, "sc_threshold", 0, 0);  // key pictures at even distances
  if (!Check(avcodec_open2(&encoder, coder, nullptr))) return false;

  if (settings.hasSound) {
    const AVCodec* soundCoder = avcodec_find_encoder(AV_CODEC_ID_AAC);
    if (!soundCoder) return Check(AVERROR_ENCODER_NOT_FOUND);
    file.sound.encoder.reset(avcodec_alloc_context3(soundCoder));
    AVCodecContext& sound = *file.sound.encoder;
    sound.sample_rate = SOUND_RATE;
    sound.sample_fmt = AV_SAMPLE_FMT_FLTP;
    sound.bit_rate = SOUND_BITS;
    sound.time_base = {1, SOUND_RATE};
    sound.ch_layout = AV_CHANNEL_LAYOUT_STEREO;
    sound.flags |= AV_CODEC_FLAG_GLOBAL_HEADER;
    if (!Check(avcodec_open2(&sound, soundCoder, nullptr))) return false;
  }
  for (Track* track : {&file.pictures, &file.sound}) {
    if (!track->encoder) continue;
    track->stream = avformat_new_stream(file.format, nullptr);
    track->stream->time_base = track->encoder->time_base;
    if (!Check(avcodec_parameters_from_context(track->stream->codecpar, track->encoder.get()))) return false;
  }

  file.converter =
      sws_getContext(settings.width, settings.height, AV_PIX_FMT_RGBA, settings.width, settings.height,
                     encoder.pix_fmt, SWS_BILINEAR | SWS_ACCURATE_RND, nullptr, nullptr, nullptr);
  if (!file.converter) return Check(AVERROR(EINVAL));
  const int* colors = sws_getCoefficients(SWS_CS_ITU709);
  // Full-range RGB goes in and limited-range BT.709 comes out, as the encoder declares above. With
  // the converter's BT.601 default the colours would shift.
  sws_setColorspaceDetails(file.converter, colors, 1, colors, 0, 0, 1 << 16, 1 << 16);

  AVDictionary* options = nullptr;
  av_dict_set(&options, "movflags", "+faststart", 0);  // the index first, so that playing starts at once
  av_dict_set_int(&options, "movie_timescale", SOUND_RATE, 0);
  bool isOpen = Check(avio_open(&file.format->pb, name.c_str(), AVIO_FLAG_WRITE));
  isOpen = isOpen && Check(avformat_write_header(file.format, &options));
  av_dict_free(&options);
  return isOpen;
}

// An encoder may hold frames back, so one frame can yield no packet or several. EAGAIN means that
// it wants more input, EOF that it is drained. A null frame starts the draining, after which it
// takes no more.
bool FilmWriter::Write(Track& track, bool isLast) {
  AVPacket* packet = m_File->packet.get();
  if (!Check(avcodec_send_frame(track.encoder.get(), isLast ? nullptr : track.frame.get()))) return false;
  for (;;) {
    const int result = avcodec_receive_packet(track.encoder.get(), packet);
    if (result == AVERROR(EAGAIN) || result == AVERROR_EOF) return true;
    if (!Check(result)) return false;
    if (packet->duration == 0 && &track == &m_File->pictures) packet->duration = 1;
    packet->stream_index = track.stream->index;
    // Writing the header may have changed the stream's time base. The duration of 1 above is in
    // encoder ticks, so it has to be set before this.
    av_packet_rescale_ts(packet, track.encoder->time_base, track.stream->time_base);
    if (!Check(av_interleaved_write_frame(m_File->format, packet))) return false;
  }
}

bool FilmWriter::Add(const Pixels& picture) {
  if (m_HasFailed || !m_File) return false;
  const std::size_t size = static_cast<std::size_t>(m_Settings.width) * m_Settings.height * 4;
  if (picture.width != m_Settings.width || picture.height != m_Settings.height ||
      picture.bytes.size() < size) {
    return Check(AVERROR(EINVAL));
  }
  std::vector<std::uint8_t> opaque = picture.bytes;
  // Blends with black: a value of 200 at alpha 128 becomes 200 * 128 / 255 = 100. Opaque pixels
  // skip the inner loop.
  for (std::size_t i = 0; i < size; i += 4) {
    for (std::size_t c = i; opaque[i + 3] < 255 && c < i + 3; ++c) {
      opaque[c] = static_cast<std::uint8_t>(opaque[c] * opaque[i + 3] / 255);
    }
  }
  Track& track = m_File->pictures;
  AVFrame& frame = *track.frame;
  // The encoder may still refer to the last buffer, so each picture gets a fresh one. This also
  // clears the fields, which are therefore set again.
  av_frame_unref(&frame);
  frame.width = m_Settings.width;
  frame.height = m_Settings.height;
  frame.format = track.encoder->pix_fmt;
  frame.pts = track.time++;
  if (!Check(av_frame_get_buffer(&frame, 0))) return false;
  const std::uint8_t* rows[] = {opaque.data()};
  const int strides[] = {m_Settings.width * 4};
  sws_scale(m_File->converter, rows, strides, 0, m_Settings.height, frame.data, frame.linesize);
  return Write(track, false);
}

// Needs at least this many pairs in m_Waiting. Splits them into one plane for each side, as the
// encoder's planar format demands.
bool FilmWriter::SendSound(std::size_t pairs) {
  Track& track = m_File->sound;
  AVFrame& frame = *track.frame;
  av_frame_unref(&frame);
  frame.nb_samples = static_cast<int>(pairs);
  frame.format = track.encoder->sample_fmt;
  frame.sample_rate = SOUND_RATE;
  frame.ch_layout = AV_CHANNEL_LAYOUT_STEREO;
  frame.pts = track.time;
  if (!Check(av_frame_get_buffer(&frame, 0))) return false;
  for (std::size_t side = 0; side < 2; ++side) {
    auto* target = reinterpret_cast<float*>(frame.data[side]);
    for (std::size_t i = 0; i < pairs; ++i) target[i] = m_Waiting[i * 2 + side];
  }
  m_Waiting.erase(m_Waiting.begin(), m_Waiting.begin() + static_cast<std::ptrdiff_t>(pairs * 2));
  track.time += static_cast<std::int64_t>(pairs);
  return Write(track, false);
}

bool FilmWriter::AddSound(std::span<const float> interleaved) {
  if (m_HasFailed || !m_File || !m_File->sound.encoder) return false;
  m_Waiting.insert(m_Waiting.end(), interleaved.begin(), interleaved.end());
  const auto packet = static_cast<std::size_t>(m_File->sound.encoder->frame_size);
  // The encoder wants full frames until the last. With a frame size of 1024, 2500 waiting pairs
  // give two frames and leave 452.
  while (m_Waiting.size() >= packet * 2) {
    if (!SendSound(packet)) return false;
  }
  return true;
}

bool FilmWriter::Finish() {
  if (m_HasFailed || !m_File) return false;
  // A short frame may only be the last one, so the rest goes just before the draining.
  if (m_Waiting.size() >= 2 && !SendSound(m_Waiting.size() / 2)) return false;
  if (!Write(m_File->pictures, true) || (m_File->sound.encoder && !Write(m_File->sound, true))) return false;
  if (!Check(av_write_trailer(m_File->format)) || !Check(avio_closep(&m_File->format->pb))) return false;
  m_File.reset();
  std::error_code error;
  std::filesystem::rename(m_Path + ".new", m_Path, error);
  if (error) LogError("cannot write {0}: {1}", m_Path, error.message());
  return !error;
}

}  // namespace engine
