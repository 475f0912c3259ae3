/*
 * Exercises the rules that take gacha goods from the tables to the screen: what is listed, which
 * button it gets, what a draw yields and what points can buy. Offer fills the goods table and
 * enables every row for the player, then a rule is called and its result compared with ids worked
 * out by hand. The rules read the shared tables and user, so both must be set up before the call.
 */
#include "game/gacha/data/MGachaDrop.h"
#include "game/gacha/data/MGachaTables.h"
#include "game/gacha/parts/GachaLists.h"
#include "game/gacha/rules/GachaLabels.h"
#include "game/gacha/rules/GachaOffer.h"
#include "game/gacha/rules/GachaPrizes.h"
#include "game/util/Clocks.h"
#include "tests/game/player/CardTest.h"

namespace game::recruit {
namespace {

using Ids = std::vector<int>;

class GachaRulesTest : public CardTest {
 protected:
  GachaRulesTest() {
    tables->mCard = MCard::Create("card_id,chara_id,rarity\n20,1,2\n30,2,3\n40,2,4\n41,1,4\n");
    tables->mItem = MItem::Create("id,name\n4001,ticket\n");
  }
  void Offer(std::string goods) {
    tables->mGachaGoods = MGachaGoods::Create(std::move(goods));
    for (const auto& [id, one] : tables->mGachaGoods->GetAll()) user->enableGachaGoods_[id] = 0;
  }
  static Ids Listed() {
    Ids ids;
    for (const auto& [gacha_id, goods] : ListOffer(Util::JapaneseDate()).goods)
      ids.insert(ids.end(), goods.begin(), goods.end());
    return ids;
  }
  // In these tests bloomin is 0 for the first copy of a new card, then the bloom that a copy
  // reaches, and 100 for a copy beyond the last bloom.
  static Ids Blooms(const std::vector<GetGacha>& prizes) {
    Ids blooms;
    for (const GetGacha& prize : prizes) blooms.push_back(prize.bloomin);
    return blooms;
  }
};

TEST_F(GachaRulesTest, ListsWhatIsOnSaleByOrderThenNewest) {
  Offer(
      "id,gacha_id,sort,start_date,end_date,tutorial,campaign_id,campaign_limit_hour,time_limit_hour\n"
      "1,10,2,,,,,,\n"
      "2,20,1,2024/02/01 00:00:00,,,,,\n"
      "3,30,1,2024/03/01 00:00:00,2024/03/05 12:00:00,,,,\n"
      "4,10,0,2024/03/05 12:00:01,,,,,\n"  // not yet
      "5,10,0,,2024/03/05 11:59:59,,,,\n"  // over
      "6,10,0,,,1,,,\n"
      "7,10,0,,,,7,,\n"  // a campaign that the player is not in
      "8,40,3,,,,300,25,\n"
      "9,10,0,,,,300,23,\n"
      "10,10,0,,,,,,23\n"
      "12,50,4,,,,,,25\n"
      "11,10,0,,,,,,\n");
  user->enableGachaGoods_.Remove(11);
  // Rows 4 and 5 put the present at 12:00:00 on 5 March, 24 hours after this start. Limits of 25
  // hours (goods 8 and 12) still run, those of 23 hours (9 and 10) are over.
  user->game_start_time = CalendarTime("2024/03/04 12:00:00");
  user->campaignLists.push_back({300, static_cast<int>(user->game_start_time)});
  // Goods 3 and 2 share sort 1, so the later start_date goes first. Goods 3 still counts at the
  // very second of its end_date.
  EXPECT_EQ(Listed(), (Ids{3, 2, 1, 8, 12}));
  EXPECT_EQ(ListOffer(Util::JapaneseDate()).comebackEnd->ToString(), "2024/3/5 13:00:00");
}

TEST_F(GachaRulesTest, KeepsSoldOutGoodsOnlyForTheFreeDrawAndForPoints) {
  Offer(
      "id,gacha_id,buy_limit,is_daily_reset,n_point\n100001,1000,1,1,0\n2,20,1,0,1\n3,20,1,1,1\n4,20,1,0,"
      "0\n");
  for (const int goods : {100001, 2, 3, 4}) user->AddGachaInfo(goods);
  EXPECT_EQ(Listed(), Ids{100001});
  // Points of gacha 20 bring back goods 2 alone: 3 differs from it by its daily reset, and 4 by
  // having no n_point.
  user->SetInfoCeilpts(30, 20);
  EXPECT_EQ(Listed(), (Ids{100001, 2}));
}

TEST_F(GachaRulesTest, PlacesGoodsOnButtons) {
  Offer(
      "id,price_mc,lot_count,buy_limit,ticket_item_id,ticket_item_qty,lot_count_type\n"
      "1,150,1,,,,\n2,1500,10,,,,\n3,1000,10,1,,,\n4,,1,,4001,1,\n5,,,,,,1\n6,,,,,,1\n");
  // The gacha_id of a maximum is matched with the id of goods, here 5 and 6.
  tables->mGachaGoods->Link(
      MGachaMax::Create(
          "id,gacha_id,multiple,lower_limit,upper_limit,price_mc\n1,5,1,1,30,150\n2,6,1,0,30,150\n"),
      *tables->mItem);
  EXPECT_EQ(PlaceOnButtons({1, 2, 3, 4, 5, 6}), (ButtonGoods{4, 2, 1, 3}));
  // 150 pays for one draw of goods 5, which then takes the first place from the ticket goods 4.
  user->SetMc(150);
  EXPECT_EQ(PlaceOnButtons({4, 5}), (ButtonGoods{5, 0, 0, 0}));
}

TEST_F(GachaRulesTest, WhatCannotBeBoughtLeavesItsButtonToOthers) {
  Offer("id,lot_count,buy_limit,require_gacha_goods_id\n1,10,3,\n2,10,,1\n3,1,1,\n4,1,1,\n");
  for (const int goods : {1, 4}) {
    user->AddGachaInfo(goods);
    user->UpdateEnableGachaGoods(goods);
  }
  // Goods 1 was bought once out of three times and keeps its place, while the sold-out 4 yields to
  // 3. Goods 2 requires 1 and gets no place, not even in the next call, where 1 is absent.
  EXPECT_EQ(PlaceOnButtons({1, 2, 3, 4}), (ButtonGoods{0, 1, 0, 3}));
  EXPECT_EQ(PlaceOnButtons({2, 4}), (ButtonGoods{0, 0, 0, 4})) << "only what is sold out may stand there";
}

TEST_F(GachaRulesTest, DropsOnlyTurnsThatAreEmptyOnAllButtons) {
  constexpr LabelAnim NONE = LabelAnim::LABEL_ANIM_DEFAULT, SR = LabelAnim::LABEL_ANIM_SR;
  using Buttons = std::vector<Labels>;
  // In the third case the second turn is empty on both buttons and goes. The last turn of the
  // first button stays, because the other button has no such turn.
  const std::pair<Buttons, Buttons> cases[] = {
      {{{SR, SR, NONE}, {NONE, SR, NONE}}, {{SR, SR}, {NONE, SR}}},
      {{{NONE, NONE, SR}, {NONE, NONE, NONE}}, {{SR}, {NONE}}},
      {{{SR, NONE, NONE}, {NONE, NONE}}, {{SR, NONE}, {NONE}}},
      {{}, {}},
  };
  // Taken by copy, since DropEmptyTurns changes the labels in place through the pointers.
  for (auto [buttons, wanted] : cases) {
    std::vector<Labels*> shown;
    for (Labels& labels : buttons) shown.push_back(&labels);
    DropEmptyTurns(shown);
    EXPECT_EQ(buttons, wanted);
  }
}

TEST_F(GachaRulesTest, CountsTheCopiesOfACard) {
  // Copies count on from before up to after, and the rest get 100: with 6 and 7 the first gets 7
  // and the others 100. If the card is new, its first copy gets 0 and the counting starts with the
  // second.
  const struct {
    int before, after;
    bool isNew;
    Ids blooms;
  } cases[] = {{0, 2, true, {0, 1, 2}},
               {0, 3, false, {1, 2, 3}},
               {6, 7, false, {7, 100, 100}},
               {7, 7, false, {100, 100, 100}},
               {0, 0, true, {0, 100, 100}}};  // one that never blooms
  for (const auto& one : cases) {
    std::vector<GetGacha> prizes(3, {.card_id = 20});
    // Card 30 is not among the prizes, so this call must change nothing.
    CountBlooms(prizes, 30, 5, 6, false);
    CountBlooms(prizes, 20, one.before, one.after, one.isNew);
    EXPECT_EQ(Blooms(prizes), one.blooms) << one.before;
  }
}

TEST_F(GachaRulesTest, ReadsOnlyPrizesThatItKnows) {
  const JSON2Object reply = Json(
      R"({"dropList":[{"cdid":20,"newcd":1},{"cdid":20,"newcd":1},{"cdid":99},{"itid":4001,"itqty":2},{"mny":500}]})");
  EXPECT_EQ(ReadDropList(reply, false).size(), 3u);
  std::vector<GetGacha> prizes = ReadDropList(reply, true);
  MarkBeyondBloom(prizes, 20);
  EXPECT_EQ(Blooms(prizes), (Ids{0, 100, 0, 0}));
  const std::vector<GachaCard> cards = ResultCardsOf(prizes);
  // Both copies came with newcd 1, but the second is marked 100 and no longer passes for new.
  EXPECT_TRUE(cards[0].is_new && !cards[1].is_new);
  EXPECT_EQ(cards[3].mny, 500);
}

TEST_F(GachaRulesTest, TheFirstDrawHasItsRaritiesOrNothing) {
  tables->mGachaTables = MGachaTables::Create("id,tables_id,rarity\n1,20020,2\n2,20030,3\n3,20040,4\n");
  tables->mGachaDrop =
      MGachaDrop::Create("id,gacha_id,card_id,rarity\n1,7,20,2\n2,7,30,3\n3,7,40,4\n4,8,20,2\n");
  tables->mChara = MChara::Create("id,legend\n2,1\n");  // who never blooms
  // Gacha 8 has cards of rarity 2 only. A draw that cannot fill every rarity gives nothing at all,
  // not a part.
  EXPECT_TRUE(DrawFirstRun(8).empty());
  std::vector<GetGacha> prizes = DrawFirstRun(7);
  std::ranges::sort(prizes, {}, &GetGacha::rare);
  engine::OrderedMap<int, int> before;
  const std::vector<GachaCard> cards = ForeseeResultCards(prizes, before);
  // Seven copies of card 20 run from 0 to 6. Two of card 30 give 0 and 100, as chara 2 never
  // blooms, and card 40 comes once.
  EXPECT_EQ(Blooms(prizes), (Ids{0, 1, 2, 3, 4, 5, 6, 0, 100, 0}));
  EXPECT_EQ(std::ranges::count(cards, true, &GachaCard::is_new), 3);
}

TEST_F(GachaRulesTest, OnlySingleTicketsWithoutALimitAreCounted) {
  Offer("id,buy_limit,select_gacha\n1,,\n2,1,\n3,,1\n");
  ConstData::ServerVersion = ConstData::Version_1_19_00;
  const auto asks = [](int goods_id, int use) {
    return GachaTicketSelect::TicketItemList{.use = use, .goods_id = goods_id}.AsksCount();
  };
  EXPECT_TRUE(asks(1, 1));
  EXPECT_FALSE(asks(1, 2) || asks(2, 1) || asks(3, 1));
}

TEST_F(GachaRulesTest, PointsBuyFeaturedAndMarkedCards) {
  tables->mGachaCase = MGachaCase::Create("id,trade_rarity,trade_type\n7,3,1\n");
  tables->mGachaCase->Link(*MGachaTrade::Create("id,ssr_rate,sr_rate,r_rate\n1,400,150,10\n"));
  tables->mGachaDrop = MGachaDrop::Create(
      "id,gacha_id,card_id,pick_up,scout_trade\n1,7,20,1,1\n2,7,30,0,1\n3,7,40,1,0\n4,7,41,0,0\n");
  // Card 40 gets in by pick_up and 30 by scout_trade. Card 20 has both marks, but its rarity 2
  // lies below trade_rarity 3.
  EXPECT_EQ(ExchangeCards(7), (Ids{40, 30}));
  EXPECT_EQ(SelectTicketCards(7, Util::JapaneseDate()), Ids{41});
  // The prices are 150 and 400, and each tells only when the points rise from below it. 280 to 420
  // passes 400, but 420 to 560 passes just 450, a multiple of 150, and tells nothing.
  const struct {
    int before, now;
    bool tells;
  } cases[] = {{0, 149, false}, {149, 150, true}, {150, 399, false}, {280, 420, true}, {420, 560, false}};
  for (const auto& one : cases) {
    user->SetInfoCeilpts(one.now, 7);
    EXPECT_EQ(HasReachedPrice(7, one.before), one.tells) << one.now;
  }
  // At this server version scout_trade brings in nothing, so card 30 drops out.
  ConstData::ServerVersion = 11100;
  EXPECT_EQ(ExchangeCards(7), Ids{40});
}

}  // namespace
}  // namespace game::recruit
