// Films on the screen of the stage. A tap or the back key pauses them and asks whether to skip the rest.
#include "engine/ui/Image.h"
#include "engine/video/VideoPlayer.h"
#include "game/assets/FileName.h"
#include "game/assets/Sound.h"
#include "game/assets/SvrAssetManager.h"
#include "game/master/ConstText.h"
#include "game/master/StrTable.h"
#include "game/player/UserData.h"
#include "game/story/script/TimedCommand.h"
#include "game/story/stage/StorySoundManager.h"
#include "game/ui/UIOCommonButton.h"
#include "game/util/GameFiles.h"
#include "game/util/ScreenPoints.h"

namespace game {
namespace {

// Plays films for two script commands, each as a coroutine that the interpreter is told to wait
// for. A Projection takes hold of the screen, the player and the pause button, and turns their
// callbacks into flags that Play polls frame by frame. Story films pass through PlayInSilence,
// which stops the music once the film is ready; concert films leave the music alone. The
// coroutines share the Projection by shared_ptr, and its destructor stops the player and hides the
// screen, however the film came to its end.
constexpr char SCREEN[] = "MovieCanvas/RectMask/Movie";
constexpr int FIRST_FILM_STEP = 101;  // of the tutorial, from which on the built-in film is shown

// The film's screen and its button, until the film is over or given up.
class Projection {
 public:
  explicit Projection(SubEvent& scene)
      : m_Screen(scene.Need(SCREEN)->Parent()),
        m_Button(scene.Need<UIOCommonButton>("FrontCanvas/safe_area/MiddleMiddle/PauseButton")),
        m_Player(scene.Need<engine::VideoPlayer>(SCREEN)) {
    // Image and player share this texture, so what the player draws appears on the screen. It
    // starts as a single pixel of zeros.
    const engine::TexturePtr picture = engine::Texture::Create({1, 1, {0, 0, 0, 0}});
    scene.Need<engine::RawImage>(SCREEN)->SetTexture(picture);
    m_Player->SetTarget(picture);
    // These callbacks capture this, which is why the class cannot be copied and why the destructor
    // has to take them back.
    m_Player->SetOnPrepared([this] { m_IsPrepared = true; });
    m_Player->SetOnEnd([this] { m_HasEnded = true; });
    m_Player->SetOnError([this](const std::string& message) {
      // An error counts as the end. Otherwise the wait for IsReady and the loop in Play would go
      // on for ever.
      m_HasEnded = true;
      LogError("{0}", message);
    });
    m_Button->SetOnClick([this] { m_IsTouched = true; });
    m_Screen->SetActive(true);
    m_Button->GetNode()->SetActive(true);
  }
  ~Projection() {
    if (m_Button) {
      m_Button->SetOnClick({});
      m_Button->GetNode()->SetActive(false);
    }
    // The nodes may be gone before the last owner of the film lets go, hence the tests. Without a
    // player the screen is not touched either.
    if (!m_Player) return;
    m_Player->SetOnPrepared({});
    m_Player->SetOnEnd({});
    m_Player->SetOnError({});
    m_Player->Stop();
    m_Screen->SetActive(false);
  }
  Projection(const Projection&) = delete;
  Projection& operator=(const Projection&) = delete;

  engine::VideoPlayer& Player() { return *m_Player; }
  bool IsReady() const { return m_IsPrepared || m_HasEnded; }
  bool HasEnded() const { return m_HasEnded; }
  // Reading a touch uses it up, so one tap asks one question.
  bool TakeTouch() { return std::exchange(m_IsTouched, false) || Util::IsPressEscape(); }

 private:
  Ref<engine::Node> m_Screen;
  Ref<UIOCommonButton> m_Button;
  Ref<engine::VideoPlayer> m_Player;
  bool m_IsPrepared = false, m_HasEnded = false, m_IsTouched = false;
};

using Question = engine::Step (*)(SubEvent& scene, SimpleFunc yes);

// The source is set.
engine::Step Play(SubEvent* scene, std::shared_ptr<Projection> film, Question ask) {
  film->Player().Play();
  // The film parameter is a copy held in the coroutine's frame, which keeps the Projection alive
  // across every co_await below.
  while (!film->HasEnded()) {
    if (!film->TakeTouch()) {
      co_await engine::NextFrame();
      continue;
    }
    film->Player().Pause();
    bool isSkipped = false;
    // The answer is written into a local of this coroutine, so the question must be over before
    // the frame goes. If yes is not called, the film plays on from the pause.
    co_await ask(*scene, [&isSkipped] { isSkipped = true; });
    if (isSkipped) break;
    film->Player().Play();
  }
}

// --- Films of stories: they take the place of the music ---

engine::Step PlayInSilence(SubEvent* scene, std::shared_ptr<Projection> film) {
  film->Player().Prepare();
  // Ready also means failed, so HasEnded has to be looked at before the music is stopped.
  co_await engine::Until([film] { return film->IsReady(); });
  if (film->HasEnded()) co_return;  // it cannot be played: the music goes on
  scene->soundManager_->CommandStopBgm(10);
  film->Player().SetVolume(Sound::Get()->bgmVolume / Sound::MAX_VOLUME);
  co_await Play(scene, film, [](SubEvent& asker, SimpleFunc yes) { return asker.MovieSkipDialogStep(yes); });
}

engine::Step PlayBuiltIn(SubEvent* scene) {
  // At step 100 the command ends without touching the screen; at 101 the film is shown.
  if (UserData::Get()->m_TutorialStep < FIRST_FILM_STEP) co_return;
  const auto film = std::make_shared<Projection>(*scene);
  film->Player().SetClip(engine::LoadVideo(FileName::MovieInResourcePath));
  if (film->Player().HasSource()) co_await PlayInSilence(scene, film);
}

engine::Step PlayDownloaded(SubEvent* scene, std::shared_ptr<SvrAssetManager> loader, std::string name) {
  const std::string file = name + ".mp4";
  // The name becomes that of a file, which must not lie outside the temporary folder.
  const bool isPlainName =
      name.find_first_of("/\\") == std::string::npos && name.find("..") == std::string::npos;
  ReserveFuncGroup group;
  if (isPlainName) group.Add(loader->ReserveLoadMovie(name, file));
  // Check runs once before the first test and then once a frame. With a refused name the group is
  // empty and the loop is passed over.
  for (group.Check(); group.Any(); group.Check()) co_await engine::NextFrame();
  // A refused name such as "a/b" and a file that did not arrive end in the same dialog.
  if (!isPlainName || !loader->IsExistMovie(file)) {
    co_await scene->SimpleDialogStep({STR_TABLE::SYS_HEADING_CHECK(), STR_TABLE::EVEST_MOVIE_EXIST()});
    co_return;
  }
  {
    // The block drops this hold on the film, and with it the player's use of the file, before the
    // file is removed.
    const auto film = std::make_shared<Projection>(*scene);
    film->Player().SetFile(Util::TempFilePath(file));
    co_await PlayInSilence(scene, film);
  }
  loader->RemoveMovie(file);
}

STORY_COMMAND("ムービー再生", [](Interpreter& story) {
  if (story.Scene().CheckSkip()) return Turn::NOW;
  const std::string name = story.ExchangedText();
  story.WaitFor(name == FileName::MovieInResource
                    ? PlayBuiltIn(&story.Scene())
                    : PlayDownloaded(&story.Scene(), story.Host().svrAssetManager_, name));
  return Turn::NEXT_FRAME;
});

// --- Films of concerts: built in, and in time with the music ---

engine::Step PlayInConcert(SubEvent* scene, std::string name) {
  const auto film = std::make_shared<Projection>(*scene);
  film->Player().SetClip(engine::LoadVideo("Movie/Story/" + name));
  // Leaving here destroys the Projection, which hides the screen again.
  if (!film->Player().HasSource()) co_return;
  film->Player().Prepare();
  co_await engine::Until([film] { return film->IsReady(); });
  // If preparing failed, HasEnded is already true and the loop in Play is not entered.
  co_await Play(scene, film, [](SubEvent& asker, SimpleFunc yes) {
    return asker.YesNoDialogStep({STR_TABLE::SYS_HEADING_SKIP(), STR_TABLE::SYS_CONTENT_SKIP_MOVIE_CHECK()},
                                 yes);
  });
}

class ConcertFilm : public TimedCommand {
  // A film that is skipped has no moment to be in time with.
  bool KeepsTime(Interpreter& story) override { return !story.Scene().CheckSkip(); }
  Turn Act(Interpreter& story) override {
    if (story.Scene().CheckSkip()) return Turn::NOW;
    story.WaitFor(PlayInConcert(&story.Scene(), story.ExchangedText()));
    return Turn::NEXT_FRAME;
  }
};
STORY_COMMAND_CLASS("ＣＯＮムービー再生", ConcertFilm);

}  // namespace
}  // namespace game
