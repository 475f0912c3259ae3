/*
 * Checks which voices, messages and banners the home screen may use at a given moment. The tables
 * are created from short CSV texts and the calendar is set by hand before a list is asked for,
 * since opening hours and dates are measured against it.
 */
#include <gtest/gtest.h>

#include "game/home/data/MMyPageSDMessage.h"
#include "game/home/data/MMypageVoice.h"
#include "game/home/data/MypageBanner.h"
#include "tests/game/Calendar.h"

namespace game {
namespace {

TEST(MMypageVoice, OpensByDayAndHour) {
  // Voice 1 runs past midnight and voice 4 past New Year. An hour without its partner, as in voice
  // 2, sets no limit, but a lone start date does: voice 6 is open on 12-31 and closed on 01-05.
  const auto voices = MMypageVoice::Create(
      "type,start_date,end_date,start_time,end_time\n"
      "0,,,,\n1,,,22:00,02:00\n2,,,21:00,\n3,,,09:00,11:00\n4,12-20,01-05,,\n5,05-10,05-12,,\n"
      "6,12-31,,,\n7,,01-01,,\n");
  const std::pair<const char*, std::vector<int>> cases[] = {
      {"2024/05/11 23:30:00", {0, 1, 2, 5}}, {"2024/05/11 01:30:00", {0, 1, 2, 5}},
      {"2024/05/13 12:00:00", {0, 2}},       {"2024/05/13 11:00:59", {0, 2, 3}},
      {"2024/05/13 11:01:00", {0, 2}},       {"2024/12/19 12:00:00", {0, 2}},
      {"2024/12/31 12:00:00", {0, 2, 4, 6}}, {"2025/01/05 12:00:00", {0, 2, 4}},
      {"2025/01/06 12:00:00", {0, 2}}};
  for (const auto& [now, open] : cases) {
    SetCalendar(now);
    std::vector<int> types;
    for (const auto& voice : voices->GetList(1, 10)) types.push_back(voice->type);
    EXPECT_EQ(types, open) << now;
  }
}

TEST(MMypageVoice, GoesOnWithAConversation) {
  const auto voices = MMypageVoice::Create(
      "chara_id,card_id,type,group_id,group_order_id\n1,,1,7,1\n1,,3,7,3\n2,,9,7,2\n1,10,2,7,2\n1,,8,8,2\n");
  SetCalendar("2024/05/11 12:00:00");
  // Only the first voice of a group may open a conversation; later ones are reached through
  // GetNextVoice.
  const auto opening = voices->GetList(1, 0);
  ASSERT_EQ(opening.size(), 1u);
  const auto last = voices->GetNextVoice(opening[0]);
  EXPECT_EQ(last->type, 3) << "the second one belongs to a card";
  EXPECT_FALSE(voices->GetNextVoice(last));
}

TEST(MMyPageSDMessage, ChoosesByCondition) {
  const auto table = MMyPageSDMessage::Create(
      "id,chara_id,card_id,condition_type,condition_val,end_date,pair_id\n"
      "1,0,0,3,,,\n2,5,0,1,,,4\n3,5,0,4,8,,4\n4,0,70,2,,,\n5,5,0,1,,2020/01/01 00:00:00,\n"
      "6,5,0,3,1,,\n7,5,0,3,3,,\n8,5,0,3,5,,\n9,5,0,3,0,,\n");
  const auto count = [&](int chara, int card, int poster) {
    return table->GetList(chara, card, poster).size();
  };
  EXPECT_EQ(count(0, 0, 0), 1u);
  EXPECT_EQ(count(5, 0, 0), 1u);
  // Message 2 comes by character, 3 by poster 8 and 4 by card 70. Message 5 ended in 2020.
  EXPECT_EQ(count(5, 70, 8), 3u);
  EXPECT_EQ(table->GetPairList(4).size(), 2u);
  // The largest condition_val that the number reaches wins: 4 cakes reach 3, so message 7. No
  // cakes give no message, although message 9 asks for 0.
  const std::pair<int, int> cakes[] = {{0, 0}, {1, 6}, {4, 7}, {9, 8}};
  for (const auto& [number, id] : cakes) {
    const auto message = table->GetBirthdayMessage(5, number);
    EXPECT_EQ(message ? message->id : 0, id) << number << " cakes";
  }
}

TEST(MypageBanner, ShowsBetweenItsDatesInOrder) {
  const auto table = MypageBanner::Create(
      "id,start_time,end_time,sort_id,is_big\n"
      "1,,2099/01/01,2,\n2,,2098/01/01,2,\n3,,2099/01/01,1,\n4,,,1,\n5,2024/05/10 "
      "12:00:00,2099/01/01,1,\n6,,2099/01/01,,1\n");
  SetCalendar("2024/05/10 12:00:00");
  std::vector<int> ids;
  for (const auto& banner : table->GetOpenBanner()) ids.push_back(banner->banner_id);
  // Banner 4 has no end and 5 starts only this second, so both are missing. Banner 2, which ends a
  // year sooner, precedes 1 at the same sort_id. Big banners have a list of their own.
  EXPECT_EQ(ids, (std::vector{3, 2, 1}));
  EXPECT_EQ(table->GetOpenBigBanner().size(), 1u);
}

}  // namespace
}  // namespace game
