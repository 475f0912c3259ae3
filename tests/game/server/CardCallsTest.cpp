/*
 * Checks the calls that spend money and items on cards, the guided steps of the first run, and the
 * readers of what trust and rewards bring. The bodies are compared as text, so the order of keys
 * and list entries counts as well as their values. Calls that must not be repeated are run against
 * a connection that ends without an answer.
 */
#include "game/server/calls/CardCalls.h"

#include "game/server/calls/Rewards.h"
#include "game/server/calls/TutorialCalls.h"
#include "tests/game/server/CallTest.h"

namespace game {
namespace {

class CardCallsTest : public CallTest {
 protected:
  DBConnect::GrowCardsSend lesson{5, {{2001, 3}, {2002, 1}}, 400, 90};
  DBConnect::OpenCardPanelsSend panels{5, {12, 11}, 300, {}};

  CardCallsTest() {
    // 3002 goes in before 3001 and must be sent first: useItems keeps the order of insertion,
    // which a sorted map would lose.
    panels.useItems[3002] = 2;
    panels.useItems[3001] = 4;
  }
};

TEST_F(CardCallsTest, SendWhatThePlayerSpends) {
  EXPECT_EQ(Send(connect->GrowCard(lesson, 0)), R"(20002 {"slid":5,"mny":400,"exp":90,"forceEffect":0,)"
                                                R"("items":[{"id":2001,"qty":3},{"id":2002,"qty":1}]})");
  // Shares the number 20002 with GrowCard but has no forceEffect. Amounts that were not given go
  // out as zeros and an empty list, not as missing keys.
  EXPECT_EQ(Send(connect->GrowDBGCard({5})), R"(20002 {"slid":5,"mny":0,"exp":0,"items":[]})");
  EXPECT_EQ(Send(connect->LimitOverCard({5, {{2101, 1}}, 2, 1000})),
            R"(20013 {"slid":5,"lmov":2,"mny":1000,"items":[{"id":2101,"qty":1}]})");
  EXPECT_EQ(
      Send(connect->OpenCardPanels(panels)),
      R"(20010 {"slid":5,"mny":300,"pnids":[12,11],"items":[{"id":3002,"qty":2},{"id":3001,"qty":4}]})");
  // The call fills in socketID 1 by itself, and a skillID of 0 is sent like any other.
  EXPECT_EQ(Send(connect->EquipSkill(5, 0)), R"(20011 {"slotID":5,"socketID":1,"skillID":0})");
  EXPECT_EQ(Send(connect->CardUseTrustUpItem(5, 2201, 3)), R"(20012 {"slid":5,"itid":2201,"itqty":3})");
}

TEST_F(CardCallsTest, SendTheGuidedStepsOfTheFirstRun) {
  EXPECT_EQ(Send(connect->Tutorial_AddFreeGem(lesson, 1, 950)),
            R"(21902 {"items":[{"id":2001,"qty":3},{"id":2002,"qty":1}],"slid":5,"mny":400,"exp":90,)"
            R"("tutchn":1,"tutstep":950})");
  // Here tutstep comes before tutchn, unlike in the other guided steps. The card drawn twice stays
  // in the list twice, in its place.
  EXPECT_EQ(Send(connect->TutorialRunGacha(8, {101, 102, 101}, 1000, 1)),
            R"(21901 {"gachaGoodsID":8,"tutstep":1000,"tutchn":1,"gachaDropIDs":[101,102,101]})");
  EXPECT_EQ(Send(connect->TutorialSetUserHeroineName("a\"b", "林", "音", 12, 31, 1, 200)),
            R"(21905 {"name":"a\"b","familyName":"林","givenName":"音","mon":12,"day":31,)"
            R"("tutchn":1,"tutstep":200})");
  EXPECT_EQ(Send(connect->TutorialOpenCardPanels(panels, 1, 1640)),
            R"(21909 {"slid":5,"mny":300,"pnids":[12,11],"items":[{"id":3002,"qty":2},{"id":3001,"qty":4}],)"
            R"("tutchn":1,"tutstep":1640})");
  EXPECT_EQ(Send(connect->Tutorial_AddMoneyItems({}, 500, 1, 1630)),
            R"(21904 {"items":[],"money":500,"tutchn":1,"tutstep":1630})");
  EXPECT_EQ(Send(connect->Tutorial_PushGifts({{8, 3201, 1, "賀"}}, 1, 1733)),
            R"(21912 {"gifts":[{"type":8,"itemID":3201,"itemQty":1,"comment":"賀"}],)"
            R"("tutchn":1,"tutstep":1733})");
  EXPECT_EQ(Send(connect->Tutorial_PushMultiCards({{101, 1}, {102, 5}}, 1, 2)),
            R"(21910 {"cards":[{"cdid":101,"cdlv":1},{"cdid":102,"cdlv":5}],"tutchn":1,"tutstep":2})");
}

// A second try could spend or give twice.
TEST_F(CardCallsTest, SomeCallsAreNeverRepeated) {
  // Lambdas without captures turn into plain function pointers, so the loop can start each call
  // after the one before has ended.
  Step (*const calls[])(DBConnect*) = {
      [](DBConnect* connect) { return connect->OpenCardPanels({}); },
      [](DBConnect* connect) { return connect->OpenAssistCardPanels({}); },
      [](DBConnect* connect) { return connect->CardUseTrustUpItem(1, 2, 3); },
      [](DBConnect* connect) { return connect->Tutorial_AddMoneyItems({}, 1, 1, 1); },
      [](DBConnect* connect) { return connect->TutorialOpenCardPanels({}, 1, 1); },
      [](DBConnect* connect) { return connect->Tutorial_PushGifts({}, 1, 1); },
      [](DBConnect* connect) { return connect->SpinRoulette(1, false, false); },
      [](DBConnect* connect) { return connect->GoToNextBingoSheet(1, false); },
  };
  std::size_t count = 0;
  for (const auto call : calls) {
    // One failure is enough: a second try would take the default reply and show up as an extra
    // request.
    ReplyRaw("");
    Run(call(connect));
    EXPECT_EQ(connect->m_Status, DBConnect::Status::FAILED) << count;
    // Requests() holds everything sent since the test began, so it must grow by exactly one for
    // each call.
    EXPECT_EQ(Requests().size(), ++count);
  }
}

TEST_F(CardCallsTest, ReadWhatTrustBrings) {
  const auto trust = [&](std::string reply) {
    Send(connect->SendCharaTrustRewardList(1), std::move(reply));
    return DBConnect::GetCharaTrustRewardListReceive(connect->m_ResponseJson);
  };
  EXPECT_EQ(trust(R"({"code":0,"storyList":[{"id":3,"opn":1}]})")->storyList.Get(3), 1);
  // A result of 1 is a refusal even with code 0, and the list that comes along is ignored.
  EXPECT_FALSE(trust(R"({"code":0,"result":1,"storyList":[{"id":3,"opn":1}]})"));

  EXPECT_EQ(
      Send(connect->GiveCake({2301, 1}),
           R"({"code":0,"gvncnts":[{"id":2301,"cnt":2}],"items":[{"id":2301,"qty":9},{"id":2301,"qty":4}]})"),
      R"(21703 {"itid":2301,"itqty":1})");
  const auto cake = DBConnect::GetGiveCakeReceive(connect->m_ResponseJson);
  ASSERT_TRUE(cake);
  EXPECT_EQ(cake->givenCakes.Get(2301), 2);
  // The same id comes twice, and the later quantity replaces the earlier one: 4, not 9 + 4.
  EXPECT_EQ(cake->afterItems.Get(2301), 4);
}

TEST_F(CardCallsTest, KeepTheListsOfRewardsInStep) {
  const JSON2Object reply = JSON2Object::loadJSON2Object(
      R"({"dropList":[{"cdid":101,"newcd":1},{"itid":2001,"itqty":3},{"mny":50}],)"
      R"("limitOverItemInfos":[{"cdid":9}],)"
      R"("assistCardLimitOverItemInfos":[{"cdid":7,"cnt":1},{"cdid":8,"cnt":2,"items":[{"id":5,"qty":6}]}]})");
  const DBConnect::DropList drops(reply);
  // Every list has one place for each drop, with 0 where the drop lacks that key. An index
  // therefore means the same drop in all of them: the 3 in itqty belongs to the second drop, whose
  // cdid is 0.
  EXPECT_EQ(drops.cdid, (std::vector{101, 0, 0}));
  EXPECT_EQ(drops.newcd, (std::vector{1, 0, 0}));
  EXPECT_EQ(drops.itqty, (std::vector{0, 3, 0}));
  EXPECT_EQ(drops.mny, (std::vector{0, 0, 50}));
  // With true the reader takes the list of assist cards, so card 9 from the other list does not
  // appear.
  const DBConnect::limitOverItemInfos infos(reply, true);
  EXPECT_EQ(infos.cdid, (std::vector{7, 8}));
  ASSERT_EQ(infos.items.size(), 2u);
  // Card 7 brings no items but still gets an empty entry; without it the items of card 8 would
  // move to index 0.
  EXPECT_TRUE(infos.items[0].id.empty());
  EXPECT_EQ(infos.items[1].qty, std::vector{6});
  // A reply without the list gives an empty one.
  EXPECT_TRUE(DBConnect::LimitOverList(reply).slid.empty());
}

}  // namespace
}  // namespace game
