// Goods for jewels and coins, packs and the pass.
#include "game/assets/Sound.h"
#include "game/player/NowSubscriptionList.h"
#include "game/shop/data/MPayment.h"
#include "game/shop/data/MPaymentItem.h"
#include "tests/journeys/NewDay.h"
#include "tests/journeys/ScreenContents.h"
#include "tests/journeys/shop/KioskVisit.h"

namespace game {
namespace {

// Buys at the kiosk through its windows and compares what the labels say with what the client's
// UserData and the sample world hold afterwards. A purchase goes from a shelf's button through
// Confirm, which passes the windows for count and price, to Finish, which checks and closes the
// last one. The player and the sales are mostly set up before GoHome. Refused purchases are told
// apart by the number of requests with prot=20901 that reached the world.
class KioskTest : public KioskVisit {
 protected:
  static constexpr int LEMONADE = 1001, ROSIN = 3201;

  // Gives what the last window says of the price and the first of the goods.
  static std::string Confirm(pilot::Journey& journey) {
    journey.Shot("count");
    journey.Tap("BuyConfirm/Btn_OK");
    journey.Wait(0.2);
    journey.TapAt(pointer::Position());  // a double click buys nothing
    journey.Wait(1.2);
    journey.Shot("check");
    // Both labels are read before the press below, while the window with the terms is still open.
    // Two lemonades give "60 for 檸檬汽水": the price is for the whole count, the name is that of the
    // first label in the list.
    const std::string terms =
        TextOf(journey, "PackBuyCheck/Price/txt_PriceNum") + " for " +
        scenes::FindAnywhere("PackBuyCheck/ScrollV/ScrollV/Scroll/Content")->GetBelow<Label>(false)->Text();
    Press(journey, "PackBuyCheck/Btn_OK");
    return terms;
  }
  static void Finish(pilot::Journey& journey, const std::string& name) {
    EXPECT_EQ(TextOf(journey, "PackBuyComplete/txt_ItemName"), name + "已購買。");
    journey.Wait(0.5);
    journey.Shot("bought");
    Press(journey, "PackBuyComplete/Btn_OK");
  }
};

TEST_F(KioskTest, GoodsAreBoughtUpToTheirLimitAndOnceEach) {
  // The journey starts shortly before five, so that a later step of ten minutes crosses the hour
  // at which the daily limits begin anew.
  pilot::Journey journey("kiosk-goods", Start("rich"), BEFORE_FIVE);
  constexpr int LULLABY = 11, SLEEPER = 1, WITH_AN_OFFER = 5;
  // What the sets are to deliver is taken from the player first; otherwise the checks for the
  // avatar, the music and the poster would hold without any purchase. The rank gets the present
  // time as the moment it was reached, and the offer 升級賀禮 is looked for later.
  WithPlayer([=](sample::Player& me) {
    me.avatars.owned.erase(2);
    me.music.owned.erase(LULLABY);
    me.posters.owned.erase(SLEEPER);
    me.poster = 2;
    me.rank = WITH_AN_OFFER;
    me.rank_times[me.rank] = clock::UnixSeconds();
  });
  GoHome(journey);
  OpenShop(journey);
  EXPECT_TRUE(Sound::Get()->IsPlayingVoice()) << "the clerk greets";
  // The reference shows the new values after each purchase, while the numbers copied below keep
  // those from before it.
  const UserData& user = *UserData::Get();
  const int jewels = user.mc, drinks = user.HaveItemNum(LEMONADE), rosin = user.HaveItemNum(ROSIN);
  const int money = user.money;
  EXPECT_NE(TextOf(journey, "txt_CharaLine"), "");
  EXPECT_TRUE(IsShown("Btn_Item/tab/Button/icon_001_new"));
  journey.Shot("recommended");

  ChooseTab(journey, "Item");
  journey.Shot("items");
  ExpectWords("ShopTop");
  ExpectPictures("LIST1");
  // There are two marks for what is new. The one on the tab goes when the tab is opened; the one
  // on the goods stays until they have been bought.
  EXPECT_FALSE(IsShown("Btn_Item/tab/Button/icon_001_new"));
  EXPECT_TRUE(IsShown(Place("檸檬汽水") + "/icon_001_new"));
  Press(journey, Place("檸檬汽水") + "/BuyButton");
  // The count starts at one, so a single plus makes two, at 30 jewels each.
  journey.Tap("UseNum/Btn_Plus");
  // The fault hits the purchase request itself. One confirmed purchase then leads to two requests,
  // but jewels may fall by 60 and lemonades rise by two just once.
  m_World.Fail(sample::Fault::CUT, "prot=20901");
  EXPECT_EQ(Confirm(journey), "60 for 檸檬汽水");
  Finish(journey, "檸檬汽水");
  EXPECT_EQ(m_World.RequestCount("prot=20901"), 2);
  EXPECT_EQ(user.mc, jewels - 60);
  EXPECT_EQ(user.HaveItemNum(LEMONADE), drinks + 2);
  // Five a day less the two just bought leave three; after five o'clock the label is back at five.
  EXPECT_EQ(TextOf(journey, Place("檸檬汽水") + "/Card/txt_Times"), "本日剩餘3次");
  EXPECT_FALSE(IsShown(Place("檸檬汽水") + "/icon_001_new"));

  journey.Tap(Place("松香五塊") + "/BuyButton", {0.3f, 0.3f});  // on the words of its tag
  journey.Wait(1);
  Press(journey, "UseNum/Btn_All");
  // The count is already at its limit after the button before, so one more has to bring the
  // message instead of a higher number.
  Press(journey, "UseNum/Btn_Plus");
  EXPECT_EQ(TextOf(journey, "NormalDialog/UICanvas/dialog/txt_Info"), "不能再多了。");
  Press(journey, "One_Btn/Btn_OK");
  Confirm(journey);
  Finish(journey, "松香五塊");
  // Fifteen pieces for 6000 coins come to 400 a piece. With the limit used up, the goods leave the
  // shelf and Place finds nothing.
  EXPECT_EQ(user.money, money - 6000);
  EXPECT_EQ(user.HaveItemNum(ROSIN), rosin + 15);
  EXPECT_EQ(Place("松香五塊"), "");
  clock::AdvanceVirtual(TEN_MINUTES);
  // Going to another tab and back makes the shelves show the goods of the new day.
  ChooseTab(journey, "Special");
  ChooseTab(journey, "Item");
  EXPECT_NE(Place("松香五塊"), "") << "at five it is back";
  EXPECT_EQ(TextOf(journey, Place("檸檬汽水") + "/Card/txt_Times"), "本日剩餘5次");
  Press(journey, Place("失物福袋") + "/BuyButton");
  Confirm(journey);
  Finish(journey, "失物福袋");
  Press(journey, "dialog_base/basewin/Btn_Cancel");  // not to be opened yet

  ChooseTab(journey, "Special");
  journey.Shot("special");
  EXPECT_NE(Place("升級賀禮"), "");
  Press(journey, Place("雨天組合") + "/BuyButton");
  Confirm(journey);
  Finish(journey, "雨天組合");
  // The avatar was taken away at the start, so having it now shows that the set delivered it.
  EXPECT_TRUE(user.IsHaveAvatar(2));
  Press(journey, Place("打瞌睡組合") + "/BuyButton");
  Confirm(journey);
  Finish(journey, "打瞌睡組合");
  EXPECT_TRUE(user.m_OpenGalleryMusicDict.Contains(LULLABY));
  EXPECT_EQ(std::ranges::count(user.GetOpenPosterList(), SLEEPER), 1);
  journey.Back();
  AgreeUntil(journey, HOME);
}

TEST_F(KioskTest, TooFewJewelsAndWhatIsOwnedBuyNothing) {
  pilot::Journey journey("kiosk-short", Start("done"));
  // Ends a sale by moving its last day to the day before the journey starts. The tables are handed
  // out as const, hence the cast; the parameter is generic so that it serves packs and goods, on
  // the client's side and the world's.
  const auto end = [](const auto& goods) {
    const_cast<std::optional<Date>&>(goods.end_date) = Date(pilot::Journey::START - Date::DAY);
  };
  m_World.WithWorld([&](sample::World& world) {
    // With every pack ended before the client goes home, the jewel window at the end of this test
    // has nothing to list.
    for (const auto& [id, pack] : world.AllTables().packs->GetAll()) end(*pack);
  });
  WithPlayer([](sample::Player& me) {
    // Ten jewels are too few for the set at 300, and avatar 2 is what the first set below
    // contains. That set is refused with a dialog before the window for the count can open.
    me.jewels = 10;
    me.avatars.Add(2);
  });
  GoHome(journey);
  OpenShop(journey);
  EXPECT_FALSE(IsShown("txt_CharaLine")) << "the clerk has not been met";
  ChooseTab(journey, "Special");
  journey.Shot("alone");
  Press(journey, Place("雨天組合") + "/BuyButton");
  EXPECT_FALSE(IsShown("BuyConfirm"));
  Press(journey, DIALOG_OK);

  // The colour tag is part of the label's text; it marks a price that the player can't pay.
  EXPECT_EQ(TextOf(journey, Place("出發組合") + "/Card/Price/txt_PriceNum"), "<color=#C40300>300</color>");
  Press(journey, Place("出發組合") + "/BuyButton");
  EXPECT_EQ(TextOf(journey, "BuyConfirm/Price/txt_PriceNum"), "<color=#C40300>300</color>");
  journey.Shot("too-dear");
  Press(journey, "BuyConfirm/Btn_OK");
  journey.WaitForPart("GachaLackJewelScene");
  journey.Shot("lack");
  journey.Back();
  journey.Wait(1.5);
  Press(journey, "BuyConfirm/Btn_Cancel");
  EXPECT_FALSE(IsShown("ShopDialog"));
  // Neither the owned set nor the one that was too dear may have reached the server.
  EXPECT_EQ(m_World.RequestCount("prot=20901"), 0);

  // A sale ends while the player chooses: the client knows it, or only the server does.
  WithPlayer([](sample::Player& me) { me.jewels = 9999; });
  // The line above changes the player in the world alone. The client has its own count, which must
  // rise as well, or it would go on refusing for lack of jewels.
  UserData::Get()->SetMc(9999);
  for (const int set : {1001, 1002}) {
    const std::string name = MasterData::Get()->mPaymentItem->Get(set)->name;
    Press(journey, Place(name) + "/BuyButton");
    // Set 1001 ends on both sides, so the client refuses by itself and the count of requests stays
    // 0. Set 1002 ends just in the world's tables, so one request goes out and is turned down. In
    // both cases the set has to vanish from the shelf.
    if (set == 1001) end(*MasterData::Get()->mPaymentItem->Get(set));
    m_World.WithWorld([&](sample::World& world) { end(*world.AllTables().goods->Get(set)); });
    Press(journey, "BuyConfirm/Btn_OK");
    Press(journey, "PackBuyCheck/Btn_OK");
    journey.Shot("sale-over");
    Press(journey, DIALOG_OK);
    EXPECT_EQ(m_World.RequestCount("prot=20901"), set == 1001 ? 0 : 1);
    EXPECT_EQ(Place(name), "");
  }
  // The request for the second set was refused, so it must not have cost a jewel.
  EXPECT_EQ(UserData::Get()->coin(), 9999);

  Press(journey, "AddDiaButton");
  journey.Shot("no-packs");
  EXPECT_TRUE(IsShown("DiaDialog"));
  EXPECT_TRUE(IsShown("DiaDialog/txt_noItem"));
}

TEST_F(KioskTest, PacksAndThePassAreExplained) {
  pilot::Journey journey("kiosk-pass", Start("done"));
  GoHome(journey);
  // GoHome answers the dialogs on its way and notes them in m_Agreed; the pass must have been
  // recommended exactly once.
  EXPECT_EQ(std::ranges::count(m_Agreed, "RecommendDialog_MonthlyPass/Btn_Cancel"), 1);
  UserData::Get()->SetDiaShop_(100001, 1, 1, 1, true);  // sold out when the home screen asked, and no more
  // Set back to 0 so that the shop gives its explanation on this visit; a step above 0 afterwards
  // shows that it did.
  UserData::Get()->m_OneTimeShopTopStep = 0;
  OpenShop(journey);
  EXPECT_GT(UserData::Get()->m_OneTimeShopTopStep, 0) << "told once";
  ChooseTab(journey, "Jewel");
  journey.Shot("packs");
  Press(journey, Place("出發紀念盒") + "/Btn_Info");
  journey.Shot("pack");
  Press(journey, "PassComplete/Btn_OK");
  Press(journey, Place("出發紀念盒") + "/BuyButton");
  journey.Shot("no-real-money");
  Press(journey, DIALOG_OK);
  ChooseTab(journey, "Subscribe");
  Press(journey, Place("七日通勤票") + "/Btn_Info");
  journey.Shot("day-pass");
  Press(journey, "PassComplete/Btn_OK");

  ChooseTab(journey, "MonthlyPass");
  journey.Shot("members");
  Press(journey, Place("定期票的寶石") + "/BuyButton");
  Press(journey, "ConfirmMonthlyPassDialog/Btn_OK");
  journey.Shot("pass");
  Press(journey, "Subsc/Btn_Buy");
  Press(journey, DIALOG_OK);
  Press(journey, "Benefit2/InfoButton");
  // The back key must leave the benefit's window in place: its title is read and its own button
  // pressed afterwards.
  journey.Back();
  journey.Wait(1);
  EXPECT_EQ(TextOf(journey, "MonthlyPassInfoDialog/UICanvas/window_011/label/txt_Title"), "免費補充LP");
  journey.Shot("benefit");
  Press(journey, "MonthlyPassInfoDialog/UICanvas/window_011/Btn_OK");
  Press(journey, "Subsc/Btn_Info");
  journey.Shot("notes");
  Press(journey, "Btn_MemberDetail");
  // The row is found by its question, not by its number, so the test doesn't depend on the order
  // of the questions.
  const std::string question = RowWith("Help/ScrollV/Scroll/Content", "定期票有哪些好處？");
  Press(journey, question + "/Header");
  EXPECT_TRUE(TextOf(journey, question + "/HelpDetail/txt_HelpDetail").starts_with("每天一次"));
  journey.Shot("questions");
  // Three windows lie over the shop by now, and each back key needs time for one to close. One
  // step too many would leave the shop itself.
  for (int windows = 0; windows < 3; ++windows) {
    journey.Back();
    journey.Wait(1.2);
  }
  EXPECT_FALSE(IsShown("ShopSubscDialog"));
  EXPECT_TRUE(IsShown("ShopTop"));
}

TEST_F(KioskTest, AMemberIsOfferedAPackAndUsesABenefit) {
  pilot::Journey journey("kiosk-member", Start("rich"));
  // With no LP at the start, the 50 expected below must come from the benefit.
  WithPlayer([](sample::Player& me) { me.lp = 0; });
  GoHome(journey);
  EXPECT_EQ(std::ranges::count(m_Agreed, "RecommendDialog_LimitedPack/Btn_Cancel"), 1);
  // Coming home has already used one benefit of the pass, so the uses are not empty before any
  // window is opened.
  WithPlayer([](const sample::Player& me) { EXPECT_FALSE(me.pass_uses.empty()) << "jewels of the day"; });
  Press(journey, "AddDiaButton");
  journey.Shot("packs");
  Press(journey, "DiaDialog/Btn_MonthlyPass");
  journey.Shot("held");
  Press(journey, "Subsc/Btn_Buy");
  EXPECT_EQ(TextOf(journey, "NormalDialog/UICanvas/dialog/txt_Info"), "已經有里拉定期票了，直接上車就好。");
  Press(journey, "One_Btn/Btn_OK");
  Press(journey, "Subsc/Btn_Cancel");
  Press(journey, "DiaDialog/Btn_Cancel");

  const UserData& user = *UserData::Get();
  // Kept to show that the recovery costs no jewels; afterwards the benefit has to count as used.
  const int jewels = user.coin();
  Press(journey, "AddStaminaButton");
  Press(journey, "Node_LPRecovery_2/Btn_LPRecovery");
  Press(journey, "LPRecoveryCheck_Dialog/Btn_OK");
  journey.WaitForPart("LPRecovery_Complete");
  EXPECT_GE(user.stamina, 50);
  EXPECT_EQ(user.coin(), jewels);
  EXPECT_FALSE(user.nowSubscriptionList->CheckStamina());
}

}  // namespace
}  // namespace game
