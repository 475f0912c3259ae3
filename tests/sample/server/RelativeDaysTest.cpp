/*
 * Checks that a date written as days from a given first day, such as D+1 04:59:59, becomes a real
 * date and that near misses yield none, first field by field and then through a whole table.
 */
#include "sample/server/RelativeDays.h"

#include <gtest/gtest.h>

namespace sample {
namespace {

TEST(RelativeDaysTest, CountFromTheFirstOfTheSeason) {
  constexpr std::int64_t LEAP_DAY = 19'782;  // 2024/02/29
  const std::pair<const char*, const char*> cases[] = {
      {"D", "2024/02/29 00:00:00"},
      {"D 05:00", "2024/02/29 05:00:00"},
      {"D+1 04:59:59", "2024/03/01 04:59:59"},
      {"D-60 05:00", "2023/12/31 05:00:00"},
      {"Dur", nullptr},
      {"D+", nullptr},
      {"D7", nullptr},
      {"D+1 ", nullptr},
      {"D+1 5:00", nullptr},
      {"D+1 05-00", nullptr},
      {"2024/05/01", nullptr},
  };
  for (const auto& [field, date] : cases) {
    EXPECT_EQ(RealDate(field, LEAP_DAY), date ? std::optional<std::string>(date) : std::nullopt) << field;
  }
  // Heading, Dmaj and both kinds of line end stay as they are.
  EXPECT_EQ(WithRealDates("id,from,key\r\n1,D+0,D\n2,Dmaj,D 05:00", LEAP_DAY),
            "id,from,key\r\n1,2024/02/29 00:00:00,2024/02/29 00:00:00\n2,Dmaj,2024/02/29 05:00:00");
}

}  // namespace
}  // namespace sample
