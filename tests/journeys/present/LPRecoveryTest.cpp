// LP from drinks, jewels and the pass, by the button in the header. Two events have a drink on the first day.
#include "game/player/NowSubscriptionList.h"
#include "game/player/UserData.h"
#include "tests/journeys/GameVisit.h"
#include "tests/journeys/NewDay.h"
#include "tests/journeys/ScreenContents.h"

namespace game {
namespace {

class LPRecoveryTest : public GameVisit {
 protected:
  static constexpr int LEMONADE = 1001;
  static inline const std::string PANEL = "LPRecovery_EventDouble_Dialog/",
                                  COUNT = "LPRecoverySelect_Dialog/window_011/";

  // The home screen must be showing, as the button belongs to its header. Callers may tap a source
  // as soon as this returns.
  static void Open(pilot::Journey& journey) {
    journey.Tap("AddStaminaButton");
    journey.WaitForPart(PANEL);
    journey.Wait(0.6);
  }
  // The source is the end of a node name: "Event" for an event's drink, "1" for the ordinary
  // drinks, "2" for the pass or, when that is used up, jewels.
  static std::string Button(const std::string& source) {
    return PANEL + "Node_List_LPRecovery/Node_LPRecovery_" + source + "/Btn_LPRecovery";
  }
  static void Choose(pilot::Journey& journey, const std::string& source) {
    journey.Tap(Button(source));
    journey.Wait(1);
  }
  // Compares the whole text, line breaks included, before it closes the notice. The window beneath
  // stays open.
  static void ExpectNotice(pilot::Journey& journey, const std::string& text) {
    EXPECT_EQ(journey.WaitForPart("NormalDialog/UICanvas/dialog/txt_Info")->Get<Label>()->Text(), text);
    journey.Wait(0.5);
    journey.Tap("One_Btn/Btn_OK");
    journey.Wait(1);
  }
  // Returns only after the whole recovery window has gone, so the caller can open it afresh or go
  // on from the home screen.
  static void Finish(pilot::Journey& journey, const std::string& text) {
    EXPECT_EQ(journey.WaitForPart("LPRecovery_Complete/txt_Info")->Get<Label>()->Text(), text);
    journey.Wait(0.6);
    journey.Shot("done");
    journey.Tap("LPRecovery_Complete/Btn_OK");
    journey.WaitFor("the window to close", [] { return !scenes::FindAnywhere("LPRecoveryWindow"); });
    journey.Wait(1.5);
  }
};

TEST_F(LPRecoveryTest, JewelsAndDrinksAreCountedAndPaid) {
  pilot::Journey journey("lp-recovery", Start("done"), FIRST_DAY);
  WithPlayer([](sample::Player& me) {
    me.lp = 0;
    me.items[LEMONADE].count = 4;
  });
  GoHome(journey);
  UserData& user = *UserData::Get();
  // The client loaded its player in GoHome, so from here the balance has to be set on both sides,
  // here and on the server, to keep them equal.
  user.SetMc(120);
  WithPlayer([](sample::Player& me) { me.jewels = 120; });
  Open(journey);
  journey.Shot("sources");
  ExpectWords(PANEL);
  for (const auto& [source, isGrey] : {std::pair("Event", true), {"1", false}, {"2", false}})
    EXPECT_EQ(IsShown(Button(source) + "/Button/Disable"), isGrey) << source;
  // A grey source can still be tapped; it answers with a notice instead of a count.
  Choose(journey, "Event");
  ExpectNotice(journey, "口袋裡沒有這種道具。");

  Choose(journey, "2");
  // The 120 jewels reach for 100 and no further step, so Plus ends in the notice and the number
  // stays at 100. Paying it leaves 120 - 100 = 20.
  journey.Tap(COUNT + "UseNum/Btn_Plus");
  journey.Tap(COUNT + "UseNum/Btn_Plus");
  ExpectNotice(journey, "不能再多了。");
  journey.Shot("jewels");
  EXPECT_EQ(scenes::FindAnywhere(COUNT + "UseNum/label_UseNum/txt_UseNum")->Get<Label>()->Text(), "100");
  journey.Tap(COUNT + "Btn_OK");
  Finish(journey, "回復了100點LP。");
  EXPECT_EQ(user.coin(), 20);
  EXPECT_EQ(user.stamina, 100);

  Open(journey);
  EXPECT_TRUE(IsShown(PANEL + "txt_FullLP"));
  Choose(journey, "1");
  // Back closes only the count, so the same source can be chosen again without opening the window
  // anew.
  journey.Back();
  journey.Wait(1);
  Choose(journey, "1");
  // All takes the 4 drinks and Minus puts one back. Three drinks give 60 LP, 20 each, so one is
  // left and LP goes from 100 to 160, past the full mark.
  journey.Tap(COUNT + "UseNum/Btn_All");
  journey.Tap(COUNT + "UseNum/Btn_Minus");
  journey.Tap(COUNT + "Btn_OK");
  Finish(journey, "回復了60點LP。");
  EXPECT_EQ(user.HaveItemNum(LEMONADE), 1);
  EXPECT_EQ(user.stamina, 160);
}

TEST_F(LPRecoveryTest, ThePassPaysOnceADay) {
  // The start lies shortly before the hour at which the day changes, so that ten minutes are
  // enough to reach the next one.
  pilot::Journey journey("lp-pass", Start("done"), BEFORE_FIVE - 7 * Date::DAY);
  WithPlayer([](sample::Player& me) {
    me.lp = 0;
    me.passes[1] = true;
  });
  GoHome(journey);
  UserData& user = *UserData::Get();
  // Without jewels, the 50 LP below can only have come from the pass.
  user.SetMc(0);
  Open(journey);
  Choose(journey, "2");
  journey.Shot("pass");
  ExpectWords("LPRecoveryCheck_Dialog");
  journey.Tap("LPRecoveryCheck_Dialog/Btn_OK");
  Finish(journey, "回復了50點LP。");
  EXPECT_EQ(user.stamina, 50);
  EXPECT_FALSE(user.nowSubscriptionList->CheckStamina());
  user.SetMc(0);
  user.m_SubscrLastUpdateDate.reset();  // the server has counted too
  Open(journey);
  Choose(journey, "2");
  ExpectNotice(journey, "寶石不太夠。");
  journey.WaitForPart("ShopDiaBuyDialog");
  journey.Wait(1);
  user.SetMc(50);  // some are bought
  journey.Back();
  journey.Wait(1);
  EXPECT_FALSE(IsShown(Button("2") + "/Button/Disable"));
  // The window stays open over the change of day. The choice must look at the date anew and offer
  // the pass, although there are jewels to pay with now.
  clock::AdvanceVirtual(TEN_MINUTES);
  Choose(journey, "2");
  journey.Tap("LPRecoveryCheck_Dialog/Btn_OK");
  Finish(journey, "回復了50點LP。");

  user.SetMc(50);
  Open(journey);
  Choose(journey, "2");
  // This time the day changes while the jewel count is open. Its OK pays nothing and leads back to
  // the sources, where the pass is on offer again.
  clock::AdvanceVirtual(Date::DAY);
  journey.Tap(COUNT + "Btn_OK");
  journey.Wait(2);
  Choose(journey, "2");
  journey.Tap("LPRecoveryCheck_Dialog/Btn_OK");
  Finish(journey, "回復了50點LP。");
}

TEST_F(LPRecoveryTest, ADrinkThatHasJustExpiredLeavesTheWindowOpen) {
  pilot::Journey journey("lp-expired", Start("rich"), FIRST_DAY);
  WithPlayer([](sample::Player& me) { me.lp = 0; });
  GoHome(journey);
  WithPlayer([](sample::Player& me) {
    // Changed on the server after the client has loaded its items, so the client still offers the
    // drink and the server turns it down.
    for (auto& [id, item] : me.items) item.until = 1;
  });
  Open(journey);
  Choose(journey, "Event");
  journey.Shot("drink");
  journey.Tap(COUNT + "Btn_OK");
  ExpectNotice(journey, "這瓶飲料的期限\n剛剛過了。");
  EXPECT_EQ(UserData::Get()->stamina, 0);
  // Only the client's number is raised; the server still has 0 LP. The window is still open after
  // the first refusal, so another source can be tried directly.
  UserData::Get()->stamina = 900;
  Choose(journey, "2");
  ExpectNotice(journey, "LP已經裝不下了，先去多演幾場吧。");
}

}  // namespace
}  // namespace game
