/*
 * Reads the practice menus and works out when each can be played. Finish completes a row once its
 * columns are filled, turning minutes into seconds and sorting the weekdays, from which LimitDate
 * takes the first and last. IsImplemented asks the dates alone, IsOffered the weekday too.
 */
#include "game/practice/data/MFreePracticeMenu.h"

#include <tuple>

#include "game/util/Clocks.h"

namespace game {
namespace {

// A missing date leaves its side open.
bool IsWithinDates(const MFreePracticeMenuOne& menu, const Date& now) {
  return !(menu.StartDate && now < *menu.StartDate) && !(menu.EndDate && *menu.EndDate < now);
}

}  // namespace

void MFreePracticeMenuOne::Columns(ColumnList<MFreePracticeMenuOne>& columns) {
  using One = MFreePracticeMenuOne;
  columns("id", &One::ID)("name", &One::Name)("group", &One::Group)("order", &One::Order);
  columns("stamina", &One::Stamina)("required_time", &One::RequiredTime)("bgm", &One::BgmID);
  columns("player_exp", &One::PlayerExp)("exp", &One::CharaExp)("coin", &One::Coin);
  columns("drop_num", &One::DropNum)("bgm_exp", &One::BgmExp)("reward_table", &One::RewardTable);
  columns("start_time", &One::StartDate)("end_time", &One::EndDate)("premise_id", &One::PremiseID);
  columns("live_bg", &One::LiveBgID);
}

void MFreePracticeMenuOne::Finish(const CsvLeader& file, int row) {
  // Widened before multiplying, so that a huge value is clamped instead of overflowing.
  RequiredTime = ClampToInt(std::int64_t{RequiredTime} * Date::MINUTE);
  for (const char* column : {"day_of_week1", "day_of_week2"}) {
    if (!file.IsExist(row, column)) break;
    DayOfWeekList.push_back(file.GetInt(row, column));
  }
  std::ranges::sort(DayOfWeekList);
}

bool MFreePracticeMenuOne::IsImplemented() const {
  return IsWithinDates(*this, Util::JapaneseDate());
}

bool MFreePracticeMenuOne::IsOffered(const Date& now) const {
  const bool isToday = DayOfWeekList.empty() || std::ranges::count(DayOfWeekList, now.Week()) > 0;
  return isToday && IsWithinDates(*this, now);
}

std::optional<Date> MFreePracticeMenuOne::LimitDate() const {
  if (DayOfWeekList.empty()) return EndDate;
  // Counting from the end of today makes each result the end of a day.
  const Date today = Util::JapaneseDate().EndDay();
  const auto next = [&](int day) {
    const int distance = day - today.Week();
    // On a Friday (5), Monday (1) gives -4, thus 3 days ahead; today itself gives 0.
    return today + (distance < 0 ? distance + 7 : distance) * Date::DAY;
  };
  const Date first = next(DayOfWeekList.front()), last = next(DayOfWeekList.back());
  // Neighbouring days are one run, which ends with the second.
  const bool isOneRun = std::abs(first.SubSecond(last)) / Date::DAY == 1;
  // With days 6 and 7, Saturday gives 0 and 1 days ahead, so the run ends on Sunday. On Sunday
  // they are 6 and 0 ahead, not neighbours, and the nearer one, today, is the end.
  const Date end = isOneRun ? std::max(first, last) : std::min(first, last);
  return EndDate && *EndDate <= end ? EndDate : end;
}

std::vector<int> MFreePracticeMenu::GetImplementedPracticeIDList() const {
  std::vector<Row<One>> menus = Where([](const One& one) { return one.IsImplemented(); });
  std::ranges::sort(menus, {}, [](const Row<One>& one) {
    // Negated in 64 bits, since the lowest int has no positive counterpart; the ID settles ties.
    return std::tuple(one->Group, -std::int64_t{one->Order}, one->ID);
  });
  std::vector<int> ids;
  for (const Row<One>& menu : menus) ids.push_back(menu->ID);
  return ids;
}

}  // namespace game
