#include "game/assets/Sound.h"
#include "game/home/Mypage.h"
#include "game/player/HaveCard.h"
#include "game/player/LocalSave.h"
#include "game/story/stage/StoryBg.h"
#include "game/ui/UIHelper.h"
#include "game/util/GameFiles.h"

namespace game {

// --- From one card to the next ---

Step Mypage::ChangeBackground(MypageExec value) {
  const int count = static_cast<int>(activeSlot.size());
  if (count < 2) co_return;
  co_await closeHukidashiMessage();
  const bool isRight = value == MypageExec::RIGHT_MOVE_BG_IMAGE || value == MypageExec::RIGHT_TAP_BG_IMAGE;
  const CardPtr old = CenterCard();
  mypageImgNum = (mypageImgNum + (isRight ? count - 1 : 1)) % count;
  const CardPtr next = CenterCard();

  // People change before the same place; whoever brings a place of their own slides in with it.
  if (old && next && IsSmall(*old) && IsSmall(*next)) {
    co_await UpdateCharacterImg();
    co_await UIHelper::WaitAnimation(m_NCharaAnim, "In");
    m_NCharaAnim->Play("Default", 1);
  } else {
    co_await SlideCards(isRight ? STILL_LEFT : STILL_RIGHT);
  }

  if (IsOneShotMovie()) {
    Sound::Get()->StopVoice();
  } else {
    setHukidashiMessage(true);
    co_await openHukidashiMessage();
  }
  LocalSave::MyPageSave(mypageImgNum);
}

// The new card already stands at its side. The centre takes it over while it is out of sight.
Step Mypage::SlideCards(int side) {
  const CardPtr card = CenterCard();
  CardMovieFilenameOutSide.clear();
  if (card && IsRare(*card)) co_await LoadCharacterMovie(card, &CardMovieFilenameOutSide);
  if (!CardMovieFilenameOutSide.empty()) {
    co_await PlayMovie(side, card);
    m_Stills[side].m_bg_movie_player->Pause();
  }
  for (const Still& still : m_Stills) still.m_StoryBg->GetNode()->SetActive(true);
  ShowSparkle(false);
  co_await UIHelper::WaitAnimation(m_DeckListBgAnimator, side == STILL_LEFT ? "bg_right" : "bg_left");

  co_await LoadCharacterMovie();
  HideMovie(STILL_CENTER);
  SetCenterBgImage(true);
  co_await PlayCenterMovie();
  co_await ReadCharacter(STILL_CENTER, card);
  m_DeckListBgAnimator->Play("bg_default", 1);
  m_NCharaAnim->Play("Default", 1);  // whoever came in at the side has yet to breathe in
  for (const int position : {STILL_RIGHT, STILL_LEFT}) {
    HideMovie(position);
    co_await ReadCharacter(position, CardAt(position));
  }
}

// --- Fingers ---

void Mypage::SetEventBanner(EventTrigger* trigger, SlideArea* slideArea, bool isGB_) {
  SetListScroll(trigger, slideArea, isGB_);
  trigger->Add(PointerKind::CLICK, [this, isGB_](PointerEvent&) {
    if (m_CommonStatus > 0) return;
    if (!isGB_ && m_IsBannerPressed) SetNextBannerScene(0, false);
    m_IsBannerPressed = false;
  });
}

// A press that does not slide makes the character speak, on a banner too.
void Mypage::SetListScroll(EventTrigger* trigger, SlideArea* slideArea, bool isBG_) {
  trigger->Add(PointerKind::DOWN, [this, slideArea, isBG_](PointerEvent&) {
    slideArea->TouchStart();
    if (!isBG_) m_IsBannerPressed = true;
    m_isNextImageSlide = false;
  });
  trigger->Add(PointerKind::UP, [this, slideArea](PointerEvent&) {
    if (!m_isNextImageSlide) resScene(MypageExec::MESSAGE_CHANGE);
    slideArea->Reset();
  });
  trigger->Add(PointerKind::END_DRAG, [slideArea](PointerEvent&) { slideArea->Reset(); });
  trigger->Add(PointerKind::DRAG, [this, slideArea, isBG_](PointerEvent&) {
    slideArea->TouchMove();
    const bool isRight = slideArea->SlideRight();
    if (!isRight && !slideArea->SlideLeft()) return;
    m_isNextImageSlide = true;
    setNextImage(isRight, isBG_);
    slideArea->Reset();
    if (!isBG_) m_IsBannerPressed = false;
  });
}

void Mypage::setNextImage(bool Right, bool isBG) {
  using Exec = MypageExec;
  if (isBG) {
    if (activeSlot.size() > 1) resScene(Right ? Exec::RIGHT_MOVE_BG_IMAGE : Exec::LEFT_MOVE_BG_IMAGE);
  } else if (BannerData.size() > 1) {
    resScene(Right ? Exec::RIGHT_MOVE_BANNER_IMAGE : Exec::LEFT_MOVE_BANNER_IMAGE);
  }
}

}  // namespace game
