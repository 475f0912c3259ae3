/*
 * Keeps the state of events: which announcements were shown, which critics visit which stage, what
 * an event reply changes in items and gifts, and which stories and rewards were chosen.
 * Announcement marks are read from local storage on the first query and written back whenever one
 * is set. Visits are held one per stage and carry a flag that lets the map point to them once.
 * Replies replace item counts but add gifts to the box.
 */
#include "engine/scene/Node.h"
#include "engine/ui/Label.h"
#include "game/event/data/MEventSchedule.h"
#include "game/master/MasterData.h"
#include "game/player/LocalSave.h"
#include "game/player/UserData.h"
#include "game/server/ReplyLists.h"
#include "game/util/Clocks.h"
#include "game/util/Texts.h"

namespace game {
namespace {

// How long a critic stays yet, none when there is no visit now. The event may end before the visit.
std::optional<int> SecondsLeft(const records::EventServiceTime& visit, const Date& now) {
  const Row<MEventSchedule::One> schedule = MasterData::Find(&MasterData::mEventSchedule, visit.evid);
  if (visit.evid <= 0 || !schedule || visit.servicedt <= now) return std::nullopt;
  // The earlier of the two ends counts: a visit until 15:00 in an event that closes at 14:00 has
  // one hour left at 13:00.
  const Date end = std::min(visit.servicedt, schedule->event_end);
  if (now < schedule->event_start || now >= end) return std::nullopt;
  return end.SubSecond(now);
}

// Minutes and seconds in full-width digits; hours are not shown.
std::string CountdownText(int seconds) {
  // Whole hours are dropped by the second remainder: 3725 seconds are 62 minutes and 5 seconds,
  // shown as 2 and 05.
  return Format("{0}：{1}", Util::HanToZenNum(seconds / 60 % 60),
                Util::HanToZenNum(Format("{0:00}", seconds % 60)));
}

}  // namespace

// --- Announcements ---

bool UserData::IsNoticeEvent_NoticeStart(int schedule_id) {
  // The stored marks are read once per schedule and then answered from memory.
  if (!m_NoticeEvent.Contains(schedule_id)) LoadLocalEventData(schedule_id);
  return m_NoticeEvent[schedule_id].m_NoticeStart;
}
bool UserData::IsNoticeEvent_EventStart(int schedule_id) {
  if (!m_NoticeEvent.Contains(schedule_id)) LoadLocalEventData(schedule_id);
  return m_NoticeEvent[schedule_id].m_EventStart;
}
bool UserData::IsNoticeEvent_EventEnd(int schedule_id) {
  if (!m_NoticeEvent.Contains(schedule_id)) LoadLocalEventData(schedule_id);
  return m_NoticeEvent[schedule_id].m_EventEnd;
}

void UserData::NoticeEvent_NoticeStart(int schedule_id) {
  MarkNotice(schedule_id, &NoticeEvent::m_NoticeStart);
}
void UserData::NoticeEvent_EventStart(int schedule_id) {
  MarkNotice(schedule_id, &NoticeEvent::m_EventStart);
}
void UserData::NoticeEvent_EventEnd(int schedule_id) {
  MarkNotice(schedule_id, &NoticeEvent::m_EventEnd);
}
// A schedule not yet in memory is left alone and nothing is saved. One of the IsNoticeEvent
// queries has to come first, as it loads the entry.
void UserData::MarkNotice(int schedule_id, bool NoticeEvent::* mark) {
  NoticeEvent* notice = m_NoticeEvent.Find(schedule_id);
  if (!notice) return;
  notice->*mark = true;
  SaveLocalEventData(schedule_id);
}

void UserData::LoadLocalEventData(int schedule_id) {
  m_NoticeEvent.Set(schedule_id, NoticeEvent::Read(LocalSave::LoadLocalEvent(schedule_id)));
}
void UserData::SaveLocalEventData(int schedule_id) {
  LocalSave::SaveLocalEvent(schedule_id, m_NoticeEvent.Get(schedule_id).ToJson());
}

// --- Critics who visit a stage ---

void UserData::LoadEventServiceTimeDB(const JSON2Object& json) {
  // A reply without evtboss changes nothing, unlike the array version, which empties the map
  // first.
  if (const JSON2Object visit = json.getJSON2Object("evtboss")) TakeEventServiceTime(EventServiceTime(visit));
}

void UserData::LoadEventServiceTimeArrayDB(const JSON2Object& json) {
  // With the map emptied, the first visit to a stage in this list counts as new and is flagged
  // again if it still runs.
  ResetEventServiceTime();
  for (const JSON2Object& visit : ReadObjects(json, "evtboss")) TakeEventServiceTime(EventServiceTime(visit));
}

// The map points to a visit that is new, or longer than was known.
void UserData::TakeEventServiceTime(EventServiceTime visit) {
  const EventServiceTime* known = m_EventServiceTime.Find(visit.stageid);
  // The known visit has to be compared before Set overwrites it. The same end time sent again
  // clears the flag.
  visit.navigation = Util::JapaneseDate() < visit.servicedt && (!known || known->servicedt < visit.servicedt);
  m_EventServiceTime.Set(visit.stageid, visit);
}

// Asking uses the flag up: the answer is taken first, then the flags of all stages are switched
// off. A second call gives false until a new or longer visit arrives.
bool UserData::IsNavigationEventServiceTime(int stage_id) {
  const EventServiceTime* visit = m_EventServiceTime.Find(stage_id);
  const bool is_new = visit && visit->navigation && Util::JapaneseDate() < visit->servicedt;
  EventServiceTimeNavigationOff();
  return is_new;
}
void UserData::EventServiceTimeNavigationOff() {
  m_EventServiceTime.ForEach([](int, EventServiceTime& visit) { visit.navigation = false; });
}

void UserData::SetEventServiceTimeObj(int stage_id, Node* icon, Label* text) {
  if (!icon) return;
  const Date now = Util::JapaneseDate();
  std::optional<int> left;
  for (const auto& [id, visit] : m_EventServiceTime) {
    // A stage_id below 1 stands for any stage, and the first running visit in map order is taken.
    if (!left && (stage_id < 1 || id == stage_id)) left = SecondsLeft(visit, now);
  }
  icon->SetActive(left.has_value());
  // With no visit running, the label keeps its old text and only the icon is hidden.
  if (left && text) text->SetText(CountdownText(*left));
}
void UserData::ResetEventServiceTime() {
  m_EventServiceTime.Clear();
}

// --- Bingo, boxes, rankings ---

void UserData::LoadBingoEventDB(const JSON2Object& json) {
  m_BingoEventState.LoadDB(json);
  ReplaceItems(json);
}
void UserData::LoadBoxGachaEventDB(const JSON2Object& json) {
  m_BoxGachaEventState.LoadDB(json);
  ReplaceItems(json);
}
// Only fgem and mny are read, so the box state and haveItem stay as they were.
void UserData::LoadBoxGachaEventDB_NotItem(const JSON2Object& json) {
  SetMc(json.getInt("fgem"));
  SetMoney(json.getInt("mny"));
}

void UserData::ReplaceItems(const JSON2Object& json) {
  for (const JSON2Object& item : ReadObjects(json, "items")) {
    // The quantity in the reply is the new total, not an addition. Items the reply does not name
    // keep their count.
    haveItem.Set(item.getInt("id"), std::make_shared<HaveItem>(item.getInt("id"), item.getInt("qty")));
  }
}

std::vector<UserData::RankingEventReward> UserData::CheckEventRewardDB(const JSON2Object& json) {
  std::vector<RankingEventReward> rewards;
  for (const JSON2Object& reward : ReadObjects(json, "rwds")) {
    const JSON2Array gifts = reward.getJSON2Array("gifts");
    // A reward without gifts is left out of the result as well.
    if (gifts.size() == 0) continue;
    // The array version adds to the box without clearing it, so gifts already there remain.
    LoadGiftListDB(gifts);
    rewards.push_back({reward.getInt("openid"), reward.getInt("plc"), reward.getInt("pt")});
  }
  return rewards;
}

// --- Stories of events, and rewards to choose ---

bool UserData::IsReadEventStory(int event_id, int story_id) const {
  // Uses Find so that asking about an unknown event adds no empty entry.
  const std::set<int>* stories = ReadEventStories.Find(event_id);
  return stories && stories->contains(story_id);
}
void UserData::AddReadEventStory(int event_id, int story_id) {
  ReadEventStories[event_id].insert(story_id);
}
void UserData::ResetReadEventStory() {
  ReadEventStories.Clear();
}

void UserData::LoadSelectedEventRewardChoice(int event_id, const JSON2Object& json) {
  SetSelectedEventRewardChoice(event_id, json.getInt("choiceid"));
}
void UserData::SetSelectedEventRewardChoice(int event_id, int choice_id) {
  SelectedEventRewardChoices.Set(event_id, choice_id);
}
int UserData::GetSelectedEventRewardChoice(int event_id) const {
  // Returns -1 when no choice is stored for the event.
  return SelectedEventRewardChoices.Get(event_id, -1);
}
void UserData::ResetSelectedEventRewardChoice() {
  SelectedEventRewardChoices.Clear();
}

}  // namespace game
