/*
 * Follows what the player is told about events: a timed visit to a stage, the sheets of box and
 * bingo events, and rewards that arrive as presents. Replies are built as JSON and loaded into the
 * player, whose answers are then compared while the test calendar is moved by hand. Asking whether
 * the map should point to a visit changes state, so the order of the calls matters in those cases.
 */
#include "engine/scene/Node.h"
#include "engine/ui/Label.h"
#include "game/event/data/MEventSchedule.h"
#include "game/player/GiftItem.h"
#include "tests/game/player/PlayerTest.h"

namespace game {
namespace {

class EventsTest : public PlayerTest {
 protected:
  // A visit to stage 7 that ends at this hour of the day.
  static std::string Visit(int hour) {
    return Format(R"({"evid":1,"stageid":7,"servicedt":{0}})",
                  CalendarTime(Format("2024/03/05 {0:00}:00:00", hour)));
  }
  void Tell(int hour) { user->LoadEventServiceTimeDB(Json(R"({"evtboss":)" + Visit(hour) + "}")); }
};

TEST_F(EventsTest, TheMapPointsOnceToANewOrLongerVisit) {
  Tell(14);
  EXPECT_TRUE(user->IsNavigationEventServiceTime(7));
  EXPECT_FALSE(user->IsNavigationEventServiceTime(7));
  Tell(14);
  // The same end time loaded again is no news; only the later end at 15 brings the pointer back.
  EXPECT_FALSE(user->IsNavigationEventServiceTime(7));
  Tell(15);
  EXPECT_TRUE(user->IsNavigationEventServiceTime(7));
  Tell(16);
  EXPECT_FALSE(user->IsNavigationEventServiceTime(8));  // asking about another stage clears it too
  EXPECT_FALSE(user->IsNavigationEventServiceTime(7));
  SetCalendar("2024/03/05 18:00:00");
  // It is 18:00 by now, so a visit that ends at 17 is over before it is loaded.
  Tell(17);
  EXPECT_FALSE(user->IsNavigationEventServiceTime(7));
  user->LoadEventServiceTimeArrayDB(Json(R"({"evtboss":[)" + Visit(19) + "]}"));
  EXPECT_TRUE(user->IsNavigationEventServiceTime(7));
  user->LoadEventServiceTimeArrayDB(Json("{}"));
  EXPECT_TRUE(user->m_EventServiceTime.IsEmpty());
}

TEST_F(EventsTest, CountsDownToTheEndOfAVisit) {
  MasterData::Get()->mEventSchedule =
      MEventSchedule::Create("id,event_start,event_end\n1,2024/03/01 00:00:00,2024/03/05 13:05:07\n");
  Tell(14);
  const Ref<Node> icon = Node::Create("icon");
  const Ref<Label> text = icon->Add<Label>();
  // Stage 0 accepts the visit to stage 7. The seconds shown match the schedule's end at 13:05:07
  // and not the visit's end at 14:00, so the earlier of the two counts.
  user->SetEventServiceTimeObj(0, icon, text);
  EXPECT_TRUE(icon->Active());
  EXPECT_EQ(text->Text(), "５：０７");
  // There is no visit to stage 8, so the icon is hidden, and no label need be given.
  user->SetEventServiceTimeObj(8, icon, nullptr);
  EXPECT_FALSE(icon->Active());
  SetCalendar("2024/03/05 13:05:07");
  user->SetEventServiceTimeObj(7, icon, text);
  EXPECT_FALSE(icon->Active());
}

TEST_F(EventsTest, KeepsSheetsBoxesAndRewards) {
  user->LoadBoxGachaEventDB(Json(R"({"sheetnum":2,"sheetstate":[{"id":1,"itqty":2},{"id":2,"itqty":0},)"
                                 R"({"id":3,"itqty":5}],"items":[{"id":9,"qty":4}]})"));
  // The sheets hold 2 + 0 + 5; a sheet that was not sent has 0 left.
  EXPECT_EQ(user->m_BoxGachaEventState.Remain_total, 7);
  EXPECT_EQ(user->m_BoxGachaEventState.RemainCount(8), 0);
  EXPECT_EQ(user->haveItem.Get(9)->num, 4);
  user->LoadBingoEventDB(Json(R"({"sheetnum":3,"sheetstate":[{"prize":1,"cnt":1},{"prize":1,"cnt":4}]})"));
  EXPECT_EQ(user->m_BingoEventState.GetAllCount(), 4);
  EXPECT_EQ(user->GetSelectedEventRewardChoice(1), -1);

  const auto rewards = user->CheckEventRewardDB(
      Json(R"({"rwds":[{"openid":1,"gifts":[]},{"openid":2,"plc":3,"pt":9,"gifts":[{"slid":5,"type":8,)"
           R"("itid":1,"itqty":2,"cmt":"第<#>1000</#>名","lmdt":2145906000}]}]})"));
  // The entry with an empty gift list is not handed back.
  ASSERT_EQ(rewards.size(), 1u);
  EXPECT_EQ(rewards[0].openid, 2);
  const std::shared_ptr<GiftItem> gift = user->giftItem.Get(5);
  // The markup around the number is removed and its thousands are separated.
  EXPECT_EQ(gift->comment, "第1,000名");
  EXPECT_TRUE(Util::IsPermanentMeanDate(gift->limit));
  // The gift came without a date of receipt, so it gets the present time, moved by the Japanese
  // offset.
  EXPECT_EQ(gift->getTime.GetUnixTime(), clock::UnixSeconds() + Date::JAPANESE_TIMEZONE);
  // The first present under a place stays.
  user->LoadAddGiftsDB(Json(R"({"gifts":[{"slid":5,"itid":7},{"slid":6,"itid":7}]})"));
  EXPECT_EQ(gift, user->giftItem.Get(5));
  EXPECT_EQ(user->giftItem.Count(), 2u);
  // A reply without a gift list leaves the presents as they are instead of clearing them.
  user->LoadGiftListDB(Json("{}"));
  EXPECT_EQ(user->giftItem.Count(), 2u);
}

}  // namespace
}  // namespace game
