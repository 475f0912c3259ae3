/*
 * Plays a film on a screen of its own until it ends or the player leaves it. PlaySingleMovie first
 * brings the film from the server to a temporary file, while FirstMovie takes a clip from the
 * application. Both then wait in PlayWait, fade in and look at the film's state frame by frame;
 * the player's callbacks set the flags for this. Showing destroys the node and TemporaryFilm
 * removes the file, however the routine ends.
 */
#include "game/assets/MoviePlay.h"

#include "engine/scene/Description.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "game/assets/FileName.h"
#include "game/assets/FilmScreens.h"
#include "game/assets/Films.h"
#include "game/assets/MovieSurveillance.h"
#include "game/assets/Sound.h"
#include "game/assets/SvrAssetManager.h"
#include "game/assets/data/Address.h"
#include "game/frame/ScreenParts.h"
#include "game/master/StrTable.h"
#include "game/util/GameFiles.h"
#include "game/util/Objects.h"
#include "game/util/ScreenPoints.h"
#include "game/util/Util.h"

namespace game {
namespace {

constexpr float FADE_SECONDS = 0.33f;
constexpr float GALLERY_FADE_SECONDS = 0.01f;

// The film's file on the device, for as long as it plays.
class TemporaryFilm {
 public:
  TemporaryFilm(std::string label, std::string address)
      : m_Label(std::move(label)), m_Address(std::move(address)) {}
  ~TemporaryFilm() { m_Loader->RemoveMovie(NAME); }

  Step Fetch() {
    co_await ServerAssetManager::ShortLoad(m_Label);
    // IsThere is the only sign of success, so a file left from before must go first, or a failed
    // load would look like a good one.
    m_Loader->RemoveMovie(NAME);
    ReserveFuncGroup group;
    group.Add(m_Loader->ReserveLoadMovie(m_Address, NAME));
    for (group.Check(); group.Any(); group.Check()) co_await NextFrame();
    m_Loader->Unload(m_Address);
  }
  // For a damaged one: the next fetch goes to the server.
  void Discard() { m_Loader->RemoveCache(m_Label); }
  bool IsThere() const { return m_Loader->IsExistMovie(NAME); }
  std::string Path() const { return Util::TempFilePath(NAME); }

 private:
  // All films use this one name, so only one TemporaryFilm may live at a time: its destructor
  // removes the file whoever wrote it.
  static constexpr char NAME[] = "movie.mp4";
  std::string m_Label, m_Address;
  std::shared_ptr<SvrAssetManager> m_Loader = std::make_shared<SvrAssetManager>();
};

// Takes a film away again, also when its routine is given up.
class Showing {
 public:
  explicit Showing(Ref<MoviePlay> movie) : m_Movie(std::move(movie)) {}
  ~Showing() {
    if (m_Movie) Destroy(m_Movie->GetNode());
  }
  // A copy would destroy the same node a second time.
  Showing(const Showing&) = delete;
  Showing& operator=(const Showing&) = delete;

 private:
  Ref<MoviePlay> m_Movie;
};

void StopMusic() {
  if (Sound* sound = Sound::Get()) sound->StopBgm();
}

}  // namespace

// --- The film's own screen ---

ENGINE_COMPONENT(MoviePlay);

void MoviePlay::Describe(Description& description) {
  description.Method("OnTouch", &MoviePlay::OnTouch);
}

Ref<MoviePlay> MoviePlay::Create() {
  return Instantiate<MoviePlay>(LoadTemplate("Prefab/Movie/MoviePlay"));
}

Ref<MoviePlay> MoviePlay::CreateCacheFile(std::string_view name) {
  const Ref<MoviePlay> movie = Create();
  movie->m_Player->SetFile(Util::CacheFilePath(name));
  return movie;
}

Ref<MoviePlay> MoviePlay::CreateVideoClip(VideoClipPtr clip) {
  const Ref<MoviePlay> movie = Create();
  movie->m_Player->SetClip(std::move(clip));
  return movie;
}

void MoviePlay::SetText(std::string text) {
  Need("Canvas/RectMask/TextBack")->SetActive(true);
  Need<Label>("Canvas/RectMask/TextBack/Text")->SetText(std::move(text));
}

void MoviePlay::OnCreated() {
  m_Camera = Need<Camera>("Camera");
  Util::RaiseCameras({m_Camera});
  m_Cover = Need("Canvas/RectMask/Cover");
  m_Player = Need<VideoPlayer>("Canvas/RectMask/RawImage");
  // The player draws into this picture and the raw image shows it. It starts as a single
  // transparent pixel.
  const TexturePtr picture = Texture::Create({1, 1, {0, 0, 0, 0}});
  m_Player->SetTarget(picture);
  Need<RawImage>("Canvas/RectMask/RawImage")->SetTexture(picture);
  m_Player->SetVolume(FilmVolume());

  m_Player->SetOnPrepared([this] { m_IsPrepared = true; });
  m_Player->SetOnEnd([this] { m_HasEnded = true; });
  m_Player->SetOnError([this](const std::string& message) {
    m_HasFailed = true;
    Util::Err(message);
  });
}

// Comes back after a failure too, without playing or switching the camera on, so the caller has to
// check.
Step MoviePlay::PlayWait() {
  m_Player->Prepare();
  co_await Until([this] { return m_IsPrepared || m_HasFailed; });
  if (m_HasFailed) co_return;
  m_Player->Play();
  // The camera would show an empty picture before.
  co_await NextFrame();
  co_await NextFrame();
  m_Camera->SetEnabled(true);
}

// After a yes the film stays paused and covered, ready for the caller's fade-out. Only a no
// uncovers it and plays on.
StepOf<bool> MoviePlay::Ask(std::string title, std::string text) {
  m_Cover->SetActive(true);
  m_Player->Pause();
  PlaySe(Sound::Se::OPEN);
  const bool isYes = co_await FilmScreens::Get().YesNoDialogStep(std::move(title), std::move(text));
  if (!isYes) {
    m_Cover->SetActive(false);
    m_Player->Play();
    // Uses up a touch from the time of the dialog, which would otherwise bring the question
    // straight back.
    TakeTouch();
  }
  co_return isYes;
}

// --- The routines ---

Step MoviePlay::OpeningMovie(bool playBackBgm, SimpleFunc OkFunc, bool fromGallery) {
  return PlaySingleMovie(Address::Label::OpMovie, Address::OP_Movie, playBackBgm, std::move(OkFunc),
                         fromGallery);
}

Step MoviePlay::PlaySingleMovie(std::string label, std::string address, bool playBackBgm, SimpleFunc OkFunc,
                                bool fromGallery) {
  // Read before StopMusic, because the end of the routine needs the name to start the music again.
  const std::string music = Sound::Get() ? Sound::Get()->GetPlayBgm() : "";
  FilmScreens::Get().ShowWaiting(true);
  co_await ServerAssetManager::Get()->CheckCatalog();
  TemporaryFilm film(label, address);
  co_await film.Fetch();
  // Without the file it ends here: the music has not been stopped and OkFunc is not called.
  if (!film.IsThere()) co_return FilmScreens::Get().ShowWaiting(false);
  OkFunc();
  StopMusic();
  {
    // The inner block makes Showing destroy the node before the music returns and before the
    // film's file is removed.
    const Ref<MoviePlay> movie = Create();
    const Showing showing(movie);
    movie->m_Player->SetFile(film.Path());
    co_await movie->PlayWait();
    // Clearing the flag matters: left set, it would make the second PlayWait return at once. There
    // is one more try, with a file fetched anew from the server.
    if (std::exchange(movie->m_HasFailed, false)) {
      film.Discard();
      co_await film.Fetch();
      movie->m_Player->SetFile(film.Path());
      co_await movie->PlayWait();
    }
    MovieSurveillance watcher;
    movie->StartRoutine(watcher.MovieSurveillanceUpdate(movie->m_Player));
    FilmScreens::Get().ShowWaiting(false);
    co_await FilmScreens::Get().FadeIn(FADE_SECONDS);

    while (!movie->HasEnded()) {
      const bool isBack = Util::IsPressEscape();
      if (!movie->TakeTouch() && !isBack) {
        // In the gallery a touch or the back key ends the film without a question; elsewhere a no
        // carries on with the loop.
        co_await NextFrame();
      } else if (fromGallery || co_await movie->Ask(STR_TABLE::SYS_HEADING_SKIP(),
                                                    STR_TABLE::SYS_CONTENT_SKIP_MOVIE_CHECK())) {
        movie->m_Player->Pause();
        break;
      }
    }
    // The destructor removes only the temporary file. A film that failed must also leave the
    // cache, or the next showing would use the same data.
    if (movie->m_HasFailed) film.Discard();
    if (fromGallery) PlaySe(Sound::Se::CANCEL);
    co_await FilmScreens::Get().TitleFadeOut(fromGallery ? GALLERY_FADE_SECONDS : FADE_SECONDS);
  }
  // An empty name, as when there was no Sound at the start, plays nothing even if playBackBgm is
  // set.
  if (playBackBgm && !music.empty()) Sound::Get()->PlayBgm(music);
}

// Needs no download, so there is no waiting sign and no second try. Touches are not looked at:
// only the back key does something, and it asks about quitting the application, not about
// skipping. Without the clip it returns before the music is stopped.
Step MoviePlay::FirstMovie() {
  const VideoClipPtr film = LoadVideo(FileName::MovieInResourcePath);
  if (!film) co_return;
  StopMusic();
  const Ref<MoviePlay> movie = CreateVideoClip(film);
  const Showing showing(movie);
  co_await movie->PlayWait();
  if (movie->HasEnded()) co_return;
  MovieSurveillance watcher;
  movie->StartRoutine(watcher.MovieSurveillanceUpdate(movie->m_Player));
  co_await FilmScreens::Get().FadeIn(FADE_SECONDS);

  bool isQuitting = false;
  while (!movie->HasEnded() && !isQuitting) {
    if (Util::IsPressEscape()) {
      isQuitting = co_await movie->Ask(STR_TABLE::SYS_HEADING_CHECK(), STR_TABLE::SYS_CONTENT_APP_QUIT());
    } else {
      co_await NextFrame();
    }
  }
  co_await FilmScreens::Get().TitleFadeOut(FADE_SECONDS);
  // Comes after the fade, so that the application quits from a black screen.
  if (isQuitting) FilmScreens::Get().ApplicationQuit();
}

}  // namespace game
