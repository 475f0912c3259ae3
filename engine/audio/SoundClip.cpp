/*
 * Turns the bytes of a sound file into a clip. Decode first tries to index them as FLAC frames,
 * and the clip then reads from those. Everything else goes through a Decoding, which converts the
 * sound to 16-bit stereo at SOUND_RATE and cuts it to length before FromSamples packs it. The
 * error text alone tells whether that failed: an empty one means success. Registered as a reader,
 * the same Decode serves asset files.
 */
#include "engine/audio/SoundClip.h"

#include "engine/assets/Resources.h"
#include "engine/audio/FlacFrames.h"
#include "engine/audio/MediaFile.h"
#include "engine/base/Log.h"

namespace engine {

namespace {

// Names of FFmpeg demuxers, not file endings: an m4a is read by mov.
constexpr const char* FORMATS = "flac,ogg,wav,mp3,aac,mov";
constexpr std::int64_t LONGEST = std::int64_t{15} * 60 * SOUND_RATE;  // a few damaged bytes can claim hours

class Decoding {
 public:
  // Empty with a reason in `error`.
  std::vector<std::int16_t> Run(std::string_view bytes, std::string& error) {
    const auto file = media::MediaFile::OpenBytes(bytes, FORMATS, error);
    if (!file) return {};
    const AVStream* stream = file->BestStream(AVMEDIA_TYPE_AUDIO);
    if (!stream) {
      error = "no sound in it";
      return {};
    }
    m_Decoder = media::MediaFile::OpenDecoder(stream, 1, error);
    if (!m_Decoder) return {};
    // The decoder would cut a Vorbis file 128 samples short.
    if (stream->codecpar->codec_id == AV_CODEC_ID_VORBIS) m_Decoder->flags2 |= AV_CODEC_FLAG2_SKIP_MANUAL;
    // Damage is no sound: a download is fetched again when it cannot be decoded.
    if (stream->codecpar->codec_id == AV_CODEC_ID_FLAC)
      m_Decoder->err_recognition = AV_EF_CRCCHECK | AV_EF_EXPLODE;
    Reserve(*stream);

    int result = 0;
    const media::Owned<AVPacket> packet(av_packet_alloc());
    while (result >= 0 && (result = av_read_frame(file->Format(), packet.get())) >= 0) {
      if (packet->stream_index == stream->index) result = Feed(packet.get());
      av_packet_unref(packet.get());
    }
    // At the end of the file two rests are fetched: the null packet drains the decoder, which
    // answers AVERROR_EOF again once it is empty, and the null frame then asks the converter for
    // its own. Any other error skips both, and Trim as well.
    if (result == AVERROR_EOF) result = Feed(nullptr);
    if (result == AVERROR_EOF) result = Append(nullptr);
    if (result >= 0 && !Trim(*stream)) result = AVERROR_INVALIDDATA;
    if (result < 0) {
      error = media::ErrorText(result);
      return {};
    }
    if (m_Samples.empty()) error = "no sound in it";
    return std::move(m_Samples);
  }

 private:
  // The length in the header is only a hint, so it is clamped; an unknown one is not positive and
  // reserves nothing. One second at 44100 Hz gives 48000 pairs, so room for 96128 values.
  void Reserve(const AVStream& stream) {
    if (stream.duration <= 0) return;
    const std::int64_t pairs = av_rescale_q(stream.duration, stream.time_base, {1, SOUND_RATE});
    m_Samples.reserve(static_cast<std::size_t>(std::clamp<std::int64_t>(pairs, 0, LONGEST) + 64) * 2);
  }

  // Zero means that the decoder wants the next packet. After the null packet AVERROR_EOF is the
  // good end, which Run relies on.
  int Feed(const AVPacket* packet) {
    int result = avcodec_send_packet(m_Decoder.get(), packet);
    while (result >= 0) {
      result = avcodec_receive_frame(m_Decoder.get(), m_Frame.get());
      if (result == AVERROR(EAGAIN)) return 0;
      if (result < 0) break;
      if (IsLeadIn()) continue;
      // Counted at the rate of the file, before conversion, because Trim compares it with the
      // stream's duration.
      m_SourceLength += m_Frame->nb_samples;
      result = Append(m_Frame.get());
    }
    return result;
  }

  // The first block of a Vorbis file only prepares the next. Before FFmpeg 7 the decoder kept it to itself.
  bool IsLeadIn() const {
    if (!(m_Decoder->flags2 & AV_CODEC_FLAG2_SKIP_MANUAL)) return false;
    const AVFrameSideData* skip = av_frame_get_side_data(m_Frame.get(), AV_FRAME_DATA_SKIP_SAMPLES);
    return skip && AV_RL32(skip->data) >= static_cast<std::uint32_t>(m_Frame->nb_samples);
  }

  // Grows by the room asked for, then shrinks to what came; a failed conversion leaves the samples
  // as they were. The limit is checked before growing, so that a damaged file cannot claim the
  // memory first.
  int Append(const AVFrame* frame) {
    const std::size_t used = m_Samples.size();
    const int room = m_Converter.Room(frame);
    if (static_cast<std::int64_t>(used / 2) + room > LONGEST) return AVERROR(EFBIG);
    m_Samples.resize(used + static_cast<std::size_t>(room) * 2);
    const int count = m_Converter.Convert(frame, m_Samples.data() + used, room);
    m_Samples.resize(used + static_cast<std::size_t>(std::max(count, 0)) * 2);
    return count;
  }

  // Files that count in samples tell their length exactly; what their coder padded goes, and what is missing
  // is damage where nothing is padded.
  bool Trim(const AVStream& stream) {
    const int rate = m_Converter.SourceRate();
    if (rate == 0) return true;
    const AVCodecID kind = stream.codecpar->codec_id;
    // In this time base the duration counts samples of the source. With 44100 declared and 44288
    // decoded, 44100 remain, which makes 48000 pairs.
    if (stream.duration > 0 && stream.time_base.num == 1 && stream.time_base.den == rate) {
      const bool isLossless = kind == AV_CODEC_ID_FLAC || kind == AV_CODEC_ID_PCM_S16LE;
      if (isLossless && m_SourceLength < stream.duration) return false;
      m_SourceLength = std::min(m_SourceLength, stream.duration);
    }
    // A change of rate leaves a few samples over or short.
    m_Samples.resize(static_cast<std::size_t>(av_rescale(m_SourceLength, SOUND_RATE, rate)) * 2);
    return true;
  }

  media::Owned<AVCodecContext> m_Decoder;
  media::Owned<AVFrame> m_Frame{av_frame_alloc()};
  media::SoundConverter m_Converter{AV_SAMPLE_FMT_S16};
  std::vector<std::int16_t> m_Samples;
  std::int64_t m_SourceLength = 0;
};

[[maybe_unused]] const bool REGISTERED = RegisterReader<SoundClip>({
    .endings = {"flac", "ogg", "wav", "mp3", "aac", "m4a"},
    .read =
        [](AssetFile& file) {
          return std::const_pointer_cast<SoundClip>(SoundClip::Decode(file.bytes, file.name));
        },
});

}  // namespace

SoundClipPtr LoadSound(std::string_view path) {
  return resources::Load<SoundClip>(path);
}

SoundClipPtr SoundClip::Decode(std::string_view bytes, std::string_view name) {
  // Only the length is set here: m_Starts stays empty, which tells Unpack to read from the frames.
  if (auto frames = FlacFrames::Index(bytes)) {
    SoundClip clip;
    clip.m_Length = frames->Length();
    return std::make_shared<FlacClip>(FlacClip{std::move(clip), std::move(frames)});
  }
  std::string error;
  std::vector<std::int16_t> samples = Decoding().Run(bytes, error);
  if (!error.empty()) {
    LogWarning("cannot read the sound {0}: {1}", name, error);
    return nullptr;
  }
  return FromSamples(std::move(samples));
}

}  // namespace engine
