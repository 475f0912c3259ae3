/*
 * Keeps long 16-bit stereo music as compressed FLAC frames and decodes one at a time. Index walks
 * the file once and has Add check and copy its packets; Read then finds the frame around a
 * position by binary search and lets Decode unpack it, unless it is still the decoded one. The
 * frame table holds one entry more than there are frames, so the next entry tells where a frame
 * ends.
 */
#include "engine/audio/FlacFrames.h"

extern "C" {
#include <libavutil/crc.h>
}

namespace engine {
namespace {

// Effects are shorter. Dozens of them may sound at once, which only our own packing is quick enough for.
constexpr std::int64_t SHORTEST_MUSIC = 8 * SOUND_RATE;

}  // namespace

std::unique_ptr<FlacFrames> FlacFrames::Index(std::string_view bytes) {
  std::string error;
  const auto file = media::MediaFile::OpenBytes(bytes, "flac", error);
  const AVStream* stream = file ? file->BestStream(AVMEDIA_TYPE_AUDIO) : nullptr;
  // An unknown duration is a negative number in FFmpeg and is refused here as too short.
  if (!stream || stream->duration < SHORTEST_MUSIC) return nullptr;
  const AVCodecParameters& form = *stream->codecpar;
  if (form.sample_rate != SOUND_RATE || form.ch_layout.nb_channels != 2 || form.bits_per_raw_sample != 16)
    return nullptr;
  auto frames = std::make_unique<FlacFrames>();
  frames->m_Decoder = media::MediaFile::OpenDecoder(stream, 1, error);
  frames->m_Bytes.reserve(bytes.size());
  bool isSound = frames->m_Decoder != nullptr;
  for (AVPacket* packet = frames->m_Packet.get(); isSound && av_read_frame(file->Format(), packet) >= 0;) {
    isSound = frames->Add(*packet);
    av_packet_unref(packet);
  }
  // The loop above ends alike at the end of the file and at a read error, so only the total length
  // reveals a file that was cut short.
  return isSound && frames->Length() == stream->duration ? std::move(frames) : nullptr;
}

// False for a damaged one: with its own checksum behind it, that of a whole frame is 0.
bool FlacFrames::Add(const AVPacket& packet) {
  if (packet.duration <= 0 || av_crc(av_crc_get_table(AV_CRC_16_ANSI), 0, packet.data, packet.size) != 0)
    return false;
  m_Bytes.append(reinterpret_cast<const char*>(packet.data), packet.size);
  // The end of this frame is the start of the next: 9000 bytes with 4096 samples turn {0, 0} into
  // {0, 0}, {9000, 4096}.
  m_Frames.push_back({m_Bytes.size(), Length() + packet.duration});
  return true;
}

bool FlacFrames::Decode(std::size_t number) {
  if (number == m_Number) return true;
  // Forgotten first, so that after a failure the number cannot vouch for a half-replaced frame.
  m_Number = SIZE_MAX;
  const Frame &frame = m_Frames[number], &next = m_Frames[number + 1];
  m_Packet->data = reinterpret_cast<std::uint8_t*>(m_Bytes.data() + frame.begin);
  m_Packet->size = static_cast<int>(next.begin - frame.begin);
  if (avcodec_send_packet(m_Decoder.get(), m_Packet.get()) < 0 ||
      avcodec_receive_frame(m_Decoder.get(), m_Decoded.get()) < 0 ||
      m_Decoded->nb_samples < next.position - frame.position || m_Decoded->format != AV_SAMPLE_FMT_S16 ||
      m_Decoded->ch_layout.nb_channels != 2) {
    return false;
  }
  m_Number = number;
  return true;
}

std::size_t FlacFrames::Read(std::int64_t position, std::span<std::int16_t> room) {
  const std::lock_guard lock(m_Lock);
  // The position must be from 0 to below Length(), or there is no entry on both sides. With
  // entries at 4096 and 8192, position 5000 skips 904 pairs and leaves 3192, or 6384 values.
  const auto next = std::ranges::upper_bound(m_Frames, position, {}, &Frame::position);
  const std::size_t count = std::min(room.size(), static_cast<std::size_t>(next->position - position) * 2);
  if (Decode(next - m_Frames.begin() - 1)) {
    const std::int64_t skipped = position - std::prev(next)->position;
    std::copy_n(reinterpret_cast<const std::int16_t*>(m_Decoded->data[0]) + skipped * 2, count, room.begin());
  } else {
    std::ranges::fill(room, 0);  // one that makes no sense in spite of its checksum
  }
  return count;
}

}  // namespace engine
