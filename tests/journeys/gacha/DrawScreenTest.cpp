/*
 * Plays the recruiting screen from choosing a case to leaving the result, and checks prices,
 * points, cards and the number of requests against the sample server. A test sets up the player
 * before the start; changes to the tables wait until the client has loaded its own, and mostly
 * come before OpenDraws builds the screen from them. Change alters the client's and the server's
 * tables alike, while EndSale alters the server's alone, so that the client has to find out by
 * asking. Counting requests shows what was refused before anything was sent, or sent twice.
 */
#include "engine/net/Http.h"
#include "game/assets/Sound.h"
#include "game/card/data/MCard.h"
#include "game/frame/SubScene.h"
#include "game/gacha/data/MGachaDrop.h"
#include "game/gacha/rules/GachaOffer.h"
#include "game/master/MUtility.h"
#include "game/master/MasterData.h"
#include "game/master/StrTable.h"
#include "game/player/NowSubscriptionList.h"
#include "game/player/Tutorial.h"
#include "game/story/data/MStoryMCTalkBackGroundConstData.h"
#include "game/util/Clocks.h"
#include "game/util/Texts.h"
#include "tests/journeys/ScreenContents.h"
#include "tests/journeys/WideScreen.h"
#include "tests/journeys/gacha/DrawVisit.h"

namespace game {
namespace {

// The first two pick out requests by a piece of their text, for counting, failing or holding back;
// the others are node paths.
constexpr char RUN[] = "prot=21600", LIST[] = "prot=21602", HISTORY[] = "Btn_CacheGacha/button_052_normal",
               BLUR[] = "Gacha3/Camera/BlurCamera";
// More failures than a test here could use up, so the fault lasts until its end.
constexpr int FOR_EVER = 1000;

class DrawScreenTest : public DrawVisit {
 protected:
  // Late enough that the Japanese clock shows an hour of 4, as WaitUntilFive demands, and early
  // enough to draw once before the day changes.
  static constexpr std::int64_t SHORTLY_BEFORE_FIVE = pilot::Journey::START + 20 * 3600 + 50 * 60;

  static UserData& User() { return *UserData::Get(); }

  // While the screen is open.
  static void WaitUntilFive(pilot::Journey& journey) {
    const auto hour = [] { return Util::JapaneseDate().Hour(); };
    // A failed ASSERT leaves this helper but not the test that called it. The check is needed
    // because from another hour the wait below could run out, or succeed without a change of day.
    ASSERT_EQ(hour(), 4);
    // Up to 600 seconds, the ten minutes from ten to five.
    journey.WaitFor("five o'clock", [&] { return hour() == 5; }, 600);
  }

  // Takes numbers of cases, not of goods, and ends whatever a case sells by moving its end to time
  // zero. The client's tables keep the old dates.
  void EndSale(const std::set<int>& cases) {
    m_World.WithWorld([&](sample::World& world) {
      for (const auto& [id, goods] : world.AllTables().draws->GetAll()) {
        if (cases.contains(goods->gacha_id)) goods->end_date = Date(std::int64_t{0});
      }
    });
  }

  // In the tables of both sides.
  void Change(int goods_id, const std::function<void(MGachaGoodsOne&)>& change) {
    // The function runs twice, once for each side's row, so it should depend on nothing but the
    // row it is given. The client's tables must be loaded and the goods must exist in both.
    change(*MasterData::Get()->mGachaGoods->GetAll().Get(goods_id));
    m_World.WithWorld(
        [&](sample::World& world) { change(*world.AllTables().draws->GetAll().Get(goods_id)); });
  }

  static void PickFirstCard(pilot::Journey& journey) {
    journey.WaitForPart("CardList1");
    journey.Wait(1);
    journey.Shot("picker");
    // Rows that are not active are passed over, and the first active one is renamed so that the
    // path below fits it alone. At least one active row is needed.
    const auto rows =
        scenes::FindAnywhere("CardList1/Safe/window_011/ScrollV/ScrollV/Scroll/Content")->Children();
    (*std::ranges::find_if(rows, [](const Ref<Node>& row) { return row->Active(); }))->SetName("First");
    Touch(journey, "Content/First/Node_card_1/card_000_dummy");
    journey.Wait(0.5);
  }
  // The name is looked up in the list of tickets, so it has to be the one shown there. What the
  // tap leads to is left to the caller: a question of how many, a price or a choice of card.
  static void UseTicket(pilot::Journey& journey, const std::string& name) {
    Touch(journey, TICKET);
    journey.Shot("tickets");
    Touch(journey,
          RowWith("GachaTicketSelect_1/window_011/ScrollV/ScrollV/Scroll/Content", name) + "/window_013_a");
  }
};

TEST_F(DrawScreenTest, ShowsEachCaseWithItsPages) {
  pilot::Journey journey("draw-cases", StartAs("rich", [](sample::Player& me) { me.friend_points = 5000; }));
  GoToDraws(journey);
  journey.Shot("last-bus");
  ExpectWords("Gacha3");
  ExpectPictures("Gacha3");
  EXPECT_TRUE(Shows(TEN, "1500"));
  EXPECT_TRUE(Shows("PtExchange", "120/100"));
  EXPECT_TRUE(IsShown("MainArea/movie"));
  // Long enough for the backgrounds to change by themselves.
  journey.Wait(5);
  EXPECT_FALSE(IsShown("MainArea/movie")) << "the second background has no film";
  journey.Shot("second-background");
  journey.Drag("BgImgCanvas/Mask", {200, 0});
  journey.Wait(1);
  EXPECT_TRUE(IsShown("MainArea/movie")) << "a swipe turns back";
  journey.Tap("movie/Btn_movieplay");
  journey.WaitForPart("GachaMovie");
  journey.Wait(5);
  journey.Shot("film");
  journey.WaitFor("the film's end", [] { return !IsShown("GachaMovie"); });
  journey.Wait(1);

  Touch(journey, "Btn_Provide/button_013_normal");
  journey.Shot("rates");
  // Opening the page must fetch it once, and for the case on show; the number in the address is
  // checked along with the count.
  EXPECT_EQ(m_World.RequestCount("php/gacha_rate?gacha_id=2000"), 1);
  journey.Back();
  journey.Wait(1);
  Touch(journey, "Btn_Detail/button_013_normal");
  journey.Shot("details");
  EXPECT_EQ(m_World.RequestCount("web/gacha/last_bus"), 1);
  journey.Back();
  journey.Wait(1);
  Touch(journey, "Safe/window_032/TokuteishoutorihikiButton");
  journey.Shot("legal-notice");
  EXPECT_TRUE(IsShown("SelectLaw"));
  journey.Back();
  journey.Wait(1);

  ChooseCase(journey, 1000);
  journey.Shot("friends");
  ExpectWords("Gacha3");
  EXPECT_FALSE(IsShown("Btn_Provide/button_013_normal"));
  journey.Drag("Case_2000/Node/button_050_normal", {0, 200});
  journey.Wait(1);
  journey.Shot("birthday");
  EXPECT_TRUE(IsShown("BtnArea/BirthdayPoint"));
  const auto alpha = [](const char* label) {
    return scenes::FindAnywhere(Format("{0}/Button/{1}", TEN, label))->Get<CanvasGroup>()->Alpha();
  };
  // The two labels fade into one another on the same button. Waiting for exactly 1 and 0 skips the
  // moments when both can be seen, and the second wait shows that they go on taking turns.
  journey.WaitFor("the second label", [&] { return alpha("BirthdayPoint") == 1 && alpha("SRkakutei") == 0; });
  journey.Shot("second-label");
  journey.WaitFor("the first again", [&] { return alpha("BirthdayPoint") == 0 && alpha("SRkakutei") == 1; });
  Touch(journey, "BirthdayPoint/Point/Btn_RewardList/button_040_normal");
  journey.WaitForPart("TradeShop");
  journey.Wait(1);
  journey.Shot("birthday-trades");
  journey.Back();
  journey.WaitFor("the trades to close", [] { return !IsShown("TradeShop"); });
  journey.Wait(1);
  // The trade shop lay over this screen, so its title has to be back once the shop has closed.
  EXPECT_TRUE(Shows("TitleBaseObj", STR_TABLE::GACHA_TEXT_NAME()));
  constexpr Vec2 OVER_THE_LIST{150, 450};
  // One step of the wheel over the list has to bring another case on show, as the drag did before.
  pointer::FeedScroll(OVER_THE_LIST, {0, -1});
  journey.Wait(1);
  journey.Shot("charter");
  EXPECT_TRUE(Shows(TICKET, "5000Pt"));
  journey.Back();
  journey.WaitForPart(HOME);
}

TEST_F(DrawScreenTest, OneTenAndThirtyArePaidAndKept) {
  pilot::Journey journey("draw-paid", StartAs("done", [](sample::Player& me) {
                           me.jewels = 9000;
                           // With 95 points the single draw makes 96 and the ten make 106, so the
                           // limit of 100 is passed in the second draw and not in the first.
                           me.draw_points[2000] = 95;
                         }));
  GoToDraws(journey);
  const int jewels = User().coin();
  Touch(journey, TEN);
  journey.Shot("confirm");
  EXPECT_TRUE(Shows(WINDOWS, "消費1500個寶石，進行10次招募。"));
  EXPECT_TRUE(Shows(WINDOWS, Util::CommaString(jewels - 1500)));
  journey.Back();
  journey.Wait(1);
  EXPECT_EQ(m_World.RequestCount(RUN), 0);

  Draw(journey, ONE);
  EXPECT_EQ(Sound::Get()->GetPlayBgm(), Sound::Address::MENU);
  // Forgets the windows answered after the single draw, so that the count below belongs to the
  // draw of ten.
  m_Agreed.clear();
  Touch(journey, TEN);
  Press(journey, WINDOWS, "招募");
  SkipToResult(journey);
  EXPECT_TRUE(Shows(RESULT, MasterData::Texts().scout_omake()));
  ExpectPictures(RESULT);
  LeaveResult(journey);
  EXPECT_EQ(m_Agreed.size(), 2u) << "her points are enough for a card, and a link skill has grown";
  // 150 for the single draw and 1500 for the ten.
  EXPECT_EQ(User().coin(), jewels - 1650);
  EXPECT_TRUE(Shows("PtExchange", "106/100"));

  Touch(journey, "Btn_Omake/button_094_normal");
  journey.Shot("bonus");
  const auto marks = scenes::FindAnywhere("BonusList")->GetAllBelow<Image>(false);
  EXPECT_EQ(
      std::ranges::count(marks, "icon_itemGet", [](const Ref<Image>& one) { return one->GetNode()->Name(); }),
      1);
  Press(journey, "BonusList", "確定");

  // The history is opened twice but asked for once, as the count after the loop shows: the second
  // time it comes from what the client has kept.
  for (int time = 0; time < 2; ++time) {
    Touch(journey, HISTORY);
    EXPECT_TRUE(Shows("HistoryDialog", "招募十次"));
    if (time == 0) journey.Shot("history");
    Press(journey, "HistoryDialog", "確定");
  }
  EXPECT_EQ(m_World.RequestCount("prot=21601"), 1);

  constexpr int CAKE = 8101;
  const int cakes = User().HaveItemNum(CAKE);
  ChooseCase(journey, 3000);
  journey.Shot("birthday");
  // In this case the place of the ticket button holds the draw of thirty. It costs 4500 jewels and
  // brings 30 points.
  Draw(journey, TICKET);
  EXPECT_EQ(User().coin(), jewels - 1650 - 4500);
  EXPECT_EQ(recruit::HeldPoints(3000), 30);
  EXPECT_EQ(User().HaveItemNum(CAKE), cakes + 3) << "as many as three draws of ten bring";
  ExpectSameCardsAsServer();
  Touch(journey, HISTORY);
  // The history kept from before must not hide the draw made since.
  EXPECT_TRUE(Shows("HistoryDialog", "生日包車"));
  Press(journey, "HistoryDialog", "確定");
  journey.Tap("BottomMiddle/HomeButton");
  AgreeUntilHome(journey);
}

TEST_F(DrawScreenTest, TooFewJewelsLeadToTheShop) {
  pilot::Journey journey("draw-lack", Start("edge"));
  GoToDraws(journey);
  // One jewel short of a single draw. For ten, the window shows 149 - 1500, that is -1351.
  EXPECT_EQ(User().coin(), 149);
  Touch(journey, TEN);
  journey.Shot("lack");
  EXPECT_TRUE(Shows("GachaLackJewel", Util::CommaString(User().coin() - 1500)));
  Press(journey, WINDOWS, "取消");
  Touch(journey, DAILY);
  // The daily seat takes paid jewels, of which she has none, so the whole price of 50 is lacking.
  EXPECT_TRUE(Shows("GachaLackPaidJewel", "-50"));
  Press(journey, WINDOWS, "看看禮盒");
  journey.WaitForPart("ShopDiaBuyDialog");
  journey.Wait(1);
  ExpectWords("ShopDiaBuyDialog");
  EXPECT_EQ(m_World.RequestCount(RUN), 0);
}

TEST_F(DrawScreenTest, OtherScreensTellOfTooFewJewelsToo) {
  // The using-declaration makes the name public here, yet the pointer taken through it is still
  // one to a member of SubScene. That is why it can be applied to the home scene, which is no
  // Opener.
  struct Opener : SubScene {
    using SubScene::GachaLackJewelSceneDialog;
  };
  pilot::Journey journey("draw-lack-elsewhere", Start("done"));
  GoHome(journey);
  const Ref<SubScene> home = Home();
  for (const bool goesShopping : {false, true}) {
    home->StartRoutine((*home.*&Opener::GachaLackJewelSceneDialog)(1200, -300, false, true));
    journey.Wait(1);
    journey.Shot("window");
    EXPECT_TRUE(Shows("GachaLackJewelScene", "1,200") && Shows("GachaLackJewelScene", "-300"));
    Press(journey, "GachaLackJewelScene", goesShopping ? "看看禮盒" : "取消");
    // Cancelling must not open the shop. It comes first, since the second round ends inside the
    // shop.
    EXPECT_EQ(IsShown("ShopDiaBuyDialog"), goesShopping);
  }
}

TEST_F(DrawScreenTest, TheFreeDrawComesOnceADay) {
  pilot::Journey journey("draw-daily", StartAs("done", [](sample::Player& me) { me.friend_points = 250; }));
  GoHome(journey);
  // Puts the ticket's goods among those paid with friend points, where their place must still not
  // show a price in points.
  Change(200020, [](MGachaGoodsOne& ticket) {
    ticket.gacha_id = 1000;
    ticket.gacha_type = MGachaGoods::Type::FRIEND;
  });
  OpenDraws(journey);
  ChooseCase(journey, 1000);
  EXPECT_TRUE(IsShown("Case_1000/Node/DailyFree"));
  EXPECT_FALSE(Shows(TICKET, "Pt"));
  Touch(journey, DAILY);
  Press(journey, WINDOWS, "招募");
  SkipToResult(journey);
  journey.Shot("result");
  // The free draw leaves the 250 points alone. The repeat costs 200, which leaves 50, too few for
  // another single draw.
  EXPECT_EQ(User().friendPoint, 250);

  // Once again costs points.
  Press(journey, RESULT, "再一次");
  journey.Shot("again");
  Press(journey, WINDOWS, "招募");
  SkipToResult(journey);
  LeaveResult(journey);
  EXPECT_EQ(User().friendPoint, 50);

  EXPECT_FALSE(IsShown("Case_1000/Node/DailyFree"));
  EXPECT_TRUE(IsShown("BtnArea/FriendPt"));
  journey.Shot("used-up");
  Touch(journey, DAILY);
  EXPECT_TRUE(Shows("SimpleDialog", "今日可購買數量已全數購入。"));
  Touch(journey, DIALOG_OK);
  Touch(journey, ONE);
  EXPECT_TRUE(Shows("SimpleDialog", "數量不足。"));
  // The free draw and its repeat. The two taps refused afterwards have sent nothing.
  EXPECT_EQ(m_World.RequestCount(RUN), 2);
}

TEST_F(DrawScreenTest, TheNextFreeDrawComesAtFive) {
  pilot::Journey journey("draw-five", StartAs("done", [](sample::Player&) {}), SHORTLY_BEFORE_FIVE);
  GoToDraws(journey);
  ChooseCase(journey, 1000);
  Draw(journey, DAILY);
  // The screen stays open over the change of day, so it has to offer the free draw again without
  // being entered anew.
  WaitUntilFive(journey);
  Draw(journey, DAILY);
  EXPECT_EQ(m_World.RequestCount(RUN), 2);
  journey.Shot("after");
}

TEST_F(DrawScreenTest, APassPaysForTheDailySeat) {
  pilot::Journey journey("draw-pass", StartAs("done", [](sample::Player& me) { me.passes[1] = true; }),
                         SHORTLY_BEFORE_FIVE);
  GoToDraws(journey);
  journey.Shot("free");
  EXPECT_TRUE(IsShown("Case_2000/Node/DailyFree"));
  // This request fails throughout, and the draw has to go through in spite of it.
  m_World.Fail(sample::Fault::ERROR, "prot=20911", FOR_EVER);
  Draw(journey, DAILY);
  EXPECT_EQ(recruit::HeldPoints(2000), 1);
  EXPECT_FALSE(IsShown("Case_2000/Node/DailyFree") || IsShown(DAILY));
  Draw(journey, ONE);  // which she pays herself

  // Still on sale in the client's own tables, the case can leave the list only if the client goes
  // by what the server says.
  EndSale({1000});
  WaitUntilFive(journey);
  ChooseCase(journey, 3000);
  EXPECT_TRUE(IsShown("Case_2000/Node/DailyFree") && !IsShown("Case_1000"));
  EXPECT_FALSE(IsShown(DAILY)) << "the case that was chosen stays on show";
  ChooseCase(journey, 2000);
  Touch(journey, DAILY);
  User().nowSubscriptionList->subscriptionList.clear();  // the pass ends before she has answered
  Press(journey, WINDOWS, "招募");
  journey.WaitForPart(DIALOG);
  // The free draw and the one she paid for. With the pass gone between question and answer, a
  // third must not be sent.
  EXPECT_EQ(m_World.RequestCount(RUN), 2);
}

TEST_F(DrawScreenTest, APassPaysForWhatItMayAndNothingElse) {
  pilot::Journey journey("draw-pass-price", StartAs("done", [](sample::Player& me) {
                           me.passes[1] = true;
                           me.paid_jewels = 1500;
                         }));
  GoHome(journey);
  // Swapping the two prices makes the ten cost paid jewels. The pass must not cover them, so the
  // question still names all 1500.
  Change(200010, [](MGachaGoodsOne& ten) { std::swap(ten.price_mc, ten.price_rm); });
  Change(200001, [](MGachaGoodsOne& five) {
    five.lot_count = 5;
    five.can_use_benefit = true;
  });
  OpenDraws(journey);
  Touch(journey, TEN);
  EXPECT_TRUE(Shows(WINDOWS, "消費1500個付費寶石"));
  journey.Back();
  journey.Wait(1);

  journey.Shot("five");
  // The button goes on showing the ordinary price of 150; that the pass pays is told in the
  // question, which says 0.
  EXPECT_TRUE(Shows(ONE, "招募5次") && Shows(ONE, "150"));
  const int jewels = User().coin();
  Touch(journey, ONE);
  EXPECT_TRUE(Shows(WINDOWS, "消費0個寶石，進行5次招募。"));
  Press(journey, WINDOWS, "招募");
  SkipToResult(journey);
  LeaveResult(journey);
  EXPECT_EQ(User().coin(), jewels);
  Touch(journey, ONE);
  // The pass has paid once, so the same draw now costs its price.
  EXPECT_TRUE(Shows(WINDOWS, "消費150個寶石，進行5次招募。"));
}

TEST_F(DrawScreenTest, AnOfferForTwoTimesLeadsToTheNextAndItsCaseToAnotherPlace) {
  pilot::Journey journey("draw-offer", StartAs("done", [](sample::Player& me) { me.jewels = 4000; }));
  GoHome(journey);
  // The offer may be bought twice and stands first; the goods changed next require it and take its
  // place once it is used up.
  Change(300010, [](MGachaGoodsOne& offer) {
    offer.buy_limit = 2;
    offer.sort = 1;
    offer.n_point = 0;
  });
  Change(300001, [](MGachaGoodsOne& next) {
    next.lot_count = 10;
    next.sort = 33;
    next.require_gacha_goods_id = 300010;
  });
  OpenDraws(journey);
  ChooseCase(journey, 1000);
  ChooseCase(journey, 3000);
  Draw(journey, TEN);
  EXPECT_TRUE(Shows(TEN, "1500"));
  Draw(journey, TEN);
  // The second half is needed because "150" is also found within "1500".
  EXPECT_TRUE(Shows(TEN, "150") && !Shows(TEN, "1500"));
  journey.Shot("next");
  ChooseCase(journey, 2000);
  EXPECT_TRUE(IsShown("Btn_Omake/button_094_normal")) << "the banner leads to its own case";
}

TEST_F(DrawScreenTest, PointsBuyOneCard) {
  pilot::Journey journey("draw-points",
                         StartAs("done", [](sample::Player& me) { me.draw_points[2000] = 120; }));
  GoHome(journey);
  // Each of these cards is also a prize that only a draw brings.
  const auto addToDraws = [](const MGachaDrop& prizes) {
    for (int id = 200001; id <= 200004; ++id)
      const_cast<MGachaDropOne&>(*prizes.Get(id)).card_id = prizes.Get(id + 10)->card_id;
  };
  addToDraws(*MasterData::Get()->mGachaDrop);
  m_World.WithWorld([&](sample::World& world) { addToDraws(*world.AllTables().draw_prizes); });
  OpenDraws(journey);
  Touch(journey, "Btn_Pt/button_010_normal");
  PickFirstCard(journey);
  journey.Shot("confirm");
  ExpectWords(WINDOWS);
  Press(journey, WINDOWS, "交換");
  SkipToResult(journey);
  LeaveResult(journey);
  // 120 points less the price of 100. The 20 left are too few for the second try, which must be
  // stopped before it is sent: the count stays at 1.
  EXPECT_TRUE(Shows("PtExchange", "20/100"));
  ExpectSameCardsAsServer();
  Touch(journey, HISTORY);
  EXPECT_TRUE(Shows("HistoryDialog", "末班車招募"));
  Press(journey, "HistoryDialog", "確定");

  Touch(journey, "Btn_Pt/button_010_normal");
  PickFirstCard(journey);
  Press(journey, WINDOWS, "交換");
  EXPECT_TRUE(Shows("NormalDialog", "點數不夠"));
  EXPECT_EQ(m_World.RequestCount("prot=21604"), 1);
}

TEST_F(DrawScreenTest, TicketsDrawOrLetThePlayerChoose) {
  pilot::Journey journey("draw-tickets", StartAs("done", [](sample::Player& me) {
                           me.items[4001].count = 12;
                           me.items[4002].count = 1;
                           // At zero, the guide to choosing a card comes up when the tickets are
                           // opened.
                           me.guides[Tutorial::SELECT_GACHA] = 0;
                         }));
  GoToDraws(journey);
  // Sets which goods must be bought before the seat ticket can be used; 0 asks for none. It is
  // called with the screen open, so the list of tickets has to look at the condition when it
  // opens.
  const auto waitFor = [&](int goods_id) {
    Change(200030, [=](MGachaGoodsOne& choice) { choice.require_gacha_goods_id = goods_id; });
  };
  waitFor(recruit::DailyScout::JEWELSCOUT);
  Touch(journey, TICKET);
  journey.WaitForPart("HowToPlay2");
  journey.Wait(1);
  Press(journey, "HowToPlay2", "知道了");
  EXPECT_FALSE(Shows(WINDOWS, "對號座車票")) << "it is locked";
  Press(journey, WINDOWS, "取消");
  waitFor(0);

  UseTicket(journey, "招募車票");
  journey.Shot("count");
  Press(journey, WINDOWS, "用十張");
  SkipToResult(journey);
  LeaveResult(journey);
  // 12 tickets less 10. The two that are left cannot pay for another ten.
  EXPECT_EQ(User().HaveItemNum(4001), 2);
  EXPECT_EQ(recruit::HeldPoints(2000), 10);

  UseTicket(journey, "招募車票");
  Press(journey, WINDOWS, "用十張");
  EXPECT_TRUE(Shows("NormalDialog", "車票不夠"));
  Agree(journey);
  journey.Wait(1);
  Press(journey, WINDOWS, "取消");

  // The last two tickets now pay for a single draw, so the price has to be read from the goods and
  // not taken as one ticket for one draw.
  Change(200020, [](MGachaGoodsOne& draw) { draw.ticket_item_qty = 2; });
  UseTicket(journey, "招募車票");
  EXPECT_TRUE(Shows(WINDOWS, "消費招募車票2張，進行1次招募。"));
  Press(journey, WINDOWS, "招募");
  SkipToResult(journey);
  LeaveResult(journey);
  EXPECT_EQ(User().HaveItemNum(4001), 0) << "not ten times, as before";

  UseTicket(journey, "對號座車票");
  PickFirstCard(journey);
  journey.Shot("confirm");
  EXPECT_TRUE(IsShown(BLUR));
  EXPECT_TRUE(Shows(WINDOWS, "【燈塔的小號】丁亮"));
  Press(journey, WINDOWS, "招募");
  SkipToResult(journey);
  LeaveResult(journey);
  EXPECT_EQ(User().HaveItemNum(4002), 0);
  // The newest draw stands first in the server's history. Its card is the one picked, which shows
  // that the choice was sent along.
  WithPlayer([](sample::Player& me) { EXPECT_EQ(me.draw_history.front().prizes.front().card, 13000); });
  ExpectSameCardsAsServer();

  // The season ends while the screen is open.
  for (const auto& goods : MasterData::Get()->mGachaGoods->GetList(2000)) {
    if (goods->end_date) const_cast<MGachaGoodsOne&>(*goods).end_date = Date(std::int64_t{0});
  }
  Touch(journey, TICKET);
  journey.Shot("season-over");
  EXPECT_TRUE(Shows("SimpleDialog", "招募的內容更新了。"));
}

TEST_F(DrawScreenTest, TicketsAreUsedAsOftenAndAsManyAsWasSaid) {
  pilot::Journey journey("draw-ticket-price",
                         StartAs("done", [](sample::Player& me) { me.items[4001].count = 40; }));
  GoHome(journey);
  // Moves the other goods to case 4000, so that case 3000 stands or falls with its ticket.
  for (const int goods : {300001, 300010, 300030}) Change(goods, [](auto& one) { one.gacha_id = 4000; });
  Change(200020, [](MGachaGoodsOne& ticket) {
    ticket.gacha_id = 3000;
    ticket.ticket_item_qty = 12;
    ticket.buy_limit = 1;
  });
  OpenDraws(journey);
  ChooseCase(journey, 3000);
  UseTicket(journey, "招募車票");
  EXPECT_TRUE(Shows(WINDOWS, "消費招募車票12張，進行1次招募。"));
  Press(journey, WINDOWS, "招募");
  SkipToResult(journey);
  LeaveResult(journey);
  // 40 less the 12 that a single draw costs here. With a limit of one, the next try is refused
  // although enough tickets are left.
  EXPECT_EQ(User().HaveItemNum(4001), 28);
  Touch(journey, TICKET);
  EXPECT_TRUE(Shows("SimpleDialog", "可購買數量已全數購入。")) << "the case stays for its points";
  Touch(journey, DIALOG_OK);

  // Takes away the client's points for the case, the last thing that kept it on show. The way to
  // the shop and back makes the screen look again.
  User().SetInfoCeilpts(0, 3000);
  Touch(journey, "AddDiaButton");
  journey.Back();
  journey.Wait(2);
  journey.Shot("next-case");
  EXPECT_FALSE(IsShown("Case_3000"));
  EXPECT_TRUE(Shows("Gacha3/UICanvas", "有多少友情點數")) << "the next one has taken its place";
}

TEST_F(DrawScreenTest, ALostReplyIsPaidAndDeliveredOnce) {
  pilot::Journey journey("draw-lost", StartAs("done", [](sample::Player& me) { me.jewels = 4000; }));
  GoToDraws(journey);
  const int jewels = User().coin();
  m_World.Fail(sample::Fault::CUT, RUN);
  Draw(journey, TEN);
  // The first request and its repeat. Were the repeat treated as a new draw, 3000 jewels would be
  // gone and the history would hold two entries.
  EXPECT_EQ(m_World.RequestCount(RUN), 2);
  EXPECT_EQ(User().coin(), jewels - 1500);
  WithPlayer([](sample::Player& me) { EXPECT_EQ(me.draw_history.size(), 1u); });
  ExpectSameCardsAsServer();

  // One that brings nothing is no draw.
  m_World.Fail(sample::Fault::EMPTY, RUN);
  Touch(journey, TEN);
  Press(journey, WINDOWS, "招募");
  journey.WaitForPart(DIALOG);
  EXPECT_FALSE(IsShown("ExplanationBoard"));
  EXPECT_EQ(User().coin(), jewels - 1500);
}

// The list that the screen asks for after a draw does not matter to who has paid.
TEST_F(DrawScreenTest, WithoutAListThePaidDrawIsShownAllTheSame) {
  constexpr char SIGN[] = "LoadEffectConnect";
  pilot::Journey journey("draw-no-list", StartAs("done", [](sample::Player& me) { me.jewels = 1500; }));
  GoToDraws(journey);
  m_World.Fail(sample::Fault::ERROR, LIST, FOR_EVER);
  // Held back for three seconds so that the connecting sign can be seen before the answer comes.
  http::HoldBack(RUN, 3);
  Touch(journey, TEN);
  Press(journey, WINDOWS, "招募");
  EXPECT_TRUE(IsShown(SIGN));
  journey.Shot("connecting");
  SkipToResult(journey);
  EXPECT_FALSE(IsShown(SIGN));
  LeaveResult(journey);
  // The points of the draw have to be shown although the list asked for afterwards fails each
  // time.
  EXPECT_TRUE(Shows("PtExchange", "10/100"));
  ExpectSameCardsAsServer();

  // What is tapped while the history is on its way leads nowhere.
  http::HoldBack("prot=21601", 3);
  Touch(journey, HISTORY);
  constexpr Vec2 HOME_TAB{97, 50};
  journey.TapAt(HOME_TAB);
  // Longer than the three seconds of the delay, so that the history has arrived. The wait after
  // closing it gives a tap that was merely put off the time to take effect.
  journey.Wait(4);
  Press(journey, "HistoryDialog", "確定");
  journey.Wait(3);
  EXPECT_TRUE(IsShown("Gacha3/UICanvas"));
  http::StopHoldingBack();
}

TEST_F(DrawScreenTest, MissingPicturesDoNotKeepThePlayerFromTheResult) {
  // The missing pictures are announced beforehand. The first name is the number 999999 set below,
  // filled up to nine digits.
  MayLack({"bg_card_000999999", "nowhere"});
  pilot::Journey journey("draw-no-pictures", StartAs("done", [](sample::Player& me) { me.jewels = 4000; }));
  GoToDraws(journey);
  for (const auto& [id, card] : MasterData::Get()->mCard->GetAll()) card->bg_image = 999999;
  for (const auto& [id, town] : MasterData::Get()->mStoryMCTalkBackGroundConstData->GetAll())
    town->top_ = "nowhere";
  Touch(journey, TEN);
  Press(journey, WINDOWS, "招募");
  journey.WaitForPart("ExplanationBoard");
  journey.Wait(0.5);
  // A swipe moves the scene on to the towns, whose pictures are missing too, before the first card
  // is awaited.
  journey.Drag("BusCanvas/ScreenButton", {400, 0});
  journey.Wait(2);
  journey.Shot("towns");
  journey.WaitForPart("Words/CardNameText");
  journey.Shot("card");
  SkipToResult(journey);
  journey.Shot("result");
  LeaveResult(journey);
  ExpectSameCardsAsServer();
}

TEST_F(DrawScreenTest, ACaseThatEndsMeanwhileTurnsItsPointsIntoMoney) {
  pilot::Journey journey("draw-ended", StartAs("done", [](sample::Player& me) {
                           me.jewels = 150;
                           me.draw_points = {{2000, 12}, {3000, 100}};
                         }));
  GoToDraws(journey);
  const int money = User().money, jewels = User().coin();
  EndSale({2000});
  Touch(journey, ONE);
  Press(journey, WINDOWS, "招募");
  Touch(journey, DIALOG_OK);
  journey.WaitForPart("GachaPointExchange");
  journey.Wait(1);
  journey.Shot("converted");
  EXPECT_TRUE(IsShown(BLUR));
  Press(journey, WINDOWS, "確定");
  // The 12 points come back as 1200 money, 100 for each, and the refused draw has cost no jewels.
  EXPECT_EQ(std::pair(User().coin(), User().money), std::pair(jewels, money + 1200));
  EXPECT_FALSE(IsShown("Case_2000"));

  // Points no longer buy its cards either.
  ChooseCase(journey, 3000);
  // Ended after the case was chosen, so the picker still opens and the refusal comes only with the
  // exchange.
  EndSale({3000});
  Touch(journey, "Btn_Pt/button_010_normal");
  PickFirstCard(journey);
  Press(journey, WINDOWS, "交換");
  EXPECT_TRUE(Shows("SimpleDialog", "招募的內容更新了。"));
  Touch(journey, DIALOG_OK);
  journey.WaitForPart("GachaPointExchange");
  journey.Wait(1);
  Press(journey, WINDOWS, "確定");
  EXPECT_FALSE(IsShown("Case_3000"));

  // With nothing on offer the screen still lets the player go.
  journey.Back();
  AgreeUntilHome(journey);
  // Together with 2000 and 3000, ended above, this leaves nothing on sale.
  EndSale({1000, 4000});
  OpenDraws(journey);
  journey.Shot("empty");
  EXPECT_FALSE(IsShown(TEN) || IsShown(ONE));
  journey.Back();
  journey.WaitForPart(HOME);
}

TEST_F(DrawScreenTest, TheFirstDrawIsRepeatedUntilThePlayerKeepsIt) {
  // Declared before the journey and so destroyed after it: the wide screen lasts as long as the
  // journey does.
  const WideScreen phone;
  pilot::Journey journey("draw-first", Start("step-990"));
  GoToTitle(journey);
  journey.Tap(TITLE);
  AgreeUntil(journey, "Gacha3/TutorialCanvas/Arrow");
  journey.Shot("guided");
  // Both SR are the card that never blooms.
  MasterData::Get()->mGachaDrop = MGachaDrop::Create(
      "id,gacha_id,card_id,rarity\n200001,2000,11000,2\n200009,2000,82000,3\n200011,2000,13000,4\n");
  // Counted before the first draw, because the draws that are thrown away must change neither
  // number.
  const int cards = User().haveCard.Count(), jewels = User().coin();
  Touch(journey, TEN);
  SkipToResult(journey);
  journey.Shot("result");
  EXPECT_TRUE(Shows(RESULT, "×3")) << "badges in place of the second one";
  const Ref<Node> keep = scenes::FindAnywhere("GachaResult/window_011/Btn_OK_1/button_036_normal");
  EXPECT_EQ(keep->Need<Image>("Button/Normal/Face")->GetPicture(), LoadPicture("art/kit/button-main"))
      << "gold leads on, and throws no cards away";
  Press(journey, RESULT, "重抽");
  SkipToResult(journey);
  Press(journey, RESULT, "確定");
  journey.Shot("keep");
  // The answer that does not keep the cards. Up to here nothing may have been added to her cards
  // or sent to the server, as the two checks below show.
  Press(journey, "SimpleDialog", "進行招募");
  EXPECT_EQ(User().haveCard.Count(), cards);
  EXPECT_EQ(m_World.RequestCount("prot=21901") + m_World.RequestCount(RUN), 0);

  journey.Wait(2);
  Press(journey, RESULT, "確定");
  Press(journey, "SimpleDialog", "ＯＫ");
  while (Agree(journey)) journey.Wait(1);  // link skills may have grown
  journey.WaitFor("the next step", [] { return !IsShown("Gacha3"); });
  EXPECT_GE(User().m_TutorialStep, Tutorial::Step::SET_DEFAULT_DECK);
  EXPECT_GT(User().haveCard.Count(), cards);
  // The first draw is free, however often it is repeated.
  EXPECT_EQ(User().coin(), jewels);
  ExpectSameCardsAsServer();
}

}  // namespace
}  // namespace game
