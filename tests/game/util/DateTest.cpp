/*
 * Checks the reading, comparing and printing of dates and the clocks fed by the server's time. The
 * fixture replaces the real clock with a virtual one and sets the device zone, so the expected
 * texts do not depend on when or where the tests run. Tests move time on with AdvanceVirtual, and
 * later expectations in a test build on the seconds already passed.
 */
#include "game/util/Date.h"

#include "engine/base/Clock.h"
#include "game/util/Clocks.h"

namespace game {
namespace {

// The device zone and the local time offset are global, so the destructor resets both; otherwise a
// test that sets them would shift the dates of the next one.
class GameDate : public testing::Test {
 protected:
  GameDate() {
    clock::UseVirtual(1'700'000'000);  // 2023-11-14 22:13:20
    SetDeviceZone(0);
  }
  ~GameDate() override {
    SetDeviceZone(std::nullopt);
    Util::ResetLocalTime();
  }
};

TEST_F(GameDate, TextsAreReadByTheirLength) {
  const struct {
    const char* text;
    const char* expected;
  } CASES[] = {
      {"2024-03-05T07:08:09Z", "2024/03/05 07:08:09"},
      {"2024/03/05 07:08", "2024/03/05 07:08:00"},
      {"2024年03月05日", "2024/03/05 00:00:00"},
      {"2023/02/29", "2023/02/28 00:00:00"},
      {"2024/02/29", "2024/02/29 00:00:00"},
      {"0000/00/00 00:00:00", "0001/01/01 00:00:00"},
      {"2024/04/31", "0001/01/01 00:00:00"},
      {"9:30", "2023/11/14 09:30:00"},
      {"09:30", "2023/11/14 09:30:00"},
      {"abc", "2000/01/01 00:00:00"},
      {"", "2000/01/01 00:00:00"},
  };
  // Texts with only a time take their day from the virtual clock. February 29 of a common year
  // becomes the 28th, while April 31 falls back to year 1 and unreadable text to the year 2000.
  for (const auto& one : CASES) EXPECT_EQ(Date(one.text).ToFormattedString(), one.expected) << one.text;
  EXPECT_FALSE(Date::DateOrNull("0"));
  EXPECT_EQ(Date("2024/03/05 07:08:09").ToString(), "2024/3/5 7:08:09");
  EXPECT_EQ(Date("2024/03/05 07:08:09").ToYMDhmString(), "2024/3/5 7:08");
}

TEST_F(GameDate, DaysAndWeeks) {
  EXPECT_EQ(Date("2024/06/08").WeekNo(), 2);  // the first is a Saturday
  // Weeks turn over on Sunday: June 1 alone is week 1, June 2 to 8 is week 2, and the 9th opens
  // week 3.
  EXPECT_EQ(Date("2024/06/09").WeekNo(), 3);
  EXPECT_EQ(Date("2024/03/06 01:00").EarliestDateOfDayOfWeek(3).ToDayInt(), 20240306);
  // Day 3 is Wednesday. A date that already is one stays, while Thursday the 7th moves on to the
  // 13th and keeps its hour.
  EXPECT_EQ(Date("2024/03/07 01:00").EarliestDateOfDayOfWeek(3).ToString(), "2024/3/13 1:00:00");
  EXPECT_EQ(Date("2024/03/05 07:08:09").EndDay().ToString(), "2024/3/5 23:59:59");
  EXPECT_EQ(DateSetter(Date("2024/03/05")).Month(12).Hour(5).Date().ToString(), "2024/12/5 5:00:00");
  const Date start("2024/01/01"), end("2024/01/02");
  EXPECT_TRUE(Date::BetweenDate(start, start, end));
  EXPECT_FALSE(Date::BetweenDate(end, start, end));
  EXPECT_TRUE(Date::BetweenDate(end, start, std::nullopt));
  EXPECT_FALSE(Date::BetweenDate(std::nullopt, std::nullopt, std::nullopt));
  // With day and time as numbers the end itself still counts, unlike the Date form above, where
  // the end is already outside.
  EXPECT_TRUE(Date::BetweenDate({20240102, 0}, {20240101, 120000}, {20240102, 0}));
  EXPECT_FALSE(Date::BetweenDate({20240101, 110000}, {20240101, 120000}, {0, 0}));
  int day = 0, time = 0;
  Date::DateToTime(day, time, "2024-3-5 7:08");
  EXPECT_EQ(day, 20240305);
  EXPECT_EQ(time, 70800);
  SetDeviceZone(9 * 3600);
  Date game_day("2024/03/05 23:30:00");
  game_day.ConvertTimeLocal();
  // The zone is nine hours ahead, yet the time moves by one, because game time itself runs eight
  // hours ahead of universal time.
  EXPECT_EQ(game_day.ToString(), "2024/3/6 0:30:00");
}

TEST_F(GameDate, LengthsOfTime) {
  const Date start("2024/01/01");
  EXPECT_EQ(Date::DifferenceTime(start, start + 45), "1分前");
  EXPECT_EQ(Date::DifferenceTime(start, start + 31 * Date::DAY), "30日以上前");
  EXPECT_EQ(Date::DifferenceTime(start, start + 7300), "2小時前");
  EXPECT_EQ(Date::TimeSectoStr(3661), "1小時1分1秒");
  EXPECT_EQ(Date::TimeSectoStr(0), "");
  // 307 seconds past a day are 5 minutes 7 seconds, and the zero hours are left out. The next
  // case, 2:03:04, drops its seconds.
  EXPECT_EQ(Util::DifferenceTimeStr(start, start + 86400 + 307), "1日5分7秒");
  EXPECT_EQ(Util::DifferenceTimeStr(start, start + 7384), "2小時3分");
  EXPECT_EQ(Util::DifferenceTimeStr(start, start - 5), "還有0秒");
  const struct {
    int seconds;
    const char *text, *hms;
  } CASES[] = {{59, "59秒", "0:59"},          {120, "2分", "2:00"},          {3599, "59分59秒", "59:59"},
               {3600, "1小時", "1:00:00"},    {3660, "1小時1分", "1:01:00"}, {3605, "1小時0分5秒", "1:00:05"},
               {108000, "30小時", "30:00:00"}};
  for (const auto& one : CASES) {
    EXPECT_EQ(Util::SecondToText(one.seconds), one.text);
    EXPECT_EQ(Util::SecondToHMS(one.seconds + 0.9f), one.hms);
  }
  EXPECT_EQ(Util::SecondToHMMSS(59), "0:00:59");
  EXPECT_EQ(Util::SecondToHMM(3660), "1:01");
}

TEST_F(GameDate, TheServerSetsTheClocks) {
  clock::AdvanceVirtual(100.4);
  Util::UpdateSvrTime(1'700'000'000, clock::RealSeconds());
  clock::AdvanceVirtual(3.5);
  // 3.5 seconds have passed since the server's stamp; the fraction is cut off, not rounded.
  EXPECT_EQ(Util::SvrDate().ToString(), "2023/11/14 22:13:23");
  EXPECT_EQ(Util::JapaneseDate().ToString(), "2023/11/15 6:13:23");
  EXPECT_EQ(Util::SvrDate().GetUnixTime(), 1'700'000'003);
  EXPECT_FALSE(Util::PassDateCheck());

  // A test day: 2023-11-15 20:59:57 universal, so 04:59:57 of the next game day.
  Util::UpdateLocalTime(1'700'081'994);
  // The stamp given is 20:59:54. The expected time is three seconds later, the whole seconds
  // passed since UpdateSvrTime.
  EXPECT_EQ(Util::JapaneseDate().ToString(), "2023/11/16 4:59:57");
  EXPECT_TRUE(Util::PassDateCheck());
  EXPECT_EQ(Util::SvrJapaneseDate().Day(), 15);
  clock::AdvanceVirtual(3);
  EXPECT_FALSE(Util::PassDateCheck());

  EXPECT_TRUE(Util::IsPermanentMeanDate(Date("2038-01-01 05:00:00")));
  EXPECT_FALSE(Util::IsPermanentMeanDate(std::nullopt));
  // The virtual clock has advanced 106.9 seconds and stands at 22:15:06, while server time is
  // 22:13:26. The period is therefore judged by the device's clock, not the server's.
  EXPECT_TRUE(Util::WithinThePeriod(Date("2023/11/14 22:14:00"), Date("2023/11/14 22:16:00")));
  EXPECT_FALSE(Util::WithinThePeriod(Date("2023/11/14 22:14:00"), Date("2023/11/14 22:15:00")));
}

}  // namespace
}  // namespace game
