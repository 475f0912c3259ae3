/*
 * Selects the runs of events that fit a moment and puts them in order. Each query filters the
 * table by the run's dates and sorts what is left; the story lists then reduce those runs to event
 * ids. Because that reduction keeps the first mention of an event, the sort before it decides the
 * order of the stories.
 */
#include "game/event/data/MEventSchedule.h"

#include "game/event/data/MEventList.h"
#include "game/util/ConstData.h"

namespace game {
namespace {

// Runs of events 7, 5 and 7 give 7, 5.
std::vector<int> EventsOf(const std::vector<Row<MEventScheduleOne>>& runs) {
  std::vector<int> events;
  for (const Row<MEventScheduleOne>& run : runs) {
    if (std::ranges::find(events, run->event_id) == events.end()) events.push_back(run->event_id);
  }
  return events;
}

}  // namespace

void MEventScheduleOne::Columns(ColumnList<MEventScheduleOne>& columns) {
  using One = MEventScheduleOne;
  columns("id", &One::schedule_id)("event_id", &One::event_id)("revival_id", &One::revival_id);
  columns("sort_id", &One::sort_id)("name", &One::name)("specialsite_target", &One::specialsite_target);
  // One column fills two fields: the flag, and the number that IsExistSeasonRanking compares.
  columns.Flag("exist_ranking", &One::exist_ranking)("exist_ranking", &One::season_ranking);
  columns("notice_start", &One::notice_start)("event_start", &One::event_start);
  columns("event_end", &One::event_end)("reward_end", &One::reward_end);
  columns("banner_name", &One::banner_name)("banner_link", &One::banner_link);
  columns("banner_link_develop", &One::banner_link_develop);
}

bool MEventScheduleOne::IsExistSeasonRanking() const {
  return season_ranking > 1 && ConstData::ServerVersion >= ConstData::Version_1_16_00;
}

std::vector<Row<MEventScheduleOne>> MEventSchedule::GetList(int event_id) const {
  return SortedBy(Where([=](const One& one) { return one.event_id == event_id; }), &One::schedule_id);
}

std::vector<Row<MEventScheduleOne>> MEventSchedule::GetSchedule(const Date& date) const {
  return SortedBy(Where([&](const One& one) { return one.IsListed(date); }), &One::event_start,
                  std::greater<>());
}

std::vector<Row<MEventScheduleOne>> MEventSchedule::GetSchedule(const Date& date, int event_type,
                                                                const MEventList& events) const {
  const auto isListed = [&](const One& one) {
    // A run whose event is not in the list is left out.
    const Row<MEventList::One> event = events.Get(one.event_id);
    return event && event->type == event_type && one.IsListed(date);
  };
  return SortedBy(Where(isListed), &One::schedule_id, std::greater<>());
}

std::vector<Row<MEventScheduleOne>> MEventSchedule::GetStartSchedule(const Date& date) const {
  return SortedBy(Where([&](const One& one) { return one.event_start <= date; }), &One::schedule_id,
                  std::greater<>());
}

std::vector<Row<MEventScheduleOne>> MEventSchedule::GetOpendSchedule(const Date& date) const {
  return SortedBy(Where([&](const One& one) { return one.IsOpen(date); }), &One::event_start,
                  std::greater<>());
}

// Where two runs of an event are open at once, the one that started later wins, as
// GetOpendSchedule puts it first.
Row<MEventScheduleOne> MEventSchedule::GetOpenRun(int event_id, const Date& date) const {
  const std::vector<Row<One>> runs = GetOpendSchedule(date);
  const auto run = std::ranges::find(runs, event_id, &One::event_id);
  return run == runs.end() ? nullptr : *run;
}

std::vector<int> MEventSchedule::GetEventStory(const Date& date) const {
  // A revival moves its event up: run 12 of event 3, run 10 of event 10 and run 3 of event 3 give
  // 3, 10.
  return EventsOf(GetStartSchedule(date));
}

std::vector<int> MEventSchedule::GetEventStorySort(const Date& date) const {
  std::vector<Row<One>> runs = GetStartSchedule(date);
  // Revivals go before the sort, so their sort_id cannot place an event; one that has begun only
  // as a revival is missing here.
  std::erase_if(runs, [](const Row<One>& run) { return run->revival_id != 0; });
  return EventsOf(SortedBy(std::move(runs), &One::sort_id, std::greater<>()));
}

}  // namespace game
