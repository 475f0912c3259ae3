/*
 * Runs the quest tab as a loop around one request, m_MainExec. Buttons and the common bars write
 * it, MainStep has ExecStep carry it out, clears it and waits for the next frame. A jump from a
 * banner or a mission becomes the same kind of request in EnterStep, before any button is shown.
 * The scenes that open hand back their m_CommonStatus, and a value of 1 or more ends the loop
 * because the player is going elsewhere. StartDrive has to run before Drive, since it sets the
 * locks and clears the old request.
 */
#include "game/quest/map/QuestSelect.h"

#include "game/assets/MovieSurveillance.h"
#include "game/assets/Sound.h"
#include "game/assets/SvrAssetManager.h"
#include "game/frame/Common.h"
#include "game/frame/Main.h"
#include "game/frame/Root.h"
#include "game/frame/ScreenParts.h"
#include "game/master/StrTable.h"
#include "game/player/JumpData.h"
#include "game/player/Tables.h"
#include "game/player/Tutorial.h"
#include "game/player/UserData.h"
#include "game/shop/trade/TradeShop.h"
#include "game/ui/UIHelper.h"

namespace game {

ENGINE_COMPONENT(QuestSelect);

namespace {

using Exec = QuestSelect::MainExec;

constexpr float SLIDE_RATE = 3;

// NONE means that no banner leads through this tab; EnterStep then looks for a mission.
Exec BannerTarget() {
  using Jump = QuestSelect::BannerJump;
  if (JumpData::BannerCheck(Jump::STAGE) || JumpData::BannerCheck(Jump::CHAPTERS)) return Exec::MAIN_QUEST;
  if (JumpData::BannerCheck(Jump::LOCAL_LIST) || JumpData::BannerCheck(Jump::LOCAL_CITY))
    return Exec::LOCAL_QUEST;
  return JumpData::BannerCheck(Jump::EVENT) ? Exec::EVENT_QUEST : Exec::NONE;
}

Exec MissionTarget() {
  using To = MMission::Transition;
  const int transition = JumpData::MissionPoint();
  switch (transition) {
    case To::MAIN_QUEST:
    case To::MAIN_QUEST_NORMAL:
    case To::MAIN_QUEST_HARD:
    case To::WALK:
    case To::CHAPTER_CHANGE:
      return Exec::MAIN_QUEST;
    case To::LOCAL_QUEST:
    case To::PICUP_LOCAL_QUEST:
    case To::LOCAL_QUEST_LEGEND:
    case To::LOCAL_QUEST_KANAZAWA:
      return Exec::LOCAL_QUEST;
    case To::EVENT:
    case To::EVENT_NORMAL:
    case To::EVENT_HARD:
    case To::BINGO_TOP:
    case To::BINGO_ROULETTE:
      return Exec::EVENT_QUEST;
    case To::EXCHANGE:
      return Exec::POINT_SHOP;
    default:
      // Relies on the city values forming one unbroken run from YOKOHAMA to SAPPORO: a new
      // transition numbered between them would count as a city too. Cities outside the run need a
      // case of their own above.
      const bool isCity = transition >= To::LOCAL_QUEST_YOKOHAMA && transition <= To::LOCAL_QUEST_SAPPORO;
      return isCity ? Exec::LOCAL_QUEST : Exec::NONE;
  }
}

}  // namespace

// --- The parts ---

void QuestSelect::SetUp() {
  RaiseCameras();
  m_QuestSvrAssetMgr = Root::Get()->m_QuestSvrAssetMgr;
  m_SceneCanvasGroup = Get<CanvasGroup>();
  m_UICamera = Need<Camera>("Camera/UICamera");
  m_UICanvas = Need<Canvas>("UICanvas");
  m_BgVideoPlayer = Need<VideoPlayer>("BgCanvas/BgMovie/Movie");
  m_BgVideoTexture = Need<RawImage>("BgCanvas/BgMovie/Picture");
  // Starts transparent, because MoviePlayStart fades the film in once the player has prepared it.
  m_BgVideoTexture->SetColor({1, 1, 1, 0});

  const Ref<Node> group = Need("UICanvas/SafeArea/MiddleRight");
  m_MiddleRightAnim = group->Get<Animator>();
  m_MiddleRightCanvasGroup = group->Get<CanvasGroup>();
  m_MiddleRightCanvasGroup->SetAlpha(0);
  // More than a lock: whether this group catches touches is also how MainStep and ReturnFromJump
  // tell if the buttons have been shown yet.
  m_MiddleRightCanvasGroup->SetCatchesTouches(false);
  m_MainQuestButton = BindButton(group, "MainQuestButton", m_MainExec, MainExec::MAIN_QUEST);
  m_LocalQuestButton = BindButton(group, "LocalQuestButton", m_MainExec, MainExec::LOCAL_QUEST);
  m_EventQuestButton = BindButton(group, "EventQuestButton", m_MainExec, MainExec::EVENT_QUEST);
  m_PointShopButton = BindButton(group, "PointShopButton", m_MainExec, MainExec::POINT_SHOP);
  // A disabled button still answers a tap, with a request that ExecStep turns into a dialog giving
  // the reason.
  m_LocalQuestButton->SetOnDisableClick([this] { m_MainExec = MainExec::ERROR_LOCAL; });
  m_EventQuestButton->SetOnDisableClick([this] { m_MainExec = MainExec::ERROR_EVENT; });

  m_MainQuestCampaignObj = group->Need("MainQuestButton/Button/Normal/parts_marker_campaign");
  m_LocalQuestCampaignObj = group->Need("LocalQuestButton/Button/Normal/parts_marker_campaign");
  const Ref<Node> event = group->Need("EventQuestButton/Button/Normal");
  m_EventQuestMarkerAnim = event->Need<Animator>("event_marker");
  m_EventQuestEventMarkerAnim = event->Need<Animator>("event_marker/event_marker");
  m_EventQuestCampaignObj = event->Need("event_marker/parts_marker_campaign");
  m_EventBadge = event->Need("Badge");
  event->Need("VisitIcon")->SetActive(false);
  UpdateCampaign();

  Need<Canvas>("SlideCanvas")->SetEnabled(false);
  m_SlideBar.emplace(this, Need("SlideCanvas/QuestTab"));
  const Ref<Node> slide = Need("SlideCanvas/QuestTab/SlideObj/Slide3/slide_001_normal");
  // These two write m_SlideBarExec, not m_MainExec: they are meant for the map that is open, which
  // asks through IsTapSlideBar.
  BindButton(slide, "slideButton1", m_SlideBarExec, SlideBarExec::MAIN);
  BindButton(slide, "slideButton2", m_SlideBarExec, SlideBarExec::LOCAL);
}

void QuestSelect::InitMain() {
  const bool isLocalSealed = Tutorial::SealTransition() || Tutorial::SealLocalQuest();
  m_LocalQuestButton->SetDisable(isLocalSealed);
  // The shop shares the lock of the local quests, but its button vanishes where theirs is only
  // disabled.
  m_PointShopButton->GetNode()->SetActive(!isLocalSealed);
  m_EventQuestButton->SetDisable(Tutorial::SealTransition() || IsEventSealed());
  m_Common->InitSelect();
  m_Common->ResetLocalState();
  m_MainExec = MainExec::NONE;
}

void QuestSelect::SetActiveDraw(bool isActive) {
  m_UICanvas->SetEnabled(isActive);
  m_UICamera->SetEnabled(isActive);
  Need<Canvas>("BgCanvas")->SetEnabled(isActive);
}

void QuestSelect::SetTitle() {
  m_Common->SetSceneNameAndAnimIn("關卡");
  m_Common->InitSelect();
  m_Common->setSkipScenes(Common::Status::NONE);
}

void QuestSelect::PlayBgm() {
  // A last stage that is not in the table falls back to the first quest tune.
  const Row<MMainQuest::One> stage = Stages().Get(UserData::Get()->m_LastStage);
  StartRoutine(Sound::Get()->ChangeFadeOutBgm(stage ? stage->bgm : Sound::Address::QUEST_1));
}

// A tap on the tab of the map already open is dropped, the other one is kept. With own = MAIN, a
// pressed MAIN is cleared and gives false, while a pressed LOCAL stays set and gives true.
bool QuestSelect::IsTapSlideBar(SlideBarExec own) {
  if (m_SlideBarExec == own) m_SlideBarExec = SlideBarExec::NONE;
  return m_SlideBarExec != SlideBarExec::NONE;
}

// --- Beside the footer ---

Step QuestSelect::StartDrive() {
  m_SceneCanvasGroup->SetAlpha(0);
  PlayBgm();
  // A player who is only passing through does not get this tab's header and title; whoever ends up
  // staying has SetTitle called later.
  if (!JumpData::IsValidMission() && !JumpData::BannerGotouchi()) {
    m_Common->HeaderLeftAnimDefaultOUT();
    m_Common->ChangeHeaderNormal();
    co_await NextFrame();
    SetTitle();
  }
  InitMain();
}

Step QuestSelect::Drive() {
  MovieSurveillance watcher;
  Routine watch = StartRoutine(watcher.MovieSurveillanceUpdate(m_BgVideoPlayer));
  co_await MainStep();
  // The watcher lives in this coroutine, so its routine has to be stopped before the function
  // ends.
  watcher.End();
  watch.Stop();
}

Step QuestSelect::EndDrive() {
  m_Common->HeaderLeftAnimOUT();
  co_await UIHelper::WaitAnimation(m_MiddleRightAnim, "Out");
}

Step QuestSelect::SlideIn_() {
  co_await UIHelper::CanvasGroupFadeIn(m_SceneCanvasGroup, SLIDE_RATE);
  m_SlideBar->SetSlidePos(*m_UICamera);
}

Step QuestSelect::SlideOut_() {
  return UIHelper::CanvasGroupFadeOut(m_SceneCanvasGroup, SLIDE_RATE);
}

void QuestSelect::Release() {
  ParallelScene::Release();
  ReleaseMoviePlay();
  // The loader belongs to Root and is shared, so its assets are kept as long as the game stays in
  // the quest step.
  if (Main::step_ != Main::Step::QUEST) m_QuestSvrAssetMgr->Release();
}

// --- What the player asks for ---

Step QuestSelect::MainStep() {
  co_await Root::Get()->FadeIn();
  co_await EnterStep();
  while (m_CommonStatus < 1) {
    TakeCommonRequest(m_MainExec, MainExec::RETURN, MainExec::ADD_DIA, MainExec::HEAL_STAMINA);
    if (m_MainExec == MainExec::RETURN) {
      if (m_CommonStatus < 1) m_Common->InitPushState();
      co_return;
    }
    if (m_MainExec != MainExec::NONE) {
      // Buttons that catch no touches mean that EnterStep sent the player on, so the jump must
      // remain for the scene that opens. After a tap on a button, a mission still waiting is put
      // aside for the length of the request and taken up again afterwards.
      const bool isSentOn = !m_MiddleRightCanvasGroup->CatchesTouches();
      const JumpData::Mission jump = isSentOn ? JumpData::Mission() : JumpData::PutAside();
      co_await ExecStep();
      if (m_CommonStatus >= 1) co_return;
      JumpData::TakeUp(jump);
      if (UserData::Get()->m_NeedUpdateGeneralCampaign()) {
        co_await Connecting(GetGeneralCampaignList());
        UpdateCampaign();
      }
      // Cleared only after the work is done, so taps made meanwhile are dropped and the same
      // request does not run twice.
      m_MainExec = MainExec::NONE;
    }
    co_await NextFrame();
  }
}

// Who is on the way elsewhere never sees the buttons.
Step QuestSelect::EnterStep() {
  m_MainExec = BannerTarget();
  if (m_MainExec != MainExec::NONE) co_return;
  if (!JumpData::IsValidMission()) {
    co_await ShowButtons();
    co_await TutorialStep();
    if (m_CommonStatus < 1) co_await OneTimeHowToStep();
    co_return;
  }
  m_MainExec = MissionTarget();
  // A mission whose goal does not lie behind this tab leaves the player here, so the buttons are
  // needed after all.
  if (m_MainExec == MainExec::NONE) co_await ShowButtons();
  m_Common->InitSelect();
  m_Common->ResetLocalState();
}

Step QuestSelect::ShowButtons() {
  ShowBgMovie(false);
  m_MiddleRightAnim->Play("In", 0);
  // One frame lets the animation take hold before the group becomes visible.
  co_await NextFrame();
  m_MiddleRightCanvasGroup->SetAlpha(1);
  m_MiddleRightCanvasGroup->SetCatchesTouches(true);
  // Not awaited, so the screen fades in while the buttons are still moving.
  if (Root::Get()->IsFade()) StartRoutine(Root::Get()->FadeIn());
  co_await UIHelper::WaitAnimation(m_MiddleRightAnim);
}

// Whatever a jump has opened has closed: a player who stays needs the buttons now.
Step QuestSelect::ReturnFromJump() {
  if (m_MiddleRightCanvasGroup->CatchesTouches()) co_return;
  // A player who is leaving, or has asked for the other map on the slide bar, gets no buttons. The
  // banner's data is cleared either way, or it would be followed again.
  if (m_CommonStatus == 0 && m_SlideBarExec == SlideBarExec::NONE) co_await ShowButtons();
  JumpData::bannerParamInit();
}

Step QuestSelect::ExecStep() {
  switch (m_MainExec) {
    case MainExec::ADD_DIA:
      return BuyDialog();
    case MainExec::HEAL_STAMINA:
      return HealStaminaStep();
    case MainExec::MAIN_QUEST:
    case MainExec::LOCAL_QUEST:
      // QuestStep serves both maps; this tells it which one to open first.
      m_SlideBarExec = m_MainExec == MainExec::MAIN_QUEST ? SlideBarExec::MAIN : SlideBarExec::LOCAL;
      return QuestStep();
    case MainExec::EVENT_QUEST:
      return EventStep();
    case MainExec::POINT_SHOP:
      PlaySe(Se::CATEGORY_OK);
      return TradeShopStep();
    case MainExec::ERROR_LOCAL:
      PlaySe(Se::CATEGORY_OK);
      return NormalDialogStep(STR_TABLE::SYS_HEADING_CHECK(), STR_TABLE::TUTORIAL_CONTENT_ERROR2());
    case MainExec::ERROR_EVENT:
      PlaySe(Se::CATEGORY_OK);
      return NormalDialogStep(STR_TABLE::SYS_HEADING_CHECK(), STR_TABLE::TUTORIAL_CONTENT_ERROR3());
    case MainExec::NONE:
    case MainExec::RETURN:
      break;
  }
  // NONE and RETURN have nothing to carry out, and MainStep deals with both before it comes here.
  return {};
}

Step QuestSelect::TradeShopStep() {
  if (!UserData::Get()->m_IsLoadTradeItem()) co_await CheckTradeShop();
  if (!JumpData::IsValidMission()) co_await m_Common->HeaderLeftAnimOUT2();
  const Ref<TradeShop> shop = CreateSubScene<TradeShop>();
  co_await shop->Drive();
  UpdateCampaign();
  // Has to be read before the shop is released. MainStep ends its loop on a value of 1 or more.
  m_CommonStatus = shop->m_CommonStatus;
  ReleaseSubScene(shop);
  if (m_CommonStatus == 0) SetTitle();
  co_await ReturnFromJump();
}

}  // namespace game
