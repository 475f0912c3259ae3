/*
 * Plays a film made on the spot through MoviePlay::OpeningMovie and checks the order of what
 * happens on the way. The fixture registers itself as the film's screens, and each callback adds a
 * word to told, so a whole run can be compared as one string. Taps and answers are laid ready
 * before Play, and the callbacks use them up while the film runs.
 */
#include "game/assets/MoviePlay.h"

#include <gmock/gmock.h>

#include "engine/host/Screen.h"
#include "engine/ui/Pointer.h"
#include "engine/video/FilmWriter.h"
#include "game/assets/FilmScreens.h"
#include "game/assets/Sound.h"
#include "game/util/GameFiles.h"
#include "tests/game/assets/Publisher.h"

namespace game {
namespace {

constexpr int WIDTH = 64, HEIGHT = 36;

class MoviePlayTest : public PublisherTest, public FilmScreens {
 protected:
  void SetUp() override {
    PublisherTest::SetUp();
    FilmScreens::Set(this);
    sound = Node::Create("Sound")->Add<Sound>();
    sound->bgmVolume = 40;
  }
  void TearDown() override {
    // The screens point to this fixture, so they are taken back before the rest of it is torn
    // down.
    FilmScreens::Set(nullptr);
    PublisherTest::TearDown();
  }

  static std::string Film(int pictures) {
    // The process number keeps test runs at the same time from writing to one file.
    const std::string path = testing::TempDir() + "opening-" + std::to_string(getpid()) + ".mp4";
    const auto writer = FilmWriter::Create(path, {.width = WIDTH, .height = HEIGHT});
    const Pixels grey{WIDTH, HEIGHT, std::vector<std::uint8_t>(WIDTH * HEIGHT * 4, 200)};
    for (int i = 0; i < pictures; ++i) EXPECT_TRUE(writer->Add(grey));
    // The film has to be finished before its bytes are read, and read before the file is removed.
    EXPECT_TRUE(writer->Finish());
    const std::string bytes = files::Read(path).value_or("");
    std::filesystem::remove(path);
    return bytes;
  }
  // Runs it to its end and gives what it has asked of the screens.
  std::string Play(bool fromGallery) {
    told.clear();
    for (int i = 0; i < 15; ++i) Frame();  // or its first tap would be half a double click
    Run(MoviePlay::OpeningMovie(false, [this] { told += "there "; }, fromGallery));
    Frame();
    EXPECT_TRUE(scenes::All<MoviePlay>(true).empty());
    EXPECT_FALSE(Util::IsExistTempFile("movie.mp4"));
    return told;
  }
  void Tap() {
    pointer::FeedDown(0, screen::Size() * 0.5f);
    pointer::FeedUp(0, screen::Size() * 0.5f);
  }

  Step FadeIn(float) override {
    told += "in ";
    // The bgmVolume of 40 set in SetUp, as a share of 100. A player has to exist by the time the
    // screen fades in, as front() needs one.
    EXPECT_FLOAT_EQ(scenes::All<VideoPlayer>().front()->Volume(), 0.4f);
    // Counts the member itself down, so the next Play has no taps unless the test sets them again.
    for (; taps > 0; --taps) {
      Tap();
      co_await NextFrame();
    }
  }
  Step TitleFadeOut(float) override {
    told += "out ";
    co_return;
  }
  StepOf<bool> YesNoDialogStep(std::string, std::string) override {
    told += "asks ";
    // Needs an answer laid ready, as front() of an empty queue is undefined.
    const bool isYes = answers.front();
    answers.pop_front();
    Tap();  // while the film waits nothing else counts
    co_await Seconds(0.1);
    co_return isYes;
  }

  Ref<Sound> sound;
  std::string told;
  int taps = 0;
  std::deque<bool> answers;
};

TEST_F(MoviePlayTest, EndsHoweverItGoes) {
  Write("tutorial/op.mp4", Film(40));
  Publish();
  EXPECT_EQ(Play(false), "there in out ");
  // From the gallery a tap ends the film without a question; otherwise the player is asked first.
  taps = 1;
  EXPECT_EQ(Play(true), "there in out ");
  taps = 1;
  answers = {true};
  EXPECT_EQ(Play(false), "there in asks out ");
  taps = 1;
  answers = {false};
  EXPECT_EQ(Play(false), "there in asks out ") << "it goes on to its end";

  std::string damaged = Film(40);
  // The first 40 bytes stay, so the file still begins like a film and fails further in.
  std::fill(damaged.begin() + 40, damaged.end(), 'x');
  Write("tutorial/op.mp4", damaged);
  Publish();
  EXPECT_EQ(Play(false), "there in out ") << "a damaged film needs no tap to end";

  std::filesystem::remove(home + "/made/tutorial/op.mp4");
  // Publishing again makes a new server and reads its catalog, which no longer has the film.
  Publish();
  EXPECT_EQ(Play(false), "") << "and a missing one never begins";
}

}  // namespace
}  // namespace game
