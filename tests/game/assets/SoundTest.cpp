/*
 * Plays generated sounds and listens to the mixed output. Each file holds one constant value, so a
 * recorded sample tells both which sound is heard and how loud. The fixture publishes two pieces
 * of music, a loop and an effect, and names the loop in the music table. Sound takes its assets
 * through loader, and frames have to run before a change can be heard.
 */
#include "game/assets/Sound.h"

#include <gmock/gmock.h>

#include "engine/audio/SoundOutput.h"
#include "game/assets/data/MSoundLoop.h"
#include "game/master/MasterData.h"
#include "tests/game/assets/Publisher.h"

namespace game {
namespace {

// A sound of one value, as a file.
std::string Wave(int length, std::int16_t value) {
  std::string file;
  // Writes as many bytes as the type of its argument has, hence the explicit 32-bit types below.
  // They go out in the machine's own order, which has to be low byte first for this format.
  const auto add = [&file](auto number) {
    file.append(reinterpret_cast<const char*>(&number), sizeof number);
  };
  // Two channels of two bytes each make four bytes for one step in time.
  const std::uint32_t bytes = static_cast<std::uint32_t>(length) * 4;
  file += "RIFF";
  // The size counts what follows this field: 36 more bytes of header and the samples. For a length
  // of 777 that is 36 + 3108 = 3144.
  add(36 + bytes);
  file += "WAVEfmt ";
  add(std::uint32_t{16});
  add(std::uint32_t{0x00020001});  // plain samples, two channels
  add(std::uint32_t{SOUND_RATE});
  add(std::uint32_t{SOUND_RATE * 4});
  // Two 16-bit fields in one: 4 bytes for each step in the low half, 16 bits for each sample in
  // the high half.
  add(std::uint32_t{0x00100004});
  file += "data";
  add(bytes);
  for (int i = 0; i < length * 2; ++i) add(value);
  return file;
}

class SoundTest : public PublisherTest {
 protected:
  void SetUp() override {
    PublisherTest::SetUp();
    MasterData::CreateInstance();
    MasterData::Get()->mBgmLoop = MSoundLoop::Create("intro,loop\nwaltz,waltz-loop\n");
    MasterData::Get()->mSeLoop = MSoundLoop::Create("intro,loop\n");
    Write("waltz.wav", Wave(5001, 1000));
    Write("waltz-loop.wav", Wave(777, 2000));
    // A minute long, so it does not run out while the fades are tested.
    Write("march.wav", Wave(SOUND_RATE * 60, 4000));
    Write("bell.wav", Wave(SOUND_RATE, 8000));
    Publish();
    sound = Node::Create("Sound")->Add<Sound>();
  }

  // The value that is heard, in the files' numbers.
  int Heard() {
    // Records one frame and takes its last sample, so each call also moves the game on by a frame.
    sound::Record();
    Frame();
    return static_cast<int>(std::lround(sound::TakeRecording().back() * 32768));
  }

  std::shared_ptr<SvrAssetManager> loader = std::make_shared<SvrAssetManager>();
  Ref<Sound> sound;
};

TEST_F(SoundTest, MusicLeadsIntoItsLoopWithoutAGap) {
  // Recording starts before the music, so the first run is the silence while it loads.
  sound::Record();
  sound->LoadAndPlayBgm(loader, "waltz", true);
  EXPECT_FALSE(sound->IsPlayingBgm());
  WaitFor([&] { return sound->GetPlayTimeBgm() > 0; });
  for (int i = 0; i < 10; ++i) Frame();
  const std::vector<float> heard = sound::TakeRecording();

  // Runs of equal samples: how long, and of what.
  std::vector<std::pair<int, int>> runs;
  // Every second value, which is the left channel.
  for (std::size_t i = 0; i < heard.size(); i += 2) {
    const int value = static_cast<int>(std::lround(heard[i] * 32768));
    if (runs.empty() || runs.back().second != value) runs.push_back({0, value});
    ++runs.back().first;
  }
  // Silence, lead-in and loop. A gap at the join, or between two rounds of the loop, would split
  // off further runs.
  ASSERT_EQ(runs.size(), 3u);
  EXPECT_EQ(runs[0].second, 0);
  EXPECT_EQ(runs[1], std::pair(5001, 1000));
  EXPECT_EQ(runs[2].second, 2000);
  EXPECT_GT(runs[2].first, 10 * 777);

  sound->PauseBgm();
  EXPECT_EQ(Heard(), 0);
  EXPECT_EQ(sound->GetPlayBgm(), "waltz");
  sound->UnPauseBgm(0);
  Frame();
  EXPECT_EQ(Heard(), 2000) << "it goes on in the loop";

  loader->Release();
  Frame();
  EXPECT_EQ(Heard(), 0) << "an asset that goes takes its sound along";
  EXPECT_EQ(sound->GetLengthBgm("waltz"), 0);
  sound->LoadAndPlayBgm(loader, "waltz", true);
  WaitFor([&] { return sound->GetPlayTimeBgm() > 0; });
}

TEST_F(SoundTest, AFadeLeavesTheVolumeAsThePlayerHasSetIt) {
  sound->SetVolumeBgm(50);
  sound->LoadAndPlayBgm(loader, "march", true);
  WaitFor([&] { return sound->IsPlayingBgm(); });
  Frame();
  // Half of the 4000 in the file, for a volume of 50.
  EXPECT_EQ(Heard(), 2000);

  Routine fade = stage->StartRoutine(sound->FadeOutBgm(2));
  for (int i = 0; i < 29; ++i) Frame();
  // Heard runs the thirtieth frame. By then about half of the fade is over, which leaves 1000 of
  // 2000.
  EXPECT_NEAR(Heard(), 1000, 40);
  fade.Stop();
  Frame();
  EXPECT_EQ(Heard(), 2000) << "a fade that is given up";

  fade = stage->StartRoutine(sound->FadeOutBgm(2));
  for (int i = 0; i < 29; ++i) Frame();
  // The first fade has already lowered the music. If this one took that level for the player's
  // setting, the music would come back below 2000.
  Run(sound->FadeOutBgm(0.5f));
  EXPECT_FALSE(sound->IsPlayingBgm());
  WaitFor([&] { return !fade.IsRunning(); });
  Run(sound->FadeInBgm("march", 0));
  Frame();
  EXPECT_EQ(Heard(), 2000) << "one that began during another";

  Run(sound->ChangeFadeOutBgm("march"));
  EXPECT_TRUE(sound->IsPlayingBgm("march"));
  Run(sound->ChangeFadeOutBgm("waltz"));
  EXPECT_FALSE(sound->IsPlayingBgm()) << "nobody fetches it here, but the old music has ended";
}

TEST_F(SoundTest, EffectsTakeTheirChannelsInTurn) {
  sound->PlaySe("bell");
  EXPECT_FALSE(sound->IsPlayingSe()) << "what is not there stays silent, and takes its turn";
  Run(sound->LoadSeWait(loader, "bell"));
  const auto ring = [this](int times) {
    // A frame after each start keeps the copies apart; those that begin in the same frame sound
    // once.
    for (; times > 0; --times) sound->PlaySe("bell"), Frame();
  };
  // The silent attempt took channel 0, so seven more fill 1 to 7 and the eighth comes round to 0.
  ring(7);
  EXPECT_FALSE(sound->IsPlayingSeChannel(0));
  EXPECT_TRUE(sound->IsPlayingSeChannel(7));
  ring(1);
  EXPECT_TRUE(sound->IsPlayingSeChannel(0));
  EXPECT_EQ(sound->PlayingSoundList(), "bell\nbell\nbell\nbell\nbell\nbell\nbell\nbell");

  // Each use of a built-in sound counts, one that was fetched does not.
  EXPECT_FALSE(sound->LoadVoiceRes("nobody"));
  sound->LoadSeRes("bell");
  // Gives back the use that LoadSeRes counted. The fetched sound is left and goes with the second
  // release.
  sound->ReleaseSe("bell");
  EXPECT_TRUE(sound->IsPlayingSe());
  sound->ReleaseSe("bell");
  EXPECT_FALSE(sound->IsPlayingSe());
}

TEST_F(SoundTest, CopiesOfAnEffectThatBeginTogetherSoundOnce) {
  for (const char* effect : {"bell", "march"}) Run(sound->LoadSeWait(loader, effect));
  sound->PlaySeChannel("march", 3, true);
  sound->PlaySeChannel("bell", 5, true);
  Frame();
  // Sixteen starts within one frame, in turn and by number, cover all eight channels, including 3
  // with the march and 5 with the older bell.
  for (int i = 0; i < 8; ++i) sound->PlaySe("bell"), sound->PlaySeChannel("bell", i, false);
  EXPECT_EQ(sound->PlayingSoundList(), "bell") << "and each takes the place of what its channel played";
  EXPECT_EQ(Heard(), 8000);
}

}  // namespace
}  // namespace game
