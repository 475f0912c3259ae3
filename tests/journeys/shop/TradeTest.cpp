// Items for goods, at the counters behind the quest tab.
#include "game/master/StrTable.h"
#include "game/player/GiftItem.h"
#include "game/player/Tutorial.h"
#include "game/util/Kinds.h"
#include "tests/journeys/NewDay.h"
#include "tests/journeys/ScreenContents.h"
#include "tests/journeys/shop/KioskVisit.h"

namespace game {
namespace {

// Trades items for goods at the counters and checks the stock, the present box and the messages. A
// test sets up the player, walks to the counters with OpenCounters, enters one by row and cell,
// and picks goods by their place in the list with Choose. Trade then goes through the check and
// the final window. Places are those of the moment: goods that are sold out sink, so the same
// number can mean other goods after a trade.
class TradeTest : public KioskVisit {
 protected:
  static constexpr int TILES = 11012, SHARDS = 3204, TICKET = 4001, BADGES = 15001, HOURS = 14004,
                       BUTTONS = 11032;
  static constexpr int DEAR_GOODS = 7;  // that head the list of the festival's counter
  static inline const std::string LIST = "Goods/ScrollV/ScrollV/Scroll";

  static void OpenCounters(pilot::Journey& journey) {
    GoHome(journey);
    OpenTab(journey);
    journey.Tap(Ticket("PointShop"));
    journey.WaitForPart("TradeShop");
    Settle(journey);
  }
  static void OpenCounter(pilot::Journey& journey, int row, int cell) {
    // The row gets a name made from its index, so that the path below leads to the cell in this
    // row and no other.
    journey.WaitForPart("Groups/ScrollV/ScrollV/Scroll/Content")
        ->Children()[row]
        ->SetName(Format("Row{0}", row));
    Press(journey, Format("Content/Row{0}/Node_PtBana_{1}/Button", row, cell));
    journey.Wait(0.5);
  }
  // Taps the row at this place of the list.
  static void Choose(pilot::Journey& journey, int place) {
    // Rows are 110 high in a view of 450. With twelve rows 870 are hidden. Place 7 begins at 770,
    // so the list scrolls there and the tap falls at 1 - 55 / 450, near the upper edge. Place 11
    // begins at 1210, the list stops at 870, and the tap falls at 1 - 395 / 450, near the lower
    // edge.
    constexpr float ROW = 110, VIEW = 450;
    const Ref<Node> view = journey.WaitForPart(LIST);
    const Ref<Node> content = view->Need("Content");
    // At least 1, since it is a divisor below: a list that fits the view hides nothing. The tap is
    // then off by one unit at most, far less than half a row.
    const float top = ROW * static_cast<float>(place), hidden = std::max(content->Height() - VIEW, 1.0f);
    const float scrolled = std::min(top, hidden);
    // Position 1 is the top of the list and 0 its end, hence the subtraction.
    view->Get<ScrollArea>()->SetVerticalPosition(1 - scrolled / hidden);
    journey.Wait(0.3);
    journey.Tap(LIST, {0.5f, 1 - (top - scrolled + ROW / 2) / VIEW});
    journey.Wait(1);
  }
  static void ExpectSoldOut(pilot::Journey& journey) {
    EXPECT_TRUE(TextOf(journey, "NormalDialog/UICanvas/dialog/txt_Info")
                    .starts_with("這樣東西已經換完，或是已經有了。"));
    Press(journey, "One_Btn/Btn_OK");
  }
  // Gives what the last window says.
  static std::string Trade(pilot::Journey& journey) {
    journey.Shot("check");
    Press(journey, "TradeCheck/Btn_OK");
    journey.WaitForPart("TradeComplete");
    journey.Wait(0.5);
    journey.Shot("done");
    // Read before the button closes the window that holds it.
    const std::string message = TextOf(journey, "TradeComplete/txt_Message");
    Press(journey, "TradeComplete/Btn_OK");
    return message;
  }
};

// What is sold out sinks to the end, so that the next goods come to the top.
TEST_F(TradeTest, EachKindOfGoodsArrivesAndSellsOut) {
  constexpr int CLOCK_DRESS = 5, BEACH_VEST = 6;
  pilot::Journey journey("trade", Start("done"));
  WithPlayer([](sample::Player& me) {
    // The tiles have to last for four trades: 500, 1000, 100 and 10, which leaves 390.
    me.items[TILES].count = 2000;
    me.items[SHARDS].count = 60;
    me.items[BADGES].count = 60;
    // The vest lies in the present box and not among the owned avatars. The counter for clothes
    // must count it as had all the same, as the end of this test checks.
    me.presents[++me.last_present] = {ItemType::AVATAR, BEACH_VEST, 1, "", 2'145'906'000};
  });
  OpenCounters(journey);
  const UserData& user = *UserData::Get();
  const int tickets = user.HaveItemNum(TICKET), money = user.money;
  journey.Shot("counters");
  OpenCounter(journey, 0, 1);
  journey.Shot("goods");
  ExpectWords("TradeShop", "txt_ItemNum");
  ExpectPictures(LIST);
  EXPECT_EQ(scenes::FindAnywhere(LIST + "/Content")->Child(0)->Find<CanvasGroup>("Face")->Alpha(), 1);
  EXPECT_TRUE(user.tradegoodsopen_info.IsOpen(107)) << "what came later has been seen now";
  Choose(journey, DEAR_GOODS);
  EXPECT_TRUE(Trade(journey).ends_with(STR_TABLE::EVENT_REWARED_PRESENT_BOX()));
  // These goods go to the present box, so the proof is a gift with their id and not a higher count
  // of items.
  EXPECT_TRUE(
      std::ranges::any_of(user.giftItem, [](const auto& gift) { return gift.second->item_id == 22000; }));

  // The same place as before, but other goods: those just bought have sunk and the tickets have
  // moved up.
  Choose(journey, DEAR_GOODS);
  Press(journey, "UseNum/Btn_All");
  EXPECT_EQ(TextOf(journey, "TradeCheck/Price/txt_Price"), "1,000") << "for five";
  // The trade request is cut once. The five tickets and the price of 1,000 must still be booked a
  // single time, which the counts below confirm.
  m_World.Fail(sample::Fault::CUT, "prot=22101");
  Trade(journey);
  EXPECT_EQ(user.HaveItemNum(TICKET), tickets + 5);
  Choose(journey, DEAR_GOODS + 2);
  const auto place = [] { return scenes::FindAnywhere(LIST)->Get<ScrollArea>()->VerticalPosition(); };
  // Taken after Choose, because Choose itself scrolls the list; from here on the trade alone could
  // move it.
  const float before = place();
  Trade(journey);
  EXPECT_NEAR(place(), before, 0.1f) << "the list stays where it was";
  EXPECT_EQ(user.HaveItemNum(HOURS), 1);
  Choose(journey, DEAR_GOODS + 3);
  Trade(journey);
  EXPECT_EQ(user.money, money + 50);
  EXPECT_EQ(user.HaveItemNum(TILES), 2000 - 500 - 1000 - 100 - 10);
  Choose(journey, DEAR_GOODS + 5);
  ExpectSoldOut(journey);
  journey.Shot("sold-out");

  journey.Back();
  journey.Wait(1.5);
  OpenCounter(journey, 1, 3);
  const int unread = user.GetNewReadAllStory(), titles = user.newAchievementCount;
  // Each trade sends its row to the end, so place 0 gives the background and then the poster, and
  // place 2 the title and then the story.
  for (const int place : {0, 0, 2, 2}) {  // a background, a poster, a title, a story
    Choose(journey, place);
    Trade(journey);
  }
  EXPECT_EQ(user.GetNewReadAllStory(), unread + 1);
  EXPECT_EQ(user.newAchievementCount, titles + 1);
  EXPECT_TRUE(user.m_OpenMypageBgDict.Contains(7));
  EXPECT_EQ(std::ranges::count(user.GetOpenPosterList(), 2), 1);
  WithPlayer([](sample::Player& me) {
    EXPECT_TRUE(me.titles.owned.contains(3021));
    EXPECT_TRUE(me.stories.contains(4'000'000'501));
  });

  journey.Back();
  journey.Wait(1.5);
  OpenCounter(journey, 1, 4);
  Choose(journey, 0);
  Trade(journey);
  EXPECT_TRUE(user.IsHaveAvatar(CLOCK_DRESS));
  // The dress has sunk after its trade, which brings the vest to the top.
  Choose(journey, 0);
  ExpectSoldOut(journey);  // it waits in the present box
  journey.Shot("rack");

  journey.Back();
  journey.Wait(1.5);
  OpenCounter(journey, 1, 3);
  // An empty answer to the trade must not be taken for success: the journey is led back to the
  // start instead of to the final window.
  m_World.Fail(sample::Fault::EMPTY, "prot=22101");
  Choose(journey, 1);
  Press(journey, "TradeCheck/Btn_OK");
  AgreeUntil(journey, "Safe/Start");  // the next visit tells what she paid and got
}

TEST_F(TradeTest, WhatCannotBePaidOrCarriedChangesNothing) {
  pilot::Journey journey("trade-refused", Start("done"));
  WithPlayer([](sample::Player& me) {
    // 250 tiles are too few for the first goods at 500 but enough for a ticket at 200. The refusal
    // of the ticket therefore comes from the full stock of 99,999,999 and not from the price.
    me.items[TILES].count = 250;
    me.items[TICKET].count = 99'999'999;
    me.stories[4'000'000'501].read = true;
    me.guides.erase(Tutorial::TRADE_SHOP);
    me.items[BUTTONS].count = 1000;
    // Seven copies of the card wait in the present box. They count towards what the card can still
    // take, so choosing all the copies on offer is refused further down.
    for (int copy = 0; copy < 7; ++copy)
      me.presents[++me.last_present] = {ItemType::CARD, 72000, 1, "", 2'145'906'000};
  });
  OpenCounters(journey);
  EXPECT_GT(UserData::Get()->m_OneTimeTradeShopStep, 0) << "told once";
  OpenCounter(journey, 0, 1);
  EXPECT_TRUE(TextOf(journey, LIST + "/Content/GoodsRow/Face/txt_SrcItemNum").starts_with("<color=#C40300>"));
  Choose(journey, DEAR_GOODS);
  Press(journey, "TradeCheck/Btn_OK");
  journey.WaitForPart("CardSceneCheckDialog");
  journey.Shot("lack");
  // One back key for the dialog about the missing tiles and one for the check beneath it.
  for (int windows = 0; windows < 2; ++windows) {
    journey.Back();
    journey.Wait(1.2);
  }
  Choose(journey, DEAR_GOODS + 1);
  Press(journey, "TradeCheck/Btn_OK");
  journey.Shot("full");
  Press(journey, DIALOG_OK);
  // A full stock closes the check and returns to the list. Too many copies of a card, at the end
  // of this test, leave it open so that the count can be lowered.
  EXPECT_FALSE(IsShown("TradeCheck"));
  EXPECT_TRUE(IsShown(LIST));
  WithPlayer([](sample::Player& me) { EXPECT_EQ(me.items[TILES].count, 250); });

  journey.Back();
  journey.Wait(1.5);
  OpenCounter(journey, 1, 3);
  Choose(journey, 4);
  ExpectSoldOut(journey);  // she has read the story at its event
  journey.Shot("read");

  journey.Back();
  journey.Wait(1.5);
  OpenCounter(journey, 0, 2);
  journey.Shot("buttons");
  Choose(journey, 1);
  Press(journey, "UseNum/Btn_All");
  Press(journey, "TradeCheck/Btn_OK");
  journey.Shot("too-many");
  Press(journey, DIALOG_OK);
  EXPECT_TRUE(IsShown("TradeCheck")) << "only one more can bloom";
  EXPECT_EQ(UserData::Get()->HaveItemNum(BUTTONS), 1000);
}

// Mondays at five the weekly counter is filled again; another closes some days later.
TEST_F(TradeTest, OpenCountersFollowTheDay) {
  // Three days after BEFORE_FIVE and still shortly before five, so ten minutes are enough to reach
  // the weekly refill.
  constexpr std::int64_t MONDAY = BEFORE_FIVE + 3 * Date::DAY;
  pilot::Journey journey("trade-days", Start("done"), MONDAY);
  WithPlayer([](sample::Player& me) {
    me.items[BADGES].count = 60;
    me.items[TILES].count = 5000;
  });
  OpenCounters(journey);
  OpenCounter(journey, 0, 4);
  Choose(journey, 0);
  Press(journey, "UseNum/Btn_All");
  Trade(journey);
  // What was just bought up has sunk from place 0 to place 2.
  Choose(journey, 2);
  ExpectSoldOut(journey);
  clock::AdvanceVirtual(TEN_MINUTES);
  Choose(journey, 2);
  journey.Shot("filled");
  Choose(journey, 0);
  Press(journey, "TradeCheck/Btn_OK");
  journey.WaitForPart("TradeComplete");
  Press(journey, "TradeComplete/Btn_OK");
  journey.Back();
  journey.Wait(1.5);

  OpenCounter(journey, 0, 2);
  // The days pass while the list is open. The next choice must bring a dialog and then the
  // counters, not a trade with a closed one.
  clock::AdvanceVirtual(3 * Date::DAY);
  Choose(journey, 0);
  journey.Shot("closed");
  Press(journey, DIALOG_OK);
  journey.Wait(1);
  EXPECT_TRUE(IsShown("Groups"));
  EXPECT_FALSE(IsShown("Goods"));

  // Another closes while she chooses how many.
  OpenCounter(journey, 0, 1);
  Choose(journey, 0);
  // This time the check is already open when the counter closes, so the news comes with the trade
  // itself. One press has to be enough to get back to the counters.
  clock::AdvanceVirtual(7 * Date::DAY);
  Press(journey, "TradeCheck/Btn_OK");
  Press(journey, DIALOG_OK);
  journey.Wait(1);
  journey.Shot("closed-too");
  EXPECT_TRUE(IsShown("Groups") && !IsShown("Goods")) << "she is told once";
}

}  // namespace
}  // namespace game
