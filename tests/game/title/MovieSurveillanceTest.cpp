/*
 * Checks that a watched film is started anew when its picture no longer changes, and left alone
 * when it is held on purpose. A short grey film is written to a temporary file and played in a
 * loop, and the test counts how often the player goes from paused to playing.
 */
#include "game/assets/MovieSurveillance.h"

#include <filesystem>

#include "engine/video/FilmWriter.h"
#include "tests/game/assets/Publisher.h"

namespace game {
namespace {

class MovieSurveillanceTest : public PublisherTest {
 protected:
  void SetUp() override {
    PublisherTest::SetUp();
    // The process number keeps test runs that go on side by side from sharing a file.
    path = testing::TempDir() + "stuck-" + std::to_string(getpid()) + ".mp4";
    const auto writer = FilmWriter::Create(path, {.width = 64, .height = 36});
    const Pixels grey{64, 36, std::vector<std::uint8_t>(64 * 36 * 4, 200)};
    for (int i = 0; i < 60; ++i) ASSERT_TRUE(writer->Add(grey));
    ASSERT_TRUE(writer->Finish());
    player = Node::Create("Film")->Add<VideoPlayer>();
    player->SetLoops(true);
    player->SetFile(path);
    player->Play();
    WaitFor([this] { return player->FrameNumber() > 0; });
  }
  void TearDown() override {
    std::filesystem::remove(path);
    PublisherTest::TearDown();
  }
  // How often the film was started anew within so many frames, in which it may get stuck at one picture.
  int Restarts(int frames, bool isStuck) {
    int restarts = 0;
    for (bool wasPaused = player->IsPaused(); frames > 0; --frames) {
      // Setting the same picture before each frame makes a film that plays look stuck.
      if (isStuck) player->SetFrameNumber(5);
      Frame();
      restarts += wasPaused && !player->IsPaused();
      wasPaused = player->IsPaused();
    }
    return restarts;
  }

  std::string path;
  Ref<VideoPlayer> player;
};

TEST_F(MovieSurveillanceTest, OnlyStuckFilmsStartAnew) {
  MovieSurveillance watcher;
  const Routine watch = stage->StartRoutine(watcher.MovieSurveillanceUpdate(player));
  EXPECT_EQ(Restarts(45, false), 0);
  EXPECT_EQ(Restarts(45, true), 2) << "each half second";
  player->SetSpeed(0);
  EXPECT_EQ(Restarts(45, true), 0) << "held on purpose";
  player->SetSpeed(1);
  player->Pause();
  EXPECT_EQ(Restarts(45, true), 0) << "paused by its owner";
  // The routine works on the local watcher, so it has to end before the watcher goes out of scope.
  Run(watcher.EndWait());
  EXPECT_FALSE(watch.IsRunning());
}

}  // namespace
}  // namespace game
