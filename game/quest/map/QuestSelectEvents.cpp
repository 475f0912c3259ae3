/*
 * Chooses the event that the ticket opens, runs the film behind the buttons and sets their
 * markers. EventStep settles on one schedule, by jump, by the player's choice or because it is the
 * only one, and EventHubStep runs the matching hub and brings its exit status back. The film
 * passes from SetBgMovie, which fetches it if need be, through the player's prepared callback to
 * the fade in MoviePlayStart. RunningEvents feeds both film and markers and is empty while events
 * are sealed.
 */
#include "engine/base/Clock.h"
#include "engine/base/Number.h"
#include "game/assets/Films.h"
#include "game/assets/SvrAssetManager.h"
#include "game/assets/data/Address.h"
#include "game/event/EventSelectDialog.h"
#include "game/event/bingo/BingoEventTop.h"
#include "game/event/data/MEventList.h"
#include "game/event/data/MEventSchedule.h"
#include "game/event/ranking/RankingEventTop.h"
#include "game/frame/Common.h"
#include "game/frame/Root.h"
#include "game/frame/ScreenParts.h"
#include "game/master/ConstText.h"
#include "game/master/StrTable.h"
#include "game/player/JumpData.h"
#include "game/player/Tables.h"
#include "game/player/TemporaryData.h"
#include "game/player/Tutorial.h"
#include "game/player/UserData.h"
#include "game/quest/data/MCampaign.h"
#include "game/quest/map/QuestSelect.h"
#include "game/util/Clocks.h"
#include "game/util/GameFiles.h"

namespace game {
namespace {

using Schedules = std::vector<Row<MEventScheduleOne>>;

const MEventSchedule& AllSchedules() {
  return OrEmpty(MasterData::Get()->mEventSchedule);
}

// Lets a null schedule through as null, so EventStep treats "nothing chosen" and "event unknown"
// in one test.
Row<MEventList::One> EventOf(const Row<MEventScheduleOne>& schedule) {
  return schedule ? MasterData::Find(&MasterData::mEventList, schedule->event_id) : nullptr;
}

// How a mission names its event depends on its task. A deck task holds the event id itself; a
// clear task holds a node, which leads to its stage and from there to the event. An item task is
// compared with the event's happiness_id, and a jump to bingo accepts an event of a bingo type.
bool IsMeantByMission(const Row<MEventScheduleOne>& schedule) {
  using Task = MMission::Task;
  using To = MMission::Transition;
  const Row<MMission::One> mission = JumpData::MissionOne();
  const int task = mission ? mission->task : 0;
  if (task == Task::Quest_clear_event_deck) return schedule->event_id == mission->target_etc;
  if (task == Task::Quest_clear || task == Task::Quest_clear2 || task == Task::Quest_cleared) {
    const Row<MMainQuestArea::One> node = Nodes().Get(mission->target());
    const Row<MMainQuest::One> stage = node ? Stages().Get(node->stage_id) : nullptr;
    // Clear tasks are decided here for good: an unknown node or stage means no match, and the
    // bingo test below is not reached.
    return stage && stage->event_id == schedule->event_id;
  }
  const int transition = JumpData::MissionPoint();
  const Row<MEventList::One> event = EventOf(schedule);
  if (task == Task::Item_get && event && event->happiness_id == mission->target()) return true;
  return (transition == To::BINGO_TOP || transition == To::BINGO_ROULETTE) && event &&
         EventType::IsBingoType(event->type);
}

// The list must not be empty, since its first entry is the fallback for a mission that fits none
// and for a banner without a readable number. A banner's id is looked up among all schedules, not
// just the listed ones.
Row<MEventScheduleOne> ScheduleOfJump(const Schedules& listed) {
  if (JumpData::IsValidMission()) {
    const auto meant = std::ranges::find_if(listed, IsMeantByMission);
    return meant == listed.end() ? listed.front() : *meant;
  }
  const std::optional<int> id = ReadInt(JumpData::Get()->banner_jump_param_str);
  return id ? AllSchedules().Get(*id) : listed.front();
}

bool IsEventJump() {
  return JumpData::IsValidMission() || JumpData::BannerCheck(QuestSelect::BannerJump::EVENT);
}

bool HasOpeningStory(const Row<MEventList::One>& event) {
  const auto opens = [](const Row<MMainQuest::One>& stage) { return stage->start_event_story > 0; };
  return event->start_story > 0 || std::ranges::any_of(event->GetEventQuestStages(Stages()), opens);
}

}  // namespace

// --- Which event opens ---

Step QuestSelect::EventStep() {
  const Schedules listed = AllSchedules().GetSchedule(Util::JapaneseDate());
  Schedule schedule;
  // True once no notice is owed: a hub has run, or the player closed the picker without choosing.
  // It stays false for an empty list or a schedule without an event, which leads to the message at
  // the end.
  bool isAnswered = false;
  if (!listed.empty() && IsEventJump()) {
    schedule = ScheduleOfJump(listed);
  } else if (!listed.empty()) {
    PlaySe(Se::CATEGORY_OK);
    schedule = listed.front();
    if (listed.size() > 1) schedule = co_await PickEventStep(listed);
    isAnswered = !schedule;
  }
  if (const Row<MEventList::One> event = EventOf(schedule)) {
    co_await (EventType::IsBingoType(event->type) ? EventHubStep<BingoEventTop>(schedule->schedule_id)
                                                  : EventHubStep<RankingEventTop>(schedule->schedule_id));
    isAnswered = true;
  } else if (IsEventJump()) {
    // StartDrive may have left out the title because of the jump; as the jump opened nothing, it
    // is set now.
    SetTitle();
  }
  co_await ReturnFromJump();
  if (!isAnswered) {
    // The mission led to no event, so it is dropped before the notice and cannot send the player
    // here again.
    JumpData::ResetMission();
    co_await SimpleDialogStep(DialogText(STR_TABLE::SYS_HEADING_CHECK(), STR_TABLE::EVENT_END_ERROR_2()));
  }
  UpdateCampaign();
}

StepOf<QuestSelect::Schedule> QuestSelect::PickEventStep(Schedules schedules) {
  const Ref<EventSelectDialog> picker = CreateSubScene<EventSelectDialog>();
  picker->SetEvent(std::move(schedules));
  co_await picker->Drive();
  const int chosen = picker->m_SelectEventSchedule;
  ReleaseSubScene(picker);
  co_return chosen > 0 ? AllSchedules().Get(chosen) : nullptr;
}

template <class Hub>
Step QuestSelect::EventHubStep(int schedule_id) {
  const Ref<Hub> hub = CreateSubScene<Hub>();
  if (!IsEventJump()) co_await m_Common->HeaderLeftAnimOUT2();
  // The hub is handed no id; the choice is left here and must be in place before Drive.
  TemporaryData::Get()->m_SelectEventSchedule = schedule_id;
  hub->SetFadeCompleteFunc([this] { OnMapOpened(); });
  co_await hub->Drive();
  m_CommonStatus = hub->m_CommonStatus;
  if (m_CommonStatus == 0) {
    // The tab takes back its look while the hub still exists, so nothing bare shows when the hub
    // is released.
    ShowOwnLook();
    StartRoutine(Root::Get()->FadeIn());
  }
  ReleaseSubScene(hub);
}

// --- The film ---

// Nobody waits for it: it may have to be fetched.
void QuestSelect::ShowBgMovie(bool restart) {
  // Ends an earlier load first, so that two of them cannot set up the same player.
  m_BgMovie.Stop();
  m_BgMovie = StartRoutine(SetBgMovie(restart));
}

Step QuestSelect::SetBgMovie(bool restart) {
  constexpr int USUAL_FILM = 2;
  const std::vector<Row<MEventList::One>> events = RunningEvents();
  // Only the first running event counts: if it has movie_id 0 and the second has 7, the usual film
  // 2 is shown.
  const int film = !events.empty() && events.front()->movie_id > 0 ? events.front()->movie_id : USUAL_FILM;
  const std::string name = TempFile::ProgressMovie(film);
  if (!Util::IsExistTempFile(name)) {
    const FilmFile file{Address::Label::ProgressMovie(film), Address::ProgressMovie(film), name};
    // If the film cannot be fetched, whatever is on the screen stays as it is.
    if (!co_await FetchFilm(m_QuestSvrAssetMgr, file)) co_return;
    // A freshly fetched file has to be given to the player, so the shortcut of keeping its present
    // source is ruled out.
    restart = false;
  }
  if (!m_BgVideoPlayer->Target()) {
    m_BgVideoPlayer->SetTarget(RenderTexture::Create(Util::SCREEN_WIDTH, Util::SCREEN_HEIGHT));
    m_BgVideoTexture->SetTexture(m_BgVideoPlayer->Target());
  }
  if (!restart || !m_BgVideoPlayer->HasSource()) m_BgVideoPlayer->SetFile(Util::TempFilePath(name));
  // Set before Prepare, so that the answer cannot come while nobody listens.
  m_BgVideoPlayer->SetOnPrepared([this] { PrepareCompleted(); });
  m_BgVideoPlayer->Prepare();
}

void QuestSelect::PrepareCompleted() {
  ReleaseMoviePlay();
  m_MoviePlayStart = StartRoutine(MoviePlayStart());
  // Taken off again so that one preparation starts one fade; SetBgMovie sets it anew each time.
  m_BgVideoPlayer->SetOnPrepared({});
}

Step QuestSelect::MoviePlayStart() {
  constexpr float RATE = 2;
  m_BgVideoTexture->GetNode()->SetActive(true);
  m_BgVideoPlayer->Play();
  // At a rate of 2 the fade lasts half a second, about 15 frames at 30 a second. The loop ends
  // before a value of 1 or more is shown, hence the exact 1 after it.
  for (float alpha = 0; alpha < 1; alpha += RATE * clock::FrameSeconds()) {
    m_BgVideoTexture->SetAlpha(alpha);
    co_await NextFrame();
  }
  m_BgVideoTexture->SetAlpha(1);
}

void QuestSelect::MovieStop() {
  // Stopped first, or a load still under way could prepare the film and start it again.
  m_BgMovie.Stop();
  m_BgVideoPlayer->Stop();
  ReleaseMoviePlay();
  m_BgVideoTexture->GetNode()->SetActive(false);
}

void QuestSelect::ReleaseMoviePlay() {
  std::exchange(m_MoviePlayStart, {}).Stop();
}

// --- The markers ---

bool QuestSelect::IsCampaign(int questType, int stage_id) {
  return TemporaryData::Get()->IsQuestCampaign(questType, stage_id);
}

bool QuestSelect::IsEventSealed() {
  return Tutorial::SealEvent() && Tutorial::IsOlder(ConstData::Version_1_13_00);
}

std::vector<Row<MEventListOne>> QuestSelect::RunningEvents() {
  std::vector<Row<MEventListOne>> events;
  // Sealed events count as not running, which leaves the usual film and no markers.
  if (IsEventSealed()) return events;
  for (const Schedule& schedule : AllSchedules().GetOpendSchedule(Util::JapaneseDate())) {
    // Schedules without an event row are left out, so callers can use every entry without a test.
    if (const Row<MEventList::One> event = EventOf(schedule)) events.push_back(event);
  }
  return events;
}

void QuestSelect::UpdateCampaign() {
  const auto isCampaignStop = [](const Row<MMainQuest::One>& stage) {
    return stage->type == QuestType::Local && stage->IsImplementation() &&
           stage->IsWithinCampaignPeriod(OrEmpty(MasterData::Get()->mCampaign));
  };
  m_MainQuestCampaignObj->SetActive(IsCampaign(QuestType::Main, 0));
  // Either source is enough: a local stage inside its own campaign period, or a campaign for local
  // quests in the temporary data.
  m_LocalQuestCampaignObj->SetActive(std::ranges::any_of(Stages().Rows(), isCampaignStop) ||
                                     IsCampaign(QuestType::Local, 0));
  UpdateEventMarker();
}

void QuestSelect::UpdateEventMarker() {
  const std::vector<Row<MEventList::One>> events = RunningEvents();
  const bool isRunning = !events.empty();
  const bool hasCampaign = std::ranges::any_of(events, [](const Row<MEventList::One>& event) {
    const Row<MMainQuest::One> stage = Stages().GetFromEvent(event->event_id);
    return stage && IsCampaign(QuestType::Event, stage->stage_id);
  });
  m_EventQuestMarkerAnim->GetNode()->SetActive(isRunning);
  m_EventQuestEventMarkerAnim->GetNode()->SetActive(isRunning);
  m_EventQuestCampaignObj->SetActive(hasCampaign);
  m_EventQuestMarkerAnim->Play(hasCampaign ? "Campaign" : "Default");
  m_EventQuestEventMarkerAnim->Play(hasCampaign ? "Keep" : "Loop");
  // The badge needs a running event with an opening story, its own or that of one of its stages,
  // and goes out once isReadEventStory is set.
  m_EventBadge->SetActive(std::ranges::any_of(events, HasOpeningStory) && !UserData::Get()->isReadEventStory);
}

}  // namespace game
