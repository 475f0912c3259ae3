// Plays a film over a running scene. Its pictures in build/shots/film-... are there to be looked at.
#include "engine/video/VideoPlayer.h"
#include "game/assets/FileName.h"
#include "game/assets/MoviePlay.h"
#include "sample/server/Server.h"
#include "tests/game/ui/DialogStage.h"

namespace game {
namespace {

// A sample server in world hands out the assets, MoviePlay runs as a routine on the stage, and the
// tests follow it from outside: by the frame number of the VideoPlayer in the scene and by whether
// the routine still runs.
class FilmTest : public DialogStage {
 protected:
  explicit FilmTest(const char* name = "film") : DialogStage(name) {
    // The member world is already built when this body runs, so its address is known; it must be
    // set before a film is asked for.
    AssetPath::SetBaseURL(world.Address() + "assets");
  }

  // Gives nothing before the film is there and after it is gone, so waits ask for it afresh and
  // test it before use.
  static Ref<VideoPlayer> Film() {
    const std::vector<Ref<VideoPlayer>> players = scenes::All<VideoPlayer>();
    return players.empty() ? nullptr : players.front();
  }

  sample::Server world;
};

TEST_F(FilmTest, ATapAsksWhetherToSkipIt) {
  const Routine routine = below->StartRoutine(MoviePlay::OpeningMovie(false, {}, false));
  journey.WaitForPart("UICanvas/loading_short");
  journey.Shot("downloads");
  journey.WaitFor("the film", [&] { return Film() && Film()->FrameNumber() > 30; });
  journey.Shot("plays");

  // The pause leaves the dialog time to open, and the film time to stop, before anything is read.
  const auto ask = [&] {
    journey.Tap("MoviePlay/Canvas/RectMask/RawImage");
    journey.Wait(1);
  };
  ask();
  journey.Shot("asks");
  // Read once the question is up: the same number a second later means the film stands still, and
  // Cancel must carry it on from there.
  const std::int64_t picture = Film()->FrameNumber();
  journey.Wait(1);
  EXPECT_EQ(Film()->FrameNumber(), picture) << "it waits for the answer";
  journey.Tap("dialog_base/basewin/Btn_Cancel");
  journey.WaitFor("the film to go on", [&] { return Film()->FrameNumber() > picture + 10; });

  ask();
  journey.Tap("dialog_base/basewin/Btn_OK");
  journey.WaitFor("the film's end", [&] { return !routine.IsRunning(); });
  EXPECT_FALSE(Film());
  EXPECT_TRUE(Root::Get()->IsTitleFade()) << "whoever showed it fades in again";
}

// Only the name differs, so that these pictures do not mix with those of the other film.
class FirstFilmTest : public FilmTest {
 protected:
  FirstFilmTest() : FilmTest("first-film") {}
};

TEST_F(FirstFilmTest, NoTapEndsIt) {
  const Routine routine = below->StartRoutine(MoviePlay::FirstMovie());
  journey.WaitFor("the notice", [] { return Film() && Film()->FrameNumber() > 200; });
  journey.Tap("MoviePlay/Canvas/RectMask/RawImage");
  // Taken after the tap, so that a growing number shows the tap neither stopped nor paused the
  // film.
  const std::int64_t picture = Film()->FrameNumber();
  journey.Wait(0.5);
  // An ASSERT, because the next line reads from the film and cannot do so if it is gone.
  ASSERT_TRUE(routine.IsRunning() && Film());
  EXPECT_GT(Film()->FrameNumber(), picture);
  journey.Shot("notice");
  journey.WaitFor("the film's end", [&] { return !routine.IsRunning(); }, 30);
}

}  // namespace
}  // namespace game
