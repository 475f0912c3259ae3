/*
 * Encodes known samples with EncodeSound, decodes them with SoundClip and compares the two. Clips
 * come out as stereo at 48000 samples a second whatever the file's rate. Lossless files at that
 * rate must match exactly and the others within a tolerance. Further tests build or spoil the
 * bytes of a file by hand, to see that the result is a usable clip or a null one.
 */
#include "engine/audio/SoundClip.h"

#include <cmath>
#include <random>

extern "C" {
#include <libavutil/crc.h>
}

#include <gtest/gtest.h>

#include "EncodedSound.h"
#include "engine/audio/FlacFrames.h"

namespace engine {
namespace {

// The sides carry different tones, 440 and 660 waves a second, so swapped or merged sides would
// show.
std::vector<std::int16_t> Chord(int length, int rate) {
  std::vector<std::int16_t> samples;
  for (int i = 0; i < length; ++i) {
    samples.push_back(static_cast<std::int16_t>(12000 * std::sin(i * 440 * 6.2831853 / rate)));
    samples.push_back(static_cast<std::int16_t>(12000 * std::sin(i * 660 * 6.2831853 / rate)));
  }
  return samples;
}

struct Kind {
  const char* format;
  const char* codec;
  int rate;
  int tolerance;  // of a sample's value
};
// Lossless kinds at 48000 allow no difference. The last one is lossless too, but has to be
// resampled from 44100, which costs some exactness.
const Kind KINDS[] = {
    {"flac", "flac", 48000, 0},         {"wav", "pcm_s16le", 48000, 0}, {"ogg", "libvorbis", 48000, 1500},
    {"mp3", "libmp3lame", 48000, 1500}, {"mp4", "aac", 48000, 1500},    {"flac", "flac", 44100, 200},
};

// A loop is scheduled at the end of its intro: one sample too many or too few is heard.
TEST(SoundClip, HasTheExactLengthAndPlaceOfWhatWasEncoded) {
  constexpr int LENGTH = 30011;
  for (const Kind& kind : KINDS) {
    SCOPED_TRACE(std::string(kind.codec) + " " + std::to_string(kind.rate));
    const SoundClipPtr clip =
        SoundClip::Decode(EncodeSound(Chord(LENGTH, kind.rate), kind.rate, kind.format, kind.codec), "chord");
    ASSERT_TRUE(clip);
    // At 44100 the length becomes 30011 * 48000 / 44100, about 32665.03, and so 32665.
    EXPECT_EQ(clip->Length(), std::llround(LENGTH * 48000.0 / kind.rate));
    // The same tones computed at the clip's rate, so resampled sound can be compared sample by
    // sample.
    const std::vector<std::int16_t> expected = Chord(static_cast<int>(clip->Length()), 48000);
    const std::vector<std::int16_t> samples = clip->Samples();
    int worst = 0;
    // Leaves out 4000 values, which is 2000 sample pairs, at each end; the exact length is checked
    // above.
    for (std::size_t i = 4000; i < expected.size() - 4000; ++i) {
      worst = std::max(worst, std::abs(samples[i] - expected[i]));
    }
    EXPECT_LE(worst, kind.tolerance);
  }
}

TEST(SoundClip, KeepsTheWildestSamplesExactly) {
  std::vector<std::int16_t> samples;
  std::uint32_t noise = 1;
  for (int i = 0; i < 700; ++i) {
    // The sides lie at opposite extremes and swap with each sample. Their difference is 65535,
    // which no longer fits into 16 bits.
    const std::int16_t full = i % 2 ? 32767 : -32768;
    samples.insert(samples.end(), {full, static_cast<std::int16_t>(~full)});
  }
  for (int i = 0; i < 1402; ++i)
    samples.push_back(static_cast<std::int16_t>((noise = noise * 69069 + 1) >> 16));
  EXPECT_EQ(SoundClip::FromSamples(samples)->Samples(), samples);
}

// A second of each thing that a coder writes in a way of its own, and a last frame that is not full.
std::vector<std::int16_t> Medley() {
  const std::vector<std::int16_t> chord = Chord(SOUND_RATE, SOUND_RATE);
  std::mt19937 random(3);
  std::vector<std::int16_t> samples;
  for (int i = 0; i < 8 * SOUND_RATE + 77; ++i) {
    const int low = chord[i % SOUND_RATE * 2], high = chord[i % SOUND_RATE * 2 + 1];
    // Dividing by 300 leaves a hiss of at most 109 either way, so the two sides become almost but
    // not quite equal.
    const int noise = static_cast<std::int16_t>(random()), hiss = noise / 300;
    const std::pair<int, int> things[] = {{low, high},         {0, -5},
                                          {noise, ~noise},     {low, low + hiss},
                                          {low + hiss, low},   {low + hiss, low - hiss},
                                          {low & ~15, i % 99}, {noise, static_cast<std::int16_t>(random())}};
    // Each second takes the next pair of the table. The 77 samples after the eighth second wrap
    // round to the first pair.
    const auto [left, right] = things[i / SOUND_RATE % std::size(things)];
    samples.insert(samples.end(), {static_cast<std::int16_t>(left), static_cast<std::int16_t>(right)});
  }
  return samples;
}

TEST(SoundClip, PlaysMusicStraightFromItsFile) {
  const std::vector<std::int16_t> samples = Medley();
  std::string bytes = EncodeSound(samples, SOUND_RATE, "flac", "flac");
  ASSERT_TRUE(FlacFrames::Index(bytes));
  const SoundClipPtr clip = SoundClip::Decode(bytes, "medley");
  EXPECT_TRUE(clip->Samples() == samples);
  SoundClip::Block room;
  // Sample pair 5001 comes first in the result, so index 1 is its right side.
  EXPECT_EQ(clip->Unpack(5001, room)[1], samples[5001 * 2 + 1]);

  EXPECT_FALSE(SoundClip::Decode(bytes.substr(0, bytes.size() / 2), "cut off"));
  bytes[bytes.size() / 2] ^= 1;
  EXPECT_FALSE(FlacFrames::Index(bytes));
}

// Sums up everything that the frame holds so far, so it must be called right where the checksum
// belongs. The low byte goes first, which with these tables gives the order that FLAC expects.
void AddChecksum(std::string& frame, AVCRCId kind, int size) {
  const std::uint32_t sum =
      av_crc(av_crc_get_table(kind), 0, reinterpret_cast<const std::uint8_t*>(frame.data()), frame.size());
  for (int i = 0; i < size; ++i) frame += static_cast<char>(sum >> i * 8);
}

// Each frame says itself how many sides it has, whatever the file says.
TEST(SoundClip, IsSilentWhereMusicTurnsMono) {
  constexpr int FRAMES = 96, LENGTH = 4608;
  std::string bytes =
      EncodeSound(std::vector<std::int16_t>(FRAMES * LENGTH * 2, 5), SOUND_RATE, "flac", "flac");
  // Keeps the headers up to the first frame. They still promise 96 * 4608 samples, which the
  // frames made below provide.
  bytes.resize(bytes.find("\xFF\xF8"));
  for (int i = 0; i < FRAMES; ++i) {
    const bool isMono = i >= FRAMES / 2;
    std::string frame = {'\xFF', '\xF8', '\x5A', isMono ? '\x08' : '\x18', static_cast<char>(i)};
    AddChecksum(frame, AV_CRC_8_ATM, 1);
    // A mono frame starts at side 1 and so gets one value, a stereo frame gets two.
    for (int side = isMono; side < 2; ++side) frame += {0, 0, 5};  // one value for all samples
    AddChecksum(frame, AV_CRC_16_ANSI, 2);
    bytes += frame;
  }
  const std::vector<std::int16_t> samples = SoundClip::Decode(bytes, "half mono")->Samples();
  EXPECT_EQ(samples.front(), 5);
  // The index counts single values: 48 stereo frames of 4608 pairs are 442368 of them, so this is
  // the first sample of the first mono frame.
  EXPECT_EQ(samples[FRAMES * LENGTH], 0);
}

// To FFmpeg each picture is a stream.
TEST(SoundClip, MayHaveSeveralCovers) {
  std::string bytes = EncodeSound(Chord(480, 48000), 48000, "flac", "flac");
  std::string cover(46, '\0');
  cover.replace(0, 21, {6, 0, 0, 42, 0, 0, 0, 3, 0, 0, 0, 9, 'i', 'm', 'a', 'g', 'e', '/', 'p', 'n', 'g'});
  cover[44] = 1;
  // A FLAC file starts with a 4-byte mark and a first block of 4 + 34 bytes, so 42 is the border
  // behind it. The pictures must go between blocks, not into one.
  for (int i = 0; i < 6; ++i) bytes.insert(42, cover);
  EXPECT_TRUE(SoundClip::Decode(bytes, "covers"));
}

TEST(SoundClip, RefusesADamagedFile) {
  std::string bytes = EncodeSound(Chord(48000, 48000), 48000, "flac", "flac");
  EXPECT_FALSE(SoundClip::Decode(bytes.substr(0, bytes.size() / 2), "cut off"));
  EXPECT_FALSE(SoundClip::Decode("", "empty"));
  // A playlist that names another file must be refused and not followed.
  EXPECT_FALSE(SoundClip::Decode("#EXTM3U\n#EXTINF:1,\nfile:///etc/passwd\n", "list"));
  bytes[bytes.size() / 2] ^= 1;
  EXPECT_FALSE(SoundClip::Decode(bytes, "one bit"));
  bytes = EncodeSound(Chord(480, 48000), 48000, "wav", "pcm_s16le");
  AV_WL32(&bytes[24], 1'000'000);  // some such rates would take gigabytes
  EXPECT_FALSE(SoundClip::Decode(bytes, "an impossible rate"));
}

// Whatever a damaged download holds, reading it ends with a clip or with none. Worth running with the
// sanitizers.
TEST(SoundClip, SurvivesDamage) {
  std::mt19937 random(7);
  for (const Kind& kind : KINDS) {
    const std::string sound = EncodeSound(Chord(9000, kind.rate), kind.rate, kind.format, kind.codec);
    for (int round = 0; round < 60; ++round) {
      std::string bytes = sound;
      // Between one and nine bytes change. Odd rounds strike anywhere in the file, even ones only
      // within the first 200 bytes.
      for (int i = 0; i < 1 + round % 9; ++i) {
        // Headers matter most.
        const std::size_t reach = round % 2 ? bytes.size() : std::min<std::size_t>(bytes.size(), 200);
        bytes[random() % reach] = static_cast<char>(random());
      }
      // Every fifth round also cuts the file at a random length, possibly down to nothing.
      if (round % 5 == 0) bytes.resize(random() % bytes.size());
      SoundClip::Decode(bytes, "damaged");
    }
  }
}

}  // namespace
}  // namespace engine
