/*
 * Encodes 16-bit stereo samples into a complete sound file in memory by way of FFmpeg. The samples
 * pass through a converter into the encoder's own format, then through the encoder, whose packets
 * go to the muxer and into a growing buffer. The header must be written before the first packet,
 * and the encoder drained before the trailer. Failures checked on the way are thrown as
 * std::runtime_error.
 */
#include "EncodedSound.h"

#include <stdexcept>

#include "engine/audio/MediaFile.h"

extern "C" {
#include <libavutil/opt.h>
}

namespace {

void Check(int result) {
  if (result < 0) throw std::runtime_error(engine::media::ErrorText(result));
}

// Sends one frame and writes whatever packets are ready, which may be none or several. A null
// frame tells the encoder that no more will come, so it gives out what it still holds.
void Write(AVFormatContext* file, AVCodecContext* encoder, const AVFrame* frame) {
  Check(avcodec_send_frame(encoder, frame));
  const engine::media::Owned<AVPacket> packet(av_packet_alloc());
  while (avcodec_receive_packet(encoder, packet.get()) >= 0) {
    // The muxer may have chosen another time base for the stream when it wrote the header.
    av_packet_rescale_ts(packet.get(), encoder->time_base, file->streams[0]->time_base);
    Check(av_interleaved_write_frame(file, packet.get()));
  }
}

}  // namespace

std::string EncodeSound(const std::vector<std::int16_t>& interleaved, int rate, const char* format,
                        const char* codec) {
  const AVCodec* kind = avcodec_find_encoder_by_name(codec);
  if (!kind) throw std::runtime_error(std::string("no encoder ") + codec);
  const engine::media::Owned<AVCodecContext> encoder(avcodec_alloc_context3(kind));
  encoder->sample_rate = rate;
  encoder->sample_fmt = kind->sample_fmts[0];
  encoder->bit_rate = 192000;
  encoder->time_base = {1, rate};
  av_channel_layout_default(&encoder->ch_layout, 2);

  AVFormatContext* file = nullptr;
  Check(avformat_alloc_output_context2(&file, nullptr, format, nullptr));
  // This has to be settled before the encoder is opened, since it decides where the encoder puts
  // its headers.
  if (file->oformat->flags & AVFMT_GLOBALHEADER) encoder->flags |= AV_CODEC_FLAG_GLOBAL_HEADER;
  Check(avcodec_open2(encoder.get(), kind, nullptr));
  AVStream* stream = avformat_new_stream(file, nullptr);
  stream->time_base = encoder->time_base;
  Check(avcodec_parameters_from_context(stream->codecpar, encoder.get()));
  Check(avio_open_dyn_buf(&file->pb));
  // An MP4 file otherwise tells its length in milliseconds.
  av_opt_set_int(file->priv_data, "movie_timescale", rate, 0);
  Check(avformat_write_header(file, nullptr));

  SwrContext* converter = nullptr;
  AVChannelLayout stereo = AV_CHANNEL_LAYOUT_STEREO;
  Check(swr_alloc_set_opts2(&converter, &stereo, encoder->sample_fmt, rate, &stereo, AV_SAMPLE_FMT_S16, rate,
                            0, nullptr));
  Check(swr_init(converter));
  const int length = static_cast<int>(interleaved.size() / 2);
  // A frame size of 0 means that the encoder takes any length. With steps of 4096, 30011 sample
  // pairs make seven full frames and a last one of 1339.
  const int step = encoder->frame_size > 0 ? encoder->frame_size : 4096;
  for (int at = 0; at < length; at += step) {
    const engine::media::Owned<AVFrame> frame(av_frame_alloc());
    frame->nb_samples = std::min(step, length - at);
    frame->format = encoder->sample_fmt;
    frame->sample_rate = rate;
    // The time base is one sample, so the index of the first sample is also the time stamp.
    frame->pts = at;
    av_channel_layout_copy(&frame->ch_layout, &encoder->ch_layout);
    Check(av_frame_get_buffer(frame.get(), 0));
    const auto* source = reinterpret_cast<const std::uint8_t*>(interleaved.data() + at * 2);
    // Both rates are equal, so only the format changes and as many samples come out as go in.
    Check(swr_convert(converter, frame->extended_data, frame->nb_samples, &source, frame->nb_samples));
    Write(file, encoder.get(), frame.get());
  }
  Write(file, encoder.get(), nullptr);
  Check(av_write_trailer(file));
  swr_free(&converter);
  std::uint8_t* bytes = nullptr;
  // The buffer now belongs to this function, which copies it into the string and then frees it.
  const int size = avio_close_dyn_buf(file->pb, &bytes);
  file->pb = nullptr;
  std::string result(reinterpret_cast<char*>(bytes), static_cast<std::size_t>(size));
  av_free(bytes);
  avformat_free_context(file);
  return result;
}
