/*
 * Checks the purchase counts of the shops and what hangs on them: limits by day and month, the
 * mark for new goods, and how long the loaded trade counts may be used. The counts come from the
 * server or from the player's own purchases, and the calendar decides which of them still hold.
 * The clock is therefore set before a step wherever a reset is tested. The last test applies the
 * reply to a trade to the player's belongings.
 */
#include "game/home/data/MMypageBg.h"
#include "game/home/data/MPoster.h"
#include "game/master/data/MItem.h"
#include "game/master/data/MPlayerAvatar.h"
#include "game/player/GiftItem.h"
#include "game/shop/data/MPaymentItem.h"
#include "game/shop/data/MTradeGoods.h"
#include "game/shop/data/MTradeGroup.h"
#include "game/util/Kinds.h"
#include "tests/game/player/PlayerTest.h"

namespace game {
namespace {

class ShopsTest : public PlayerTest {
 protected:
  MasterData* tables = MasterData::Get();
};

TEST_F(ShopsTest, PurchasesCountByMonthAndDay) {
  user->SetItemShop_(1, 10, 5, 2, false);
  // Returns the counts in the order ever, this month, today. They start at 10, 5 and 2, and the
  // first purchase falls on a day for which the 2 still holds.
  const auto buy = [&](const char* date) {
    SetCalendar(date);
    user->AddItemShop(1, 1);
    return std::vector{user->GetItemShopLimit(1, false, false), user->GetItemShopLimit(1, true, false),
                       user->GetItemShopLimit(1, true, true)};
  };
  EXPECT_EQ(buy("2024/03/05 23:59:59"), (std::vector{11, 6, 3}));
  EXPECT_EQ(buy("2024/03/06 00:00:00"), (std::vector{12, 7, 1}));
  EXPECT_EQ(buy("2024/03/07 00:00:00"), (std::vector{13, 8, 1}));
  // The day of the month is the same as at the last purchase, yet the count of the day starts
  // again, since the month is another.
  EXPECT_EQ(buy("2024/04/07 00:00:00"), (std::vector{14, 1, 1}));
  user->AddItemShop(2, 3);
  EXPECT_EQ(user->GetItemShopLimit(2, true, false), 3);
}

TEST_F(ShopsTest, MarksGoodsThatThePlayerHasNotSeen) {
  tables->mPaymentItem = MPaymentItem::Create(
      "id,start_date,end_date,buy_limit,reset_month,reset_day\n"
      "1,2024/03/05 12:00:01,,0,0,0\n"  // not yet
      "2,,2024/03/05 11:59:59,0,0,0\n"  // no more
      "3,,,5,0,1\n4,,,5,1,0\n5,,,5,0,0\n6,,,0,0,0\n");
  const auto isNew = [&](int id) {
    return user->AnyNewShopGoods(std::vector{tables->mPaymentItem->Get(id)});
  };
  // Goods with a limit are not new until their counts are known. Goods 6 have a limit of 0, which
  // means none, and need no count.
  EXPECT_FALSE(isNew(3)) << "the server has not counted it";
  // The counts are 5 ever, 4 this month and 3 today against a limit of 5. Goods 3 compare the 3
  // and goods 4 the 4, so both can be bought; goods 5 are never reset and sold out.
  for (const int id : {3, 4, 5}) user->SetItemShop_(id, 5, 4, 3, true);
  std::vector<int> ids;
  for (int id = 1; id <= 6; ++id) {
    if (isNew(id)) ids.push_back(id);
  }
  EXPECT_EQ(ids, (std::vector{3, 4, 6}));

  using Flag = UserData::ShopCheckFlag;
  const auto mark = [](int id) { return Flag{UserData::PaymentType::ITEM, id}; };
  // A mark holds for one kind of payment, so the DIA mark with number 6 does not cover item 6.
  user->AddShopCheckFlag(std::vector{mark(3), mark(4), Flag{UserData::PaymentType::DIA, 6}});
  EXPECT_TRUE(user->AnyNewShopGoods());
  user->AddShopCheckFlag(mark(6));
  EXPECT_FALSE(user->AnyNewShopGoods());
}

TEST_F(ShopsTest, TradeCountsGrowOld) {
  tables->mTradeGroup = MTradeGroup::Create("id,start_date,end_date\n1,2024/03/05 10:00:00,\n");
  tables->mTradeGoods = MTradeGoods::Create("id,start_date,end_date\n1,,2024/03/05 20:00:00\n");
  EXPECT_FALSE(user->m_IsLoadTradeItem());
  // Counts are loaded at the first time and asked about at the second. They go stale when a group
  // opens, goods end, the date changes, the clock runs backwards or a Monday reaches five in the
  // morning. The last row passes five o'clock on a Tuesday, which changes nothing.
  const struct {
    const char *load, *now;
    bool current;
  } CASES[] = {
      {"2024/03/05 10:00:00", "2024/03/05 19:59:59", true},
      {"2024/03/05 09:59:59", "2024/03/05 10:00:00", false},  // a counter has opened
      {"2024/03/05 10:00:00", "2024/03/05 20:00:00", false},  // goods have gone
      {"2024/03/05 22:00:00", "2024/03/06 00:00:00", false},
      {"2024/03/05 22:00:00", "2024/03/05 21:00:00", false},  // the clock was set back
      {"2024/03/04 04:59:59", "2024/03/04 05:00:00", false},  // a week begins
      {"2024/03/04 05:00:00", "2024/03/04 23:59:59", true},
      {"2024/03/05 04:00:00", "2024/03/05 09:00:00", true},
  };
  for (const auto& one : CASES) {
    SetCalendar(one.load);
    user->LoadTradeItemDB(Json(R"({"gdscnts":[{"id":1,"tol":9,"mon":5,"wek":2}]})"));
    SetCalendar(one.now);
    EXPECT_EQ(user->m_IsLoadTradeItem(), one.current) << one.load << " to " << one.now;
  }

  // A trade raises the total and the count of its own period: 9 + 3 ever and 2 + 3 in the week,
  // while the 5 of the month stay. The loads above replaced the counts and did not add them up.
  user->AddTradeCount(1, 3, TradeResetType::WEEK);
  user->AddTradeCount(2, 3, TradeResetType::EVER);
  const auto counts = [&](int id) {
    return std::vector{user->TradeCount(id, TradeResetType::EVER),
                       user->TradeCount(id, TradeResetType::MONTH),
                       user->TradeCount(id, TradeResetType::WEEK)};
  };
  EXPECT_EQ(counts(1), (std::vector{12, 5, 5}));
  EXPECT_EQ(counts(2), (std::vector{3, 0, 0}));
}

TEST_F(ShopsTest, ATradeBringsWhatItsReplyNames) {
  tables->mItem = MItem::Create("id,limit\n1,99\n");
  tables->mPlayerAvatar = MPlayerAvatar::Create("id\n6\n");
  tables->mMypageBg = MMypageBg::Create("id\n8\n");
  tables->mPoster = MPoster::Create("id\n4\n");
  user->SetItem(1, 50);
  // The quantity of an item is the new stock, not a gain: 50 becomes 20.
  Run(user->UpdateTradeDB(Json(
      R"({"items":[{"id":1,"qty":20}],"gifts":[{"slid":5,"type":3,"itid":100,"itqty":1,"cmt":"謝謝","lmdt":9}],)"
      R"("avatarIDs":[6],"bgIDs":[8],"posterIDs":[4],"mny":300})")));
  EXPECT_EQ(user->HaveItemNum(1), 20);
  EXPECT_EQ(user->giftItem.Get(5)->comment, "謝謝");
  EXPECT_TRUE(user->IsHaveAvatar(6));
  EXPECT_TRUE(user->m_OpenMypageBgDict.Contains(8));
  EXPECT_EQ(user->GetOpenPosterList(), std::vector{4});
  EXPECT_EQ(user->money, 300);
  Run(user->UpdateTradeDB(Json(R"({"items":[{"id":1,"qty":10}]})")));
  EXPECT_EQ(user->money, 300) << "not told";
}

}  // namespace
}  // namespace game
