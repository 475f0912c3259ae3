/*
 * Drives the page from opening to closing as one chain of steps. MainStep prepares the stage,
 * handles a mission or banner jump, shows the belt and then hands over to IdleStep, which carries
 * out one request per frame. Buttons, points and dialogs ask for work by writing m_MainExec, and
 * ExecStep answers with what the loop should do next. An m_CommonStatus of 1 or more means the
 * page is being left, so it is checked after the longer steps.
 */
#include "game/event/data/MEventSchedule.h"
#include "game/frame/Common.h"
#include "game/frame/Root.h"
#include "game/frame/ScreenParts.h"
#include "game/master/ConstText.h"
#include "game/master/StrTable.h"
#include "game/player/JumpData.h"
#include "game/player/TemporaryData.h"
#include "game/player/Tutorial.h"
#include "game/player/UserData.h"
#include "game/quest/map/MainQuestTop.h"
#include "game/ui/UIHelper.h"
#include "game/util/Clocks.h"

namespace game {

Step MainQuestTop::MainStep() {
  using To = MMission::Transition;
  using Banner = QuestSelect::BannerJump;
  InitMain();
  if (!m_MainQuest) co_return;
  // Kept in a local, since it is needed again after steps that may change the pending jump.
  const int transition = JumpData::MissionPoint();
  if (transition == To::WALK) {
    // The stage has to be settled before the walkers are drawn, because they are chosen for the
    // selected stage.
    SelectStageWithWalk();
    SetWalkChara();
    co_await WalkStep();
  }
  if (m_CommonStatus >= 1) co_return;
  // A banner's stage counts only when no mission decides where to go.
  if (transition == To::NONE && JumpData::BannerCheck(Banner::STAGE)) TakeBannerStage();

  co_await UpdateConnect();
  UpdateCampaign();
  co_await LoadQuestAsset();
  co_await CreateMapPoint();

  const bool isChapterJump = JumpData::BannerCheck(Banner::CHAPTERS) || transition == To::CHAPTER_CHANGE;
  co_await ShowStep(isChapterJump);
  if (isChapterJump) co_await QuestWorldMapStep(true);
  if (m_CommonStatus >= 1) {
    co_await QuestClose();
    co_return;
  }

  // Old requests are cleared before CheckLabel and not after it, because the concert's dialog may
  // leave a new one for the loop.
  m_IsRetry = false;
  m_MainExec = m_NextMainExec = MainExec::NONE;
  co_await CheckLabel();
  if (m_CommonStatus >= 1) co_return;
  // IdleStep compares the live rate with the one noted here, so a stale note would end the page in
  // its first frame.
  KeepLpRate();
  co_await IdleStep();
}

// On the way to the chapters only the background is shown.
Step MainQuestTop::ShowStep(bool isChapterJump) {
  constexpr float RATE = 2, BEFORE_POINTS = 0.2f;
  if (!isChapterJump) {
    co_await NextFrame();
    SetTitle();
  }
  if (Root::Get()->IsFade()) StartRoutine(Root::Get()->FadeIn());
  if (!isChapterJump) {
    m_BeltCanvasGroup->SetAlpha(1);
    m_UIAnim->Play("In", 0);
    StartRoutine(UIHelper::CanvasGroupFadeIn(m_UICanvasGroup, RATE));
    StartRoutine(UIHelper::CanvasGroupFadeIn(m_NormalPointInfoCanvasGroup, RATE));
    co_await Seconds(BEFORE_POINTS);
  }
  m_BgImageBack->SetTexture(m_BgImage->GetTexture());
  // Played even on the way to the chapters, where the panels are not visible.
  co_await MapPointAnim();
  m_FadeCompleteFunc();
}

Step MainQuestTop::IdleStep() {
  for (;; co_await NextFrame()) {
    TakeCommonRequest(m_MainExec);
    // The stamina rate changed while the page was open, so the costs on show no longer hold. The
    // player is told and the page ends with EVENT_END, without going through QuestClose.
    if (TemporaryData::Get()->m_QuestStartLpRate != LiveLpRate()) {
      co_await Root::Get()->FadeIn();
      co_await CampaignStatusChangeErrorStep();
      co_await Root::Get()->FadeOut();
      m_Result = Result::EVENT_END;
      co_return;
    }
    if (m_MainExec != MainExec::NONE) {
      const AfterExec after = co_await ExecStep();
      if (after == AfterExec::END) co_return;
      // The finished request gives way to the follow-up queued in m_NextMainExec, or to NONE. This
      // comes before CheckLabel, so that a request made there survives until the next frame.
      m_MainExec = std::exchange(m_NextMainExec, MainExec::NONE);
      const bool checksLabel = after == AfterExec::CHECK_LABEL && m_CommonStatus < 1;
      if (checksLabel) co_await CheckLabel();
      if (checksLabel && m_CommonStatus >= 1) co_return;
      // Notes the rate anew after a retry or a change of map, so that the comparison above starts
      // from the present value.
      if (checksLabel || m_IsRetry) KeepLpRate();
    }
    if (IsLeaving(QuestSelect::SlideBarExec::MAIN)) break;
  }
  co_await QuestClose();
}

StepOf<MainQuestTop::AfterExec> MainQuestTop::ExecStep() {
  // Copied because the steps overwrite m_MainExec; WalkStep, for one, sets it to NONE, and the
  // difficulty case still needs it after its wait.
  const MainExec exec = m_MainExec;
  switch (exec) {
    case MainExec::CLOSE:
      co_await QuestClose();
      co_return AfterExec::END;
    case MainExec::ADD_DIA:
      co_await BuyDialog();
      break;
    case MainExec::HEAL_STAMINA:
      co_await HealStaminaStep();
      break;
    case MainExec::SELECT_AREA:
      co_return co_await SelectAreaStep();
    case MainExec::SEALED_AREA:
      co_await LastQuestInDeliveryStep();
      break;
    case MainExec::MAP:
      PlaySe(Se::CATEGORY_OK);
      co_await QuestWorldMapStep(false);
      co_return AfterExec::CHECK_LABEL;
    case MainExec::WALK:
      co_return co_await WalkButtonStep();
    case MainExec::NORMAL:
    case MainExec::HARD:
      co_await ChangeDifficulty();
      // Both tabs run the same switch, but only the hard one is followed by CheckLabel.
      co_return exec == MainExec::HARD ? AfterExec::CHECK_LABEL : AfterExec::GO_ON;
    case MainExec::EVENT_TRADE:
    case MainExec::EVENT_BOXGACHA:
      PlaySe(Se::CATEGORY_OK);
      co_await (exec == MainExec::EVENT_TRADE ? EventTradeStep() : EventBoxGacha());
      break;
    case MainExec::EVENT_REWARD:
    case MainExec::EVENT_RANKING:
      PlaySe(Se::CATEGORY_OK);
      co_await (exec == MainExec::EVENT_REWARD ? EventRewardStep() : EventRankingStep());
      break;
    case MainExec::NONE:
    case MainExec::DEBUG_HMS_TEST:
      break;
  }
  co_return AfterExec::GO_ON;
}

StepOf<MainQuestTop::AfterExec> MainQuestTop::WalkButtonStep() {
  const auto schedule = TemporaryData::Get()->SelectedEventRun();
  // An event may run out while its page is open. The end counts as passed at the very moment of
  // event_end, and an event without a schedule is let through.
  if (m_MainQuest->event_id >= 1 && schedule && schedule->event_end <= Util::JapaneseDate()) {
    co_await EventEndErrorDialogStep();
    co_await QuestClose();
    co_return AfterExec::END;
  }
  co_await WalkStep();
  co_return AfterExec::GO_ON;
}

// All that is due when the map has changed: the guide, stories, the critic's visit.
Step MainQuestTop::CheckLabel() {
  // The guide runs before the stories and may itself lead off the page. If it does not, the common
  // parts are set up again for normal use.
  if (Tutorial::IsBefore(Tutorial::Step::END)) {
    co_await Tutorial_Navigation();
    if (m_CommonStatus >= 1) co_return;
    m_Common->InitSelect();
  }
  co_await ReadMainScenario();
  // A story may leave the screen dark, so it is lit before the cover is taken away.
  if (Root::Get()->IsFade()) co_await Root::Get()->FadeIn();
  m_CoverObj->SetActive(false);
  co_await ConcertNavigationStep();
}

Step MainQuestTop::ConcertNavigationStep() {
  UserData& user = *UserData::Get();
  const bool isVisited = user.IsNavigationEventServiceTime(m_MainQuest->stage_id);
  // A request that is already waiting goes first; the invitation would overwrite it.
  if (!isVisited || m_MainExec != MainExec::NONE || !IsEventStage()) co_return;
  const auto concert = std::ranges::find(m_MainQuestAreaList, AreaType::CONCERT,
                                         [](const Area& node) { return node->area_type; });
  // The visit is offered only if this stage has a concert area and its quest is open to the
  // player.
  if (concert == m_MainQuestAreaList.end() || !user.IsOpenedQuest((*concert)->quest_id)) co_return;
  co_await YesNoDialogStep(DialogText(STR_TABLE::SYS_HEADING_CHECK(), STR_TABLE::EVENT_CONCERT_NAVIGATION()),
                           [this, area_id = (*concert)->area_id] {
                             m_SelectArea = area_id;
                             m_MainExec = MainExec::SELECT_AREA;
                           });
}

Step MainQuestTop::QuestClose() {
  UserData& user = *UserData::Get();
  // Normal and event stages remember their last stage and area separately, so a visit to an event
  // does not move the player's place in the main story.
  const bool isEvent = m_MainQuest->event_id > 0;
  if (isEvent && m_CommonStatus >= 1) co_await Root::Get()->FadeOut();
  (isEvent ? user.m_LastEventStage : user.m_LastStage) = user.m_SelectStage;
  (isEvent ? user.m_LastEventArea : user.m_LastArea) = user.m_SelectArea;
  co_await m_Common->HeaderLeftAnimOUT2();
}

}  // namespace game
