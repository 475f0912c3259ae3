// Titles that players earn and wear.
#pragma once

#include <string>

#include "game/util/Table.h"

namespace game {

// One row of the title table. Each rank of a series is a row of its own, with its own id, count
// and text.
struct MAchievementOne {
  int id = 0;
  int sort_id = 0;
  std::string name;
  // Counts from 1; TitleTabs subtracts 1 to get its list index.
  int tab_id = 0;    // an MAchievement::Type
  int group_id = 0;  // titles of one series differ by their rank
  int rank_id = 0;   // an MAchievement::Rank
  int task = 0;      // an MAchievement::Task
  int count = 0;
  // What these mean depends on the task: for TASK08 to TASK10 and TASK17, TitleTabs reads target
  // as a character's id.
  std::int64_t target = 0, target2 = 0, target3 = 0, target4 = 0, target5 = 0;
  std::string text;      // "|" breaks the line
  bool display = false;  // how far the player has come
  std::optional<Date> implementation;

  static void Columns(ColumnList<MAchievementOne>& columns) {
    using One = MAchievementOne;
    columns("id", &One::id)("sort_id", &One::sort_id)("name", &One::name)("tab_id", &One::tab_id);
    columns("group_id", &One::group_id)("rank_id", &One::rank_id)("task", &One::task)("count", &One::count);
    columns("target", &One::target)("target2", &One::target2)("target3", &One::target3);
    columns("target4", &One::target4)("target5", &One::target5)("text", &One::text);
    // The release date is read from a column named implementation_id, unlike the other fields,
    // whose columns bear their own names.
    columns.Flag("display", &One::display).Release("implementation_id", &One::implementation);
  }
  bool IsImplementation() const { return IsReleased(implementation); }
};

class MAchievement : public KeyedTable<MAchievement, MAchievementOne, &MAchievementOne::id> {
 public:
  using One = MAchievementOne;

  struct Type {  // the tab of the title window
    static constexpr int MAIN = 1, CHARA = 2, EVENT = 3;
  };
  struct Rank {
    // RANK01 to RANK03 must stay consecutive, since ItemAchievement finds the next title by adding
    // 1. NONE marks a title outside any such climb.
    static constexpr int NONE = 1, RANK01 = 2, RANK02 = 3, RANK03 = 4, NUM = 5;
  };
  struct Task {
    static constexpr int TASK01 = 1, TASK02 = 2, TASK03 = 3, TASK04 = 4, TASK05 = 5, TASK06 = 6, TASK07 = 7,
                         TASK08 = 8, TASK09 = 9, TASK10 = 10, TASK11 = 11, TASK12 = 12, TASK13 = 13,
                         TASK14 = 14, TASK15 = 15, TASK16 = 16, TASK17 = 17, NUM = 18;
  };

  using KeyedTable::Get;
  // The using line above is needed because this overload would otherwise hide the lookup by id,
  // which the methods below call.
  Row<One> Get(int group_id, int rank_id) const {
    return First([=](const One& one) { return one.group_id == group_id && one.rank_id == rank_id; });
  }
  std::vector<Row<One>> GetGroup(int group_id) const {
    return Where([=](const One& one) { return one.group_id == group_id; });
  }
  int GetGroupFromId(int id) const {
    const Row<One> one = Get(id);
    return one ? one->group_id : 0;
  }
  // False for an unknown id too, so false alone does not prove that the title belongs to a series.
  bool IsSingle(int id) const {
    const Row<One> one = Get(id);
    return one && one->rank_id == Rank::NONE;
  }
};

}  // namespace game
