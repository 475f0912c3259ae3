/*
 * Checks film playback against a short film that is encoded once per process and then kept as
 * bytes in memory. The grey of a picture encodes its number, so what comes out of a decoder or
 * sits in a texture can be turned back into a picture number and compared. The fixture's callbacks
 * append words to one string, which shows both what was told and in which order. Its frames run on
 * a virtual clock and wait for the worker, so the tests can count frames exactly. The reader and
 * feed tests leave the player out and call the decoding classes directly.
 */
#include "engine/video/VideoPlayer.h"

#include <cmath>
#include <filesystem>
#include <fstream>
#include <random>
#include <sstream>
#include <thread>

#include <gtest/gtest.h>

#include "engine/base/Clock.h"
#include "engine/base/Worker.h"
#include "engine/host/Host.h"
#include "engine/render/Renderer.h"
#include "engine/scene/Frame.h"
#include "engine/scene/Node.h"
#include "engine/video/FilmFeed.h"
#include "engine/video/FilmReader.h"
#include "engine/video/FilmWriter.h"
#include "tests/engine/render/Stage.h"

namespace engine {
namespace {

// The film runs at 30 pictures per second, and at speed 1 the tests expect one new picture per
// frame, so their counts hold only while the two rates agree.
constexpr float FRAME = 1.0f / clock::FRAMES_PER_SECOND;
constexpr int WIDTH = 334, HEIGHT = 180, COUNT = 40;  // like the game's, no multiple of eight wide

// Each picture tells its number by its grey.
int GreyOf(int number) {
  // Steps of five leave room for losses in coding: a grey that is off by two still rounds to the
  // right number. The last picture, 39, gets 215, so no value overflows a byte.
  return 20 + number * 5;
}

// The film is built on the first call and shared from then on. The process id in the path keeps
// test processes that run at the same time from writing over each other's file, which is gone
// again once its bytes are read.
const std::string& Film() {
  static const std::string bytes = [] {
    const std::string path = testing::TempDir() + "film-" + std::to_string(getpid()) + ".mp4";
    const auto writer = FilmWriter::Create(path, {.width = WIDTH, .height = HEIGHT, .hasSound = true});
    for (int i = 0; i < COUNT; ++i) {
      Pixels picture{WIDTH, HEIGHT,
                     std::vector<std::uint8_t>(WIDTH * HEIGHT * 4, static_cast<std::uint8_t>(GreyOf(i)))};
      // The fill above put the grey into all four channels, so alpha has to be made opaque
      // afterwards.
      for (std::size_t p = 3; p < picture.bytes.size(); p += 4) picture.bytes[p] = 255;
      EXPECT_TRUE(writer->Add(picture));
      // At 30 pictures per second, 1600 sample frames per picture make 48000 per second. Left and
      // right alternate, and s / 2 gives both the same value. The wave runs on across pictures
      // because AddSound gets only its own part, so its phase starts anew with each one.
      std::vector<float> sound(1600 * 2);
      for (std::size_t s = 0; s < sound.size(); ++s)
        sound[s] = 0.25f * std::sin(static_cast<float>(s / 2) * 0.0575958653f);
      EXPECT_TRUE(writer->AddSound(sound));
    }
    EXPECT_TRUE(writer->Finish());
    std::stringstream content;
    content << std::ifstream(path, std::ios::binary).rdbuf();
    std::filesystem::remove(path);
    return content.str();
  }();
  return bytes;
}

VideoClipPtr Clip(std::string bytes) {
  return std::make_shared<VideoClip>(VideoClip{"film", std::move(bytes)});
}

int NumberShown(const Pixels& picture) {
  // Half of the bytes is the start of the middle row, two bytes per pixel of width lead to its
  // middle, and / 4 * 4 steps back to the first byte of a pixel. At 64 by 36 that is 4608 + 128 =
  // 4736, row 18 and column 32.
  const std::size_t middle = (picture.bytes.size() / 2 + static_cast<std::size_t>(picture.width) * 2) / 4 * 4;
  return static_cast<int>(std::lround((picture.bytes[middle] - 20) / 5.0));
}

class VideoPlayerTest : public testing::Test {
 protected:
  void SetUp() override {
    clock::UseVirtual(1'700'000'000);
    node = Node::Create("Film");
    player = node->Add<VideoPlayer>();
    player->SetOnPrepared([this] { events += "prepared "; });
    player->SetOnStarted([this] { events += "started "; });
    player->SetOnEnd([this] { events += "end "; });
    player->SetOnError([this](const std::string&) { events += "error "; });
  }
  void TearDown() override {
    Destroy(node);
    frame::Run(FRAME);
  }
  void Run(int frames) {
    for (int i = 0; i < frames; ++i) {
      // Without this wait the number of frames until an answer arrives would depend on the speed
      // of the machine. It ends when the worker is idle or the wait reports a result, so the frame
      // below can take it up.
      while (!worker::IsIdle() && !worker::WaitForResults(1)) {
      }
      frame::Run(FRAME);
    }
  }
  // The first frame opens the film, the second has the answer and the first picture.
  void Start() {
    player->Play();
    Run(2);
  }

  Ref<Node> node;
  Ref<VideoPlayer> player;
  std::string events;
};

TEST(FilmReader, FindsEveryPictureAndTheSoundBesideIt) {
  const FilmSource source{Clip(Film()), {}};
  std::string error;
  const auto reader = PictureReader::Open(source, error);
  ASSERT_TRUE(reader) << error;
  EXPECT_EQ(reader->Facts().pictureCount, COUNT);
  EXPECT_EQ(reader->Facts().picturesPerSecond, 30);
  Pixels picture;
  // The order mixes steps forward, jumps, steps back and repeats, as a decoder that only runs
  // forward would pass a plain count from 0 to 39.
  for (const int number : {0, 1, 2, 14, 15, 16, 39, 38, 3, 30, 0, 39}) {
    ASSERT_TRUE(reader->Read(number, picture));
    EXPECT_EQ(NumberShown(picture), number);
    EXPECT_NEAR(picture.bytes[picture.bytes.size() - 4], GreyOf(NumberShown(picture)), 4)
        << "at the right edge";
  }
  ASSERT_TRUE(reader->Read(7, picture, 64, 36));
  EXPECT_EQ(picture.width, 64);
  EXPECT_EQ(NumberShown(picture), 7);

  const auto sound = SoundReader::Open(source);
  ASSERT_TRUE(sound);
  for (const double start : {0.0, 0.5}) {
    sound->Seek(start);
    std::vector<float> heard;
    for (auto part = sound->Read(); !part.empty(); part = sound->Read())
      heard.insert(heard.end(), part.begin(), part.end());
    // Half the values, as there are two channels. From 0.5 on, 1.333 - 0.5 = 0.833 seconds of
    // sound are left.
    EXPECT_NEAR(static_cast<double>(heard.size()) / 2, (COUNT / 30.0 - start) * SOUND_RATE, 1024);
    const double place = start * SOUND_RATE + 5000;
    EXPECT_NEAR(heard[10000], 0.25 * std::sin(place * 0.0575958653), 0.03);
  }
}

TEST_F(VideoPlayerTest, TellsWhatHappensInOrder) {
  player->Prepare();
  EXPECT_EQ(events, "") << "without a source";
  player->SetClip(Clip(Film()));
  player->Prepare();
  Run(1);
  EXPECT_EQ(events, "") << "never within the call or before the answer";
  Run(1);
  EXPECT_EQ(events, "prepared ");
  EXPECT_EQ(player->FrameNumber(), -1);
  EXPECT_EQ(player->FrameCount(), COUNT);
  player->Play();
  EXPECT_TRUE(player->IsPlaying());
  Run(1);
  EXPECT_EQ(events, "prepared started ");
  EXPECT_EQ(player->FrameNumber(), 0);
  // Picture 0 is up already, so 39 more frames reach the last one. It stays for its full frame,
  // and the end is told one frame later.
  Run(COUNT - 1);
  EXPECT_EQ(player->FrameNumber(), COUNT - 1);
  EXPECT_TRUE(player->IsPlaying());
  Run(1);
  EXPECT_EQ(events, "prepared started end ");
  EXPECT_FALSE(player->IsPlaying());

  events.clear();
  player->Stop();
  EXPECT_FALSE(player->IsPrepared());
  player->Prepare();
  Run(2);
  EXPECT_EQ(events, "prepared ") << "again after a stop";
}

TEST_F(VideoPlayerTest, ShowsALoopingFilmOnceWhenItsHandlerStopsIt) {
  player->SetClip(Clip(Film()));
  player->SetLoops(true);
  int ends = 0;
  player->SetOnEnd([this, &ends] {
    if (++ends == 2) player->Stop();
  });
  Start();
  // 45 frames after picture 0 the film has passed its end once and stands at 45 - 40 = 5. The 80
  // frames further down would pass it twice more, but the handler stops the player from within the
  // second call.
  Run(COUNT + 5);
  EXPECT_EQ(ends, 1);
  EXPECT_EQ(player->FrameNumber(), 5);
  Run(2 * COUNT);
  EXPECT_EQ(ends, 2);
  EXPECT_FALSE(player->IsPlaying());
}

TEST_F(VideoPlayerTest, KeepsToItsSpeedAndStandsAtZero) {
  player->SetClip(Clip(Film()));
  player->SetSpeed(0);
  Start();
  Run(30);
  EXPECT_TRUE(player->IsPlaying());
  EXPECT_EQ(player->FrameNumber(), 0);
  player->SetSpeed(3);
  // Five frames at three pictures each, counted from picture 0, where speed 0 had held the film.
  Run(5);
  EXPECT_EQ(player->FrameNumber(), 15);
  player->Pause();
  Run(5);
  EXPECT_EQ(player->FrameNumber(), 15);
  EXPECT_TRUE(player->IsPaused());
  EXPECT_FALSE(player->IsPlaying());
}

TEST_F(VideoPlayerTest, ReportsWhatCannotBePlayed) {
  player->SetClip(Clip(Film().substr(0, Film().size() * 2 / 3)));
  player->Play();
  Run(2);
  EXPECT_EQ(events, "error ") << "cut off";
  EXPECT_FALSE(player->IsPlaying());
  player->SetFile("/nowhere/film.mp4");
  // A good clip set after a bad file changes nothing, since the file goes before the clip whatever
  // the order of the calls.
  player->SetClip(Clip(Film()));
  player->Play();
  Run(2);
  EXPECT_EQ(events, "error error ") << "the file stays in force";
}

TEST_F(VideoPlayerTest, IsSilentWhileHidden) {
  player->SetClip(Clip(Film()));
  Start();
  node->SetActive(false);
  player->Play();
  events.clear();
  // Longer than the whole film, so one that ran on unseen would have told its end. The string
  // checked below would then hold more than the new start.
  Run(COUNT + 10);
  EXPECT_FALSE(player->IsPlaying());
  node->SetActive(true);
  Start();
  EXPECT_EQ(events, "prepared started ");
}

TEST_F(VideoPlayerTest, ShowsTheRightPictureWhenSomebodyLooks) {
  if (!host::DrawOffScreen()) GTEST_SKIP() << "no graphics";
  const RenderTexturePtr target = RenderTexture::Create(160, 90);
  player->SetTarget(target);
  player->SetClip(Clip(Film()));
  player->Play();
  // Pausing before the film is even open must not lose the first picture.
  player->Pause();
  Run(2);
  EXPECT_EQ(NumberShown(target->Read()), 0) << "the first picture stands";
  player->SetFrameNumber(33);
  Run(1);
  EXPECT_EQ(NumberShown(target->Read()), 33);
  player->Play();
  Run(4);
  EXPECT_EQ(NumberShown(target->Read()), 37);

  const TexturePtr other = Texture::Create({1, 1, {1, 2, 3, 255}});
  player->SetTarget(other);
  // A new target is cleared within the call, so it doesn't show its old content until the next
  // picture comes. That picture then also gives the texture the film's size.
  EXPECT_EQ(other->Read().bytes, (std::vector<std::uint8_t>{0, 0, 0, 0}));
  Run(1);
  renderer::FinishFrame();
  EXPECT_EQ(other->Width(), WIDTH);
  EXPECT_EQ(NumberShown(other->Read()), 38);
}

TEST_F(VideoPlayerTest, DecodesNothingThatNobodySeesOrHears) {
  constexpr Rect SCREEN{-667, -375, 1334, 750};
  Stage stage;
  node = Node::Create("Film");
  player = node->Add<VideoPlayer>();
  const TexturePtr film = Stage::Plain(1, 1, WHITE);
  player->SetTarget(film);
  player->SetClip(Clip(Film()));
  player->SetVolume(0);
  Stage::AddArea(stage.canvas, SCREEN, PALE, film);
  // This canvas lies over the film's and hides it completely. With the volume at 0, there is then
  // no reason left to decode, though the player's frame number goes on.
  const Ref<Node> cover = stage.AddCanvas(1);
  Stage::AddArea(cover, SCREEN, GREEN);
  Start();
  Run(3);
  EXPECT_EQ(film->Width(), 1) << "covered and mute";
  player->SetVolume(0.5f);
  Run(2);
  EXPECT_EQ(NumberShown(film->Read()), player->FrameNumber()) << "heard";
  player->SetVolume(0);
  Run(5);
  EXPECT_LT(NumberShown(film->Read()), player->FrameNumber()) << "mute again";
  cover->SetActive(false);
  Run(1);
  EXPECT_EQ(NumberShown(film->Read()), player->FrameNumber()) << "seen";
}

// What a window plays from: pictures and sound ahead of time, over the end of a looping film.
TEST(FilmFeed, HandsOutPicturesByTheirStepAndSkipsWhatIsLate) {
  FilmFeed feed({.source = {Clip(Film()), {}}, .start = 30, .loops = true, .withSound = true});
  Pixels picture;
  // Pictures get ready in the background, so this asks again every millisecond, up to 2000 times.
  const auto take = [&](std::int64_t step) {
    for (int i = 0; i < 2000 && !feed.Take(step, picture); ++i)
      std::this_thread::sleep_for(std::chrono::milliseconds(1));
    return NumberShown(picture);
  };
  // Steps count from the start picture and wrap at the end: step 0 is picture 30, step 10 is
  // picture 0, and step 60 is 90 % 40 = 10.
  for (int step = 0; step < 15; ++step) EXPECT_EQ(take(step), (30 + step) % COUNT);
  // Far ahead: what was ready is late, but soon the pictures have caught up.
  for (int i = 0; i < 10 && take(60) != (30 + 60) % COUNT; ++i) {
  }
  EXPECT_EQ(NumberShown(picture), (30 + 60) % COUNT);
  ASSERT_TRUE(feed.HasFirst());
  ASSERT_TRUE(feed.Sound());
  std::vector<float> heard(2000 * 2);
  EXPECT_TRUE(feed.Sound()->Take(heard.data(), 2000));
  // Start picture 30 lies one second in, and index 2000 is the left value of sample frame 1000.
  // The sound begins there however far the pictures have skipped ahead.
  EXPECT_NEAR(heard[2000], 0.25 * std::sin((SOUND_RATE + 1000) * 0.0575958653), 0.03);
}

TEST(FilmReader, SurvivesDamage) {
  // The fixed seed gives the same damage on each run, so a crash can be repeated. One to seven
  // bytes are overwritten per round, in odd rounds anywhere and in even ones within the first
  // 2000. Results aren't checked, as a damaged film may open or fail; what counts is that the
  // calls return.
  std::mt19937 random(5);
  for (int round = 0; round < 60; ++round) {
    std::string bytes = Film();
    for (int i = 0; i < 1 + round % 7; ++i) {
      const std::size_t reach = round % 2 ? bytes.size() : std::min<std::size_t>(bytes.size(), 2000);
      bytes[random() % reach] = static_cast<char>(random());
    }
    const FilmSource source{Clip(std::move(bytes)), {}};
    std::string error;
    Pixels picture;
    if (const auto reader = PictureReader::Open(source, error)) {
      for (const int number : {0, 20, 39}) reader->Read(number, picture);
    }
    if (const auto sound = SoundReader::Open(source)) {
      for (int i = 0; i < 100 && !sound->Read().empty(); ++i) {
      }
    }
  }
}

}  // namespace
}  // namespace engine
