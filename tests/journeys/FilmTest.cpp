// Plays a film over a running scene. Its pictures in build/shots/film are there to be looked at.
#include <filesystem>

#include "engine/video/VideoPlayer.h"
#include "game/assets/FileName.h"
#include "game/assets/MoviePlay.h"
#include "sample/server/Server.h"
#include "tests/game/ui/DialogStage.h"

namespace game {
namespace {

// The harbour film stands in for the opening.
class FilmTest : public DialogStage {
 protected:
  // Nothing needs to be published here: the server member has its folder by the time this body
  // runs.
  FilmTest() : DialogStage("film") { AssetPath::SetBaseURL(world.Address() + "assets"); }
  ~FilmTest() override { std::filesystem::remove_all(m_Folder); }

  // Lays the harbour film where the opening is looked for and returns the folder for the server to
  // offer. A copy left by an earlier run is overwritten.
  std::string Publish() {
    std::filesystem::create_directories(m_Folder + "/tutorial");
    std::filesystem::copy_file("build/media/content/Movie/harbour.mp4", m_Folder + "/tutorial/op.mp4",
                               std::filesystem::copy_options::overwrite_existing);
    return m_Folder;
  }

  // Must stay declared before the server, whose initializer calls Publish and so uses this path.
  // The process id keeps simultaneous runs apart.
  std::string m_Folder = testing::TempDir() + "film-" + std::to_string(getpid());
  sample::Server world{{.assets = {Publish()}}};
};

TEST_F(FilmTest, ATapAsksWhetherToSkipIt) {
  // Gives null while no player exists, which serves both to wait for the start and to check the
  // end.
  const auto film = [] {
    const std::vector<Ref<VideoPlayer>> players = scenes::All<VideoPlayer>();
    return players.empty() ? nullptr : players.front();
  };
  const Routine routine = below->StartRoutine(MoviePlay::OpeningMovie(false, {}, false));
  journey.WaitFor("the film", [&] { return film() && film()->FrameNumber() > 30; });
  journey.Shot("plays");

  const auto ask = [&] {
    journey.Tap("MoviePlay/Canvas/RectMask/RawImage");
    journey.Wait(1);
  };
  ask();
  journey.Shot("asks");
  // Taken once the question is up; the same number a second later shows that the film stands
  // still.
  const std::int64_t picture = film()->FrameNumber();
  journey.Wait(1);
  EXPECT_EQ(film()->FrameNumber(), picture) << "it waits for the answer";
  journey.Tap("dialog_base/basewin/Btn_Cancel");
  // Ten more pictures prove that it really plays on after the refusal.
  journey.WaitFor("the film to go on", [&] { return film()->FrameNumber() > picture + 10; });

  // The second question is answered with yes, which must end the routine and remove the player.
  ask();
  journey.Tap("dialog_base/basewin/Btn_OK");
  journey.WaitFor("the film's end", [&] { return !routine.IsRunning(); });
  EXPECT_FALSE(film());
  EXPECT_TRUE(Root::Get()->IsTitleFade()) << "whoever showed it fades in again";
}

}  // namespace
}  // namespace game
