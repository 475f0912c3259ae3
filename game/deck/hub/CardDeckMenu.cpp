/*
 * Runs the members' hub from its set-up to its release. StartDrive fetches what is out of date and
 * makes the walkers unseen; Drive then enters the hub and stays in MainStep until the player
 * leaves. Buttons, jumps from elsewhere and the tutorial all speak through mainExec_, which
 * MainStep turns into one step at a time and clears afterwards. A positive m_CommonStatus after a
 * step ends the loop. Jumps to a card's growth skip the entrance, so the hub itself is not shown.
 */
#include "game/deck/hub/CardDeckMenu.h"

#include "engine/render/Camera.h"
#include "game/assets/Sound.h"
#include "game/assets/SvrAssetManager.h"
#include "game/card/growth/CardTopSub.h"
#include "game/deck/hub/HubJumps.h"
#include "game/frame/Common.h"
#include "game/frame/Main.h"
#include "game/frame/Root.h"
#include "game/frame/ScreenParts.h"
#include "game/master/StrTable.h"
#include "game/player/FreePracticeData.h"
#include "game/player/JumpData.h"
#include "game/player/Tutorial.h"
#include "game/player/UserData.h"
#include "game/util/Objects.h"
#include "game/util/ScreenPoints.h"
#include "game/util/Util.h"

namespace game {

ENGINE_COMPONENT(CardDeckMenu);

namespace {

namespace Guide = Tutorial::Step;
using Transition = MMission::Transition;

constexpr float GUIDE_WAIT = 0.5f;

int TutorialStep() {
  return UserData::Get()->m_TutorialStep;
}

bool BeginsCovered() {
  return TutorialStep() == Guide::SKILL_ROAD_ROOT || TutorialStep() == Guide::PRACTICE_CHARA_SELECT;
}

bool IsAmidSkillRoad() {
  return Util::InRange(TutorialStep(), Guide::SKILL_ROAD_PUSHED_COST, Guide::SKILL_ROAD_OPENED_PANEL);
}

}  // namespace

// --- Its life ---

void CardDeckMenu::SetUp() {
  RaiseCameras();
  sdParent_ = Need("SDCanvas/RectMask/Object");
  m_GiftStage = Need("Gift");
  // A touch during the show only asks it to end; the show itself has to notice the state.
  m_GiftStage->Need<Button>("GiftCharaCanvas/RectMask/TouchArea")->SetOnClick([this] {
    m_Show.EffectOnState = HubShow::END;
  });
  m_Balloon.emplace(*Need("UINewCanvas/BalloonArea"));
  topMiniChara.emplace(*Need("UINewCanvas/Safe/CharaChange_Poster"));
  m_Cover.SetCardDeckMenuObj(*Need("TutoCanvas"));
  m_Cover.push->SetActive(false);
  // In these two tutorial steps the backdrop is up from the start, before GuideStep gets to point
  // at a button.
  m_Cover.back->SetActive(BeginsCovered());
  // Has to precede UpdateCampaign, which uses m_Buttons and CampaignAnim.
  BindButtons();
  BindPosters();
  UpdateCampaign();
}

void CardDeckMenu::SetDepth() {
  Util::RaiseCameras({Need<Camera>("Camera/FrontCamera"), Need<Camera>("Gift/BlurCamera"),
                      Need<Camera>("Gift/GiftCharaCamera"), Need<Camera>("Camera/PosterCamera")});
}

// Its parts stay as they are meanwhile, in the middle of whatever they do.
void CardDeckMenu::SetActiveThisScene(bool isActive) {
  for (const Ref<Camera>& camera : GetNode()->GetAllBelow<Camera>()) camera->SetEnabled(isActive);
}

void CardDeckMenu::Release() {
  ReleaseSDChara();
  topMiniChara->Close();
  ParallelScene::Release();
  // The card assets are kept if the step that follows is DECK again.
  if (Main::step_ != Main::Step::DECK) Root::Get()->m_CardSvrAssetMgr->Release();
}

void CardDeckMenu::OnUpdate() {
  // A hold stops the walkers and hides the balloon, whereas clearing bMiniCharaActtion stops the
  // walkers alone.
  if (bHoldCharaAciton) return m_Balloon->Hide();
  if (bMiniCharaActtion) UpdateWalkers();
}

void CardDeckMenu::OnAfterFrame() {
  ParallelScene::OnAfterFrame();
  UpdateFreePracticeStatus();
}

Step CardDeckMenu::StartDrive() {
  m_Common->SetCommonFilter(HubJumps::IsInFirstLesson() || IsAmidSkillRoad());
  // A direct jump leaves the screen dark, and EnterStep returns before its fade-in.
  if (IsDirectJump()) {
    co_await Root::Get()->FadeOut();
  } else if (Main::pre_step_ != Main::Step::MYPAGE) {
    Root::Get()->FadeActive(false);
  }
  m_Common->SetSceneName(STR_TABLE::MEMBER_TXT_NAME(), false);
  m_Common->HeaderLeftAnimDefaultOUT();
  m_Common->ChangeHeaderNormal();
  m_Common->InitSelect();
  LoadPosterImage();

  const UserData* user = UserData::Get();
  if (user->m_IsNeedLoadAvatarDB()) co_await Connecting(GetAvatarList());
  InitSDChara();
  // The walkers stay transparent until EnterStep shows them, so nobody sees them before
  // SetSDCharaPos has placed them a frame later.
  for (const auto& [card, walker] : sdCharaList_) walker->mc.SetAlpha(0);
  co_await NextFrame();
  SetSDCharaPos();
  StartRoutine(Sound::Get()->ChangeFadeOutBgm(Sound::Address::MYPAGE));

  if (user->m_NeedUpdateGeneralCampaign()) co_await Connecting(GetGeneralCampaignList());
  if (!Tutorial::SealFreePracticeCampaign() && FreePracticeData::Get()->IsNeededUpdateCampaignList())
    co_await Connecting(GetFreePracticeCampaignList());
  // SetUp has drawn the marks already, but the campaign lists may have been fetched since.
  UpdateCampaign();
  InitMainStep();
}

Step CardDeckMenu::Drive() {
  co_await NextFrame();
  SetDepth();
  co_await EnterStep();
  co_await MainStep();
  // Release calls this again, so it has to cope with walkers that are already gone.
  ReleaseSDChara();
}

Step CardDeckMenu::FadeOut() {
  m_Common->HeaderLeftAnimOUT();
  // This is no coroutine: the header starts to leave at the call, and the caller awaits only the
  // buttons.
  return ButtonSlideAnim("Out");
}

void CardDeckMenu::ShowTitle(bool isAnimated) {
  m_Common->SetActiveTitle(true);
  m_Common->SetSceneName(STR_TABLE::MEMBER_TXT_NAME(), isAnimated);
  m_Common->HeaderLeftAnimIN();
}

Step CardDeckMenu::ShowButtonsStep() {
  m_Common->HeaderLeftAnimIN();
  SetGiftAnim(true);
  return ButtonSlideAnim("In");
}

// --- What leads here ---

// The player is on the way to a card's growth, and is not to see the hub.
bool CardDeckMenu::IsDirectJump() {
  constexpr std::array DIRECT{Transition::PRACTICE,        Transition::SKIL_ROAD,
                              Transition::SKILL_ROAD_CARD, Transition::BLOOMING_CARD,
                              Transition::PRACTICE_CARD,   Transition::BLOOMING};
  // A gift jump is missing here although JumpCommand knows it, because gifts are given in the hub,
  // which therefore makes its normal entrance first.
  return JumpData::BannerCheck(HubJumps::PRACTICE) || JumpData::BannerCheck(HubJumps::SKILL_ROAD) ||
         std::ranges::count(DIRECT, JumpData::MissionPoint()) > 0;
}

// Translates a pending jump into a request, NONE if there is none. Banners are asked before
// missions, and the gift banner before the others.
CardDeckMenu::MainExec CardDeckMenu::JumpCommand() {
  if (JumpData::BannerCheck(HubJumps::GIFT)) return MainExec::GIFT;
  if (JumpData::BannerCheck(HubJumps::SKILL_ROAD)) return MainExec::SKILL_GROW;
  if (JumpData::BannerCheck(HubJumps::PRACTICE)) return MainExec::PRACTICE;
  constexpr struct {
    int anyCard, oneCard;
    MainExec exec;
  } GROWTH[] = {{Transition::PRACTICE, Transition::PRACTICE_CARD, MainExec::PRACTICE},
                {Transition::SKIL_ROAD, Transition::SKILL_ROAD_CARD, MainExec::SKILL_GROW},
                {Transition::BLOOMING, Transition::BLOOMING_CARD, MainExec::BLOOMING}};
  const int transition = JumpData::MissionPoint();
  for (const auto& [anyCard, oneCard, exec] : GROWTH) {
    // A jump to one card without a valid slot is rewritten as the jump to any card, so later
    // readers of JumpData see PRACTICE instead of PRACTICE_CARD. The local copy keeps the old
    // value and still matches below.
    if (transition == oneCard && !JumpData::IsValidMissionSlotID())
      JumpData::Get()->mission.transition = anyCard;
    if (transition == oneCard || transition == anyCard) return exec;
  }
  return transition == Transition::GIFT_CARD ? MainExec::GIFT : MainExec::NONE;
}

Step CardDeckMenu::EnterStep() {
  // JumpCommand may rewrite the transition before IsDirectJump reads it. That does no harm, as
  // both forms of each growth jump count as direct.
  const MainExec command = JumpCommand();
  if (IsDirectJump()) {
    mainExec_ = command;
    co_return;
  }
  for (const auto& [card, walker] : sdCharaList_) {
    walker->mc.SetAlpha(1);
    walker->MiniCharaEntry();
  }
  // Nothing but a plain visit may start the tutorial's guidance. Its fade is switched off early so
  // that the buttons are seen sliding in.
  const bool isVisit = command == MainExec::NONE && !JumpData::IsValidMission();
  if (isVisit) Root::Get()->FadeActive(false);
  co_await ShowButtonsStep();
  co_await Root::Get()->FadeIn();
  // Set only after the entrance, so a jump overrides a tap made in the meantime.
  if (command != MainExec::NONE) mainExec_ = command;
  if (isVisit) co_await GuideStep();
}

Step CardDeckMenu::GuideStep() {
  if (TutorialStep() == Guide::PRACTICE_START) PointAt(LESSON);
  if (TutorialStep() == Guide::SKILL_ROAD_ROOT) PointAt(SKILL_ROAD);
  if (IsAmidSkillRoad()) mainExec_ = MainExec::SKILL_GROW;
  // While this is set, MainStep ignores the header's requests and the escape key, so the player
  // cannot stray from the tutorial.
  m_IsGuided = m_PointedButton || IsAmidSkillRoad();

  // A reference, so the value passed on below is the one that holds after the how-to pages have
  // closed.
  int& guide = UserData::Get()->m_OneTimeMemberStepStep;
  if (m_IsGuided || Tutorial::SealTransition() || guide != Tutorial::OneTimeStep::START) co_return;
  bMiniCharaActtion = false;
  co_await Seconds(GUIDE_WAIT);
  co_await HowToPlayStep(Tutorial::HowTo::MEMBER);
  co_await SetTutorialStep(Tutorial::MEMBER, UserData::CheckOneTimeTutorialNext(guide));
  bMiniCharaActtion = true;
  // Drops taps made while the explanation was open.
  mainExec_ = MainExec::NONE;
}

// Leads the player to one button. The button is handed to the cover and remembered in
// m_PointedButton; EndPointing has to give it back.
void CardDeckMenu::PointAt(Place place) {
  constexpr Vec2 MARK_OFFSET{-250, 0};
  IsEnableBackButton = false;
  mainExec_ = MainExec::NONE;
  m_Cover.SetActive(true);
  m_Cover.setParentObject(m_PointedButton = m_Buttons[place].obj);
  // The mark goes 250 to the left of the button: one at {400, 100} puts it at {150, 100}.
  m_Cover.SetPushButtonPos(Vec3(0), Vec2(m_PointedButton->LocalPosition()) + MARK_OFFSET);
}

void CardDeckMenu::EndPointing() {
  // The exchange clears the member as it returns the button, so a second call gives nothing back
  // twice.
  if (m_PointedButton) m_Cover.resetParentObject(std::exchange(m_PointedButton, nullptr));
  m_Cover.SetActive(false);
}

// --- What the player asks for ---

Step CardDeckMenu::MainStep() {
  for (;; co_await NextFrame()) {
    if (!m_IsGuided)
      TakeCommonRequest(mainExec_, MainExec::RETURN, MainExec::ADD_DIA, MainExec::HEAL_STAMINA);
    if (mainExec_ == MainExec::RETURN) {
      CutShowShort();
      co_return;
    }
    if (!m_IsGuided && Util::IsPressEscape()) co_await AppExitDialogStep();
    // A pending jump must not steer a step that the player chose for another reason. If a gift
    // jump is pending and the player opens the decks, the mission is put aside while DeckStep runs
    // and taken up afterwards. If the jump's own step is due, it stays in JumpData for that step
    // to read.
    const JumpData::Mission jump = mainExec_ == JumpCommand() ? JumpData::Mission() : JumpData::PutAside();
    co_await ExecStep();
    // When the player leaves the hub, a mission put aside is not restored.
    if (m_CommonStatus < 1) JumpData::TakeUp(jump);
    // Also forgets taps made while the step ran.
    mainExec_ = MainExec::NONE;
    if (m_CommonStatus > 0) co_return;
    if (DialogFlag) co_await GiftEndStep();
  }
}

Step CardDeckMenu::ExecStep() {
  using InScene = CardTopSub::InScene;
  switch (mainExec_) {
    case MainExec::ADD_DIA:
      return HeaderStep(BuyDialog());
    case MainExec::HEAL_STAMINA:
      return HeaderStep(HealStaminaStep());
    case MainExec::DECK:
      return DeckStep();
    case MainExec::PRACTICE:
      return GrowthStep(CardTopSub::PRACTICE, InScene::PRACTICE, Transition::PRACTICE_CARD);
    case MainExec::BLOOMING:
      return GrowthStep(CardTopSub::BLOOMING, InScene::BLOOMING, Transition::BLOOMING_CARD);
    case MainExec::SKILL_GROW:
      return SkillGrowStep();
    case MainExec::FREE_PRACTICE:
      return FreePracticeStep();
    case MainExec::MEMBER:
      return MemberStep();
    case MainExec::CHARA:
      return ArrangeStep();
    case MainExec::GIFT:
    case MainExec::BIRTHDAY:
      // Gifts and birthday cakes share one step, told apart by the flag.
      return PresentStep(mainExec_ == MainExec::BIRTHDAY);
    case MainExec::POSTER_EXPAND:
      return PosterExpandStep();
    case MainExec::NONE:
    case MainExec::RETURN:
      break;
  }
  return {};
}

// The window is taken by value, so it lives in this coroutine's frame after ExecStep has returned.
Step CardDeckMenu::HeaderStep(Step window) {
  Hold(true);
  co_await std::move(window);
  Hold(false);
}

}  // namespace game
