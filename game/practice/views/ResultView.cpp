/*
 * Presents what a practice has brought as one long sequence. FadeIn shows the view, has Init fill
 * and hide the blocks, waits for the figure and its voice, lets the blocks enter in turn, opens
 * the dialogs and only then hands over the controls. The waits between share _isSkip, so one tap
 * or the back key cuts them short, while _isPlayingAnimation and _runningCountUps tell Update when
 * the counting sound belongs. The numbers come from the parent's snapshot, which is held by
 * reference. Next starts the way out, and FadeOut ends in Term, which releases what Init made.
 */
#include "game/practice/views/ResultView.h"

#include "engine/base/Clock.h"
#include "game/assets/data/MSystemVoice.h"
#include "game/master/MUtility.h"
#include "game/player/Tables.h"
#include "game/practice/FreePracticeDialogs.h"
#include "game/present/BonusUpDialog.h"
#include "game/present/PlayerRankUpDialog.h"
#include "game/shop/GuideToShop.h"
#include "game/shop/data/MPaymentItem.h"
#include "game/util/Objects.h"
#include "game/util/ScreenPoints.h"

namespace game {
namespace {

// Each block from WU to LEVELS has an animator with the states Hidden, set by Init, and In, played
// by Enter.
constexpr char TITLE[] = "Bg/Title", WU[] = "Wu/Wu", MONEY[] = "Money/Money", PLAYER[] = "Player/Player",
               MUSIC[] = "Music/Music", REWARD[] = "Reward/Reward", LEVELS[] = "Lv/Lv";
constexpr char BALLOON[] = "Wu/Balloon", NEXT[] = "ButtonArea/ButtonArea/NextButton", FRONT[] = "Front";
// Kept apart from channel 1, on which the level-up sound plays while gauges still count.
constexpr int GAUGE_CHANNEL = 0;

}  // namespace

// Members are initialised in the order of their declaration, so the page animator must stay
// declared before the lists and arrows that are looked up beneath it.
FreePractice::ResultView::ResultView(FreePractice& parent, Node& root)
    : BaseView(parent, root),
      _snapshot(parent._snapshot),
      _pageChangeAnimator(root.Need<Animator>("Reward/Reward/Item/Window")),
      _dropItemList1(_pageChangeAnimator->Need("DropPage1")),
      _dropItemList2(_pageChangeAnimator->Need("DropPage2")),
      _leftArrowButton(_pageChangeAnimator->Need<UIOCommonButton>("ArrowL")),
      _rightArrowButton(_pageChangeAnimator->Need<UIOCommonButton>("ArrowR")),
      _figureScreen(*root.Need(LEVELS), parent._3DCamera),
      _nextButtonCanvasGroup(root.Need<CanvasGroup>("ButtonArea/ButtonArea")) {
  for (int number = 1; number <= FreePracticeData::SlotCount; ++number)
    _spineUnitList.emplace_back(*root.Need(Format("Lv/Lv/Chara{0}", number)));
  root.Need<UIOCommonButton>(NEXT)->SetOnClick([this] { Next(); });
  // A tap counts only while the blocks are entering. An earlier one would be lost anyway, as
  // PlayResultInAnimation starts by clearing _isSkip.
  root.Need<Button>(FRONT)->SetOnClick([this] {
    if (!_isPlayingAnimation) return;
    Show(FRONT, false);
    _isSkip = true;
  });
}

void FreePractice::ResultView::Init() {
  const MUtility& texts = MasterData::Texts();
  _isSkip = _isLoadedWu = _isPlayingAnimation = false;  // before the load, which may end at once
  _runningCountUps = 0;
  for (const char* effect : {Se::ADD_EXP, Se::LVUP, Se::GET_ITEM})
    Sound::Get()->LoadSe(Parent.OwnLoader(), effect);
  _wu = std::make_unique<StoryCharacter>();
  _wu->SetGameObject(Parent.OwnLoader(), Transform->Need("Wu/Wu/Breath/NewStoryChara"));
  _wu->SetColorFront(1, 1, 1, 0);
  _wu->SetScale(1 / Util::ScreenScaleNormalize().y);
  // Started without waiting, so the rest of the view can be set up meanwhile; FadeIn waits for
  // _isLoadedWu.
  Parent.StartRoutine(LoadWu());

  Transform->Need<CanvasGroup>("Bg")->SetAlpha(0);
  Show(BALLOON, false);
  Transform->Need<Animator>(TITLE)->Play("CardTopRightDefault", 0);
  // The blocks are put back to their hidden state, or those of the last result would still stand
  // there.
  for (const char* block : {WU, MONEY, PLAYER, MUSIC, REWARD, LEVELS})
    Transform->Need<Animator>(block)->Play("Hidden", 0);
  SetText("Money/Money/Coin/Title", texts.get_coin());
  SetText("Money/Money/Coin/Count", std::to_string(_snapshot.RewardMoney));
  SetText("Money/Money/Exp/Title", texts.get_exp());
  SetText("Money/Money/Exp/Count", std::to_string(_snapshot.RewardPlayerExp));
  InitLevels();
  InitDrops();
  _figureScreen.Open();

  SetCaption(NEXT, texts.common_next());
  _nextButtonCanvasGroup->SetAlpha(0);
  // The controls stay off until the dialogs are over, while Front takes the tap that skips.
  SetControlsActive(false);
  Show(FRONT, true);
}

// One of those who have practised has a word to say.
Step FreePractice::ResultView::LoadWu() {
  constexpr int FIRST_WORD = 110, LAST_WORD = 111;  // kinds of voices
  const std::vector<int> members = Practice.GetDeckCharaByDeckID(Practice.ActiveDeckID);
  // The last index is included, hence the size less one: five members give 0 to 4. An empty deck
  // gives 0.
  const int chara_id = members.empty() ? 0 : members[Util::RandInt(0, static_cast<int>(members.size()) - 1)];
  const auto voice =
      OrEmpty(MasterData::Get()->mSystemVoice).Get(chara_id, Util::RandInt(FIRST_WORD, LAST_WORD));
  // With no voice found the address is empty, and PlayResultInAnimation then stays silent while
  // the balloon gets an empty text.
  _voiceAddress = voice ? voice->address() : "";
  if (voice) Sound::Get()->LoadVoice(Parent.OwnLoader(), _voiceAddress);
  co_await _wu->LoadWU(
      StoryCharacter::GetWuID(StoryCharacter::FACE_TYPE_WU, chara_id, 0, voice ? voice->face_id : 0, 0));
  co_await Sound::Get()->LoadWait();
  SetText("Wu/Balloon/Text", voice ? voice->ReplaceText() : "");
  // Set last, since it lets FadeIn go on and Update begin to move the figure; text and voice must
  // be there by then.
  _isLoadedWu = true;
}

void FreePractice::ResultView::Update() {
  if (!IsActive()) return;
  // Outside the presentation neither branch runs, so the sound is touched only while the blocks
  // play.
  if (_isPlayingAnimation && _runningCountUps > 0) {
    Sound::Get()->PlaySeChannel(Se::ADD_EXP, GAUGE_CHANNEL, true);
  } else if (_isPlayingAnimation) {
    Sound::Get()->StopSe(Se::ADD_EXP);
  }
  if (_isLoadedWu) _wu->Update();
  if (Util::IsPressEscape()) _isSkip = true;
}

Step FreePractice::ResultView::FadeOut() {
  if (!IsActive()) co_return;
  // The screen is faded before the view is switched off and its figures are released, so the
  // player does not see them vanish.
  co_await Root::Get()->FadeOut();
  SetActive(false);
  co_await Parent.StopHarmonyMake();
  Term();
}

void FreePractice::ResultView::Term() {
  // Cleared before the figure is released, because Update goes by this flag alone before it uses
  // _wu.
  _isLoadedWu = false;
  // The member is emptied first, so a second Term finds nothing left to release.
  if (_wu) std::exchange(_wu, nullptr)->Release();
  _figureScreen.Close();
  SetControlsActive(false);
  // The list is left empty, which makes InitDrops create new ones for the next result.
  for (const Ref<Node>& glitter : std::exchange(_glitterEffect, {})) Util::DestroyGameObject(glitter);
  Parent._glitterEffectCamera->GetNode()->SetActive(false);
  std::ranges::for_each(_spineUnitList, &ResultSpineUnit::Term);
}

// --- The presentation ---

Step FreePractice::ResultView::FadeIn() {
  constexpr float PAUSE = 0.1f;
  if (IsActive()) co_return;
  co_await Parent.PlayBandText();
  SetActive(true);
  Init();
  // Runs beside the sequence: the fade takes 0.3 s, but the next step waits only 0.1 s and for the
  // figure.
  Parent.StartRoutine(PlayFadeIn(Transform->Need<CanvasGroup>("Bg")));
  co_await Seconds(PAUSE);
  while (!_isLoadedWu) co_await NextFrame();
  co_await PlayResultInAnimation();
  co_await DialogsStep();
  if (Parent.m_CommonStatus < 1) SetControlsActive(true);
}

Step FreePractice::ResultView::PlayResultInAnimation() {
  // A skip does not leave out the steps below. The waits fall away, but each block still gets its
  // final state and numbers.
  _isPlayingAnimation = true;
  _isSkip = false;
  // The title moves while the figure enters; its end is awaited afterwards, so the balloon comes
  // after both.
  Transform->Need<Animator>(TITLE)->Play("CardTopLeft", 0);
  co_await Enter(WU);
  co_await WaitAnimation(Transform->Need<Animator>(TITLE));
  Show(BALLOON, true);
  if (!_voiceAddress.empty()) {
    Sound::Get()->PlayVoice(_voiceAddress);
    _wu->SetVoice(Sound::Get()->GetVoiceAudioSource(0));
  }
  co_await Enter(MONEY);
  co_await Enter(PLAYER);
  // Without a gain the gauge simply stays as InitLevels drew it.
  if (_snapshot.RewardPlayerExp >= 1) co_await PlayPlayerLevelAnimation();
  co_await Enter(MUSIC);
  if (_snapshot.IsBgmLevelUp()) co_await PlayBgmLevelAnimation();
  co_await Enter(REWARD);
  co_await PlayDropItemPageAnimation();
  co_await Enter(LEVELS);
  co_await PlayCharaLevelAnimation();
  Sound::Get()->StopSe(Se::ADD_EXP);  // a skip leaves no frame for Update to do it
  Show(FRONT, false);
  // The button becomes visible here but takes no touches until FadeIn calls SetControlsActive.
  co_await PlayFadeIn(_nextButtonCanvasGroup);
  _isPlayingAnimation = false;
}

Step FreePractice::ResultView::Enter(std::string block) {
  const Ref<Animator> animator = Transform->Need<Animator>(block);
  // Enter is no coroutine itself, so the animation starts at the call and the returned step only
  // waits for its end.
  animator->Play("In", 0);
  return WaitAnimation(animator);
}

Step FreePractice::ResultView::WaitAnimation(Ref<Animator> animator) {
  while (!_isSkip && !animator->HasEnded()) co_await NextFrame();
  // After a skip the current state is played from its end, so the block lands in its final pose
  // instead of stopping halfway.
  if (!animator->HasEnded()) animator->Play(std::string(animator->State()), 1);
}

Step FreePractice::ResultView::PlayFadeIn(Ref<CanvasGroup> group) {
  constexpr float SECONDS = 0.3f;
  for (float time = 0; time < SECONDS && !_isSkip; time += clock::FrameSeconds()) {
    group->SetAlpha(time / SECONDS);
    co_await NextFrame();
  }
  // Reached by skip and by time alike. The loop stops short of the full value, so it is set
  // outright.
  group->SetAlpha(1);
}

// --- Afterwards ---

template <class Dialog, class Prepare>
Step FreePractice::ResultView::Open(Prepare prepare) {
  const Ref<Dialog> dialog = Parent.CreateSubScene<Dialog>();
  // The dialog gets its data before it is followed, and the wait keeps the next one from opening
  // on top of it.
  prepare(*dialog);
  co_await Parent.FollowSubScene(dialog);
}

Step FreePractice::ResultView::DialogsStep() {
  // The dialogs come in a fixed order, each only if there is something to tell: bonuses, level
  // rewards, the player's rank, the shop.
  if (const auto rises = _snapshot.GetBonusUpCharaIDList(); !rises.empty()) {
    co_await Open<BonusUpDialog>([&](BonusUpDialog& dialog) {
      for (const auto& rise : rises) dialog.AddChara(rise.CharaID, rise.Before, rise.After);
    });
  }
  std::vector<Row<MFreePracticeLv::One>> rewards;
  const auto levelUps = _snapshot.GetLevelUpCharaIDList();
  // The rewards of all members who rose are gathered for a single dialog, which opens for a
  // level-up even when the list is empty.
  for (const auto& rise : levelUps)
    std::ranges::copy(OrEmpty(MasterData::Get()->mFreePracticeLv)
                          .GetLevelUpRewardList(rise.CharaID, rise.Before, rise.After),
                      std::back_inserter(rewards));
  if (!levelUps.empty())
    co_await Open<FreePracticeRewardListDialog>([&](auto& dialog) { dialog.DataList = rewards; });

  const int before = _snapshot.BeforePlayerLevel, after = _snapshot.AfterPlayerLevel;
  if (_snapshot.IsPlayerLevelUp())
    co_await Open<PlayerRankUpDialog>([=](auto& dialog) { dialog.SetPlayerRank(before, after); });
  if (const auto offer = OrEmpty(MasterData::Get()->mPaymentItem).CheckGuideToShop(before, after))
    co_await Open<GuideToShop>([&](auto& dialog) { dialog.SetShopItem(*offer); });
}

void FreePractice::ResultView::SetControlsActive(bool isActive) {
  EventTrigger& area = *_pageChangeAnimator->GetNode()->Get<EventTrigger>();
  _nextButtonCanvasGroup->SetCatchesTouches(isActive);
  if (!isActive) {
    // Switching off takes the handlers away and leaves the arrows visible; ShowArrows alone
    // decides whether they are seen.
    for (const Ref<UIOCommonButton>& arrow : {_leftArrowButton, _rightArrowButton}) arrow->SetOnClick({});
    return area.Clear();
  }
  _leftArrowButton->SetOnClick([this] { Ask(MainExec::ResultPagePrevClick); });
  _rightArrowButton->SetOnClick([this] { Ask(MainExec::ResultPageNextClick); });
  for (const Ref<UIOCommonButton>& arrow : {_leftArrowButton, _rightArrowButton})
    arrow->SetParentEventTrigger(&area).SetDragDistance(true);
  // A swipe to the left pulls the following page in, so it means next.
  _slideArea.Listen(area, [this](bool isLeft) {
    Ask(isLeft ? MainExec::ResultPageNextSwipe : MainExec::ResultPagePrevSwipe);
  });
}

void FreePractice::ResultView::Next() {
  PlaySe(Se::DECISION);
  // Touches are shut off first, so a second tap cannot run this twice.
  SetControlsActive(false);
  // Noted before InitStatus resets the practice from which it is read.
  Parent._selectedMenuID = Practice.MenuID;
  Practice.InitStatus();
  Ask(MainExec::Init);
}

}  // namespace game
