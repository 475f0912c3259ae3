/*
 * Runs the scene in which one card grows, and switches it between practice, skill road and
 * blooming. SetUp finds the parts and binds the buttons, most of which merely store a request in
 * mainExec_ for the scene's own loop to serve. Drive repeats CardSceneDriveStep for as long as
 * another step has been requested, while OnUpdate moves the figures and sparks each frame.
 * cardMode decides which panel the shared methods work on, so SceneChange sets it before it
 * prepares the new panel. The card itself is reached through the static values of Pupil, which
 * SetCardId fills.
 */
#include "game/card/growth/CardScene.h"

#include "engine/base/Clock.h"
#include "game/assets/data/MSystemVoice.h"
#include "game/card/growth/CardBasePrefab.h"
#include "game/card/growth/CardTopSub.h"
#include "game/event/data/MEventBonusCard.h"
#include "game/event/data/MEventSchedule.h"
#include "game/frame/Common.h"
#include "game/master/StrTable.h"
#include "game/player/JumpData.h"
#include "game/player/Tables.h"
#include "game/player/Tutorial.h"
#include "game/ui/BandText.h"
#include "game/util/Clocks.h"
#include "game/util/ConstData.h"
#include "game/util/Fades.h"
#include "game/util/Objects.h"

namespace game {

using growth::MiniChara;
using growth::Pupil;

ENGINE_COMPONENT(CardScene);

namespace {

enum SideTab { TAB_SKILL_ROAD, TAB_PRACTICE, TAB_BLOOMING, TAB_MEMBER };
constexpr float SLIDE_TIME = 0.3f, ZOOM_SPEED = 2;

}  // namespace

// Both are defined here, where CardBasePrefab is a complete type; the header merely declares it,
// and the unique_ptr needs the full type to destroy it.
CardScene::CardScene() = default;
CardScene::~CardScene() = default;

// --- Its parts ---

void CardScene::SetUp() {
  m_CardSvrAssetMgr = Root::Get()->m_CardSvrAssetMgr;
  uiCamera = Need<Camera>("Camera/UICamera");
  const Ref<Node> base = Need("UICanvas/CardBase");
  // Comes before the bindings below, because BindButtons and the picture callback reach into these
  // panels.
  cardBasePrefab = std::make_unique<growth::CardBasePrefab>(*base, *Need("UICanvas/MiniCharaZone"), m_Reserve,
                                                            m_CardSvrAssetMgr, OwnLoader());
  cardBasePrefab->leftUi.loadPictures = [this](const HaveCard& card) { LoadCardPictures(card); };
  LeftAnim = base->Need<Animator>("LeftUi/CardDetail");
  LeftSafeAnim = base->Need<Animator>("SafeLeft/Status");
  eff_parent = base->Need("eff_");
  PracticeUpEffect = Need("UICanvas/MiniCharaZone/ef_live_002_a");
  BGObj = Need("BGCanvas/BG");
  InputMask = Need("EffectCanvas/InputMask");
  tutorialBlack_.SetCardDeckMenuObj(*Need("FrontCanvas/safe"));
  BindSideTabs();
  BindButtons();
}

void CardScene::BindSideTabs() {
  m_ScreenButton = Need("SlideCanvas/ScreenButton");
  slideBar.emplace(Need("SlideCanvas/CardTab"), uiCamera->Get<Blur>(), m_ScreenButton);
  slideBar->InitButton();
  slideBarCanvasGroup = Need<CanvasGroup>("SlideCanvas");
  m_ScreenButton->Get<Button>()->SetOnClick([this] {
    PlaySe(Se::CANCEL);
    slideBar->SetSlideMode();
  });
  // The order must match SideTab, whose values index slideButton. The size before each push gives
  // the node's number, so the first button is slideButton1 at index 0.
  for (const MainExec exec :
       {MainExec::SIDE_SKILLROAD, MainExec::SIDE_PRACTICE, MainExec::SIDE_BLOOMING, MainExec::SIDE_MEMBER}) {
    slideButton.push_back(Need<UIOCommonButton>(
        Format("SlideCanvas/CardTab/SlideObj/Slide3/slide_001_normal/slideButton{0}/button_036_normal",
               slideButton.size() + 1)));
    slideButton.back()->SetOnClick([this, exec] {
      // A press is dropped while another request is waiting, unlike the handlers made by Request,
      // which overwrite it.
      if (mainExec_ != MainExec::NONE) return;
      PlaySe(Se::DECISION);
      // A sealed skill road adds a second sound, but the request is still stored and left to
      // whoever serves it.
      if (exec == MainExec::SIDE_SKILLROAD && Tutorial::SealSkillRoad()) PlaySe(Se::DISABLE);
      mainExec_ = exec;
      JumpData::ResetMission();
    });
  }
}

void CardScene::BindButtons() {
  cardBasePrefab->leftUi.CardThumbnail.SetButtonFunc(Request(MainExec::CHARA_DETAIL));
  growth::SkillRoadUi& board = cardBasePrefab->skillRoad;
  board.clickFunc_ = Request(MainExec::PANEL_CLICK);
  board.holdFunc_ = Request(MainExec::PANEL_OPNE_INFO);
  board.clearFunc_ = Request(MainExec::PANEL_CLEAR);
  board.itemFunc_ = Request(MainExec::PANEL_USE_ITEM);
  // A press on the disabled button stores the same request, so it gets an answer too.
  board.btnOpen->SetOnClick(Request(MainExec::PANEL_OPEN)).SetOnDisableClick(Request(MainExec::PANEL_OPEN));
  BindBlooming();

  const Ref<Node> tools = Need("UICanvas/Debug");
  tools->SetActive(ConstData::AppMode_DebugOn());
  BindButton(tools, "DBG_Bt", mainExec_, MainExec::DBG);
  BindButton(tools, "tag", mainExec_, MainExec::EFFECT_TEST);
}

// The ticket shows the part of the picture in which the character stands.
void CardScene::LoadCardPictures(const HaveCard& card) {
  growth::CardLeft& view = cardBasePrefab->leftUi.CardThumbnail;
  LoadAddressableCard(m_CardSvrAssetMgr, view.CardIconImg, card.card_id, card.imageNo);
  // The layers are emptied before the new set is loaded, so that the former card's picture does
  // not linger in them.
  for (RawImage* layer : {view.TopCardBgImg, view.TopCardImg, view.TopCardFrontImg, view.TopCarEffectImg})
    ClearPicture(layer);
  // Picture set 2 is for a card whose imageChange() holds, set 1 for the others.
  LoadAddressableCardLayerSet(OwnLoader(), *card.master, card.imageChange() ? 2 : 1, view.TopCardBgImg,
                              view.TopCardImg, view.TopCardFrontImg, view.TopCarEffectImg);
}

void CardScene::SetInitCardScene(CardMode cardMode_) {
  // SetUp must have run, since both calls below use parts made there.
  cardMode = cardMode_;
  SetSlideButton(cardMode);
  ShowMascot();
}

void CardScene::SetVoskTf(Node* tf_, Camera* vosk_camera_) {
  vosk = tf_;
  vosk_camera = vosk_camera_;
}

void CardScene::ShowMascot() {
  cardBasePrefab->voskObject.SetActive(cardMode == CardMode::BLOOMING);
  cardBasePrefab->Tapestry->SetActive(cardMode == CardMode::BLOOMING);
}

void CardScene::ShowSeparateBg(bool isActive) {
  if (m_CardTopSub) m_CardTopSub->m_SeparateBgObj->SetActive(isActive);
}

void CardScene::SetActiveThisScene(bool isActive) {
  Need("Camera")->SetActive(isActive);
  // Scaled to nothing rather than switched off: the node stays active while it is out of sight.
  Need("UICanvas/MiniCharaZone")->SetLocalScale(isActive ? 1 : 0);
}

// --- Its life ---

void CardScene::RequestStep(SceneStep step) {
  // Takes effect when the running CardSceneDriveStep has ended; until then Drive does not look at
  // the flag.
  nowStep_ = step;
  isChangeStep_ = true;
}

Step CardScene::Drive() {
  // A legend card has no items to bloom with (see InitList), so its tab is hidden.
  if (const std::shared_ptr<HaveCard> card = UserData::Get()->GetHave(selectPracticeCardSlot_))
    slideButton[TAB_BLOOMING]->GetNode()->SetActive(!card->Legend());
  // These lie over header and footer.
  const float front = CardTopSub::CardTopCameraDepth;
  // The same amount is added to all three, which keeps their order among themselves. It is added
  // to the present depth, so the raise is meant for a single run.
  for (const char* name : {"Camera/SlideCamera", "Camera/FrontCamera", "Camera/EffectCamera"})
    Need<Camera>(name)->SetDepth(Need<Camera>(name)->Depth() + front);
  SetSlideButton(cardMode);
  Root::Get()->ResetSafeArea();
  slideBar->SetSide(*Need<Camera>("Camera/SlideCamera"));

  // The exchange reads and clears the flag at once: a request made during a pass brings one more
  // pass, and without one the loop ends.
  do {
    nowStep_ = SceneStep::STEP_MAIN;
    isBreak = false;
    co_await CardSceneDriveStep();
  } while (std::exchange(isChangeStep_, false));
  m_Common->SetCommonFilter(false);
}

void CardScene::OnUpdate() {
  // Frames may come before SetUp has made the parts.
  if (!cardBasePrefab) return;
  const float seconds = clock::FrameSeconds();
  growth::CardBasePrefab& base = *cardBasePrefab;
  for (growth::EffParticle& sparks : effParticles) sparks.Update(seconds);
  base.miniCharaZone.isMiniCharaTalkFlag = false;  // there is nothing that would show a talk
  if (cardMode == CardMode::SKILLRODE) base.skillRoad.autoScrollData_.Update(seconds);

  // Stands in for the flag in modes that have no plus button, so that the reference below has
  // something to bind to.
  bool none = false;
  bool& isAdded = cardMode == CardMode::BLOOMING   ? base.blooming.plus_flag
                  : cardMode == CardMode::PRACTICE ? base.practice.IsPlusButton
                                                   : none;
  // The flag is handed to the right figure every frame and cleared when Update returns true, so a
  // press waits there until it has been taken up.
  base.miniCharaZone.rightChara_.isPlusPractice = isAdded;
  if (base.miniCharaZone.Update(seconds, cardMode)) isAdded = false;
}

void CardScene::Release() {
  // SetUp may not have run, in which case there are no panels to release.
  if (cardBasePrefab) {
    cardBasePrefab->miniCharaZone.Release();
    cardBasePrefab->skillRoad.Release();
  }
  for (growth::EffParticle& sparks : effParticles) sparks.ReleaseParticleSystemEffects();
  ParallelScene::Release();
}

Step CardScene::EndDrive() {
  co_await NextFrame();
}

Step CardScene::SlideIn_() {
  // The fade runs as a routine of its own beside the zoom; the caller waits for the zoom alone.
  StartRoutine(Util::UIFadeInAlpha(Need<CanvasGroup>("UICanvas"), {}, SLIDE_TIME));
  return Util::UIZoomIn(Need("UICanvas/CardBase"), ZOOM_SPEED);
}

Step CardScene::SlideOut_() {
  StartRoutine(Util::UIFadeOutAlpha(Need<CanvasGroup>("UICanvas"), {}, SLIDE_TIME));
  return Util::UIZoomOut(Need("UICanvas/CardBase"), ZOOM_SPEED);
}

Step CardScene::SceneFadeOutWait() {
  cardBasePrefab->leftUi.CardThumbnail.Pause_CampaignAnim();
  if (growth::ObjBase* panel = cardBasePrefab->GetObjClass(cardMode)) panel->SlideFadeOutAnim();
  LeftAnim->Play("Out", 0);
  LeftSafeAnim->Play("Out", 0);
  m_Common->HeaderLeftAnimOUT(false);
  while (!LeftSafeAnim->HasEnded()) {
    // The tabs fade in step with the animator, whose time is taken as running from 0 to 1: at 0.25
    // the alpha is 0.75.
    slideBarCanvasGroup->SetAlpha(1 - LeftSafeAnim->Time());
    co_await NextFrame();
  }
  // The loop can end between two frames, short of full transparency, so the last value is set by
  // hand.
  slideBarCanvasGroup->SetAlpha(0);
}

// --- Modes ---

void CardScene::SetCardId(CardMode mode) {
  constexpr int FULL_PRICE = 100;
  // These are static and shared by the panels, so this must run again whenever the mode changes:
  // the coin rate differs by mode.
  Pupil::selectCard = selectPracticeCardSlot_;
  // The rate is in per cent: 80 marks a campaign, 100 does not.
  Pupil::bCoinDownCampaign = Pupil::CoinRate(mode) < FULL_PRICE;
}

void CardScene::InitCardBase() {
  // A mode without a panel gives null and is skipped here.
  if (growth::ObjBase* panel = cardBasePrefab->GetObjClass(cardMode)) panel->SetAvtive(true);
  if (cardMode == CardMode::PRACTICE) InitPractice();
  if (cardMode == CardMode::SKILLRODE) InitSkillRoad();
  if (cardMode == CardMode::BLOOMING) InitBlooming();
}

void CardScene::setStatus(bool isMotion) {
  growth::CardBasePrefab& base = *cardBasePrefab;
  if (cardMode == CardMode::PRACTICE) base.practice.setStatus();
  if (cardMode == CardMode::BLOOMING) {
    base.blooming.NeedBpNum.Show(send_Bp);
    base.blooming.NeedBpNum.UpdateCampaign();
  }
  // The skill road keeps the left figure's motion as it is; there ItemSelectEffect looks after it.
  if (isMotion && cardMode != CardMode::SKILLRODE) base.miniCharaZone.leftChara_.InitMotion(cardMode);
  base.leftUi.setStatus(cardMode, false);
}

Step CardScene::SceneChange(CardMode next) {
  if (next == cardMode) co_return;
  co_await MaestroRoadOpenInit(next);
  growth::CardBasePrefab& base = *cardBasePrefab;
  for (growth::EffParticle& sparks : effParticles) sparks.ReleaseParticleSystemEffects();
  // Looked up before cardMode changes, as the leaving panel belongs to the old mode. Both results
  // are dereferenced, so both modes must be ones for which GetObjClass has a panel.
  growth::ObjBase &leaving = *base.GetObjClass(cardMode), &coming = *base.GetObjClass(next);
  SetCardId(next);
  // Must precede InitCardBase, which chooses what to prepare by cardMode.
  cardMode = next;
  InitCardBase();
  // InitCardBase has switched the panel on; it is hidden again until the hub has changed the
  // scenery.
  coming.SetAvtive(false);
  ItemSelectEffect(true);
  base.miniCharaZone.SetMotion(growth::Motion::SURPRISE, MiniChara::FACE_SURPRISED, false);

  using Page = CardTopSub::SCENE_;
  const Page page = next == CardMode::BLOOMING   ? Page::BLOOMING
                    : next == CardMode::PRACTICE ? Page::PRACTICE
                                                 : Page::SKILL_ROAD;
  // The hub may not have set this function; the panels then change without new scenery.
  if (changeFunc) co_await changeFunc(static_cast<int>(page));
  ShowMascot();
  coming.SetAvtive(true);
  if (next == CardMode::SKILLRODE) base.skillRoad.CreateRoadPanel();  // a hidden board cannot scroll
  coming.SlideInAnim();
  // Both panels slide at the same time, and the old one is switched off after both animations have
  // ended.
  leaving.SlideOutAnim();
  while (!leaving.SlideAnim->HasEnded() || !coming.SlideAnim->HasEnded()) co_await NextFrame();
  leaving.SetAvtive(false);
  setStatus(false);
  base.leftUi.CardThumbnail.Play_CampaignAnim();
  if (next == CardMode::SKILLRODE) RedrawRoad();
}

void CardScene::SetSlideButton(CardMode mode) {
  // All tabs are shown first, then the one of the current mode is taken away. With CardMode::NONE
  // all of them stay.
  for (const Ref<UIOCommonButton>& tab : slideButton) tab->SetActive(true);
  if (mode == CardMode::SKILLRODE) slideButton[TAB_SKILL_ROAD]->SetActive(false);
  if (mode == CardMode::PRACTICE) slideButton[TAB_PRACTICE]->SetActive(false);
  if (mode == CardMode::BLOOMING) slideButton[TAB_BLOOMING]->SetActive(false);
}

void CardScene::SetFooterTitle(bool isInit) {
  // Without a mode there is no title; past this check, whatever is neither practice nor skill road
  // gets the blooming title.
  if (cardMode == CardMode::NONE) return;
  const std::string name = cardMode == CardMode::PRACTICE    ? STR_TABLE::PRACTICE_TXT_NAME()
                           : cardMode == CardMode::SKILLRODE ? STR_TABLE::SKILOAD_TXT_NAME()
                                                             : STR_TABLE::BLOOMING_TXT_NAME();
  isInit ? m_Common->SetSceneName(name, true) : m_Common->SetSceneNameAndAnimIn(name);
}

void CardScene::SetCommonFilter(bool isActive) {
  BGObj->SetActive(isActive);
  if (m_Common) m_Common->SetCommonFilter(isActive);
}

Step CardScene::SlideBarAnim() {
  // A second call during the movement returns at once, so the bar is not started twice.
  if (m_IsBarMoving) co_return;
  m_IsBarMoving = true;
  if (slideBar->PlayFlag()) co_await slideBar->PlayWindow(false);
  m_IsBarMoving = false;
  // Set after the movement, when BlockFlag tells whether the bar still needs the screen-wide
  // button.
  m_ScreenButton->SetActive(slideBar->BlockFlag());
}

// --- What all modes show ---

Step CardScene::EffectAnimPlay(std::string EffectString, EffectSEType SE_Type, bool isMaestro) {
  constexpr float SPEED = 0.75f, LARGE = 60;
  // Indexed by EffectSEType, so the order must match that enum. SKILLLORD has no sound of its own
  // and finds null.
  constexpr const char* SOUNDS[] = {Se::PRACTICE_1, Se::PRACTICE_2, Se::BLOOMING, nullptr};
  const Ref<Node> screenEffect = Need("EffectCanvas/ef_sy_012");
  screenEffect->SetActive(isMaestro);
  const Ref<BandText> band = BandText::Create(Need("EffectCanvas/EffectDraw"));
  Util::SetLayer(*band->GetNode(), ConstData::Layer_Jewel());
  band->SetText(EffectString);
  if (isMaestro) {
    band->SetFontSize(LARGE);
    band->SetFontSpacing(0);
  }
  if (const char* sound = SOUNDS[static_cast<int>(SE_Type)])
    Sound::Get()->LoadAndPlaySe(OwnLoader(), sound, false);
  band->Play(SPEED);
  // The mascot's way out runs while the band is already playing; the wait below then covers what
  // is left of the band. The skip flag can end that wait early.
  if (cardMode == CardMode::BLOOMING) co_await cardBasePrefab->voskObject.PlayBloomingEffEnd();
  while (!band->m_IsFinished && !m_IsSkipMaestroRoadOpenEffect) co_await NextFrame();
  Util::DestroyGameObject(band->GetNode());
  screenEffect->SetActive(false);
}

void CardScene::ItemSelectEffect(bool bReset) {
  const growth::ObjBase* panel = cardBasePrefab->GetObjClass(cardMode);
  // A reset counts as nothing chosen, whatever the panel says.
  const bool isChosen = !bReset && panel && panel->isItemUse();
  MiniChara& heroine = cardBasePrefab->miniCharaZone.leftChara_;
  if (cardMode == CardMode::SKILLRODE) {
    for (MiniChara* chara : {&heroine, &cardBasePrefab->miniCharaZone.rightChara_}) {
      // A figure already in the wanted state is left alone, so its motion does not start over with
      // every press.
      if (chara->IsInstruments() == isChosen) continue;
      const bool isRight = chara != &heroine;
      isChosen ? chara->SetInstrumentsMotion(isRight) : chara->SetInstrumentsIdle(isRight);
    }
  }
  PracticeUpEffect->SetActive(isChosen);
  if (isChosen) {
    heroine.SetEmo(MiniChara::EMO_EXCITED);
    heroine.FaceLock(MiniChara::FACE_SURPRISED);
    return;
  }
  heroine.EndEmo(MiniChara::EMO_EXCITED);
  // The skill road leaves the face as it is, but the lock below is lifted in every mode.
  if (cardMode != CardMode::SKILLRODE) heroine.SetFace(MiniChara::FACE_DEFAULT);
  heroine.FaceUnLock();
}

void CardScene::PlayVoice(int type) {
  const std::shared_ptr<HaveCard> card = Pupil::Card();
  // Without a card, or without a voice of this type for the character, nothing is played.
  if (const auto voice = card ? MasterData::Get()->mSystemVoice->Get(card->chara_id(), type) : nullptr)
    Sound::Get()->LoadAndPlayVoice(OwnLoader(), voice->address(), false);
}

// Looks through the events open at the Japanese date and returns the rate of the first entry for
// this card. A base rate of 10 with 5 per step gives 10 + 3 * 5 = 25 for a card with limitOver 3.
// Zero means no bonus, and BloomingResult then leaves out the row.
int CardScene::GetSpecialAttackBonus(const HaveCard& card) {
  const MasterData& master = *MasterData::Get();
  for (const auto& schedule : OrEmpty(master.mEventSchedule).GetOpendSchedule(Util::JapaneseDate())) {
    for (const auto& bonus : OrEmpty(master.mEventBonusCard).GetCardList(schedule->event_id)) {
      if (bonus->card_id == card.card_id)
        return bonus->bonus_rate + card.limitOver * bonus->bonus_limitover_rate;
    }
  }
  return 0;
}

}  // namespace game
