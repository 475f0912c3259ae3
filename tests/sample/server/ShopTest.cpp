// The kiosk's rules, without a client.
#include <gtest/gtest.h>

#include "engine/base/Clock.h"
#include "game/card/data/MExp.h"
#include "sample/server/Calls.h"
#include "sample/server/Protocols.h"
#include "sample/server/rules/Purse.h"

namespace sample {
namespace {

// Each test gets its own world from the start "rich", with enough of three items to trade. The
// world is optional so that it can be built after the clock is set.
class ShopRulesTest : public testing::Test {
 protected:
  static constexpr std::int64_t MONDAY = 1'710'126'000, HOUR = 3600, DAY = 86400;  // 2024/03/11 11:00

  ShopRulesTest() {
    engine::clock::UseVirtual(MONDAY);
    m_World.emplace("");
    m_World->Start("rich");
    for (const int item : {3204, 11012, 15001}) Me().items[item].count = 900;
  }
  Player& Me() { return *m_World->AllPlayers().All().begin()->second; }
  // Sets the time counted from MONDAY, not from the last call, so a later call may go back in
  // time. Each call opens a session of its own and returns only the code.
  int Take(int protocol, int goods, int count, std::int64_t after = 0) {
    engine::clock::UseVirtual(MONDAY + after);
    const Json request = {{"sid", m_World->OpenSession(Me())}, {"gdsid", goods}, {"cnt", count}};
    return Json::parse(m_World->Answer(protocol, request.dump()))["code"];
  }

  std::optional<World> m_World;
};

TEST_F(ShopRulesTest, LimitsBeginAnewByDayWeekAndMonth) {
  // From eleven o'clock, 18 hours lead to five in the morning and 13 to midnight. So 6 days and 18
  // hours end on the next Monday at five, and 20 days and 13 hours at the start of 1 April.
  constexpr std::int64_t FIVE = 18 * HOUR, MIDNIGHT = 13 * HOUR;  // of the next day
  const struct {
    int protocol, goods, limit;
    std::int64_t end;  // of the period
  } cases[] = {{Prot::BuyGemGoods, 2001, 5, FIVE},
               {Prot::BuyGemGoods, 1002, 2, 20 * DAY + MIDNIGHT},
               {Prot::Trade_TradeGoods, 1001, 3, 6 * DAY + FIVE},
               {Prot::Trade_TradeGoods, 1102, 3, 20 * DAY + MIDNIGHT}};
  const int money = Me().money;
  for (const auto& [protocol, goods, limit, end] : cases) {
    // One too many is refused as a whole: the full limit can still be bought right after it.
    EXPECT_EQ(Take(protocol, goods, limit + 1), INVALID_INPUT) << goods;
    EXPECT_EQ(Take(protocol, goods, limit), OK) << goods;
    // The last second of the period still refuses, and its very end already allows the next one.
    EXPECT_EQ(Take(protocol, goods, 1, end - 1), INVALID_INPUT) << goods;
    EXPECT_EQ(Take(protocol, goods, 1, end), OK) << goods;
  }
  EXPECT_EQ(Me().money, money + 3 * 5000) << "in each set";
}

TEST_F(ShopRulesTest, ARefusalChangesNothing) {
  Me().money = 100;
  Me().items[1001].count = 99'999'999;
  const int jewels = Me().jewels;
  EXPECT_EQ(Take(Prot::BuyGemGoods, 2003, 1), NOT_ENOUGH_MONEY);
  EXPECT_EQ(Take(Prot::BuyGemGoods, 2001, 1), MAX_ITEM);
  EXPECT_EQ(Take(Prot::BuyGemGoods, 2002, -1), INVALID_INPUT);
  EXPECT_EQ(Take(Prot::Trade_TradeGoods, 5004, 1), INVALID_INPUT) << "other goods come first";
  EXPECT_EQ(Take(Prot::Trade_TradeGoods, 107, 1, 13 * DAY), TRADE_CLOSED);
  EXPECT_EQ(Take(Prot::Trade_TradeGoods, 5101, 1), INVALID_INPUT) << "she has the outfit";
  Me().titles.Add(3021);
  EXPECT_EQ(Take(Prot::Trade_TradeGoods, 5009, 1), INVALID_INPUT) << "she has the title";
  EXPECT_EQ(m_World->Play(Me(), Prot::Trade_GetTradeGoodsList, Json::object())["gdscnts"][0]["id"], 5009);
  // The entry alone counts as having met the story; nothing in it is set.
  Me().stories[4'000'000'501];
  EXPECT_EQ(Take(Prot::Trade_TradeGoods, 5006, 1), INVALID_INPUT) << "she has met the story";
  EXPECT_EQ(Take(Prot::BuyGemGoods, 1004, 1, 21 * DAY), NOT_ON_SALE);
  EXPECT_EQ(Me().jewels, jewels);
  // Not even an entry with a count of zero may be left behind by the refusals.
  EXPECT_TRUE(Me().purchases.goods.empty());
  EXPECT_TRUE(Me().purchases.trades.empty());
}

// The notice of it leads to the first shelf.
TEST_F(ShopRulesTest, TheOfferForANewRankStandsInFront) {
  constexpr int ITS_ENTRY = 6, ITS_GOODS = 1005;
  Me().rank = 4;
  // Gives just the experience that leads from rank 4 to the next, which opens the offer at MONDAY.
  AddPlayerExp({m_World->AllTables(), Me(), MONDAY}, m_World->AllTables().ranks->Next(4));
  const auto first = [&](std::int64_t after) {
    engine::clock::UseVirtual(MONDAY + after);
    const Json request = {{"sid", m_World->OpenSession(Me())}};
    return Json::parse(m_World->Answer(Prot::GetGemGoodsList, request.dump()))["rcmdids"][0].get<int>();
  };
  // The offer leads the list for 48 hours: it is there after 47 and gone after 49. Back at 47
  // hours, buying it takes it away as well.
  EXPECT_EQ(first(47 * HOUR), ITS_ENTRY);
  EXPECT_NE(first(49 * HOUR), ITS_ENTRY);
  EXPECT_EQ(Take(Prot::BuyGemGoods, ITS_GOODS, 1, 47 * HOUR), OK);
  EXPECT_NE(first(47 * HOUR), ITS_ENTRY);
}

TEST_F(ShopRulesTest, APassBringsPresentsOnceADayAndOnceAMonth) {
  const auto presents = [&](int day) {
    // The difference of this running number is how many presents came; the code that Take returns
    // is not needed.
    const int before = Me().last_present;
    Take(Prot::CheckSubscriptionLoginBenefit, 1, 0, day * DAY);
    return Me().last_present - before;
  };
  // Two presents for the day and one for the month. Day 21 is 1 April, so the monthly one comes
  // again, and the days missed in between add nothing.
  EXPECT_EQ(presents(0), 3);
  EXPECT_EQ(presents(0), 0);
  EXPECT_EQ(presents(1), 2);
  EXPECT_EQ(presents(21), 3);
  Me().passes.clear();
  EXPECT_EQ(presents(22), 0);
}

}  // namespace
}  // namespace sample
