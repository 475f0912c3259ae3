// What members can practise on their own.
#pragma once

#include <string>
#include <vector>

#include "game/util/Table.h"

namespace game {

struct MFreePracticeMenuOne {
  int ID = 0;
  std::string Name;
  int Group = 0;
  int Order = 0;  // higher ones come first in their group
  int Stamina = 0;
  int RequiredTime = 0;  // seconds
  int BgmID = 0;
  int PlayerExp = 0, CharaExp = 0, Coin = 0, BgmExp = 0;
  int DropNum = 0;
  int RewardTable = 0;
  std::optional<Date> StartDate, EndDate;  // both ends count
  std::vector<int> DayOfWeekList;          // up to two, Monday 1 to Sunday 7, in rising order
  int PremiseID = 0;                       // the menu that must be open before this one is even shown
  int LiveBgID = 0;

  static void Columns(ColumnList<MFreePracticeMenuOne>& columns);
  void Finish(const CsvLeader& file, int row);

  bool IsImplemented() const;             // by its dates alone
  bool IsOffered(const Date& now) const;  // also on this day of the week
  // The end of the menu or of its run of days, whichever comes first.
  std::optional<Date> LimitDate() const;
};

class MFreePracticeMenu
    : public KeyedTable<MFreePracticeMenu, MFreePracticeMenuOne, &MFreePracticeMenuOne::ID> {
 public:
  using One = MFreePracticeMenuOne;

  std::vector<int> GetPracticeIDList() const {
    return KeysWhere([](const One&) { return true; });
  }
  std::vector<int> GetImplementedPracticeIDList() const;  // in the order of the screen
};

}  // namespace game
