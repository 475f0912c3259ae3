// The films of the stories, and the player that shows those of cards too.
#include <algorithm>

#include "game/assets/MoviePlay.h"
#include "game/assets/Sound.h"
#include "game/assets/SvrAssetManager.h"
#include "game/assets/data/Address.h"
#include "game/frame/Root.h"
#include "game/master/ConstText.h"
#include "game/master/MasterData.h"
#include "game/master/StrTable.h"
#include "game/menu/data/MGalleryMovie.h"
#include "game/menu/gallery/GalleryScene.h"
#include "game/util/GameFiles.h"
#include "game/util/Util.h"

namespace game {
namespace {

constexpr std::int64_t OPENING_MOVIE = 1;
constexpr float FADE_SECONDS = 0.33f;
// Counts the first try, so a film that fails to prepare is fetched at most twice in all.
constexpr int ATTEMPTS = 2;  // a damaged film is fetched once more

}  // namespace

// --- The sections ---

void GalleryScene::InitMovie() {
  // Runs each time the tab is opened. The old headings and cells are cleared before new ones are
  // built, so the locks follow what has been read by now. Films with chara_id 0 go under the main
  // heading, the others under that of the characters.
  m_MovieExec = PictureExec::NONE;
  std::vector<MovieInfo> main, members;
  for (const MovieInfo& movie : ListMovies(*MasterData::Get()->mGalleryMovie, PROGRESS))
    (movie.chara_id == 0 ? main : members).push_back(movie);
  m_GalleryMovie.Clear();
  CreateMovieSection(STR_TABLE::GALL_LAVEL_MAIN(), main);
  CreateMovieSection(STR_TABLE::GALL_LAVEL_CHARA(), members);
  m_GalleryMovie.ScrollToTop();
  BindListButtons(m_GalleryMovie, m_MovieExec);
}

void GalleryScene::CreateMovieSection(const std::string& title, const std::vector<MovieInfo>& movies) {
  const int total = static_cast<int>(movies.size());
  // The heading shows films whose story has been read against all in the section: with 5 films and
  // 2 read stories, the numbers are 2 and 5.
  m_GalleryMovie.AddLabel(
      title, static_cast<int>(std::ranges::count_if(movies, IsReadStory, &MovieInfo::story_id)), total);
  // Cells and films advance in step. AddCells returns exactly `total` cells, so the iterator is
  // never read past the end, and an empty section makes no pass at all.
  auto movie = movies.begin();
  for (const gallery::NodeStillOne& cell : m_GalleryMovie.AddCells(total)) {
    if (IsReadStory(movie->story_id)) {
      cell.icon_lock->SetActive(false);
      cell.icon_play->SetActive(true);
      LoadAddressableTexture(OwnLoader(), cell.icon_still, Address::StoryMovieThumb(movie->movie_id));
    }
    // The film is copied into the handler, because the lists are locals of InitMovie and are gone
    // by the time of a tap.
    cell.Button->SetOnClick([this, tapped = *movie] { TapMovie(tapped); });
    ++movie;
  }
}

// --- Commands ---

void GalleryScene::TapMovie(const MovieInfo& movie) {
  // One command at a time. The tap only notes what to do, and MovieStep carries it out when
  // TabStep next runs. The command stays set while the film or dialog is up, so further taps do
  // nothing until then.
  if (m_MovieExec != PictureExec::NONE) return;
  PlaySe(Se::CATEGORY_OK);
  SelectedMovieID = movie.movie_id;
  m_MovieExec = IsReadStory(movie.story_id) ? PictureExec::SHOW : PictureExec::DIALOG_GET;
}

Step GalleryScene::MovieStep() {
  if (m_MovieExec == PictureExec::SHOW)
    co_await (SelectedMovieID == OPENING_MOVIE ? ShowOpeningMovie() : ShowMovie());
  if (m_MovieExec == PictureExec::DIALOG_GET)
    co_await UnreleaseDialogStep(STR_TABLE::GALL_HEADING_UNRL_MOVIE());
  if (m_MovieExec == PictureExec::DIALOG_INP) co_await UnimplementDialogStep();
  // Reset last, since a value other than NONE is what holds back TapMovie while the steps above
  // are waiting.
  m_MovieExec = PictureExec::NONE;
}

Step GalleryScene::ShowOpeningMovie() {
  // Stays false unless the player calls back during the wait. That is the only sign here that the
  // film was loaded, and it chooses between fading the screen back in and telling of the lack of
  // space.
  bool isLoaded = false;
  co_await MoviePlay::OpeningMovie(true, [&isLoaded] { isLoaded = true; }, true);
  co_await (isLoaded ? Root::Get()->FadeIn(FADE_SECONDS) : NotEnoughMovieCapacityDialogStep());
}

Step GalleryScene::ShowMovie() {
  const FilmFile film{Address::Label::StoryMovie(SelectedMovieID), Address::StoryMovie(SelectedMovieID)};
  // Nothing has been changed yet if this fails, so leaving here needs no clearing up: the music
  // still plays and the zoom is still hidden.
  if (!co_await PrepareMovie(film)) co_return;
  // The name is taken before the stop so that the same piece can be started again afterwards. When
  // it is empty, nothing is started.
  const std::string music = Sound::Get()->GetPlayBgm();
  Sound::Get()->StopBgm();
  m_Zoom.SetActive(true);
  // Must come after PrepareMovie. A failed first attempt sets OK through the error handler, and
  // without this reset the second, good copy would be closed at once.
  m_ShowExec = ShowExec::NONE;
  PlayMovie();
  while (TakeShowExec() != ShowExec::OK) co_await NextFrame();
  PlaySe(Se::CANCEL);
  // Also discards the file if the film broke off while it was playing, so the next showing has to
  // fetch it again.
  ClearMovie();
  m_Zoom.SetActive(false);
  if (!music.empty()) Sound::Get()->PlayBgm(music);
}

// --- The player. Its files stay until the gallery closes ---

void GalleryScene::BindMovie() {
  // Made once in SetUp and shared by every film shown. CloseStep empties it and Release gives it
  // up.
  m_MovieSvrAssetMgr = std::make_shared<SvrAssetManager>();
  m_Movie = Need("MovieCanvas/RectMask/MovieObj/Movie");
  m_Movie_cover = Need("MovieCanvas/RectMask/MovieObj/CoverMovieRect");
  m_Movie_image = m_Movie->Get<RawImage>();
  m_Movie_player = m_Movie->Get<VideoPlayer>();
  // Prepared and started are two moments. The first ends the wait in SetBgMovie, while the cover
  // appears only when PlayMovie has really set the film going.
  m_Movie_player->SetOnPrepared([this] { isMovieStart = true; });
  m_Movie_player->SetOnStarted([this] { m_Movie_cover->SetActive(true); });
  // The end of the film gives the same command as a tap on the back button, so ShowMovie has one
  // condition to wait for.
  m_Movie_player->SetOnEnd([this] { m_ShowExec = ShowExec::OK; });
  // One that breaks off half way ends there.
  m_Movie_player->SetOnError([this](const std::string&) {
    isMovieError = true;
    m_ShowExec = ShowExec::OK;
  });
}

StepOf<bool> GalleryScene::PrepareMovie(FilmFile film) {
  Root::Get()->SetConnectingEffect(true);
  bool isPrepared = false;
  for (int attempt = 0; attempt < ATTEMPTS && !isPrepared; ++attempt) {
    // A failed fetch ends the loop at once. Only a film that was fetched but could not be prepared
    // gets the second attempt.
    if (!co_await FetchFilm(m_MovieSvrAssetMgr, film)) break;
    isPrepared = co_await SetBgMovie(film);
    // Needed between the attempts: isMovieError is set here, so ClearMovie discards the damaged
    // file and the next fetch does not find it again.
    if (!isPrepared) ClearMovie();
  }
  Root::Get()->SetConnectingEffect(false);
  // Told after the connecting effect is off. The caller needs to show no message of its own.
  if (!isPrepared) co_await SimpleDialogStep(WhyMissing(film));
  co_return isPrepared;
}

// Its picture is clear until the film starts, so nothing is covered meanwhile.
StepOf<bool> GalleryScene::SetBgMovie(FilmFile film) {
  m_Film = film;
  // Both flags are cleared before Prepare, or the wait below could end on the result of the film
  // before.
  isMovieStart = isMovieError = false;
  const TexturePtr picture = Texture::Create({1, 1, {0, 0, 0, 0}});
  m_Movie->SetActive(true);
  m_Movie_image->SetTexture(picture);
  m_Movie_player->SetTarget(picture);
  m_Movie_player->SetFile(Util::TempFilePath(film.name));
  m_Movie_player->Prepare();
  co_await Until([this] { return isMovieStart || isMovieError; });
  co_return !isMovieError;
}

void GalleryScene::PlayMovie() {
  m_Movie_player->SetVolume(FilmVolume());
  m_Movie_player->Play();
}

void GalleryScene::ClearMovie() {
  m_Movie_player->Stop();
  m_Movie_image->SetTexture(nullptr);
  m_Movie->SetActive(false);
  m_Movie_cover->SetActive(false);
  // The flag is read and cleared in one go, so a second call does not discard again. It refers to
  // m_Film, which SetBgMovie sets before anything can fail.
  if (std::exchange(isMovieError, false)) DiscardFilm(*m_MovieSvrAssetMgr, m_Film);
}

}  // namespace game
