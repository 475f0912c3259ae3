// Draws, their odds and what comes with them.
#include <gtest/gtest.h>

#include <random>

#include "engine/base/Clock.h"
#include "game/card/data/MCard.h"
#include "game/gacha/data/MGachaGoods.h"
#include "game/gacha/data/MGachaTables.h"
#include "sample/server/Calls.h"
#include "sample/server/Pages.h"
#include "sample/server/Protocols.h"
#include "sample/server/rules/Chance.h"
#include "sample/server/rules/DrawOdds.h"

namespace sample {
namespace {

// These ids must match goods in the tables that the world loads. Tests that put their own rows
// there use other ids.
constexpr int FREE = 100001, ONE = 200001, TEN = 200010, TICKET = 200020, CHOICE = 200030, FIRST = 200099;

// Each test gets a fresh world under a virtual clock and plays its one player. Buy goes straight
// to the call and returns its reply, while CodeOf takes the whole way through session and JSON
// text, so that a refusal arrives as a code.
class DrawsTest : public testing::Test {
 protected:
  static constexpr std::int64_t NOW = 1'710'126'000;

  DrawsTest() {
    // The world is built while the clock stands a week back, so its campaigns are already 168
    // hours old at NOW. That is why m_World is optional: a plain member would be built before the
    // clock is set.
    engine::clock::UseVirtual(NOW - 7 * 86'400);
    m_World.emplace("");
    engine::clock::UseVirtual(NOW);
    m_World->Start("done");
    Me().jewels = 20'000;
  }
  Player& Me() { return *m_World->AllPlayers().All().begin()->second; }
  Json Buy(int goods, int times = 1) {
    return m_World->Play(Me(), Prot::Run_Gacha, {{"gachaGoodsID", goods}, {"cnt", times}});
  }
  // The request is taken by value because the session id is added to it.
  int CodeOf(int protocol, Json request) {
    request["sid"] = m_World->OpenSession(Me());
    return Json::parse(m_World->Answer(protocol, request.dump()))["code"];
  }

  std::optional<World> m_World;
};

TEST_F(DrawsTest, ManyDrawsAgreeWithTheWeightsAndThePage) {
  constexpr int DRAWS = 100'000;
  // The seed is fixed, so every run draws the same prizes and the tolerances below cannot fail by
  // bad luck.
  const FixedChance even(
      [source = std::mt19937(1)](int choices) mutable { return static_cast<int>(source() % choices); });
  const Tables& tables = m_World->AllTables();
  std::map<int, double> rarities, cards;
  for (const Prize& prize : DrawPrizes(tables, *tables.draws->Get(ONE), DRAWS)) {
    // Each prize adds 0.001, so the sums read as per cent: 5,000 prizes of rarity 4 among the
    // 100,000 make 5.
    rarities[prize->rarity] += 100.0 / DRAWS;
    cards[prize->card_id] += 100.0 / DRAWS;
  }
  EXPECT_NEAR(rarities[4], 5, 0.3);
  EXPECT_NEAR(rarities[3], 20, 0.5);
  EXPECT_NEAR(rarities[2], 75, 0.5);
  EXPECT_NEAR(cards[53000], 2.5, 0.2);
  EXPECT_NEAR(cards[13000], 0.83, 0.15);

  // The page has to print the same odds that the draws above showed. A missing page becomes an
  // empty text, in which no line is found.
  const PageMaker rates = FindPage("php/gacha_rate");
  for (const char* line : {"SSR　5.00%", "2.50%　【花鐘停擺之夜】", "0.83%　【燈塔的小號】"})
    EXPECT_NE(rates(tables, 2000).value_or("").find(line), std::string::npos) << line;
  EXPECT_FALSE(rates(tables, 7));
}

TEST_F(DrawsTest, CopiesTakeASlotThenBloomThenBecomeItems) {
  // With the first choice taken each time, all ten draws give card 13000. She must not hold it
  // beforehand, or the first copy would not count as new.
  const FixedChance first([](int) { return 0; });
  std::erase_if(Me().cards, [](const auto& one) { return one.second.id == 13000; });
  constexpr int BADGES = 9000;
  // There is room for ten more badges, which is what one surplus copy brings.
  Me().items[BADGES].count = m_World->AllTables().items->Get(BADGES)->limit - 10;
  const Json reply = Buy(TEN);
  ASSERT_EQ(reply["limitOverList"].size(), 1u);
  const Json& card = reply["limitOverList"][0];
  EXPECT_EQ(Json::array({card["cdid"], card["new"], card["bflmov"], card["aflmov"]}),
            Json::array({13000, 1, 0, 7}));
  // Of ten copies one takes the slot, seven raise the bloom from 0 to 7, and the remaining two
  // become items.
  EXPECT_EQ(reply["limitOverItemInfos"][0]["cnt"], 2);
  const Json& kept = reply["gifts"].back();  // those of the second copy do not fit
  EXPECT_EQ(Json::array({kept["itid"], kept["itqty"]}), Json::array({BADGES, 10}));
  EXPECT_EQ(Me().jewels, 18'500);
  EXPECT_EQ(Me().draw_points[2000], 10);
}

TEST_F(DrawsTest, GoodsForThePlayersFirstHoursClose) {
  // The limits fill the last three columns of the row made below. The last hour still counts: 24
  // played hours pass a limit of 24, and 25 do not. A campaign's hours run from its start or from
  // the player's creation, whichever is later, so 900 played hours count as 168 and pass a limit
  // of 240.
  const struct {
    const char* limits;
    int hours_played;
    bool is_sold;
  } cases[] = {
      {"24,0,0", 24, true},   {"24,0,0", 25, false},
      {"0,1,0", 900, true},   {"0,77,0", 0, false},  // no such campaign runs
      {"0,1,48", 48, true},   {"0,1,48", 49, false},
      {"0,1,240", 900, true},  // counted from the campaign's start, a week ago
  };
  // The table is replaced by a single row for each case. The list and the purchase must agree, so
  // goods that are not shown cannot be bought by their id either.
  for (const auto& one : cases) {
    *m_World->AllTables().draws = *game::MGachaGoods::Create(
        std::string("id,gacha_id,price_mc,lot_count,tables,time_limit_hour,campaign_id,campaign_limit_hour\n"
                    "1,2000,150,1,2000,") +
        one.limits + "\n");
    Me().created = NOW - one.hours_played * 3600;
    const Json list = m_World->Play(Me(), Prot::Get_GachaGoodsList, Json::object());
    EXPECT_EQ(!list["gchgdsids"].empty(), one.is_sold) << one.limits << " after " << one.hours_played;
    EXPECT_EQ(CodeOf(Prot::Run_Gacha, {{"gachaGoodsID", 1}}), one.is_sold ? 0 : NOT_ON_SALE);
  }
}

TEST_F(DrawsTest, TenDrawsKeepTheirPromiseAndClimbTheBonusSteps) {
  // The last choice is the worst one, so only the promise can lift the tenth card to rarity 3
  // while the ninth stays at 2.
  const FixedChance unlucky([](int choices) { return choices - 1; });
  const Json drops = Buy(TEN)["dropList"];
  const game::MCard& cards = *m_World->AllTables().cards;
  EXPECT_EQ(cards.Get(drops[8]["cdid"])->rarity, 2);
  EXPECT_EQ(cards.Get(drops[9]["cdid"])->rarity, 3);
  std::vector<int> counts;
  // The purchase above was the first step, so counting goes on at the second. The seventh time
  // pays the same as the sixth.
  for (int time = 2; time <= 7; ++time) counts.push_back(Buy(TEN)["gifts"][0]["itqty"]);
  EXPECT_EQ(counts, (std::vector{1, 50, 3, 1, 5000, 5000}));
}

TEST_F(DrawsTest, TheFirstDrawNamesOnlyWhatItCanHold) {
  constexpr int R = 200001, SR = 200006, SSR = 200011;
  m_World->Start("step-990");
  // The client names the ten prizes it wants to keep, and the server only decides whether such a
  // draw could have happened.
  const auto keep = [&](std::vector<int> prizes) {
    return CodeOf(Prot::Tutorial_RunGacha,
                  {{"gachaGoodsID", FIRST}, {"gachaDropIDs", prizes}, {"tutchn", 1}, {"tutstep", 1000}});
  };
  EXPECT_EQ(keep(std::vector<int>(10, SSR)), INVALID_INPUT);
  EXPECT_EQ(keep({R, R, SSR, R, R, SR, R, SR, R, R}), OK);

  *m_World->AllTables().draw_rarities =
      *game::MGachaTables::Create("id,tables_id,rarity\n1,20020,4\n2,20030,4\n3,20040,4\n");
  // The accepted draw has used up the step, so the player is put back before she can draw again.
  // The same ten prizes that were refused above now pass, because the limit comes from the tables.
  m_World->Start("step-990");
  EXPECT_EQ(keep(std::vector<int>(10, SSR)), OK) << "where the tables are more generous";
  EXPECT_TRUE(m_World->Start("done"));
}

TEST_F(DrawsTest, OfSeveralPricesOneIsPaid) {
  Me().friend_points = Me().paid_jewels = Me().items[4001].count = 100;
  auto& draws = *m_World->AllTables().draws;
  // All goods now carry three prices at once. The ticket goes first, then friend points, then paid
  // jewels: 100 becomes 99, 93 and 93, and the free jewels stay untouched.
  for (const auto& [id, goods] : draws.GetAll()) goods->price_rm = goods->price_mc = goods->price_fp = 7;
  for (const int goods : {TICKET, ONE}) Buy(goods);
  // Without a price in friend points the same goods fall to the next kind, the paid jewels.
  draws.GetAll().Get(ONE)->price_fp = 0;
  Buy(ONE);
  EXPECT_EQ(std::tuple(Me().items[4001].count, Me().friend_points, Me().paid_jewels, Me().jewels),
            std::tuple(99, 93, 93, 20'000));
}

TEST_F(DrawsTest, TheFreeDrawReturnsWithTheDay) {
  Buy(FREE);
  EXPECT_EQ(CodeOf(Prot::Run_Gacha, {{"gachaGoodsID", FREE}}), DRAWS_OUT_OF_DATE);
  // Exactly one day later the same goods can be had again.
  engine::clock::UseVirtual(NOW + 24 * 3600);
  EXPECT_EQ(CodeOf(Prot::Run_Gacha, {{"gachaGoodsID", FREE}}), OK);
}

TEST_F(DrawsTest, PointsOfAnEndedCaseBecomeMoney) {
  constexpr int MOST = 99'999'999;
  *m_World->AllTables().draws = *game::MGachaGoods::Create("id,gacha_id\n");
  // With no goods left in the table, case 2000 has ended. Its 12 points turn into 1,200 money, 100
  // for each. Only 200 fit below MOST, and the other 1,000 arrive as a present.
  Me().draw_points[2000] = 12;
  Me().money = MOST - 200;
  Me().presents.clear();
  EXPECT_EQ(m_World->Play(Me(), Prot::Get_GachaGoodsList, {{"conv", 1}})["convs"][0]["mny"], 1200);
  EXPECT_EQ(Me().money, MOST);
  ASSERT_EQ(Me().presents.size(), 1u);
  EXPECT_EQ(Me().presents.begin()->second.count, 1000) << "what a full purse leaves waits";
}

TEST_F(DrawsTest, RefusalsCostNothing) {
  // Nine tickets are one too few for ten draws, and 99 points do not pay for a card of choice.
  Me().items[4001].count = 9;
  Me().items[4002].count = 1;
  Me().draw_points[2000] = 99;
  const struct {
    int protocol;
    Json request;
    int code;
  } cases[] = {
      {Prot::Run_Gacha, {{"gachaGoodsID", FIRST}}, NOT_ON_SALE},
      {Prot::Run_Gacha, {{"gachaGoodsID", ONE}, {"cnt", 10}}, INVALID_INPUT},
      {Prot::Run_Gacha, {{"gachaGoodsID", TICKET}, {"cnt", 10}}, INVALID_INPUT},
      {Prot::Run_Gacha, {{"gachaGoodsID", TICKET}, {"cnt", -1}}, INVALID_INPUT},
      {Prot::Run_Gacha, {{"gachaGoodsID", CHOICE}}, INVALID_INPUT},
      {Prot::Run_Gacha, {{"gachaGoodsID", 200000}}, NOT_ENOUGH_MONEY},  // takes only paid jewels
      {Prot::Run_Gacha, {{"gachaGoodsID", 200000}, {"sbscgdsid", 1}, {"bnfid", 2}}, NO_DRAW_BENEFIT},
      {Prot::Run_SelectGacha,
       {{"gachaGoodsID", CHOICE}, {"gachaDropID", 200013}},
       INVALID_INPUT},  // featured
      {Prot::Run_SelectGacha, {{"gachaGoodsID", TICKET}, {"gachaDropID", 200011}}, INVALID_INPUT},
      {Prot::Use_CeilingPoint, {{"gachaID", 2000}, {"gachaDropID", 200011}}, NOT_ENOUGH_MONEY},
      {Prot::Use_CeilingPoint, {{"gachaID", 2000}, {"gachaDropID", 300011}}, INVALID_INPUT},
  };
  // All cases share one player, so anything taken by one refusal would still be missing in the
  // check after the loop.
  for (const auto& one : cases) EXPECT_EQ(CodeOf(one.protocol, one.request), one.code) << one.request;
  EXPECT_EQ(std::tuple(Me().jewels, Me().items[4001].count, Me().draw_history.size()),
            std::tuple(20'000, 9, 0u));
}

}  // namespace
}  // namespace sample
