// The runs of events. The first run of an event has the event's own id; a revival is a further run.
#pragma once

#include <string>

#include "game/util/Table.h"

namespace game {

class MEventList;

struct MEventScheduleOne {
  int schedule_id = 0;
  int event_id = 0;
  int revival_id = 0;  // the run that this one revives
  int sort_id = 0;     // among the event stories, higher ones first
  std::string name;
  bool exist_ranking = false;
  int season_ranking = 0;               // how many seasons the ranking has; 1: it has none
  std::int64_t specialsite_target = 0;  // the points that all players gather together
  Date notice_start{std::int64_t{0}};
  // Open from the start up to the end, listed until the rewards have been handed out. No end counts.
  Date event_start{std::int64_t{0}}, event_end{std::int64_t{0}}, reward_end{std::int64_t{0}};
  std::string banner_name, banner_link, banner_link_develop;

  static void Columns(ColumnList<MEventScheduleOne>& columns);

  bool IsExistSeasonRanking() const;
  bool IsOpen(const Date& date) const { return event_start <= date && date < event_end; }
  bool IsListed(const Date& date) const { return event_start <= date && date < reward_end; }
};

class MEventSchedule : public KeyedTable<MEventSchedule, MEventScheduleOne, &MEventScheduleOne::schedule_id> {
 public:
  using One = MEventScheduleOne;

  std::vector<Row<One>> GetList(int event_id) const;
  std::vector<Row<One>> GetSchedule(const Date& date) const;  // listed, the latest first
  std::vector<Row<One>> GetSchedule(const Date& date, int event_type, const MEventList& events) const;
  std::vector<Row<One>> GetStartSchedule(const Date& date) const;  // begun, perhaps long over
  std::vector<Row<One>> GetOpendSchedule(const Date& date) const;  // the latest first
  Row<One> GetOpenRun(int event_id, const Date& date) const;       // null when there is none
  // Events that have begun, each once.
  std::vector<int> GetEventStory(const Date& date) const;
  std::vector<int> GetEventStorySort(const Date& date) const;  // in the order of the story list
};

}  // namespace game
