/*
 * Fetches and plays the films that some cards have in place of a still. LoadCharacterMovie leaves
 * a file name when the film is on the device; an empty name means the card shows as a still. A
 * film still on its way comes in through FetchMovie, which raises m_hasMovieCome, and PassStep
 * then lets LateMovieStep put it in. PlayMovie and HideMovie switch the film's node on and off,
 * and that node is what IsMovieShown asks.
 */
#include "engine/assets/Assets.h"
#include "game/assets/Sound.h"
#include "game/assets/data/Address.h"
#include "game/frame/Root.h"
#include "game/home/Mypage.h"
#include "game/player/HaveCard.h"
#include "game/ui/UIHelper.h"
#include "game/util/GameFiles.h"

namespace game {

// A card has a film only in its changed picture. The check for the master row matters to MovieOf,
// which reads it unasked.
bool Mypage::IsMovieCard(const HaveCard& card) {
  return card.imageChange() && card.master && (card.master->movie_id > 0 || card.master->loop_movie > 0);
}

// True from the moment PlayMovie begins, even while the film is still being prepared and is
// transparent.
bool Mypage::IsMovieShown() const {
  return m_Stills[STILL_CENTER].m_bg_movie_rect->Active();
}

// If a card has both films, the loop wins.
FilmFile Mypage::MovieOf(const HaveCard& card) {
  const int id = card.card_id;
  return {Address::Label::CardMovie(id),
          card.master->loop_movie > 0 ? Address::CardMovieLoop(id) : Address::CardMovie(id)};
}

// --- Fetching ---

Step Mypage::LoadCharacterMovie() {
  return LoadCharacterMovie(CenterCard(), &CardMovieFilenameCenter);
}

// A film that has to come from the server first leaves its name empty: the card shows as a still meanwhile.
Step Mypage::LoadCharacterMovie(CardPtr card, std::string* filename) {
  // Emptied first, so each early return below means no film.
  filename->clear();
  if (!card || !IsMovieCard(*card)) co_return;
  const FilmFile film = MovieOf(*card);
  if (!Util::IsExistTempFile(film.name)) {
    Routine fetch = StartRoutine(FetchMovie(film));
    // The fetch has already started and goes on by itself after this return. With nothing left to
    // download, or an unknown amount, it is awaited instead.
    if (assets::MissingBytes(film.label).value_or(0) > 0) co_return;
    co_await fetch;
  }
  // Asked again, because the fetch may have failed or been in another routine's hands.
  if (Util::IsExistTempFile(film.name)) *filename = film.name;
}

Step Mypage::FetchMovie(FilmFile film) {
  // Static, so it outlives this home screen: a film that fails again on a later visit is not
  // reported twice.
  static std::set<std::string> told;  // in this run
  // The insert fails when the same film is already being fetched, and a second fetch ends here at
  // once.
  if (!m_MoviesOnTheWay.insert(film.name).second) co_return;
  const bool hasCome = co_await FetchFilm(Root::Get()->m_HomeSvrAssetMgr, film);
  m_MoviesOnTheWay.erase(film.name);
  if (hasCome) {
    // Raised for the film of any card; LateMovieStep finds out whether it concerns the centre.
    m_hasMovieCome = true;
  } else if (told.insert(film.name).second) {
    m_FailedMovie = film;
  }
}

// --- Playing ---

Step Mypage::PlayCenterMovie() {
  const CardPtr card = CenterCard();
  if (!card || !IsRare(*card) || CardMovieFilenameCenter.empty()) co_return;
  ShowSparkle(false);
  co_await PlayMovie(STILL_CENTER, card);
}

// The film of the card in the centre takes the place of its still.
Step Mypage::LateMovieStep() {
  m_hasMovieCome = false;
  // A name already there means the film was at hand when the card came up, so there is nothing to
  // replace.
  if (!CardMovieFilenameCenter.empty()) co_return;
  co_await LoadCharacterMovie();
  co_await PlayCenterMovie();
  // A looping film leaves her voice and balloon alone.
  if (!IsOneShotMovie()) co_return;
  Sound::Get()->StopVoice();
  co_await closeHukidashiMessage();
}

Step Mypage::PlayMovie(int position, CardPtr card) {
  constexpr float FIRST_PICTURE = 0.1f;  // seconds
  const FilmFile film = MovieOf(*card);
  const Still& still = m_Stills[position];
  const Ref<VideoPlayer> player = still.m_bg_movie_player;
  const RenderTexturePtr target = RenderTexture::Create(MOVIE_WIDTH, MOVIE_HEIGHT);
  // An end left over from the film before must not be taken for the end of this one.
  m_isMovieEnd = false;
  m_isMovieLoop = card->master->loop_movie > 0;
  still.m_bg_movie_image->SetTexture(target);
  // Transparent until the first picture has had time to arrive, since the new target has nothing
  // drawn in it yet.
  still.m_bg_movie_image->SetAlpha(0);
  still.m_bg_movie_rect->SetActive(true);
  const auto isBroken = std::make_shared<bool>(false);
  player->SetOnError([isBroken](const std::string&) { *isBroken = true; });
  player->SetTarget(target);
  player->SetLoops(m_isMovieLoop);
  player->SetFile(Util::TempFilePath(film.name));
  player->Play();
  // Also waits for an error: a broken film might not become ready, and the home screen would stand
  // still here.
  co_await Until([player, isBroken] { return *isBroken || player->IsPrepared(); });
  if (*isBroken) {
    HideMovie(position);
    DiscardFilm(*Root::Get()->m_HomeSvrAssetMgr, film);
    co_return;
  }
  co_await Seconds(FIRST_PICTURE);
  still.m_bg_movie_image->SetAlpha(1);
}

// Leaves m_isMovieEnd and m_isMovieLoop as they are; the callers look after those.
void Mypage::HideMovie(int position) {
  const Still& still = m_Stills[position];
  still.m_bg_movie_player->Stop();
  still.m_bg_movie_player->SetTarget(nullptr);
  still.m_bg_movie_image->SetTexture(nullptr);
  still.m_bg_movie_rect->SetActive(false);
}

// White hides the change from a film that has ended to the card's still.
Step Mypage::MovieWhiteOutIn() {
  m_WhiteFadeObj->SetActive(true);
  co_await UIHelper::WaitAnimation(m_DeckListBgWhiteAnimator, "bg_white_out");
  // The change falls between the two animations, when the white covers everything.
  HideMovie(STILL_CENTER);
  SetCenterBgImage(true);
  co_await UIHelper::WaitAnimation(m_DeckListBgWhiteAnimator, "bg_white_in");
  m_DeckListBgWhiteAnimator->Play("bg_white_default");
  m_WhiteFadeObj->SetActive(false);
}

}  // namespace game
