/*
 * Runs the steps that entrances of events share: opening story, explanation, reward lists and the
 * duet with its way into the story tab. FindEvent has to succeed first, because the other steps
 * use m_EventSchedule and m_EventListOne without asking whether they are set. Other screens are
 * driven as sub scenes, and this one waits until they are done. A positive m_CommonStatus from
 * them means that the player is leaving for another screen; otherwise title, footer and m_Music
 * are put back as the hub had them.
 */
#include "game/event/EventHub.h"

#include "game/assets/Sound.h"
#include "game/event/EventPointRewardDialog.h"
#include "game/event/RewardCardDialog.h"
#include "game/event/data/MEventDuet.h"
#include "game/frame/Common.h"
#include "game/frame/Root.h"
#include "game/frame/SceneBase.h"
#include "game/frame/ScreenParts.h"
#include "game/master/MUtility.h"
#include "game/master/StrTable.h"
#include "game/player/JumpData.h"
#include "game/player/Tables.h"
#include "game/player/TemporaryData.h"
#include "game/player/Tutorial.h"
#include "game/player/UserData.h"
#include "game/server/DBConnect.h"
#include "game/story/TryStory.h"
#include "game/story/data/MStorySubEventData.h"
#include "game/story/select/StoryCharaSelect.h"
#include "game/story/select/StorySelect.h"
#include "game/util/Clocks.h"

namespace game {

SubScene::DialogText EventOverText() {
  return {STR_TABLE::SYS_HEADING_CHECK(),
          SubScene::Lines{STR_TABLE::EVENT_JUMP_ERROR_0(), STR_TABLE::EVENT_JUMP_ERROR_1()}};
}

// True only when an event row is at hand, which takes both a chosen run and an entry for it in the
// event list.
bool EventHub::FindEvent() {
  m_EventSchedule = TemporaryData::Get()->SelectedEventRun();
  if (m_EventSchedule) m_EventListOne = MasterData::Find(&MasterData::mEventList, m_EventSchedule->event_id);
  return m_EventListOne != nullptr;
}

void EventHub::SetTitle() {
  m_Common->SetSceneNameAndAnimIn(STR_TABLE::QUEST_TXT_EVENT_QUEST());
  m_Common->InitSelect();
  m_Common->InitPushState();
}

bool EventHub::AreQuestsOver() const {
  // The end itself counts as over: with an end at 12:00:00 the quests are closed from 12:00:00 on.
  return m_EventSchedule->event_end <= Util::JapaneseDate();
}

// --- The first visit ---

bool EventHub::CheckStartStory() const {
  // A start_story of 0 means that the event has none. One that has been read, or whose run is not
  // open now, is not due either.
  const std::int64_t story = m_EventListOne->start_story;
  return story > 0 && !UserData::Get()->IsReadStory(story) && m_EventSchedule->IsOpen(Util::JapaneseDate());
}

int EventHub::StartStoryID() const {
  // Only the lower digits of the story's number, which the server is told beside the event's id.
  // TryStory and IsReadStory take the whole number.
  return static_cast<int>(m_EventListOne->start_story % MStorySubEventData::DIGITS);
}

Step EventHub::StartStoryStep() {
  if (CheckStartStory()) co_await PlayStartStory();
}

Step EventHub::PlayStartStory() {
  const std::int64_t story = m_EventListOne->start_story;
  // If the story does not play, nothing is reported as read. The music then changes in a routine
  // of Root, and this step ends without waiting for it.
  if (!co_await TryStory(story, StoryStep(story))) {
    // The screen before may still be changing its music.
    if (!m_Music.empty()) Root::Get()->StartRoutine(Sound::Get()->ChangeFadeOutBgm(m_Music));
    co_return;
  }
  // Servers below this version are told nothing. Otherwise the report is awaited before the read
  // marks are updated, so that the update comes after it.
  if (ConstData::ServerVersion >= ConstData::Version_1_13_00) {
    co_await DBConnect::Get()->UpdateIsReadEventStory(m_EventListOne->event_id, StartStoryID());
    co_await UpdateReadEventStory();
  }
  Sound::Get()->PlayBgm(m_Music);
}

Step EventHub::EventHowToStep() {
  UserData* user = UserData::Get();
  // Each event has a tutorial channel of its own, so having seen the explanation of one does not
  // hide that of another.
  const int channel = Tutorial::EVENT(m_EventListOne->event_id);
  if (m_EventListOne->howto_id2 < 1 || user->GetOtherOneTimeSteps(channel) == Tutorial::OneTimeStep::END)
    co_return;
  co_await HowToPlayStep(m_EventListOne->howto_id2);
  // The step moves on only after the explanation has closed; one that was broken off is not marked
  // as seen.
  co_await SetTutorialStep(channel, user->StepOtherOneTimeTutorialNext(channel));
}

// --- Rewards ---

Step EventHub::RewardStep() {
  const Ref<EventPointRewardDialog> list = CreateSubScene<EventPointRewardDialog>();
  // The event has to be set before the dialog is driven, since its Drive returns at once without
  // one.
  list->SetEvent(m_EventSchedule, EventPointRewardDialog::Tab::POINT);
  co_await DriveSubScene(list);
}

Step EventHub::RewardCardStep() {
  const Ref<RewardCardDialog> card = CreateSubScene<RewardCardDialog>();
  card->SetEvent(m_EventListOne);
  co_await DriveSubScene(card);
}

// --- An event for two ---

Step EventHub::DuetStep() {
  if (const Row<MEventDuet::One> duet = OrEmpty(MasterData::Get()->mEventDuet).OfRun(*m_EventSchedule)) {
    const Ref<StoryCharaSelect> picker = CreateSubScene<StoryCharaSelect>();
    picker->SetDuetData(Format(MasterData::Texts().duet_gift(), duet->duet_item_name), "", duet);
    // The pending jump is laid aside while the picker is open and taken up again only if the
    // player comes back here, with a status below 1.
    const JumpData::Mission jump = JumpData::PutAside();
    co_await picker->Drive();
    m_CommonStatus = picker->m_CommonStatus;
    if (m_CommonStatus < 1) JumpData::TakeUp(jump);
    // Read before the picker is released, as its members must not be touched afterwards.
    const bool readsOn = picker->m_StoryExec == StoryCharaSelect::StoryExec::STORY;
    ReleaseSubScene(picker);
    if (readsOn) co_await StoryMenuStep(m_EventListOne->event_id);
  }
  // Reached without a duet as well, so the header, footer and title label are back in either case.
  m_Common->SetActiveHeader(true);
  m_Common->SetActiveFooter(true);
  m_Common->SetActiveTitleLabel(true);
}

Step EventHub::StoryMenuStep(int event_id) {
  const Ref<StorySelect> stories = Create<StorySelect>();
  stories->JumpFromEvent(event_id);
  m_Common->SetForceFooterSelect(Common::FooterName::STORY);
  stories->SetCommon(m_Common);
  stories->BackupCommonDepth();
  stories->SetCommonActive();
  stories->SetSlideIn(false);
  // Sliding in goes on beside StartDrive, which is awaited below.
  StartRoutine(stories->SlideIn());
  const JumpData::Mission jump = JumpData::PutAside();
  co_await stories->StartDrive();
  co_await stories->Drive();
  m_CommonStatus = stories->m_CommonStatus;
  // When leaving, the whole screen fades out and the hub's look is not restored. When coming back,
  // footer, music and title are set before the story tab slides away and uncovers the hub.
  if (m_CommonStatus > 0) {
    co_await Root::Get()->FadeOut();
  } else {
    JumpData::TakeUp(jump);
    m_Common->SetForceFooterSelect(Common::FooterName::QUEST);
    Sound::Get()->PlayBgm(m_Music);
    SetTitle();
    co_await stories->SlideOut_();
  }
  // The depth was backed up before the tab took over the common parts; it must be handed back
  // before the sub scene that keeps it is removed.
  SceneBase::m_CurrentScene->UpdateCommonDepth(stories->m_BackupDepth);
  RemoveSubScene(stories);
  if (!m_bFromHome) m_Common->ResetForceFooterSelect();  // else the home screen does, once this has closed
  m_Common->InitSelect();
  m_Common->InitPushState();
}

}  // namespace game
