/*
 * Checks calendar values against fixed texts and Unix second counts, with TextOf as the common way
 * to make a date readable in a failure. Three settings outside the tests take part: the device
 * zone, the TZ variable and the virtual clock. The two zone settings are put back at the end of
 * the test that changes them, because a zone left behind would shift later conversions of unmarked
 * dates.
 */
#include "engine/base/Date.h"

#include <gtest/gtest.h>

#include "engine/base/Clock.h"

namespace engine {
namespace {

std::string TextOf(const DateTime& date) {
  char text[32];
  snprintf(text, sizeof text, "%04d-%02d-%02d %02d:%02d:%02d", date.Year(), date.Month(), date.Day(),
           date.Hour(), date.Minute(), date.Second());
  return text;
}

TEST(Date, MakingOneNeverFails) {
  EXPECT_EQ(TextOf({2024, 2, 29, 7, 8, 9}), "2024-02-29 07:08:09");
  // Weekdays run from Monday as 1 to Sunday as 7.
  EXPECT_EQ(DateTime(2024, 3, 5).Weekday(), 2);
  EXPECT_EQ(DateTime(2024, 3, 10).Weekday(), 7);
  const DateTime start;
  EXPECT_EQ(TextOf(start), "0001-01-01 00:00:00");
  // A part out of range turns the whole date into the start instead of carrying over. Month 257
  // would pass for 1 if it were cut to eight bits before the check.
  for (const DateTime& date :
       {DateTime(2023, 2, 29), DateTime(0, 1, 1), DateTime(2023, 0, 1), DateTime(2023, 4, 31),
        DateTime(2023, 1, 1, 24), DateTime(99999, 1, 1), DateTime(2023, -5, 1), DateTime(2023, 257, 1),
        DateTime::FromUnix(INT64_MAX), DateTime::FromTicks(-1)}) {
    EXPECT_EQ(date, start);
  }
  // Sums stop at the end of the range they cross.
  EXPECT_EQ(start.AddSeconds(-1), start);
  EXPECT_EQ(TextOf(start.AddSeconds(INT64_MAX)), "9999-12-31 23:59:59");
}

TEST(Date, TheMarkDecidesOnlyAboutUnixSeconds) {
  const DateTime server = DateTime::FromUnix(1'700'000'000);
  EXPECT_EQ(TextOf(server), "2023-11-14 22:13:20");
  for (const int zone : {-5 * 3600, 9 * 3600}) {
    SetDeviceZone(zone);
    EXPECT_EQ(server.UnixSeconds(), 1'700'000'000);
    EXPECT_EQ(server.ToLocal().UnixSeconds(), 1'700'000'000);
    // As keeps the clock reading and changes the mark, so 22:13:20 now counts as device time: at
    // +9 hours it lies 32,400 seconds earlier.
    EXPECT_EQ(server.As(DateKind::UNMARKED).UnixSeconds(), 1'700'000'000 - zone);
    EXPECT_EQ(DateTime(2023, 11, 15, 6, 13, 20).FromZone(8 * 3600), server);
  }
  SetDeviceZone(std::nullopt);
  // One tick after -1 second is still before 1970, and the fraction is cut towards zero, not down
  // to -1.
  EXPECT_EQ(DateTime(1969, 12, 31, 23, 59, 59, DateKind::UNIVERSAL).AddTicks(1).UnixSeconds(), 0);
}

TEST(Date, FollowsSummerTime) {
  const char* const before = getenv("TZ");
  // Copied because setenv may invalidate the text that getenv points to.
  const std::string kept = before ? before : "";
  setenv("TZ", "CET-1CEST,M3.5.0,M10.5.0/3", 1);
  tzset();
  // An hour before and after the clocks go forward, at 2024-03-31 01:00 universal time.
  EXPECT_EQ(TextOf(DateTime::FromUnix(1'711'843'200).ToLocal()), "2024-03-31 01:00:00");
  EXPECT_EQ(TextOf(DateTime::FromUnix(1'711'850'400).ToLocal()), "2024-03-31 04:00:00");
  EXPECT_EQ(DateTime(2024, 3, 31, 1).UnixSeconds(), 1'711'843'200);
  EXPECT_EQ(DateTime(2024, 3, 31, 4).UnixSeconds(), 1'711'850'400);
  before ? setenv("TZ", kept.c_str(), 1) : unsetenv("TZ");
  tzset();
}

TEST(Date, NowFollowsTheVirtualClock) {
  clock::UseVirtual(1'700'000'000);
  clock::AdvanceVirtual(1.25);
  EXPECT_EQ(DateTime::Now().UnixSeconds(), 1'700'000'001);
  EXPECT_EQ(DateTime::Now().Millisecond(), 250);
}

}  // namespace
}  // namespace engine
