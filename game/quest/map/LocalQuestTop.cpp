/*
 * Runs the local quest screen as one coroutine loop. Taps and jumps leave a request in m_MainExec;
 * Drive takes it up, waits for the step that ExecStep picks, then moves m_NextMainExec into its
 * place. A step that wants another to follow must therefore write m_NextMainExec, since m_MainExec
 * is overwritten once it returns. m_SelectStep tells whether the stops or the nodes of one stop
 * are up, and ChangeArea and ChangeStage lead from one to the other. Both lists take touches only
 * after they have slid in.
 */
#include "game/quest/map/LocalQuestTop.h"

#include "engine/scene/Description.h"
#include "game/assets/Sound.h"
#include "game/frame/Common.h"
#include "game/frame/QuestData.h"
#include "game/frame/Root.h"
#include "game/frame/ScreenParts.h"
#include "game/master/MUtility.h"
#include "game/master/StrTable.h"
#include "game/player/JumpData.h"
#include "game/player/Tables.h"
#include "game/player/Tutorial.h"
#include "game/player/UserData.h"
#include "game/quest/map/GlobeFigures.h"
#include "game/quest/map/SnapScroll.h"
#include "game/server/DBConnect.h"
#include "game/ui/Caption.h"
#include "game/ui/FacialMessage.h"
#include "game/ui/UIHelper.h"

namespace game {

ENGINE_COMPONENT(LocalQuestTop);

namespace {

using globe::IsAtRest;
using Banner = QuestSelect::BannerJump;
using UIHelper::CanvasGroupFadeIn, UIHelper::CanvasGroupFadeOut, UIHelper::WaitAnimation;

// WaitAnimation is given one of these names where no Play came before it, and none where the clip
// is already running.
constexpr char MAP_IN[] = "LocalQuestTop_LeftAnim_In", MAP_OUT[] = "LocalQuestTop_LeftAnim_Out";
constexpr char STAGES_IN[] = "LocalQuestTop_Right1Anim_In", STAGES_OUT[] = "LocalQuestTop_Right1Anim_Out";
constexpr char AREAS_IN[] = "LocalQuestTop_Right2Anim_In", AREAS_OUT[] = "LocalQuestTop_Right2Anim_Out";

// A figure that is missing or has no skeleton counts as unseen, so the wait in FadeOutScene
// doesn't hang on it.
bool IsSeen(const SpineControl::Pointer& figure) {
  return figure && figure->m_Spine->m_SkeletonAnimation && figure->m_Spine->m_SkeletonAnimation->Alpha() > 0;
}

}  // namespace

// --- The parts ---

void LocalQuestTop::Describe(Description& description) {
  description.Field("stageNode", &LocalQuestTop::r_StageNode);
  description.Field("stageSpacer", &LocalQuestTop::r_StageSpacer);
}

// A pane starts invisible and closed to touches; the steps open it once its slide is over.
void LocalQuestTop::Pane::Bind(Node* node) {
  group = node->Get<CanvasGroup>();
  anim = node->Get<Animator>();
  group->SetAlpha(0);
  SetInput(false);
}

void LocalQuestTop::SetUp() {
  QuestMapScene::SetUp();
  m_BlurCamera = Need<Camera>("Camera/BlurCamera");
  m_Sky = Need("BgCanvas/Sky");
  m_Sky->Get<CanvasGroup>()->SetAlpha(0);
  m_SphereGroup = Need<CanvasGroup>("UICanvas/Sphere");
  m_SphereGroup->SetAlpha(0);
  m_SphereAnim = Need<Animator>("UICanvas/Sphere");

  const Ref<Node> safe = Need("FrontCanvas/SafeArea");
  m_Map.Bind(safe->Need("Map"));
  m_StageWindow.Bind(safe->Need("StageWindow"));
  m_StageScroll = safe->Need<SnapScroll>("StageWindow/Scroll");
  m_StageCampaignObj.emplace(safe->Need("StageWindow/QuestCampaign"));
  m_AreaObj = safe->Need("AreaWindow");
  m_AreaWindow.Bind(m_AreaObj);
  m_AreaCampaignObj.emplace(m_AreaObj->Need("QuestCampaign"));
  m_TradeObj = m_AreaObj->Need("TradeTicket");
  m_TradeObj->Need<Label>("Have")->SetText(MasterData::Texts().common_have());
  BindButton(m_TradeObj, "TradeButton", m_MainExec, MainExec::TRADE_SHOP)
      ->Get<Caption>()
      ->SetText(MasterData::Texts().common_ticket_trade());
  // Hidden until SetupTradeShopJump finds a current campaign with a ticket for the chosen stop.
  m_TradeObj->SetActive(false);
  m_BalloonGroup = Need<CanvasGroup>("FrontCanvas/Balloon");
  m_BalloonGroup->SetAlpha(0);
  // Has to come last: it uses m_AreaObj and both campaign objects, which are bound above.
  UpdateCampaign();
}

void LocalQuestTop::Release() {
  QuestMapScene::Release();
  ReleaseSDCharas();
  ReleaseStageScroll();
  ReleaseAreaScroll();
}

// During a drag the centred row becomes the choice. Otherwise a pending m_IsUpdateArea is used up
// by the exchange, so the list is sent to m_SelectIndex once. A drag leaves the flag set, and the
// move happens when the drag is over.
void LocalQuestTop::OnUpdate() {
  if (!m_StageScroll) return;
  if (m_StageScroll->IsDragged()) {
    m_SelectIndex = m_StageScroll->CentredRow();
  } else if (std::exchange(m_IsUpdateArea, false)) {
    m_StageScroll->MoveTo(m_SelectIndex);
  }
}

void LocalQuestTop::OnAfterFrame() {
  QuestMapScene::OnAfterFrame();
  if (!m_StageScroll) return;
  MoveStrips();
  // Only while the stops take touches; during slides and in the node list the centred row changes
  // nothing.
  if (m_StageWindow.group->CatchesTouches()) UpdateStageScroll(m_StageScroll->CentredRow(), true, true);
}

// Both panes switch together, and ChangeArea reads the state of m_StageWindow to learn whether the
// stops were on show.
void LocalQuestTop::SetStageInput(bool takes) {
  m_StageWindow.SetInput(takes);
  m_Map.SetInput(takes);
}

// --- Its life ---

Step LocalQuestTop::Drive() {
  co_await InitMain();
  CreateMainSDChara();
  co_await NextFrame();
  ShowTitle(STR_TABLE::QUEST_TXT_LOCAL_QUEST());
  if (Root::Get()->IsFade()) StartRoutine(Root::Get()->FadeIn());
  StartRoutine(CanvasGroupFadeIn(m_Sky->Get<CanvasGroup>(), FADE_RATE));
  StartRoutine(CanvasGroupFadeIn(m_SphereGroup, FADE_RATE));
  co_await EnterStep();
  FlagStart();
  m_FadeCompleteFunc();
  co_await Tutorial_Navigation();

  // CLOSE ends the loop only at the stops; at the nodes it goes to ExecStep and leads back to the
  // stops.
  for (;; co_await NextFrame()) {
    TakeCommonRequest(m_MainExec);
    if (m_CommonStatus > 0 || (m_MainExec == MainExec::CLOSE && m_SelectStep == SelectStep::Stage)) break;
    if (m_MainExec != MainExec::NONE) {
      co_await ExecStep();
      // For a retry, QuestDetailStep has left SELECT_AREA in m_NextMainExec; it moves over here,
      // and the next round opens the same node again without a tap.
      m_MainExec = std::exchange(m_NextMainExec, MainExec::NONE);
    }
    if (IsLeaving(QuestSelect::SlideBarExec::LOCAL)) break;
  }
  HideBusAndFlag();
  co_await FadeOutScene();
}

Step LocalQuestTop::InitMain() {
  if (JumpData::IsValidMission()) m_StageWindow.anim->Play(STAGES_OUT, 1);
  StartRoutine(Sound::Get()->ChangeFadeOutBgm(Sound::Address::QUEST_1));
  co_await UpdateConnect();
  co_await LoadScenery();
  // After LoadScenery, because TurnGround starts nothing while the globe is missing.
  TurnGround(UpdateGroundStage());
  CreateStageScroll();
}

Step LocalQuestTop::EnterStep() {
  constexpr float BEFORE_BUS = 0.5f;
  // A jump skips the list of stops: it isn't slid in and gets no input, and the request makes
  // Drive open the stop's nodes in its first round.
  if (const int stage = StageOfJump(); stage > 0) {
    m_SelectStage = m_LastListStage = stage;
    m_IsMissionEntry = IsMissionToStage();
    m_MainExec = MainExec::SELECT_STAGE;
    BusStart();
    co_return;
  }
  StartRoutine(CanvasGroupFadeIn(m_Map.group, FADE_RATE));
  m_Map.anim->Play(MAP_IN, 0);
  m_StageWindow.anim->Play(STAGES_IN, 0);
  co_await Seconds(BEFORE_BUS);
  BusStart();
  MainSDCharaWalk();
  co_await WaitAnimation(m_StageWindow.anim);
  SetStageInput(true);
}

// Not a coroutine itself: it hands back the chosen step for Drive to wait on, or an empty one for
// NONE.
Step LocalQuestTop::ExecStep() {
  const std::string& heading = MasterData::Texts().common_confirmation();
  switch (m_MainExec) {
    case MainExec::CLOSE:
      return ChangeStage();
    case MainExec::SELECT_STAGE:
      return SelectStageStep();
    case MainExec::SELECT_AREA:
      return SelectAreaStep();
    case MainExec::SELECT_AREA_LOCKED:
      PlaySe(Se::CANCEL);
      return NormalDialogStep(heading, LockedNodeText(m_SelectStage, m_SelectArea));
    case MainExec::SELECT_AREA_LIMITED:
      return PlayedOutStep();
    case MainExec::TRADE_SHOP:
      return TradeShopStep();
    case MainExec::ADD_DIA:
      return BuyDialog();
    case MainExec::HEAL_STAMINA:
      return HealStaminaStep();
    case MainExec::NONE:
      break;
  }
  return {};
}

Step LocalQuestTop::FadeOutScene() {
  m_Common->HeaderLeftAnimOUT();
  FadeOutSDCharas();
  // The panes slide out only when the player closes the stops; a common status above 0 skips the
  // slide.
  if (m_SelectStep == SelectStep::Stage && m_CommonStatus < 1) {
    m_Map.anim->Play(MAP_OUT, 0);
    StartRoutine(CanvasGroupFadeOut(m_Map.group, FADE_RATE));
    co_await WaitAnimation(m_StageWindow.anim, STAGES_OUT);
  }
  SetStageInput(false);
  m_BalloonGroup->SetAlpha(0);
  while (IsSeen(m_MainChara) || IsSeen(m_SubChara)) co_await NextFrame();
  // The fades run as routines of their own, so the figures may be dropped only after the wait
  // above has seen both vanish.
  ReleaseSDCharas();
}

Step LocalQuestTop::Tutorial_Navigation() {
  if (UserData::Get()->m_TutorialStep != Tutorial::Step::SKILL_ROAD_OPENED_PANEL) co_return;
  co_await Seconds(PAUSE);
  co_await FacialMessage::CreateAndWait(Tutorial::FacialMessage::OPEN_LOCAL_QUEST, UIHelper::FADE_ALPHA,
                                        this);
  co_await HowToPlayStep(Tutorial::HowTo::OPEN_LOCAL_QUEST, true);
  co_await Tutorial_RecordNext();
}

// --- From the stops to the nodes, and back ---

// Who has been sent here has heard a sound already.
Step LocalQuestTop::SelectStageStep() {
  // With a local banner the sound depends on LOCAL_LIST alone; without one it plays unless a
  // mission chose the stop.
  if (JumpData::BannerGotouchi() ? JumpData::BannerCheck(Banner::LOCAL_LIST) : !m_IsMissionEntry)
    PlaySe(Se::DECISION);
  // A stop the player chose puts the jump aside until ChangeStage takes it up again. After a
  // mission entry m_Jump stays as it was, and the flag is cleared so that the next choice counts
  // as the player's.
  if (!std::exchange(m_IsMissionEntry, false)) m_Jump = JumpData::PutAside();
  CheckPickup();
  // Static, so it outlives the scene; FlagStart finds the pin on the map by it.
  s_SelectLocalPlace = Stages().Get(m_SelectStage)->local_top_image;
  co_await ChangeArea();
  JumpData::bannerParamInit();
}

Step LocalQuestTop::ChangeArea() {
  // Must be read before the next line clears it. It is false after a jump, and then there is no
  // list to slide out.
  const bool wasListShown = m_StageWindow.group->CatchesTouches();
  SetStageInput(false);
  co_await UpdateConnect();
  if (UserData::Get()->m_IsNeedLoadAvatarDB()) {
    co_await Connecting(GetAvatarList());
    CreateMainSDChara();
  }
  // Set after UpdateConnect, which rebuilds the nodes in this step; they are built further down
  // anyway.
  m_SelectStep = SelectStep::Area;
  HideBusAndFlag();
  m_BlurCamera->SetEnabled(false);
  TurnGround(UpdateGroundArea());
  m_SphereAnim->Play("Area", 0);
  CreateSubSDChara();
  m_AreaObj->Need<Label>("Title/Text")->SetText(Stages().Get(m_SelectStage)->name);
  CreateAreaScroll();
  m_AreaWindow.group->SetAlpha(0);
  co_await NextFrame();

  if (wasListShown) {
    m_Map.anim->Play(MAP_OUT, 0);
    m_StageWindow.anim->Play(STAGES_OUT, 0);
    StartRoutine(CanvasGroupFadeOut(m_Map.group, FADE_RATE));
  }
  ShowSDCharas();
  UpdateCampaign();
  SetupTradeShopJump();
  co_await WaitAnimation(m_AreaWindow.anim, AREAS_IN);
  m_AreaWindow.SetInput(true);
  // Still SELECT_STAGE from the request being carried out; without the reset the wait below would
  // end at once.
  m_MainExec = MainExec::NONE;
  while (m_MainExec == MainExec::NONE && (!IsAtRest(m_MainChara) || !IsAtRest(m_SubChara))) {
    co_await NextFrame();
    TakeCommonRequest(m_MainExec);
  }
  // Drive overwrites m_MainExec after this step, so a tap made during the wait would be lost if it
  // weren't passed on here.
  m_NextMainExec = m_MainExec;  // the player doesn't wait for the figures
  if (m_MainExec != MainExec::CLOSE) ShowGreeting();
  if (const Ref<ScrollArea> list = m_AreaScroll.GetScrollRect()) FitMovement(*list);
}

Step LocalQuestTop::ChangeStage() {
  m_AreaWindow.SetInput(false);
  co_await UpdateConnect();
  CreateStageScroll();
  if (m_BalloonGroup->Alpha() > 0) StartRoutine(CanvasGroupFadeOut(m_BalloonGroup, FADE_RATE));
  // Only after UpdateConnect, so a new day still refreshes the node list while it is visible.
  m_SelectStep = SelectStep::Stage;
  JumpData::TakeUp(m_Jump);
  TurnGround(UpdateGroundStage());
  m_SphereAnim->Play("Stage", 0);
  if (m_AreaWindow.group->Alpha() > 0) m_AreaWindow.anim->Play(AREAS_OUT, 0);
  FadeOutSDCharas();

  m_Map.anim->Play(MAP_IN, 0);
  StartRoutine(CanvasGroupFadeIn(m_Map.group, FADE_RATE));
  UpdateCampaign();
  co_await WaitAnimation(m_StageWindow.anim, STAGES_IN);
  // After EVENT_END the fade-in of AfterPlayStep has been passed over, so it is done here.
  co_await Root::Get()->FadeIn();

  SetStageInput(true);
  BusStart();
  FlagStart();
  m_BlurCamera->SetEnabled(true);
  m_BalloonGroup->SetAlpha(0);
  // The nodes and the second figure are dropped only now, when the slide is over. The main figure
  // stays, as MainSDCharaWalk makes it visible again.
  ReleaseAreaScroll();
  m_SubChara = nullptr;
  MainSDCharaWalk();
  m_Common->InitPushState();
}

// --- A new day ---

Step LocalQuestTop::UpdateConnect() {
  // The pickup state is read anew even without new data, since it depends on m_SelectStage. The
  // nodes are rebuilt only while they are the current step.
  const bool isNew = co_await FetchQuestData();
  CheckPickup();
  if (!isNew || m_SelectStep != SelectStep::Area) co_return;
  CreateAreaScroll();
  UpdateCampaign();
}

}  // namespace game
