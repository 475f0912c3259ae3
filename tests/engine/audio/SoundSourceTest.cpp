/*
 * Plays sounds from components on scene nodes while a virtual clock drives the frames. Time passes
 * only through frame::Run, so the number of frames and the recorded samples can be foretold
 * exactly. The second test follows a sound as its node is hidden and shown again.
 */
#include "engine/audio/SoundSource.h"

#include <gtest/gtest.h>

#include "engine/base/Clock.h"
#include "engine/scene/Frame.h"
#include "engine/scene/Scenes.h"

namespace engine {
namespace {

constexpr float FRAME = 1.0f / clock::FRAMES_PER_SECOND;

SoundClipPtr Constant(int length, std::int16_t value) {
  return SoundClip::FromSamples(std::vector<std::int16_t>(static_cast<std::size_t>(length) * 2, value));
}

TEST(SoundSource, KeepsTheTimeOfTheVirtualClock) {
  clock::UseVirtual(1'700'000'000);
  const Ref<Node> node = Node::Create("Music");
  const Ref<SoundSource> source = node->Add<SoundSource>();
  source->SetClip(Constant(SOUND_RATE, 1000));
  sound::Record();
  const double start = sound::Now();
  source->PlayAt(start + 1);
  int frames = 0;
  // One second of lead and one of sound take 60 frames of a thirtieth. The bound of 100 ends the
  // loop if the sound never does.
  for (; source->IsPlaying() && frames < 100; ++frames) frame::Run(FRAME);
  EXPECT_EQ(frames, 60) << "a wait for its end takes the lead and its length";
  EXPECT_NEAR(sound::Now() - start, 2, 1e-6);

  const std::vector<float> heard = sound::TakeRecording();
  ASSERT_EQ(heard.size(), 2u * 2 * SOUND_RATE);
  // The recording holds both sides in turn, so the last value of the first second has index 95999
  // and the sound begins at 96000.
  EXPECT_EQ(heard[2 * SOUND_RATE - 1], 0);
  EXPECT_EQ(heard[2 * SOUND_RATE], 1000 / 32768.0f);
  Destroy(node);
}

TEST(SoundSource, EndsWhenItsNodeIsHidden) {
  clock::UseVirtual(1'700'000'000);
  const Ref<Node> node = Node::Create("Effect");
  const Ref<SoundSource> source = node->Add<SoundSource>();
  source->SetClip(Constant(SOUND_RATE, 1000));
  source->Play();
  EXPECT_TRUE(source->IsPlaying());
  node->SetActive(false);
  EXPECT_FALSE(source->IsPlaying());
  source->Play();
  EXPECT_FALSE(source->IsPlaying());
  node->SetActive(true);
  // Showing the node again does not bring the sound back: it takes a new Play.
  EXPECT_FALSE(source->IsPlaying());
  source->Play();
  EXPECT_TRUE(source->IsPlaying());
  Destroy(node);
  frame::Run(FRAME);
}

}  // namespace
}  // namespace engine
