/*
 * Runs the entrance screen of an event from arrival to leaving. Drive prepares the event's data,
 * lets EntryStep load and show the hub, then polls m_MainExec once a frame and hands whatever a
 * button or common request has put there to ExecStep. Arrival has two paths: the usual one fades
 * the interface in, while a mission jump leaves it dark and starts with the quests. The choice of
 * a reward card can stop that jump and also gates several buttons, so both go through
 * SelectRewardCardStep. A positive m_CommonStatus after an action ends the loop without the
 * closing fade.
 */
#include "game/event/ranking/RankingEventTop.h"

#include "game/assets/Sound.h"
#include "game/assets/SvrAssetManager.h"
#include "game/assets/data/Address.h"
#include "game/event/EventParts.h"
#include "game/event/RewardCardDialog.h"
#include "game/frame/Common.h"
#include "game/frame/QuestData.h"
#include "game/frame/Root.h"
#include "game/frame/ScreenParts.h"
#include "game/master/ConstText.h"
#include "game/master/MUtility.h"
#include "game/master/MasterData.h"
#include "game/player/JumpData.h"
#include "game/player/Tutorial.h"
#include "game/player/UserData.h"
#include "game/server/DBConnect.h"
#include "game/story/stage/StoryBg.h"
#include "game/ui/UIHelper.h"
#include "game/util/Clocks.h"
#include "game/util/ConstData.h"

namespace game {

ENGINE_COMPONENT(RankingEventTop);

void RankingEventTop::SetUp() {
  // m_Panel is not looked up here with the other nodes, because its name depends on the event;
  // InitEventData sets it.
  RaiseCameras();
  m_CharaCanvasGroup = Need<CanvasGroup>("CharaCanvas/Chara");
  m_StoryBg = Need<StoryBg>("CharaCanvas/Chara/StoryBG");
  m_UICanvasGroup = Need<CanvasGroup>("UICanvas/Page");
  m_Top = Need("UICanvas/Page/SafeArea/EventTop");
}

Step RankingEventTop::Drive() {
  if (!FindEvent()) co_return;
  m_Common->ChangeHeaderNormal();
  // Must come before EntryStep, which relies on the panel, the first stage and the music that are
  // set here.
  InitEventData();
  co_await EntryStep();
  Need("UICanvas/Cover")->SetActive(false);
  for (TakeCommonRequest(m_MainExec); m_MainExec != MainExec::CLOSE; TakeCommonRequest(m_MainExec)) {
    if (m_MainExec != MainExec::NONE) co_await ExecStep();
    // Checked right after the action, so a screen that ended with a jump does not get the hub's
    // campaign refresh or CloseStep on top of it.
    if (m_CommonStatus > 0) co_return;
    if (UserData::Get()->m_NeedUpdateGeneralCampaign()) {
      co_await Connecting(GetGeneralCampaignList());
      UpdateCampaign();
    }
    co_await NextFrame();
  }
  co_await CloseStep();
}

// --- Coming in ---

Step RankingEventTop::EntryStep() {
  const int jump = JumpData::MissionPoint();
  m_IsMissionJump = jump == MMission::Transition::EVENT_NORMAL || jump == MMission::Transition::EVENT_HARD;
  // A mission jump skips the pictures for now. They are loaded later by the card choice below, by
  // EventOverStep, or by QuestStep when the map closes.
  if (!m_IsMissionJump) co_await InitUILoad(true);
  const bool isStartEventStory = co_await CheckReadEventStory();
  // The hub's music is held back when the opening story is due.
  if (!isStartEventStory && !m_Music.empty())
    Root::Get()->StartRoutine(Sound::Get()->ChangeFadeOutBgm(m_Music));
  co_await LoadQuestData();
  co_await FetchCardChoice(m_EventListOne->event_id);
  UpdateNextReward();
  while (m_Reserve.Any()) co_await NextFrame();
  if (isStartEventStory) co_await PlayStartStory();
  co_await RefreshStandingStep();

  StartRoutine(UIHelper::CanvasGroupFadeIn(m_CharaCanvasGroup, FADE_RATE));
  if (m_StoryBg->GetNode()->Active()) StartRoutine(m_StoryBg->FadeIn(FADE_RATE));
  // The jump goes ahead only if no card is waiting to be chosen. Otherwise the hub's pictures are
  // loaded so that the dialog has something behind it, and backing out cancels the mission and
  // turns the arrival into an ordinary one.
  bool goesToQuests = m_IsMissionJump;
  if (goesToQuests && NeedsRewardChoice()) {
    co_await InitUILoad(false);
    co_await EventHowToStep();
    goesToQuests = co_await SelectRewardCardStep();
    if (!goesToQuests) JumpData::ResetMission();
  }
  // Preloads the first action for Drive's loop, so a jump enters the quests through ExecStep just
  // as the button would.
  m_MainExec = goesToQuests ? MainExec::QUEST : MainExec::NONE;
  if (!goesToQuests) co_await InitUIFadeIn();
  co_await EventHowToStep();
}

// An event without a start_story has nothing to play. Servers below 1.13 are not asked, and
// CheckStartStory decides instead; newer ones report whether the story was read, and an unread one
// still counts only while the schedule is open.
StepOf<bool> RankingEventTop::CheckReadEventStory() {
  if (m_EventListOne->start_story < 1) co_return false;
  if (ConstData::ServerVersion < ConstData::Version_1_13_00) co_return CheckStartStory();
  const JSON2Object reply =
      co_await Checked(DBConnect::Get()->GetIsReadEventStory(m_EventListOne->event_id, StartStoryID()));
  co_return reply.getInt("read") == 0 && m_EventSchedule->IsOpen(Util::JapaneseDate());
}

Step RankingEventTop::LoadQuestData() {
  co_await FetchQuestData();
  UpdateCampaign();
}

// Place and total are ornaments: when they cannot be had, the hub goes on with what it shows.
Step RankingEventTop::RefreshStandingStep() {
  const int run = m_EventSchedule->schedule_id;
  const bool hasGoal = m_EventSchedule->specialsite_target > 0;
  // Leaves before the connecting effect is switched on, so an event with none of the three asks
  // the server nothing.
  if (!m_EventSchedule->exist_ranking && !hasGoal && !IsBoxEvent()) co_return;
  DBConnect* connect = DBConnect::Get();
  Root::Get()->SetConnectingEffect(true);
  if (m_EventSchedule->exist_ranking) {
    co_await connect->GetEventMyRanking(run);
    // The reply is used only when the request completed; otherwise the rank part of the panel
    // stays as it was.
    if (connect->IsCompleted()) UpdateRanking(connect->m_ResponseJson.getInt("plc"));
  }
  if (hasGoal) {
    // The labels are downloaded before UpdateTotalPoint asks for the button's textures.
    Lines labels{Address::Label::EventTop(std::to_string(m_EventListOne->event_id))};
    if (!m_EventListOne->sumpoint_bgeffect.empty())
      labels.push_back(Address::Label::StoryBgEffect(m_EventListOne->sumpoint_bgeffect));
    co_await OwnLoader()->CheckDownload(std::move(labels));
    if (co_await m_Total.Fetch(run)) UpdateTotalPoint();
    while (m_Reserve.Any()) co_await NextFrame();
  }
  if (IsBoxEvent()) {
    // The sheet has to be stored in UserData first, because UpdateBoxgachaReward reads the stored
    // state and not this reply.
    UserData::Get()->LoadBoxGachaEventDB(co_await Checked(connect->GetBoxGachaSheetItem(run)));
    UpdateBoxgachaReward();
  }
  Root::Get()->SetConnectingEffect(false);
}

// --- The choice of a card ---

bool RankingEventTop::NeedsRewardChoice() const {
  const int event = m_EventListOne->event_id;
  // A stored choice below 1 means that none has been made yet.
  return HasCardToChoose(event) && UserData::Get()->GetSelectedEventRewardChoice(event) < 1;
}

// True means the caller may go on, not that something was chosen: it is also the answer when no
// choice is needed, or when a player with a stored choice closes the dialog. With isAllowReselect
// the dialog opens even if a choice is already stored.
StepOf<bool> RankingEventTop::SelectRewardCardStep(bool isAllowReselect) {
  if (!NeedsRewardChoice() && !isAllowReselect) co_return true;
  const auto open = [this](RewardCardDialog::Mode mode) {
    const Ref<RewardCardDialog> dialog = CreateSubScene<RewardCardDialog>();
    dialog->SetEvent(m_EventListOne);
    dialog->SetMode(mode);
    return dialog;
  };
  const int before = UserData::Get()->GetSelectedEventRewardChoice(m_EventListOne->event_id);
  Ref<RewardCardDialog> dialog = open(RewardCardDialog::Mode::SELECT);
  co_await dialog->Drive();
  // Read before the dialog is released.
  const int choice = dialog->m_SelectedChoiceId;
  ReleaseSubScene(dialog);

  // Backing out counts as a refusal only if nothing was stored before. With before 2 and choice 0
  // this is skipped, nothing is sent, and the method returns true with choice 2 kept.
  if (choice < 1 && before < 1) {
    const MUtility& texts = MasterData::Texts();
    co_await SimpleDialogStep(DialogText(texts.event_card_title(), Split(texts.select_reward_card2(), "|")));
    co_return false;
  }
  // Picking the stored card again, say choice 3 with before 3, shows the result without a request.
  // A different one is shown only after SendRewardChoice accepts it.
  if (choice > 0 && (choice == before || co_await SendRewardChoice(choice))) {
    dialog = open(RewardCardDialog::Mode::SELECT_RESULT);
    co_await DriveSubScene(dialog);
  }
  co_return true;
}

StepOf<bool> RankingEventTop::SendRewardChoice(int choice) {
  DBConnect* connect = DBConnect::Get();
  co_await Connecting(connect->SetEventRewardChoice(m_EventListOne->event_id, choice));
  // The server refuses a change once the reward has been handed out. The stored choice stays
  // untouched and the player is told that it is final.
  if (connect->m_ResultCode == DBConnect::ResultCode::AlreadyGetChoiceReward) {
    co_await ChoiceIsFinalStep();
    co_return false;
  }
  if (!connect->IsCompleted()) co_await ConnectErrorDialogStep();
  UserData::Get()->SetSelectedEventRewardChoice(m_EventListOne->event_id, choice);
  UpdateNextReward();
  co_return true;
}

Step RankingEventTop::ChoiceIsFinalStep() {
  const MUtility& texts = MasterData::Texts();
  return SimpleDialogStep(DialogText(texts.event_card_title(), Split(texts.select_reward_card6(), "|")));
}

// --- Appearing and leaving ---

Step RankingEventTop::InitUIFadeIn() {
  co_await NextFrame();
  SetTitle();
  co_await TopFadeIn();
  // Runs once the interface is fully visible, not when the fade starts.
  m_FadeCompleteFunc();
  // EventOverStep reads this to tell whether the hub still has to be shown before a dialog opens
  // over it.
  m_InitUIFadeIn = true;
}

// The animation starts as soon as this is called, and the returned step covers only the canvas
// fade. The clips differ for events with and without a reward card, and TopFadeOut must use the
// same test to pick the matching one.
Step RankingEventTop::TopFadeIn() {
  m_Top->Get<Animator>()->Play(IsRewardcard() ? "EventTop_AllAnim_In" : "EventTop_AllAnim_In2", 0);
  return UIHelper::CanvasGroupFadeIn(m_UICanvasGroup, FADE_RATE);
}

Step RankingEventTop::TopFadeOut() {
  m_Top->Get<Animator>()->Play(IsRewardcard() ? "EventTop_AllAnim_Out" : "EventTop_AllAnim_Out2", 0);
  return UIHelper::CanvasGroupFadeOut(m_UICanvasGroup, FADE_RATE);
}

void RankingEventTop::PlayMusic() const {
  // An event without music of its own leaves whatever is playing.
  if (!m_Music.empty()) Sound::Get()->PlayBgm(m_Music);
}

Step RankingEventTop::CloseStep() {
  if (m_bFromHome || m_IsMissionJump) co_return;  // whoever opened it fades
  co_await TopFadeOut();
  if (m_CommonStatus > 0) co_await Root::Get()->FadeOut();
}

Step RankingEventTop::CanvasGroupFadeOut() {
  // Without an event Drive ended at once, so there is nothing on screen to fade.
  if (!m_EventListOne) co_return;
  const Ref<CanvasGroup> chara = m_CharaCanvasGroup;  // the hub may be gone before the end
  chara->SetAlpha(1);
  // Runs beside the other fades, while the interface and then the characters go one after the
  // other.
  if (m_StoryBg->GetNode()->Active()) StartRoutine(m_StoryBg->FadeOut(FADE_RATE));
  co_await TopFadeOut();
  co_await UIHelper::CanvasGroupFadeOut(chara, FADE_RATE);
}

}  // namespace game
