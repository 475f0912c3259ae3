/*
 * Login bonuses are followed from a prize row to what is shown: which prizes a day lists, which
 * day of a campaign applies and in which order campaigns appear. The later tests give fixed times
 * to LoginClock and day numbers to StampCardPlaces, so nothing here depends on the real clock.
 */
#include "game/mission/login/LoginPrizes.h"

#include <gtest/gtest.h>

namespace game {
namespace {

using Type = LoginBonusInfo::Type;

TEST(LoginPrizesTest, ADayShowsItsFirstPrizeOrAllOfThem) {
  // Item 3 has no item_num2 and is left out of the list; the card, which has no number either,
  // counts as 1.
  const MLoginBonusPrize::One prize{.money = 500, .item_id2 = 3, .item_id3 = 4, .item_num3 = 2, .card_id = 7};
  EXPECT_EQ(CreateLBInfo(2, prize), (LoginBonusInfo{2, 500, 0, Type::MONEY}));
  EXPECT_EQ(
      CreateLBInfoList(2, prize),
      (std::vector<LoginBonusInfo>{{2, 500, 0, Type::MONEY}, {2, 2, 4, Type::ITEM}, {2, 1, 7, Type::CARD}}));
}

TEST(LoginPrizesTest, DaysAreFoldedAndKindsOrdered) {
  const auto campaigns = MLoginBonus::Create("id,type,loop\n1,1,2\n2,7,0\n3,2,0\n4,8,0\n5,6,0\n");
  const auto prizes = MLoginBonusPrize::Create("loginbonus_id,day\n1,1\n1,2\n2,1\n3,1\n4,1\n5,1\n");
  std::vector<LoginData> bonuses;
  for (const auto& [id, day] :
       {std::pair(1, 4), {3, 1}, {3, 2}, {1, 0}, {4, 1}, {9, 1}, {5, 1}, {1, 3}, {2, 1}}) {
    // Campaign 1 loops over two days, so day 4 becomes 2 and day 3 becomes 1, while day 0 gives
    // nothing. Campaign 3 does not loop and has no second day.
    if (const auto data = LoginData::Find(*campaigns, *prizes, id, day)) bonuses.push_back(*data);
  }
  SortForShowing(bonuses);
  std::vector<std::pair<int, int>> shown;
  for (const LoginData& data : bonuses) shown.emplace_back(data.campaign->id, data.day);
  // Types run 7, 6, 2, 1; the two entries of campaign 1 keep the order in which they were added.
  EXPECT_EQ(shown, (std::vector<std::pair<int, int>>{{2, 1}, {5, 1}, {3, 1}, {1, 2}, {1, 1}}));
}

TEST(LoginPrizesTest, VoicesAndPlacesGoByTheHour) {
  const struct {
    const char* time;
    int voice, image;
  } cases[] = {
      {"04:59", 7, 3520}, {"05:00", 5, 3500}, {"11:00", 6, 3500}, {"17:59", 6, 3500}, {"18:00", 7, 3520}};
  for (const auto& [time, voice, image] : cases) {
    const LoginClock clock{Date(std::string("2024/04/01 ") + time)};
    EXPECT_EQ(clock.GetVoiceTimeType(0), voice) << time;
    // Image 3510 is swapped by the hour, to 3500 from 05:00 to 17:59 and otherwise to 3520; 3512
    // gives the same pair at all hours.
    EXPECT_EQ(clock.StoryBgImages(3510).first, image) << time;
    EXPECT_EQ(clock.StoryBgImages(3512), std::pair(3512, 3532)) << time;
  }
}

TEST(LoginPrizesTest, TomorrowBeginsAtFive) {
  // Both times belong to the same game day, although the date has changed.
  for (const char* now : {"2024/04/01 05:00:00", "2024/04/02 04:00:00"}) {
    EXPECT_TRUE(LoginClock{Date(now)}.GoesOnTomorrow(Date("2024/04/02 05:00:00"))) << now;
    EXPECT_FALSE(LoginClock{Date(now)}.GoesOnTomorrow(Date("2024/04/02 04:59:59"))) << now;
  }
}

TEST(LoginPrizesTest, WhereACardOfStampsStands) {
  const StampCardPlaces week{7}, fortnight{14}, month{30};
  EXPECT_FALSE(week.HidesAtItsEnd(1));
  EXPECT_EQ(week.Of(2), 1);
  EXPECT_TRUE(fortnight.HidesAtItsEnd(8));
  EXPECT_FALSE(fortnight.HidesAtItsEnd(9));
  EXPECT_FLOAT_EQ(fortnight.Of(3), 1.0f / 7);
  EXPECT_FLOAT_EQ(fortnight.SecondsFromEnd(3), 0.6f);
  EXPECT_EQ(fortnight.Moved(0, 7), 1);
  // EXPECT_FLOAT_EQ allows four units in the last place, so 7.0f / 23 would not pass for 0.3043f.
  EXPECT_FLOAT_EQ(month.Moved(0, 7), 0.3043f);
  // Stepping back would leave 0.0157, but the place snaps to 0.
  EXPECT_EQ(month.Moved(0.32f, -7), 0);
}

}  // namespace
}  // namespace game
