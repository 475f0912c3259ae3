/*
 * Covers the small notes a player carries between screens: which entries were already seen, which
 * login bonuses wait, when a rank was reached and what was just unlocked. The seen marks are
 * rebuilt from a master table, which drops entries, keeps the marks of those that stay and appends
 * new ones as unseen. The other notes are added, read and then removed or cleared by the caller.
 */
#include "game/home/data/MypageBanner.h"
#include "game/master/data/MChara.h"
#include "game/shop/data/MTradeGoods.h"
#include "tests/game/player/PlayerTest.h"

namespace game {
namespace {

class SeenMarksTest : public PlayerTest {};

std::string Describe(const records::MarkList& marks) {
  std::string text;
  for (const auto& [id, mark] : marks.list) text += Format("{0}{1} ", id, mark ? "+" : "-");
  return text;
}

TEST_F(SeenMarksTest, FollowTheTables) {
  for (const int id : {1, 2, 9}) user->player_bd.Add(id, true);
  user->player_bd.CreateInfo(*MChara::Create("id,birth_story_id\n1,0\n2,5\n3,6\n4,0\n"));
  // Character 1 is dropped because its row has no birthday story, while 9 stays because the table
  // has no row for it. Character 3 is appended unseen, and 4 has no story to mark.
  EXPECT_EQ(Describe(user->player_bd), "2+ 9+ 3- ");

  for (const int id : {1, 2, 9}) user->bigbanner_info.Add(id, true);
  user->bigbanner_info.CreateInfo(*MypageBanner::Create("id,is_big\n1,1\n2,0\n3,1\n"));
  // Unlike with the birthdays, an id without a row is dropped here: 9 goes along with 2, which is
  // not big.
  EXPECT_EQ(Describe(user->bigbanner_info), "1+ 3- ");

  for (const int id : {1, 2, 4, 9}) user->tradegoodsopen_info.Add(id, true);
  const auto goods = MTradeGoods::Create(
      "id,start_date,end_date\n1,2024/01/01 00:00:00,2024/03/05 11:59:59\n"
      "2,2024/01/01 00:00:00,2024/03/05 12:00:00\n3,2024/01/01 00:00:00,2024/04/01 00:00:00\n4,,\n");
  user->tradegoodsopen_info.CreateInfo(*goods, Util::JapaneseDate());
  // It is noon, so goods 1 ended a second ago, while goods 2 still count in their last second.
  // Goods without dates stay open.
  EXPECT_EQ(Describe(user->tradegoodsopen_info), "2+ 4+ 3- ");
}

TEST_F(SeenMarksTest, ALostConnectionEndsTheListOfBirthdaysToo) {
  user->player_bd.SetNewIconMode(true);
  user->Reset();  // as the title does
  EXPECT_FALSE(user->player_bd.isPlayerBDMode) << "its marks would stay on all members";
}

TEST_F(SeenMarksTest, LoginBonusesWaitInLine) {
  user->AddLoginBonus(1, 2, true);
  // A bonus of the same id and day is queued once, so a single removal brings day 3 to the front.
  user->AddLoginBonus(1, 2, true);
  user->AddLoginBonus(1, 3, true);
  int id = 0, day = 0;
  bool is_new = false;
  EXPECT_TRUE(user->IsExistLoginBonus(id, day, is_new));
  EXPECT_EQ(day, 2);
  user->RemoveLoginBonus();
  EXPECT_TRUE(user->IsExistLoginBonus(id, day, is_new));
  EXPECT_EQ(day, 3);
  user->RemoveLoginBonus();
  EXPECT_FALSE(user->IsExistLoginBonus());

  user->playerLv = 10;
  // The time does not fit into a signed 32-bit number. Neither the second entry for rank 10 nor
  // the empty list that follows may replace it.
  user->LoadRankUpTimeDB(Json(R"({"rchrnks":[{"rnk":10,"rchdt":4102444800},{"rnk":10,"rchdt":6}]})"));
  user->LoadRankUpTimeDB(Json(R"({"rchrnks":[]})"));
  EXPECT_EQ(user->GetRankUpTime(0), 4'102'444'800);
}

TEST_F(SeenMarksTest, WhatWasUnlockedIsToldOnce) {
  using Category = UserData::ReleaseCategory;
  using Type = UserData::CharaTrustRange::ITEM_TYPE;
  user->AddReleaseElement(Category::CARD_STORY, 5);
  user->AddReleaseElement(Category::CARD_STORY, 5);
  // With 0 in the fifth place nothing is noted; the same call with 8 leaves one element for
  // character 3.
  user->AddReleaseElementCharaTrust(3, 0, 0, Type::VOICE, 0, 1);
  EXPECT_TRUE(user->GetReleaseElement(Category::CHARA_TRUST).empty());
  user->AddReleaseElementCharaTrust(3, 0, 0, Type::VOICE, 8, 1);
  EXPECT_EQ(user->GetReleaseElement(Category::CARD_STORY), std::vector{5});
  user->ClearReleaseElement(Category::CARD_STORY);
  EXPECT_EQ(user->GetReleaseElementCharaTrust(3).size(), 1u);
  user->ClearReleaseElement(Category::CHARA_TRUST);
  EXPECT_TRUE(user->GetReleaseElementCharaTrust(3).empty());
}

}  // namespace
}  // namespace game
