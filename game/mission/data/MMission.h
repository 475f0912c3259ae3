// The tasks that the game sets. The server counts; this says what, how often and by when.
#pragma once

#include <string>

#include "game/util/Table.h"

namespace game {

class MGachaGoods;

struct MMissionOne {
  int mission_id = 0;
  std::string name;
  std::string text;
  int type = 0;  // an MMission::Type
  std::optional<Date> event_start_date, event_end_date, reward_end_date, show_end_date;
  int task = 0;  // an MMission::Task
  int count = 0;
  int target_etc = 0;
  std::optional<Date> start_date, end_date;
  int transition = 0;  // an MMission::Transition
  int trnstn_val = 0;
  int parent = 0;  // the mission before this one; 0: none
  int sort_id = 0;
  std::array<int, 20> target_list{};

  static void Columns(ColumnList<MMissionOne>& columns);
  void Finish(const CsvLeader& file, int row);

  int target() const { return target_list[0]; }
  void text_(int count, std::string_view name);  // fills in "/n" and "/name"
  void setCnt(int value) { count = value; }
};

class MMission : public KeyedTable<MMission, MMissionOne, &MMissionOne::mission_id> {
 public:
  using One = MMissionOne;

  struct Type {  // bits; questions may join several
    static constexpr int NONE = 0, DAILY = 1, PERMANENT = 2, WEEKLY = 4, ACHIEVEMENT = 8, ROOKIE = 16,
                         LIMIT = 32;
  };
  struct Task {
#define TASK(name, number, text) static constexpr int name = number;
#include "game/mission/data/MissionTasks.inc"
#undef TASK
  };
  struct Transition {  // where the button of a mission leads
    static constexpr int NONE = 0, HOME = 1, MAIN_QUEST = 2, LOCAL_QUEST = 3, MEMBER = 4, STORY = 5,
                         SCOUT = 6, MENU = 7, FRIEND = 8, EXCHANGE = 9, EVENT = 10, MAIN_QUEST_NORMAL = 11,
                         MAIN_QUEST_HARD = 12, PICUP_LOCAL_QUEST = 13, WALK = 14, PRACTICE = 15,
                         SKIL_ROAD = 16, CHARA_STORY = 17, FRIEND_TAB = 18, EVENT_NORMAL = 19,
                         EVENT_HARD = 20, GIFT_CARD = 21, CARD_STORY_CARD = 22, SKILL_ROAD_CARD = 23,
                         BLOOMING_CARD = 24, PRACTICE_CARD = 25, BLOOMING = 26, CHAPTER_CHANGE = 27,
                         LOCAL_QUEST_YOKOHAMA = 28, LOCAL_QUEST_MITO = 29, LOCAL_QUEST_TOKYO = 30,
                         LOCAL_QUEST_HAMAMATSU = 31, LOCAL_QUEST_MIYAZAKI = 32, LOCAL_QUEST_OKINAWA = 33,
                         LOCAL_QUEST_KYOTO = 34, LOCAL_QUEST_SAPPORO = 35, BINGO_TOP = 36,
                         BINGO_ROULETTE = 37, SCOUT_SLOT = 38, LOCAL_QUEST_LEGEND = 39,
                         LOCAL_QUEST_KANAZAWA = 40;
  };

  void Link(const MGachaGoods& goods);  // whose names stand in the texts about draws

  int GetParent(int mission_id) const;
  bool MyParentCheck(int mission_id) const;  // another one follows it
  // Without those that only ask for all others of a day.
  int MMissonCnt(int types) const { return static_cast<int>(MissionTypeOne(types).size()); }
  std::vector<Row<One>> MissionTypeOne(int types) const;
  std::vector<int> MissionTypeId(int task) const;
};

}  // namespace game
