/*
 * Opens films through FFmpeg and gives out their pictures by number, as RGBA, and their sound in
 * order, as pairs of samples. PictureReader::Open turns down a film before any decoding if its
 * size, speed or index is unfit; Read then jumps or decodes on to the number asked for and scales
 * that frame. Both readers ask the decoder first and feed it a packet only when it wants more; at
 * the end of the file, an empty packet brings out what it still holds. Each opens the source for
 * itself, so they keep separate places in it.
 */
#include "engine/video/FilmReader.h"

#include "engine/audio/SoundClip.h"
#include "engine/video/VideoClip.h"

namespace engine {

namespace {
constexpr const char* FORMATS = "mov";  // MP4 and its kin
constexpr int LARGEST = 4096;           // pixels a side
constexpr std::int64_t READ_ON = 30;    // so many pictures ahead are reached without a jump

// Whether the file holds all that its index promises: one that was cut off would play into nothing.
bool IsWhole(media::MediaFile& file, AVStream* stream) {
  const int count = avformat_index_get_entries_count(stream);
  if (count == 0) return false;
  const AVIndexEntry* last = avformat_index_get_entry(stream, count - 1);
  // A last entry at 9000 with 500 bytes needs a file of at least 9500.
  return last->pos + last->size <= avio_size(file.Format()->pb);
}
}  // namespace

std::unique_ptr<media::MediaFile> FilmSource::Open(std::string& error) const {
  if (clip) return media::MediaFile::OpenBytes(clip->bytes, FORMATS, error);
  return media::MediaFile::OpenPath(path, FORMATS, error);
}

FilmFacts ReadFilmFacts(const FilmSource& source) {
  std::string error;
  // Goes through the full opening, decoder included, so facts without an error belong to a film
  // that can be opened for playing.
  if (const auto reader = PictureReader::Open(source, error)) return reader->Facts();
  return {.error = error.empty() ? "cannot be read" : error};
}

// --- Pictures ---

std::unique_ptr<PictureReader> PictureReader::Open(const FilmSource& source, std::string& error) {
  auto reader = std::make_unique<PictureReader>();
  reader->m_File = source.Open(error);
  if (!reader->m_File) return nullptr;
  AVStream* stream = reader->m_Stream = reader->m_File->BestStream(AVMEDIA_TYPE_VIDEO);
  if (!stream) {
    error = "no pictures in it";
    return nullptr;
  }
  FilmFacts& facts = reader->m_Facts;
  facts.width = stream->codecpar->width;
  facts.height = stream->codecpar->height;
  facts.picturesPerSecond = av_q2d(av_guess_frame_rate(reader->m_File->Format(), stream, nullptr));
  facts.hasSound = reader->m_File->BestStream(AVMEDIA_TYPE_AUDIO) != nullptr;
  // The lower bound on speed matters later as well: times are worked out by dividing by it.
  const bool isUsual = facts.width > 0 && facts.width <= LARGEST && facts.height > 0 &&
                       facts.height <= LARGEST && facts.picturesPerSecond >= 1 &&
                       facts.picturesPerSecond <= 1000;
  if (!isUsual || !IsWhole(*reader->m_File, stream)) {
    error = isUsual ? "its end is missing" : "its size or speed is out of bounds";
    return nullptr;
  }
  // The duration counts in units of the time base: 150000 units of 1/15000 second at 25 pictures a
  // second make 250.
  facts.pictureCount = std::llround(static_cast<double>(stream->duration) * av_q2d(stream->time_base) *
                                    facts.picturesPerSecond);
  // An unknown duration comes out negative. At least one picture is counted, since Read clamps to
  // the count less one and FilmFeed divides by it.
  if (facts.pictureCount <= 0) facts.pictureCount = std::max<std::int64_t>(stream->nb_frames, 1);
  reader->m_Decoder = media::MediaFile::OpenDecoder(stream, 1, error);
  if (!reader->m_Decoder) return nullptr;
  reader->m_Decoder->max_pixels = LARGEST * LARGEST;  // later ones may be larger
  return reader;
}

std::int64_t PictureReader::NumberOf(const AVFrame& frame) const {
  const std::int64_t start = m_Stream->start_time != AV_NOPTS_VALUE ? m_Stream->start_time : 0;
  const std::int64_t time = frame.best_effort_timestamp;
  // A frame without a time counts as the one after the last.
  if (time == AV_NOPTS_VALUE) return m_Number + 1;
  // Measured from the stream's own start: with units of 1/1000 second, start 1000 and time 3000
  // are 2 seconds, which is picture 50 at 25 a second.
  return std::llround(static_cast<double>(time - start) * av_q2d(m_Stream->time_base) *
                      m_Facts.picturesPerSecond);
}

bool PictureReader::Seek(std::int64_t number) {
  const std::int64_t start = m_Stream->start_time != AV_NOPTS_VALUE ? m_Stream->start_time : 0;
  const double seconds = static_cast<double>(number) / m_Facts.picturesPerSecond;
  // A little later, so that rounding never lands before the key picture itself.
  const auto time =
      static_cast<std::int64_t>((seconds + 0.25 / m_Facts.picturesPerSecond) / av_q2d(m_Stream->time_base));
  // The decoder may still hold pictures from the old place, which would come out after the jump.
  avcodec_flush_buffers(m_Decoder.get());
  // Emptied so that Read can tell, by the missing data, that nothing was decoded since.
  av_frame_unref(m_Frame.get());
  m_Number = -1;
  m_IsAtEnd = false;
  // Lands on a key picture at or before the time; Read decodes on from there.
  return av_seek_frame(m_File->Format(), m_Stream->index, start + time, AVSEEK_FLAG_BACKWARD) >= 0;
}

bool PictureReader::Decode() {
  for (;;) {
    const int result = avcodec_receive_frame(m_Decoder.get(), m_Next.get());
    if (result >= 0) {
      // Receiving clears the frame it is given, so it is done into m_Next. When nothing comes,
      // m_Frame still holds the last picture.
      std::swap(m_Frame, m_Next);
      m_Number = NumberOf(*m_Frame);
      return true;
    }
    // Anything but a wish for more input ends it, as does that wish once the file is used up.
    if (result != AVERROR(EAGAIN) || m_IsAtEnd) return false;
    if (av_read_frame(m_File->Format(), m_Packet.get()) < 0) {
      m_IsAtEnd = true;
      avcodec_send_packet(m_Decoder.get(), nullptr);
      continue;
    }
    // Damaged pictures are left out; the one before stays on.
    if (m_Packet->stream_index == m_Stream->index) avcodec_send_packet(m_Decoder.get(), m_Packet.get());
    // Packets of other streams are released here too.
    av_packet_unref(m_Packet.get());
  }
}

bool PictureReader::Read(std::int64_t number, Pixels& pixels, int width, int height) {
  number = std::clamp<std::int64_t>(number, 0, m_Facts.pictureCount - 1);
  // From picture 100, number 130 is reached by decoding on, while 131 or 99 takes a jump.
  if (number < m_Number || number > m_Number + READ_ON) Seek(number);
  // If decoding stops early, the last picture reached is used in place of the one asked for.
  while (m_Number < number && Decode()) {
  }
  if (!m_Frame->data[0]) return false;
  pixels.width = width > 0 ? width : m_Facts.width;
  pixels.height = height > 0 ? height : m_Facts.height;
  pixels.bytes.resize(static_cast<std::size_t>(pixels.width) * pixels.height * 4);
  // The old scaler is handed over by release, since the call either reuses or frees it; keeping it
  // here would free it twice.
  m_Scaler.reset(sws_getCachedContext(
      m_Scaler.release(), m_Frame->width, m_Frame->height, static_cast<AVPixelFormat>(m_Frame->format),
      pixels.width, pixels.height, AV_PIX_FMT_RGBA, SWS_BILINEAR, nullptr, nullptr, nullptr));
  if (!m_Scaler) return false;
  const int* colors =
      sws_getCoefficients(m_Frame->colorspace == AVCOL_SPC_BT709 ? SWS_CS_ITU709 : SWS_CS_ITU601);
  sws_setColorspaceDetails(m_Scaler.get(), colors, m_Frame->color_range == AVCOL_RANGE_JPEG, colors, 1, 0,
                           1 << 16, 1 << 16);
  // The scaler writes up to 32 pixels at a time, also past the end of a row, or leaves that end out.
  const int row = pixels.width * 4, padded = (pixels.width + 31) / 32 * 128;
  // For a width of 100, a row has 400 bytes and its padded one 512.
  m_Rows.resize(static_cast<std::size_t>(padded) * pixels.height);
  std::uint8_t* const rows[] = {m_Rows.data()};
  if (sws_scale(m_Scaler.get(), m_Frame->data, m_Frame->linesize, 0, m_Frame->height, rows, &padded) <= 0)
    return false;
  for (int y = 0; y < pixels.height; ++y) {
    // Copies row by row, leaving the padding behind, so that the result is closely packed.
    std::memcpy(pixels.bytes.data() + static_cast<std::size_t>(y) * row,
                m_Rows.data() + static_cast<std::size_t>(y) * padded, row);
  }
  return true;
}

// --- Sound ---

std::unique_ptr<SoundReader> SoundReader::Open(const FilmSource& source) {
  std::string error;
  auto reader = std::make_unique<SoundReader>();
  reader->m_File = source.Open(error);
  reader->m_Stream = reader->m_File ? reader->m_File->BestStream(AVMEDIA_TYPE_AUDIO) : nullptr;
  // No sound track and no access look the same to the caller; FilmFeed then plays without sound.
  if (!reader->m_Stream) return nullptr;
  reader->m_Decoder = media::MediaFile::OpenDecoder(reader->m_Stream, 1, error);
  if (!reader->m_Decoder) return nullptr;
  return reader;
}

void SoundReader::Seek(double seconds) {
  // The jump may land earlier than asked, so Read needs this time to cut off what comes before it.
  m_Start = seconds;
  m_IsAtEnd = false;
  avcodec_flush_buffers(m_Decoder.get());
  av_seek_frame(m_File->Format(), m_Stream->index,
                static_cast<std::int64_t>(seconds / av_q2d(m_Stream->time_base)), AVSEEK_FLAG_BACKWARD);
}

std::span<const float> SoundReader::Read() {
  for (;;) {
    int result = avcodec_receive_frame(m_Decoder.get(), m_Frame.get());
    if (result >= 0) {
      const int room = m_Converter.Room(m_Frame.get());
      m_Samples.resize(static_cast<std::size_t>(room) * 2);
      const int count = m_Converter.Convert(m_Frame.get(), m_Samples.data(), room);
      // An empty span also stands for a failure, which the caller takes for the end.
      if (count < 0) return {};
      const double time = static_cast<double>(m_Frame->best_effort_timestamp) * av_q2d(m_Stream->time_base);
      // With a start at 2 seconds and a frame at 1.99, the first hundredth of a second is dropped.
      // The clamp leaves later frames whole and never drops more than there is.
      const double early =
          std::clamp(std::round((m_Start - time) * SOUND_RATE), 0.0, static_cast<double>(count));
      const auto dropped = static_cast<std::size_t>(early);
      if (dropped == static_cast<std::size_t>(count)) continue;
      // Doubled, as each moment has two samples. The span looks into m_Samples and holds until the
      // next Read.
      return std::span(m_Samples).subspan(dropped * 2, (static_cast<std::size_t>(count) - dropped) * 2);
    }
    if (result != AVERROR(EAGAIN) || m_IsAtEnd) return {};
    if (av_read_frame(m_File->Format(), m_Packet.get()) < 0) {
      m_IsAtEnd = true;
      avcodec_send_packet(m_Decoder.get(), nullptr);
      continue;
    }
    if (m_Packet->stream_index == m_Stream->index) avcodec_send_packet(m_Decoder.get(), m_Packet.get());
    av_packet_unref(m_Packet.get());
  }
}

}  // namespace engine
