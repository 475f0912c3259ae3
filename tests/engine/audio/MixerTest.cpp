/*
 * Plays channels through a Mixer and compares the rendered samples with computed ones, often for
 * exact equality. Time moves only when a test calls Render, directly or through Listen, so starts,
 * pauses and ends can be placed to the sample. The tests cover scheduling, looping, volume, echo,
 * clips, streams and the absence of clicks.
 */
#include "engine/audio/Mixer.h"

#include <cmath>
#include <numeric>

#include <gtest/gtest.h>

#include "engine/audio/SoundChannel.h"
#include "engine/audio/SoundStream.h"

namespace engine {
namespace {

// A power of two, so scaling 16-bit values to floats and back loses nothing and the tests may
// compare exactly.
constexpr float SCALE = 1.0f / 32768;

// Every sample has its own value, so that a missing, doubled or moved one shows.
SoundClipPtr Ramp(int length, int first = 1) {
  std::vector<std::int16_t> samples(static_cast<std::size_t>(length) * 2);
  for (int i = 0; i < length; ++i) samples[i * 2] = samples[i * 2 + 1] = static_cast<std::int16_t>(first + i);
  return SoundClip::FromSamples(std::move(samples));
}

SoundClipPtr Constant(int length, std::int16_t value) {
  return SoundClip::FromSamples(std::vector<std::int16_t>(static_cast<std::size_t>(length) * 2, value));
}

// Gives each test a mixer of its own, whose time starts anew. Channels are declared inside the
// tests and so end before the mixer that they refer to.
class MixerTest : public testing::Test {
 protected:
  // The left side, in steps of 16-bit samples. Odd block sizes, as devices have them.
  std::vector<float> Listen(std::size_t count) {
    std::vector<float> heard;
    while (heard.size() < count) {
      // A count of 9000, for instance, becomes twenty blocks of 441 and one of 180, so block
      // borders fall in the middle of clips.
      const std::size_t block = std::min<std::size_t>(count - heard.size(), 441);
      std::vector<float> output(block * 2);
      mixer.Render(output.data(), block);
      for (std::size_t i = 0; i < block; ++i) heard.push_back(output[i * 2] / SCALE);
    }
    return heard;
  }

  Mixer mixer;
  // The last sample that the listen of NeverClicks heard. It is kept between calls, so that a jump
  // right at the border of two calls is measured too.
  float m_Last = 0;
};

TEST_F(MixerTest, GoesFromIntroToLoopWithoutAGap) {
  SoundChannel intro(mixer), loop(mixer);
  intro.SetClip(Ramp(5000));
  loop.SetClip(Ramp(3000, 10001));
  loop.SetLooping(true);
  // A lead of 0.1 seconds is 4800 samples, the silence that the expected values begin with. The
  // intro then ends at 9800, where the loop must set in.
  const double start = mixer.Now() + 0.1;
  intro.PlayAt(start);
  loop.PlayAt(start + intro.Clip()->Seconds());
  EXPECT_TRUE(loop.IsPlaying());

  std::vector<float> expected(4800, 0.0f);
  for (int i = 0; i < 5000; ++i) expected.push_back(static_cast<float>(1 + i));
  for (int pass = 0; pass < 3; ++pass) {
    for (int i = 0; i < 3000; ++i) expected.push_back(static_cast<float>(10001 + i));
  }
  EXPECT_EQ(Listen(9000), std::vector<float>(expected.begin(), expected.begin() + 9000));
  // The loop is scheduled but has not begun after 9000 samples, so its place is still the start.
  EXPECT_EQ(loop.Position(), 0);
  const std::vector<float> rest = Listen(expected.size() - 9000);
  EXPECT_EQ(rest, std::vector<float>(expected.begin() + 9000, expected.end()));
  EXPECT_FALSE(intro.IsPlaying());
  EXPECT_TRUE(loop.IsPlaying());
}

TEST_F(MixerTest, KeepsFourteenStemsInStep) {
  constexpr int LENGTH = 2011;
  std::vector<std::unique_ptr<SoundChannel>> stems;
  for (int i = 0; i < 14; ++i) {
    stems.push_back(std::make_unique<SoundChannel>(mixer));
    stems.back()->SetClip(Ramp(LENGTH));
    stems.back()->SetLooping(true);
    // One stem is held back here and started later with the same start time.
    if (i != 9) stems.back()->PlayAt(0.2);
  }
  Listen(30000);
  // By now 30000 samples have passed and the start lay at 9600, so the stem is 20400 late. That is
  // ten rounds of 2011 and 290 more, so it has to come in at sample 290 of the clip.
  stems[9]->PlayAt(0.2);  // late: it joins at the place that it would have reached
  stems[3]->SetVolume(0);
  // A null output lets a minute pass without giving out samples. The stem with volume 0 must move
  // on with the others meanwhile.
  mixer.Render(nullptr, 60 * SOUND_RATE);
  stems[3]->SetVolume(1);
  // Leaves the restored volume time to reach its full value before samples are compared.
  Listen(2000);

  // Samples since the common start, here 2902400. The remainder by 2011 is 527, so the first value
  // heard is 14 * 528 = 7392. Even the highest sum, 14 * 2011 = 28154, stays below full scale.
  const std::int64_t played = std::llround(mixer.Now() * SOUND_RATE) - SOUND_RATE / 5;
  const std::vector<float> heard = Listen(5000);
  for (int i = 0; i < 5000; ++i) ASSERT_EQ(heard[i], 14 * (1 + (played + i) % LENGTH)) << i;
}

TEST_F(MixerTest, SaysWhetherItPlays) {
  SoundChannel channel(mixer);
  channel.Play();
  EXPECT_FALSE(channel.IsPlaying()) << "without a clip";
  channel.SetClip(Ramp(1000));
  channel.PlayAt(mixer.Now() + 1);
  EXPECT_TRUE(channel.IsPlaying()) << "while scheduled";
  // One second of lead and 999 of the 1000 samples, so exactly one is left to play.
  mixer.Render(nullptr, SOUND_RATE + 999);
  EXPECT_TRUE(channel.IsPlaying()) << "up to the last sample";
  Listen(1);
  EXPECT_FALSE(channel.IsPlaying());
  EXPECT_EQ(channel.Position(), 0);

  channel.PlayAt(mixer.Now() - 1);
  EXPECT_FALSE(channel.IsPlaying()) << "it would have ended by now";

  channel.Play();
  Listen(100);
  channel.Pause();
  EXPECT_FALSE(channel.IsPlaying());
  EXPECT_TRUE(channel.IsPaused());
  Listen(5000);
  channel.Resume();
  // The 5000 samples rendered during the pause do not count: the place is still the 100 played
  // before it.
  EXPECT_EQ(channel.Position(), 100.0 / SOUND_RATE);
  channel.SetPosition(500.0 / SOUND_RATE);
  EXPECT_EQ(channel.Position(), 500.0 / SOUND_RATE);
  channel.Stop();
  channel.Play();
  EXPECT_EQ(channel.Position(), 0) << "a stop forgets the place";
}

TEST_F(MixerTest, FallsSilentWhenItsClipIsReleased) {
  SoundChannel channel(mixer);
  // The local pointer ends with the lambda, so the test itself holds no owner of the clip, only a
  // weak pointer to watch it by.
  const std::weak_ptr<const SoundClip> clip = [&] {
    const SoundClipPtr sound = Constant(48000, 8000);
    channel.SetClip(sound);
    return sound;
  }();
  channel.Play();
  Listen(1000);
  // The locked pointer lasts until the end of this statement, so the clip can only be gone after
  // the call has returned.
  mixer.TakeAway(*clip.lock());
  EXPECT_TRUE(clip.expired());
  EXPECT_FALSE(channel.IsPlaying());
  const std::vector<float> heard = Listen(2000);
  // The sound was at 8000, so the first sample afterwards must still be near that and fade from
  // there.
  EXPECT_GT(heard[0], 7000) << "a hard cut clicks";
  EXPECT_EQ(heard.back(), 0);
  channel.Play();
  EXPECT_FALSE(channel.IsPlaying());
}

TEST_F(MixerTest, ChangesTheVolumeInAFewMilliseconds) {
  SoundChannel channel(mixer);
  channel.SetClip(Constant(48000, 10000));
  channel.SetVolume(0.5f);
  channel.Play();
  EXPECT_EQ(Listen(1)[0], 5000) << "a start is no change";
  channel.SetVolume(1);
  std::vector<float> heard = Listen(SOUND_RATE / 30);
  EXPECT_EQ(heard.back(), 10000) << "within a frame";
  // From 5000 to 10000 in steps below 100 takes more than 50 samples, while the check before
  // allows 1600.
  for (std::size_t i = 1; i < heard.size(); ++i) EXPECT_LT(std::abs(heard[i] - heard[i - 1]), 100);
  // A volume that is not a number has to end in silence and must not spread into the output.
  channel.SetVolume(std::nanf(""));
  EXPECT_EQ(Listen(SOUND_RATE / 30).back(), 0);
}

TEST_F(MixerTest, EchoesAfterTheEndOfTheSound) {
  SoundChannel channel(mixer);
  channel.SetClip(Constant(100, 8000));
  // A delay of 10 milliseconds is 480 samples. The first repeat has 8000 * 0.5 = 4000 by wet, the
  // second half of that by decay. Sample 300 lies between the sound and its first repeat.
  channel.SetEcho(Echo{.delay = 10, .decay = 0.5f, .wet = 0.5f, .dry = 1});
  channel.Play();
  const std::vector<float> heard = Listen(48000);
  EXPECT_EQ(heard[50], 8000);
  EXPECT_EQ(heard[300], 0);
  EXPECT_EQ(heard[480 + 50], 4000);
  EXPECT_EQ(heard[960 + 50], 2000);
  EXPECT_FALSE(channel.IsPlaying());
  EXPECT_EQ(heard.back(), 0);
}

TEST_F(MixerTest, ShowsTheClipsOwnSamplesToTheLips) {
  SoundChannel channel(mixer);
  channel.SetVolume(0);
  channel.SetClip(Ramp(1000, -500));
  channel.Play();
  mixer.Render(nullptr, 900);
  float samples[128];
  channel.CopySamples(samples);
  // After 900 samples the ramp from -500 stands at 400. Only 100 samples of the clip are left, so
  // the rest of the buffer is zero. The volume of 0 has no effect here.
  EXPECT_EQ(samples[0], 400 * SCALE);
  EXPECT_EQ(samples[99], 499 * SCALE);
  EXPECT_EQ(samples[100], 0);
  channel.SetPosition(0);
  // The new place shows at once, without a Render in between.
  channel.CopySamples(samples);
  EXPECT_EQ(samples[0], -500 * SCALE);
}

TEST_F(MixerTest, PlaysAStreamUntilItHasEndedAndRunDry) {
  SoundChannel channel(mixer);
  // Room for 0.05 seconds is 2400 sample pairs, so the first Push takes that many of the 3000.
  const auto stream = std::make_shared<SoundStream>(0.05);
  channel.SetStream(stream);
  channel.Play();
  EXPECT_EQ(Listen(100)[99], 0);
  std::vector<float> pairs(3000 * 2);
  for (std::size_t i = 0; i < pairs.size(); ++i) pairs[i] = static_cast<float>(i / 2) * SCALE;
  EXPECT_EQ(stream->Push(pairs), 2400u) << "as much as there is room for";
  std::vector<float> heard = Listen(2000);
  // Listening has made room for 2000 pairs, so the remaining 600 all fit.
  EXPECT_EQ(stream->Push(std::span(pairs).subspan(2400 * 2)), 600u);
  stream->End();
  // An ended stream still plays what it holds: 2400 - 2000 + 600 = 1000 pairs.
  EXPECT_TRUE(channel.IsPlaying());
  const std::vector<float> rest = Listen(2000);
  heard.insert(heard.end(), rest.begin(), rest.end());
  std::vector<float> expected(3000);
  std::iota(expected.begin(), expected.end(), 0.0f);
  EXPECT_EQ(std::vector<float>(heard.begin(), heard.begin() + 3000), expected);
  EXPECT_FALSE(channel.IsPlaying());
}

// Whatever happens to a sound in mid-wave, no sample lies far from the one before: neither then nor when the
// echo repeats it.
TEST_F(MixerTest, NeverClicks) {
  const auto listen = [this](std::size_t count) {
    const std::vector<float> heard = Listen(count);
    float widest = 0;
    for (std::size_t i = 0; i < count; ++i)
      widest = std::max(widest, std::abs(heard[i] - std::exchange(m_Last, heard[i])));
    return widest;
  };
  std::vector<std::int16_t> wave;
  // One wave takes 480 samples and moves by at most about 79 from one to the next, well under the
  // limit of 300. The clip is exactly 100 waves long, so its own loop makes no jump.
  for (int i = 0; i < 480 * 100; ++i)
    wave.insert(wave.end(), 2, static_cast<std::int16_t>(6000 * std::cos(i * 6.2831853 / 480)));
  const SoundClipPtr clip = SoundClip::FromSamples(wave);

  using Deed = std::function<void(std::unique_ptr<SoundChannel>&)>;
  const std::pair<const char*, Deed> DEEDS[] = {
      {"stop", [](auto& channel) { channel->Stop(); }},
      {"pause", [&](auto& channel) { channel->Pause(), listen(1000), channel->Resume(); }},
      {"seek", [](auto& channel) { channel->SetPosition(0); }},
      {"other volume", [](auto& channel) { channel->SetVolume(0.2f); }},
      {"other clip", [](auto& channel) { channel->SetClip(nullptr); }},
      {"echo off", [](auto& channel) { channel->SetEcho(std::nullopt); }},
      {"echo on", [](auto& channel) { channel->SetEcho(std::nullopt), channel->SetEcho(Echo{.delay = 90}); }},
      {"other echo", [](auto& channel) { channel->SetEcho(Echo{.delay = 100, .wet = 0.3f, .dry = 0.2f}); }},
      {"end", [](auto& channel) { channel.reset(); }},
  };
  for (const auto& [name, deed] : DEEDS) {
    SCOPED_TRACE(name);
    auto channel = std::make_unique<SoundChannel>(mixer);
    channel->SetEcho(Echo{.delay = 100});
    channel->SetClip(clip);
    channel->SetLooping(true);
    channel->Play();
    // The wave begins at its peak of 6000, and a plain start is heard at full level at once. After
    // this seek the sound has to rise gently instead.
    channel->SetPosition(0);
    // 12340 is 25 waves and 340 samples, so the deed falls in the middle of a wave.
    EXPECT_LT(listen(12'340), 300);
    deed(channel);
    // The echo comes back every 4800 samples, so this is long enough to hear it repeat the moment
    // of the deed.
    EXPECT_LT(listen(12'000), 300);
    channel.reset();
    listen(1000);
  }

  SoundChannel film(mixer);
  const auto stream = std::make_shared<SoundStream>();
  film.SetStream(stream);
  film.Play();
  for (int part = 0; part < 2; ++part) {  // it comes too late, and ends in mid-wave
    // A level of 0.2 is about 6554 steps, so setting in or breaking off at once would far exceed
    // the limit.
    stream->Push(std::vector<float>(3000, 0.2f));
    EXPECT_LT(listen(3000), 300);
  }
  stream->End();
  film.SetStream(nullptr);
  EXPECT_LT(listen(1000), 300);
}

}  // namespace
}  // namespace engine
