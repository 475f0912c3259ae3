/*
 * Calls around the shop, presents, draws and news are checked in both directions. Send gives back
 * the number and body of a call as text, so that names, order and form of the fields are compared
 * letter by letter. For the way back, written replies pass through Json into the reading types,
 * and the tests look at what becomes of absent, zero and repeated values.
 */
#include "game/server/calls/ShopCalls.h"

#include "game/server/calls/EventCalls.h"
#include "game/server/calls/GachaCalls.h"
#include "game/server/calls/HomeCalls.h"
#include "tests/game/server/CallTest.h"

namespace game {
namespace {

class ShopCallsTest : public CallTest {
 protected:
  static JSON2Object Json(std::string text) {
    return JSON2Object::loadJSON2Object(std::move(text), JSON2Style::SERVER);
  }
};

TEST_F(ShopCallsTest, SendWhatWasSeenChosenAndDrawn) {
  EXPECT_EQ(Send(connect->SetAvatar(3, {})), R"(21501 {"avatarID":3,"avatarClearNewList":[]})");
  EXPECT_EQ(Send(connect->ClearAllPosterNewFlags()), R"(23301 {"posterClearNewList":[],"isAll":1})");
  EXPECT_EQ(Send(connect->BigBannerCounter({{4, false}, {5, true}})),
            R"(22502 {"banners":[{"id":4,"click":0},{"id":5,"click":1}]})");
  // The ids keep the order in which they were chosen; nothing sorts them.
  EXPECT_EQ(Send(connect->ReceiveGifts({9, 7, 8})), R"(20401 {"slotIDs":[9,7,8]})");
  // This date is larger than a signed 32-bit number can hold, so it must stay 64 bits wide on its
  // way into the body.
  EXPECT_EQ(Send(connect->RunGacha(301, 2'208'988'800, 0, 0, 10)),
            R"(21600 {"gachaGoodsID":301,"sbscgdsid":0,"bnfid":0,"date":2208988800,"cnt":10})");
  EXPECT_EQ(Send(connect->RunSelectGacha(302, 77, 1'700'000'000)),
            R"(21603 {"gachaGoodsID":302,"gachaDropID":77,"date":1700000000})");
  EXPECT_EQ(Send(connect->TradeGoods(11, 5)), R"(22101 {"gdsid":11,"cnt":5})");
  // The two flags do not go out as 0 and 1 but as codes: true becomes sheetchannel 20, false
  // becomes mode 10.
  EXPECT_EQ(Send(connect->SpinRoulette(60, true, false)),
            R"(22310 {"openid":60,"sheetchannel":20,"mode":10})");
}

TEST_F(ShopCallsTest, ReadDrawsAndTheirHistory) {
  EXPECT_FALSE(connect->gachaHistorys);
  connect->ReceiveGachaHistory(
      Json(R"({"executedList":[{"gchgdsid":301,"dt":4102444800},)"
           R"({"gchgdsid":302,"dt":60,"drops":[{"cdid":101},{"itid":5,"itqty":6}]}]})"));
  ASSERT_EQ(connect->gachaHistorys->size(), 2u);
  EXPECT_TRUE(connect->gachaHistorys->at(0).drops.empty());
  // The number is midnight UTC and is shown as midnight. No eight hours are added, unlike in the
  // ranking's dt, where 0 shows as 08:00.
  EXPECT_EQ(connect->gachaHistorys->at(0).date.ToFormattedString(), "2100/01/01 00:00:00");
  EXPECT_EQ(connect->gachaHistorys->at(1).drops.at(1).itqty, 6);
  // An empty reply leaves an empty list, while null, as at the beginning, means that no history
  // has been received.
  connect->ReceiveGachaHistory(Json("{}"));
  EXPECT_TRUE(connect->gachaHistorys->empty());

  const DBConnect::Convs exchange(Json(R"({"mny":900,"convs":[{"gchid":3,"pt":20,"mny":200}]})"));
  EXPECT_EQ(exchange.after_mny, 900);
  EXPECT_EQ(exchange.list.at(0).mny, 200);
}

TEST_F(ShopCallsTest, ReadGoodsAndPasses) {
  const DBConnect::GetGemGoodsListReceive goods(
      Json(R"({"gdsids":[1,2],"gdscnts":[{"id":2,"tol":9,"mon":3,"day":1}],)"
           R"("rchrnks":[{"rnk":10,"rchdt":4102444800},{"rnk":10,"rchdt":60}]})"));
  EXPECT_EQ(goods.gdsids, (std::vector{1, 2}));
  EXPECT_EQ(goods.gdscnts.at(0).mon, 3);
  // Rank 10 is listed twice, and the first entry stays; the 60 after it does not replace it.
  EXPECT_EQ(goods.ranktime.Get(10), 4'102'444'800);
  const DBConnect::GetGemLineUpReceive packs(Json(R"({"cards":[{"id":3,"resetdt":4102444800}]})"));
  EXPECT_EQ(packs.cards.at(0).resetdt, 4'102'444'800);

  const DBConnect::SubscriptionList pass(
      Json(R"({"gdsid":1,"opndt":10,"lmdt":90,"usinglmdt":0,"nextmonbnfdt":40,"bnfs":[{"id":5,"cnt":1}]})"));
  // A usinglmdt of 0 is replaced by lmdt, here 90.
  EXPECT_EQ(pass.usinglmdt, 90);
  EXPECT_EQ(pass.nextmonbnfdt, 40);
  EXPECT_EQ(pass.bnfs.at(0).cnt, 1);
  const DBConnect::SubscriptionStatusList states(
      Json(R"({"sbscstatList":[{"gdsid":1,"expire":0,"renew":2}]})"));
  EXPECT_FALSE(states.sbscstatList.at(0).expire);
  // The 2 counts as true here, whereas self in a ranking is true for 1 and false for 2.
  EXPECT_TRUE(states.sbscstatList.at(0).renew);
}

TEST_F(ShopCallsTest, ReadRankingsAndNews) {
  const DBConnect::GetEventRankingListOne ranking(
      Json(R"({"exist":0,"fix":1,"rankingList":[{"plc":1,"name":"a\"b","self":2},{"plc":2,"self":1}]})"));
  EXPECT_FALSE(ranking.exist);
  EXPECT_EQ(ranking.dt.ToFormattedString(), "1970/01/01 08:00:00");
  EXPECT_EQ(ranking.rankingList.at(0).name, "a\"b");
  EXPECT_FALSE(ranking.rankingList[0].self);
  EXPECT_TRUE(ranking.rankingList.at(1).self);

  const DBConnect::NewsListData news(
      Json(R"({"newsList":[{"id":4,"title":"x"},{"id":5,"title":"y","opndt":4102444800}]})"));
  EXPECT_EQ(news.GetNews(5)->title, "y");
  EXPECT_EQ(news.GetNews(5)->opndt, 4'102'444'800);
  EXPECT_FALSE(news.GetNews(6));
  EXPECT_TRUE(news.bannerLists.empty());
}

}  // namespace
}  // namespace game
