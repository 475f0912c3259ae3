/*
 * Reads the banner table and lists the small or the big banners that are open at the present
 * Japanese time. Both lists filter by is_big and by the dates first and then sort what is left, so
 * the order is settled anew at each call.
 */
#include "game/home/data/MypageBanner.h"

#include <tuple>

#include "game/util/Clocks.h"

namespace game {

void MypageBannerOne::Columns(ColumnList<MypageBannerOne>& columns) {
  using One = MypageBannerOne;
  const auto date = [](Date& value, std::string_view text) { value = Date(text); };
  const auto seconds = [](std::int64_t& value, std::string_view text) {
    value = text.empty() ? 0 : Date(text).GetUnixTime();
  };
  columns("id", &One::banner_id)("banner", &One::banner_name)("jump", &One::jump)("val", &One::val);
  columns.Add("start_time", &One::start_time, date).Add("end_time", &One::end_time, date);
  // The same two columns are read a second time, as seconds; an empty field must give 0 here and
  // is not parsed.
  columns.Add("start_time", &One::start_time_val, seconds).Add("end_time", &One::end_time_val, seconds);
  columns("campaign", &One::campaign)("sort_id", &One::sort_id).Flag("is_big", &One::is_big);
}

std::vector<Row<MypageBannerOne>> MypageBanner::GetOpenBanner() const {
  const Date now = Util::JapaneseDate();
  auto banners =
      Where([&](const One& one) { return !one.is_big && one.start_time < now && now < one.end_time; });
  // With equal sort_id the banner that ends sooner comes first; banner_id settles the rest, so the
  // order does not depend on the table.
  std::ranges::stable_sort(banners, {}, [](const Row<One>& one) {
    return std::tuple(one->sort_id, one->end_time.TickSecond(), one->banner_id);
  });
  return banners;
}

std::vector<Row<MypageBannerOne>> MypageBanner::GetOpenBigBanner() const {
  const Date now = Util::JapaneseDate();
  auto banners =
      Where([&](const One& one) { return one.is_big && one.start_time < now && now < one.end_time; });
  std::ranges::stable_sort(banners, {},
                           [](const Row<One>& one) { return std::tuple(one->sort_id, one->banner_id); });
  return banners;
}

}  // namespace game
