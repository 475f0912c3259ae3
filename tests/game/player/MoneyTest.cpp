/*
 * Checks how the player's money, LP, rank and items change, both by local calls and by the
 * server's replies. LP is not counted by a timer: a reply gives seconds gathered up to a moment,
 * and StaminaPastTime works out the points from the clock. The tests therefore move the virtual
 * clock first and ask afterwards. Experience ties in with this, since each new rank adds LP.
 */
#include "game/card/data/MExp.h"
#include "game/master/data/MItem.h"
#include "tests/game/player/PlayerTest.h"

namespace game {
namespace {

class MoneyTest : public PlayerTest {
 protected:
  MoneyTest() {
    Texts({{"stamina_heal_term", 300}, {"stamina_max", 999}, {"lp_base", 50}});
    MasterData::Get()->mExp = MExp::Create("lv,next,lp,friend\n1,20,0,0\n2,30,2,0\n3,40,4,0\n4,0,6,0\n");
    user->playerLv = 1;
  }
  // Seconds become points at one for each stamina_heal_term: 3599 seconds at 300 give 11 points
  // and 299 seconds towards the next.
  void LP(int seconds, std::int64_t time) {
    user->UpdateStamina(Json(Format(R"({"stsc":{0},"stscu":{1}})", seconds, time)));
  }
  static std::int64_t Now() { return Util::SvrDate().GetUnixTime(); }
};

TEST_F(MoneyTest, AmountsStayWithinTheirCaps) {
  user->SetMc(30);
  user->SetPayment(100);
  // The 30 of mc go first and payment gives the other 20, which leaves 0 + 80.
  EXPECT_EQ(user->SubCoin(50), 80);
  EXPECT_EQ(user->mc, 0);
  user->SetFriendPoint(100'000'000);
  EXPECT_EQ(user->friendPoint, 99'999'999);
  EXPECT_EQ(user->AddMoney(2'000'000'000), 99'999'999);
  // The sum would not fit in 32 bits, so the cap has to hold without the addition wrapping round.
  EXPECT_EQ(user->AddMoney(2'147'483'647), 99'999'999);
  EXPECT_EQ(user->SubMoney(2'147'483'647), 0);
  // Only mc is filled, up to 99,999,999; the 80 of payment come on top.
  EXPECT_EQ(user->AddCoin(2'147'483'647), 100'000'079);
}

TEST_F(MoneyTest, TimeBringsLpUpToTheMaximum) {
  SetCalendar("2040/01/01 05:00:00");  // seconds need more than 32 bits
  LP(3599, Now());
  EXPECT_EQ(user->staminaMax, 50);
  EXPECT_EQ(user->stamina, 11);
  EXPECT_EQ(user->NextUpdateStaminaSec(), 1);
  // 3599 + 301 seconds are exactly 13 points, so a whole term lies ahead again.
  clock::AdvanceVirtual(301);
  user->StaminaPastTime();
  EXPECT_EQ(user->stamina, 13);
  EXPECT_EQ(user->NextUpdateStaminaSec(), 300);
  clock::AdvanceVirtual(300 * 100 + 10);
  user->StaminaPastTime();
  EXPECT_EQ(user->stamina, 50);

  // Spending from full begins a new count; a remainder of before is not kept.
  user->SubStamina(10);
  EXPECT_EQ(user->stamina, 40);
  EXPECT_EQ(user->NextUpdateStaminaSec(), 300);
  clock::AdvanceVirtual(100);
  // Below the maximum the running count goes on: 100 of its 300 seconds are over.
  user->SubStamina(1);
  EXPECT_EQ(user->NextUpdateStaminaSec(), 200);

  // Added LP may pass the player's maximum of 50 up to stamina_max, and a day of waiting then
  // neither adds nor takes.
  user->AddStamina(2'000'000'000);
  EXPECT_EQ(user->stamina, 999);
  clock::AdvanceVirtual(86400);
  user->StaminaPastTime();
  EXPECT_EQ(user->stamina, 999);

  // A term of zero must give no LP rather than a division by zero.
  Texts({{"stamina_heal_term", 0}});
  LP(3599, Now());
  EXPECT_EQ(user->stamina, 0);
}

TEST_F(MoneyTest, EachRankAddsAFullLoadOfLp) {
  LP(300 * 10, Now());
  EXPECT_EQ(user->AddPlayerExp(19), 19);
  // 19 + 36 = 55 pays 20 for rank 2 and 30 for rank 3 and leaves 5. The ranks add their own
  // maxima, 50 + 2 and 50 + 4, on top of the 10 LP.
  EXPECT_EQ(user->AddPlayerExp(36), 5);
  EXPECT_EQ(user->playerLv, 3);
  EXPECT_EQ(user->stamina, 10 + 52 + 54);
  EXPECT_EQ(user->PlayerNextExp(), 35);
  // The last rank has 0 as its next step; experience is dropped there instead of being gathered.
  EXPECT_EQ(user->AddPlayerExp(2'147'483'647), 0);
  EXPECT_EQ(user->playerLv, 4);
  EXPECT_EQ(user->AddPlayerExp(5), 0);
  EXPECT_EQ(user->playerExp, 0);
}

TEST_F(MoneyTest, ItemsAreSetToTheServersCounts) {
  MasterData::Get()->mItem = MItem::Create("id,limit,item_type\n1,99,1\n");
  user->SetItem(1, 5, Date("2024/03/06 00:00:00"));
  const std::shared_ptr<HaveItem> kept = user->haveItem.Get(1);
  EXPECT_FALSE(kept->IsExpire());
  // Item 1 is cut to its limit of 99, while item 2 has no row in the table and so no limit. The
  // entry fetched before is updated in place and keeps its date.
  user->UpdateRecoverStaminaDB(Json(R"({"fgem":7,"pgem":8,"items":[{"id":1,"qty":120},{"id":2,"qty":3}]})"),
                               0, 0);
  EXPECT_EQ(kept->num, 99);
  EXPECT_EQ(user->haveItem.Get(2)->num, 3);
  EXPECT_EQ(user->coin(), 15);
  SetCalendar("2024/03/06 00:00:01");
  EXPECT_TRUE(kept->IsExpire());
  SetCalendar("2040/01/01 05:00:00");
  EXPECT_FALSE(user->haveItem.Get(2)->IsExpire()) << "no date means for good";
  user->LoadItemListDB(Json(R"({"itemList":[{"id":1,"qty":3}]})"));
  EXPECT_EQ(user->HaveItemNum(1), 3);
}

}  // namespace
}  // namespace game
