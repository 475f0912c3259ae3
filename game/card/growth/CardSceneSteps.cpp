/*
 * Runs the growth page of one card from its opening to its fade-out, as coroutines that share the
 * state of CardScene. CardSceneDriveStep awaits OpeningStep, then repeats TakeInput and Dispatch
 * with a frame between passes: a request waits in mainExec_, and Dispatch turns it into a dialog,
 * a redraw, a tab change or a server step. The loop ends when m_CommonStatus or m_Slide_Status
 * reaches 1 or isBreak is set, so a step that wants to leave the page sets one of these and
 * returns. GrowthCall wraps a server call and tells whether it completed.
 */
#include "game/card/growth/CardBasePrefab.h"
#include "game/card/growth/CardScene.h"
#include "game/card/growth/CardSceneCheckDialog.h"
#include "game/card/growth/CardTopSub.h"
#include "game/card/list/CardDetail.h"
#include "game/frame/Common.h"
#include "game/master/ConstText.h"
#include "game/master/StrTable.h"
#include "game/player/JumpData.h"
#include "game/player/Tutorial.h"
#include "game/server/DBConnect.h"
#include "game/util/ScreenPoints.h"

namespace game {

using growth::Pupil;
namespace TutorialStep = Tutorial::Step;

namespace {

// The practice steps count in whatever mode the page has, the skill road steps only in SKILLRODE;
// both ranges include their ends. OpeningStep turns the common filter on and the slide bar off
// when this is true.
bool IsGuided(CardMode mode) {
  const int step = UserData::Get()->m_TutorialStep;
  if (step >= TutorialStep::PRACTICE_START && step <= TutorialStep::PRACTICE_HOWTO) return true;
  return mode == CardMode::SKILLRODE && step >= TutorialStep::SKILL_ROAD_ROOT &&
         step <= TutorialStep::SKILL_ROAD_OPENED_PANEL;
}

// These transitions name no card. Those that do are in the GROWTH table of CardTopSub.cpp, where
// they choose the slot.
bool LeadsHere(int missionJump) {
  using Transition = MMission::Transition;
  return missionJump == Transition::PRACTICE || missionJump == Transition::SKIL_ROAD ||
         missionJump == Transition::BLOOMING;
}

}  // namespace

// Ends in one of two ways. With a common status of 1 or more the page releases itself, and
// CardTopSub::CreateNextScene finds its Ref empty and reads no result. Otherwise the page stays
// alive after the fade, so that CardTopSub can read its result and remove it later.
Step CardScene::CardSceneDriveStep() {
  co_await OpeningStep();
  const Row<MMissionOne> mission = JumpData::MissionOne();
  const int missionJump = JumpData::MissionPoint();
  m_Common->isButtonActive = true;
  while (m_CommonStatus < 1 && !isBreak) {
    co_await TakeInput(mission, missionJump);
    co_await Dispatch();
    // A request is served in one pass only: what Dispatch leaves behind is dropped here, not
    // carried into the next frame.
    mainExec_ = MainExec::NONE;
    // A step that picks another page only sets m_Slide_Status. Here that becomes the end of the
    // loop, and the test below then skips the extra frame.
    isBreak = isBreak || m_Slide_Status >= 1;
    if (m_CommonStatus < 1 && !isBreak) co_await NextFrame();
  }

  PracticeUpEffect->SetActive(false);
  if (m_CommonStatus < 1) cardBasePrefab->miniCharaZone.Release();
  co_await SceneFadeOutWait();
  if (m_CommonStatus < 1) {
    co_await Root::Get()->FadeOut();
    co_return;
  }
  m_Common->SetCommonActive(true);
  Release();
}

// The order matters: models and panel are set up before the cover lifts, and InputMask stays
// active from before the setup until the heroine's entry has ended. The common buttons stay off
// longer, until CardSceneDriveStep turns them on after this step.
Step CardScene::OpeningStep() {
  const UserData& user = *UserData::Get();
  growth::CardBasePrefab& base = *cardBasePrefab;
  growth::MiniChara &heroine = base.miniCharaZone.leftChara_, &member = base.miniCharaZone.rightChara_;
  m_Common->isButtonActive = false;
  if (IsGuided(cardMode)) {
    m_Common->SetCommonFilter(true);
    slideBar->isActive = false;
  }
  InputMask->SetActive(true);
  SetCardId(cardMode);
  InitCardBase();
  setStatus(true);
  co_await MaestroRoadOpenInit(cardMode);

  heroine.CreateSpine(cardMode, 0, user.EquipPlayerAvatarSD(), true);
  if (const std::shared_ptr<HaveCard> card = Pupil::Card()) {
    member.CreateSpine(cardMode, card->chara_id(), card->master->sd_id, true);
  } else {
    co_await Root::Get()->FadeIn();  // the cover would hide the window
    co_await SimpleDialogStep(DialogText("團員場景初始化ERR", "請稍後再嘗試。"));
    GotoTitle();
  }
  base.miniCharaZone.MiniCharaTalkID(selectPracticeCardSlot_);
  const Ref<CanvasGroup> areas = Need<CanvasGroup>("UICanvas/CardBase");
  // The cover lifts while the UI under CardBase is still transparent; it becomes visible only when
  // the slide-in animations are about to start.
  areas->SetAlpha(0);
  co_await Root::Get()->FadeIn();

  areas->SetAlpha(1);
  member.MiniCharaEntry();
  heroine.MiniCharaEntry();
  SetFooterTitle(false);
  if (growth::ObjBase* panel = base.GetObjClass(cardMode)) panel->SlideInAnim();
  LeftAnim->Play("In", 0);
  LeftSafeAnim->Play("In", 0);
  base.leftUi.CardThumbnail.Pause_CampaignAnim();
  // The slide bar takes its alpha from the time of LeftSafeAnim, so a time of 0.4 gives an alpha
  // of 0.4. The last value read in the loop may fall short of 1, hence the SetAlpha(1) after it.
  while (!LeftSafeAnim->HasEnded()) {
    slideBarCanvasGroup->SetAlpha(LeftSafeAnim->Time());
    co_await NextFrame();
  }
  slideBarCanvasGroup->SetAlpha(1);
  base.leftUi.CardThumbnail.Play_CampaignAnim();
  co_await heroine.EntryEndCheck();
  InputMask->SetActive(false);
  co_await MaestroRoadOpenEffect();

  // A tutorial goes on from its stored step only if the page has opened in the mode that step
  // belongs to. At most one branch runs.
  const int step = user.m_TutorialStep;
  if (cardMode == CardMode::SKILLRODE && step == TutorialStep::SKILL_ROAD_PUSHED_COST) {
    co_await TutorialStep_SkillRoadPushedCost00();
  } else if (cardMode == CardMode::SKILLRODE && step == TutorialStep::SKILL_ROAD_OPENED_PANEL) {
    co_await TutorialStep_SkillRoadOpenedPnael();
  } else if (cardMode == CardMode::PRACTICE && step == TutorialStep::PRACTICE_SELECT) {
    co_await TutorialStep_PracticeSelect();
  } else if (cardMode == CardMode::BLOOMING) {
    co_await FirstBloomingGuideStep();
  }
}

Step CardScene::FirstBloomingGuideStep() {
  // A reference, so the call to CheckOneTimeTutorialNext works on the step as it stands after the
  // how-to pages. Once it has moved off START, calls from the opening or from a tab change return
  // at once.
  int& step = UserData::Get()->m_OneTimeBloomingStepStep;
  if (step != Tutorial::OneTimeStep::START) co_return;
  co_await HowToPlayStep(Tutorial::HowTo::BLOOMING, true);
  co_await SetTutorialStep(Tutorial::BLOOMING, UserData::CheckOneTimeTutorialNext(step));
}

// --- One pass ---

Step CardScene::TakeInput(Row<MMissionOne> mission, int missionJump) {
  // In the tutorial the back key offers to quit the app, and neither the common buttons nor the
  // slide bar are served.
  if (isTutorial) {
    if (Util::IsPressEscape()) co_await AppExitDialogStep();
  } else if (!slideBar->TakeBackKey()) {
    TakeCommonRequest(mainExec_, MainExec::RETURN, MainExec::ADD_DIA, MainExec::HEAL_STAMINA);
    if (m_CommonStatus >= 1 && m_CommonLocalState == Common::LocalState::BACK) m_Common->InitPushState();
    // Who came from a mission that names no card goes back to the choice of one first.
    if (m_CommonStatus == Common::Status::JUMP_MISSION && LeadsHere(missionJump)) {
      // Without this reset the loop in CardSceneDriveStep would end on the jump and the page would
      // release itself.
      m_CommonStatus = Common::Status::NONE;
      m_Common->InitSelect();
      JumpData::MissionData(mission, -1);
    }
  }

  growth::PracticeUi& lesson = cardBasePrefab->practice;
  // Comparing the pointer tells which flag is being handled and so which text to show. A flag is
  // lowered only after its dialog has closed; if both are up, two dialogs follow each other, minus
  // first.
  for (bool* isRefused : {&lesson.IsDisableMinusButton, &lesson.IsDisablePlusButton}) {
    if (!*isRefused) continue;
    PlaySe(Se::DISABLE);
    const bool isMinus = isRefused == &lesson.IsDisableMinusButton;
    co_await SimpleDialogStep(
        DialogText(STR_TABLE::QUEST_SKIP_ILLEGAL_TITLE(),
                   isMinus ? STR_TABLE::DISABLE_MINUS_BUTTON() : STR_TABLE::DISABLE_PLUS_BUTTON()));
    *isRefused = false;
  }
  if (!isTutorial) co_await SlideBarAnim();
}

// No switch: what one step asks for while it runs is served in the same pass, if it comes later in this list.
Step CardScene::Dispatch() {
  using enum MainExec;
  if (mainExec_ == NONE) co_return;
  if (mainExec_ == SIDE_BLOOMING) co_await SideTabStep(CardMode::BLOOMING);
  if (mainExec_ == SIDE_PRACTICE) co_await SideTabStep(CardMode::PRACTICE);
  if (mainExec_ == SIDE_SKILLROAD) co_await SideTabStep(CardMode::SKILLRODE);
  if (mainExec_ == EFFECT_TEST) LoadParticleSystemEffect(0);
  if (mainExec_ == DBG) {
    constexpr int TRUST = 1000;
    co_await Checked(DBConnect::Get()->Card_DebugAddTrustExpCards({selectPracticeCardSlot_}, TRUST));
  }
  // No page is opened here. The loop ends on this status, and CardTopSub::TakeResult then asks for
  // the profile of the chosen card's character.
  if (mainExec_ == SIDE_MEMBER) m_Slide_Status = CardTopSub::SlideTypeMember;
  if (mainExec_ == CHARA_DETAIL) co_await CardDetailStep(selectPracticeCardSlot_);

  if (mainExec_ == PRACTICE_RESET) {
    UpdatePractice();
    cardBasePrefab->practice.LoadAndPlaySe(Se::ADD_ITEM_BUTTON);
  }
  if (mainExec_ == PRACTICE_RESET_ERROR)
    co_await RefusalStep(STR_TABLE::PRACTICE_HEADING_ERROR1(), STR_TABLE::PRACTICE_CONTENT_ERROR1());
  if (mainExec_ == PRACTICE_UPDATE) {
    // The tutorial moves on before UpdatePractice, so the panel is refreshed with the new step
    // already stored.
    if (UserData::Get()->m_TutorialStep == TutorialStep::PRACTICE_SELECT) {
      UserData::Get()->TutorialNext();
      SetTutoPractice();
    }
    UpdatePractice();
  }

  if (mainExec_ == BLOOMING_UP || mainExec_ == BLOOMING_DOWN) UpdateBlooming();
  if (mainExec_ == BLOOMING_UP_ERROR)
    co_await RefusalStep(STR_TABLE::SYS_HEADING_CHECK(), STR_TABLE::SYS_CONTENT_ERR_PLUS());
  if (mainExec_ == BLOOMING_DOWN_ERROR)
    co_await RefusalStep(STR_TABLE::SYS_HEADING_CHECK(), STR_TABLE::SYS_CONTENT_ERR_MINUS());
  if (mainExec_ == BLOOMING_USE) co_await BloomingUseStep();
  if (mainExec_ == ITEM_USE || mainExec_ == ITEM_USE_DBG) co_await PracticeStep(mainExec_ == ITEM_USE_DBG);

  // If this step set PANEL_OPEN, the line for it below would serve it at once; if PANEL_OPEN set
  // PANEL_CLICK, it would come too late and the loop would clear it.
  if (mainExec_ == PANEL_CLICK) co_await SkillRoadPanelClick();
  if (mainExec_ == PANEL_OPNE_INFO) co_await SkillRoadPanelInfoOpen();
  if (mainExec_ == PANEL_CLEAR) SkillRoadPanelClear(true);
  if (mainExec_ == PANEL_OPEN) co_await SkillRoadPanelOpen();
  if (mainExec_ == PANEL_USE_ITEM) co_await SkillRoadLocalQuest();

  if (mainExec_ == RETURN) Return();
  if (mainExec_ == ADD_DIA) co_await BuyDialog();
  if (mainExec_ == HEAL_STAMINA) co_await HealStaminaStep();
}

// Changes the mode inside the same CardScene: the loop goes on and CardTopSub makes no new page. A
// sealed skill road is refused before anything has moved.
Step CardScene::SideTabStep(CardMode next) {
  if (next == CardMode::SKILLRODE && Tutorial::SealSkillRoad()) {
    PlaySe(Se::DISABLE);
    co_await NormalDialogStep(STR_TABLE::SYS_HEADING_CHECK(), STR_TABLE::TUTORIAL_CONTENT_ERROR0());
    co_return;
  }
  slideBar->SetSlideMode();
  // Started, not awaited, so the bar moves while SceneChange is at work.
  StartRoutine(SlideBarAnim());
  co_await SceneChange(next);
  SetSlideButton(next);
  SetFooterTitle(true);
  co_await MaestroRoadOpenEffect();
  if (next == CardMode::BLOOMING) co_await FirstBloomingGuideStep();
}

// Not a coroutine itself: it plays the sound during the call and hands the dialog's Step to the
// caller, who must await it.
Step CardScene::RefusalStep(std::string heading, std::string content) {
  PlaySe(Se::CANCEL);
  return NormalDialogStep(std::move(heading), std::move(content));
}

// To the choice of a card for the same mode.
void CardScene::Return() {
  // With no mode, m_InScene stays as it was. Otherwise the mode on show is recorded, and
  // BackSceneFlag makes CardTopSub::PreparePicker open the picker for it; SKILLRODE falls to the
  // last branch.
  if (cardMode == CardMode::NONE) {
    isBreak = true;
    if (m_IF_Select) m_IF_Select->SetBackButton();
  } else {
    m_InScene = cardMode == CardMode::PRACTICE   ? CardTopSub::InScene::PRACTICE
                : cardMode == CardMode::BLOOMING ? CardTopSub::InScene::BLOOMING
                                                 : CardTopSub::InScene::SKILL_ROAD;
  }
  BackSceneFlag = true;
  m_Slide_Status = CardTopSub::SlideTypeCardSelect;
}

// --- Other screens, and the server ---

Step CardScene::CardDetailStep(int card_slot) {
  PlaySe(Se::CATEGORY_OK);
  const Ref<CardDetail> detail = CreateSubScene<CardDetail>();
  detail->SetCardSlot(card_slot);
  co_await DriveSubScene(detail);
  // Its picture or its skill may be another now.
  cardBasePrefab->leftUi.setStatus(cardMode, true);
  // Only the panel of the mode on show is brought up to date.
  if (cardMode == CardMode::BLOOMING) UpdateBlooming();
  if (cardMode == CardMode::SKILLRODE) RedrawRoad();
  if (cardMode == CardMode::PRACTICE) UpdatePractice();
}

Step CardScene::CardSceneCheckDialog(Items items, int subMoney, bool isOpenQuestList) {
  PlaySe(Se::CANCEL);
  // Inside this class the bare name means the method, so the type needs its game:: prefix.
  const Ref<game::CardSceneCheckDialog> dialog = CreateSubScene<game::CardSceneCheckDialog>();
  // SetParam takes parallel lists, so both must keep the same order: the pairs (5, 2) and (9, 1)
  // become ids 5, 9 and counts 2, 1.
  std::vector<int> ids, counts;
  for (const auto& [id, count] : items) {
    ids.push_back(id);
    counts.push_back(count);
  }
  dialog->SetParam(ids, counts, subMoney, isOpenQuestList);
  dialog->SetCardScene(this);
  // The callback holds a bare this, so it must not be called once the scene is gone.
  dialog->SetUpdateFunc([this] { cardBasePrefab->skillRoad.UpdateDisplayUseNum(); });
  co_await FollowSubScene(dialog);
  // With a status of 1 or more the page is about to end, so the road is not drawn again.
  if (m_CommonStatus < 1 && cardMode == CardMode::SKILLRODE) RedrawRoad();
}

// Gives true only if the call completed. The code NotEqualWithInputParameter skips the connection
// error and goes straight to the campaign message.
StepOf<bool> CardScene::GrowthCall(Step call) {
  DBConnect* connect = DBConnect::Get();
  co_await std::move(call);
  if (connect->IsCompleted()) co_return true;
  if (connect->m_ResultCode != DBConnect::ResultCode::NotEqualWithInputParameter) {
    m_Common->SetCommonActive(true);
    SetCommonFilter(false);
    co_await ConnectErrorDialogStep(connect);
  }
  co_await SimpleDialogStep(
      DialogText(STR_TABLE::SYS_HEADING_CHECK(), STR_TABLE::BIRTHDAY_CAMPAIGN_ERROR0()));
  // The drive loop reads this status, so the page is left once the running step has returned.
  m_CommonStatus = Common::Status::JUMP_CARD;
  co_await GetGeneralCampaignList();
  co_return false;
}

}  // namespace game
