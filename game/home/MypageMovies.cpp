#include "game/assets/ServerAssetManager.h"
#include "game/assets/SvrAssetManager.h"
#include "game/assets/data/Address.h"
#include "game/frame/Root.h"
#include "game/home/Mypage.h"
#include "game/master/StrTable.h"
#include "game/player/HaveCard.h"
#include "game/ui/UIHelper.h"
#include "game/util/GameFiles.h"

namespace game {

bool Mypage::IsMovieCard(const HaveCard& card) {
  return card.imageChange() && card.master && (card.master->movie_id > 0 || card.master->loop_movie > 0);
}

bool Mypage::IsMovieShown() const {
  return m_Stills[STILL_CENTER].m_bg_movie_rect->Active();
}

// --- Fetching ---

Step Mypage::LoadCharacterMovie() {
  return LoadCharacterMovie(CenterCard(), &CardMovieFilenameCenter);
}

// Films lie as files on the device. One that does not come leaves its name empty: the card shows as a still.
Step Mypage::LoadCharacterMovie(CardPtr card, std::string* filename) {
  if (!card || !IsMovieCard(*card)) co_return;
  const int id = card->card_id;
  const std::string address =
      card->master->loop_movie > 0 ? Address::CardMovieLoop(id) : Address::CardMovie(id);
  *filename = Format(STR_TABLE::SYS_FMT_MP4(), address);
  m_isMovieFailed = false;
  if (Util::IsExistTempFile(*filename)) co_return;

  const std::shared_ptr<SvrAssetManager> loader = Root::Get()->m_HomeSvrAssetMgr;
  co_await ServerAssetManager::ShortLoad(Address::Label::CardMovie(id));
  m_Reserve.Add(loader->ReserveLoadMovie(address, *filename));
  co_await Until([this] { return !m_Reserve.Any(); });
  if (loader->IsExistMovie(*filename)) co_return;
  m_isMovieFailed = true;
  filename->clear();
}

// --- Playing ---

Step Mypage::PlayCenterMovie() {
  const CardPtr card = CenterCard();
  if (!card || !IsRare(*card) || !IsMovieCard(*card) || !Util::IsExistTempFile(CardMovieFilenameCenter))
    co_return;
  ShowSparkle(false);
  co_await PlayMovie(STILL_CENTER, CardMovieFilenameCenter, card->master->loop_movie > 0);
}

Step Mypage::PlayMovie(int position, std::string filename, bool isLoop) {
  constexpr float FIRST_PICTURE = 0.1f;  // seconds
  const Still& still = m_Stills[position];
  const Ref<VideoPlayer> player = still.m_bg_movie_player;
  const RenderTexturePtr target = RenderTexture::Create(MOVIE_WIDTH, MOVIE_HEIGHT);
  m_isMovieEnd = false;
  m_isMovieLoop = isLoop;
  still.m_bg_movie_image->SetTexture(target);
  still.m_bg_movie_image->SetAlpha(0);
  still.m_bg_movie_rect->SetActive(true);
  const auto isBroken = std::make_shared<bool>(false);
  player->SetOnError([isBroken](const std::string&) { *isBroken = true; });
  player->SetTarget(target);
  player->SetLoops(isLoop);
  player->SetFile(Util::TempFilePath(filename));
  player->Play();
  co_await Until([player, isBroken] { return *isBroken || player->IsPrepared(); });
  if (*isBroken) {
    HideMovie(position);
    Root::Get()->m_HomeSvrAssetMgr->RemoveMovie(filename);  // so that it is fetched again
    co_return;
  }
  co_await Seconds(FIRST_PICTURE);
  still.m_bg_movie_image->SetAlpha(1);
}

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
  HideMovie(STILL_CENTER);
  SetCenterBgImage(true);
  co_await UIHelper::WaitAnimation(m_DeckListBgWhiteAnimator, "bg_white_in");
  m_DeckListBgWhiteAnimator->Play("bg_white_default");
  m_WhiteFadeObj->SetActive(false);
}

}  // namespace game
