/*
 * Plays through the present box: taking everything or one thing, filtering and sorting, the scroll
 * position of a long list, and the guide's visit. Each test fills the box on the server's side
 * with Send before opening it, because the box shows what was there when it was loaded. The taps
 * then go through Press and Take, and the results are read both from the screen and from UserData.
 * Cards bring screens of their own, which WatchCardsUntil clears away until the wanted window
 * appears.
 */
#include "engine/ui/ScrollArea.h"
#include "game/player/HaveCard.h"
#include "game/player/Tutorial.h"
#include "tests/journeys/ScreenContents.h"
#include "tests/journeys/present/GiftVisit.h"

namespace game {
namespace {

class GiftTest : public GiftVisit {
 protected:
  static constexpr int LEMONADE = 1001, STICKER = 2001, NEW_CARD = 82000, OLD_CARD = 10000, COPIED = 33000;

  static std::string Count() { return TextOf(BOX + "txt_ItemNum2"); }
  static void Press(pilot::Journey& journey, const std::string& path, double seconds = 1) {
    journey.Tap(path);
    journey.Wait(seconds);
  }
  // Finds the row by a text in it, so the name must be one that no other row shows.
  static void Take(pilot::Journey& journey, const std::string& name) {
    Press(journey, RowWith(ROWS, name) + "/window_005_a/Btn_Recieve");
  }
  // Gives the screens that came on the way to the window.
  static std::set<std::string> WatchCardsUntil(pilot::Journey& journey, const std::string& window) {
    // Looks every half second, up to 200 times, and answers whichever screen is in the way. The
    // set also keeps the pictures to one of each kind. If the window never comes, it simply
    // returns what it saw, and the caller's next step has to notice.
    std::set<std::string> seen;
    for (int tries = 0; tries < 200 && !IsShown(window); ++tries, journey.Wait(0.5)) {
      if (IsShown("GachaEffect")) {
        journey.Wait(1);
        if (seen.insert("reveal").second) journey.Shot("reveal");
        journey.TapAt({667, 375});
      } else if (IsShown("BloomingDialog")) {
        journey.Wait(1);
        if (seen.insert("blooming").second) journey.Shot("blooming");
        journey.Back();
      } else {
        Agree(journey);
      }
    }
    journey.Wait(0.6);
    return seen;
  }
};

TEST_F(GiftTest, EveryKindIsTakenAtOnceAndWhatDoesNotFitStays) {
  pilot::Journey journey("gift-all", Start("done"));
  // The stickers are at their limit, so the one sent below can't be taken and has to stay in the
  // box.
  WithPlayer([](sample::Player& me) { me.items[STICKER].count = 99'999; });
  GoHome(journey);
  EmptyBox();
  using namespace ItemType;
  const int gifts[][3] = {{MONEY, 0, 1000},    {MONEY, 0, 234},       {DIA, 0, 50},
                          {PAIDDIA, 0, 5},     {FRIEND_POINT, 0, 30}, {ACHIEVEMENT, 3011, 1},
                          {AVATAR, 3, 1},      {MUSIC, 7, 1},         {BACKGROUND, 5, 1},
                          {POSTER, 2, 1},      {ITEM, STICKER, 1},    {CARD, OLD_CARD, 1},
                          {CARD, NEW_CARD, 1}, {CARD, OLD_CARD, 1},   {CARD, COPIED, 1},
                          {CARD, COPIED, 1},   {CARD, COPIED, 1}};
  for (const auto& [kind, thing, count] : gifts) Send(kind, thing, count);
  // 30 hours are shown as 1 day, the rest being dropped. The next one ended a second before the
  // start and must neither be listed nor taken.
  Send(ITEM, LEMONADE, 3, pilot::Journey::START + 30 * Date::HOUR);
  Send(ITEM, LEMONADE, 9, pilot::Journey::START - 1);
  const UserData& user = *UserData::Get();
  const int money = user.money, lemonade = user.HaveItemNum(LEMONADE);
  // Noted beforehand because the card is already owned: each of its two copies must raise it by
  // one. COPIED isn't owned yet, so its three copies make one card and two blooms.
  const int blooms = user.GetHaveCardId(OLD_CARD)->limitOver;
  OpenBox(journey);
  journey.Shot("box");
  ExpectPictures(ROWS);
  // 17 from the table and the lemonade that is still good; the expired one isn't counted.
  EXPECT_EQ(Count(), "18/100 件");
  EXPECT_EQ(TextOf(RowWith(ROWS, "檸檬汽水") + "/window_005_a/txt_Day"), "還剩1日");

  journey.Tap(BOX + "ButtonMove/Btn_All");
  EXPECT_EQ(WatchCardsUntil(journey, "AllGet8"), (std::set<std::string>{"blooming", "reveal"}));
  journey.Shot("received");
  // The two sums of money, 1000 and 234, are put together in one row.
  EXPECT_EQ(TextOf(RowWith("AllGet8/ScrollV/ScrollV/Scroll/Content", "金幣") + "/txt_ItemNum"), "1,234");
  EXPECT_NE(TextOf("AllGet8/txt_Info").find("領不到"), std::string::npos);
  Press(journey, "AllGet8/Btn_close", 1.5);
  EXPECT_EQ(user.money, money + 1234);
  EXPECT_EQ(user.HaveItemNum(LEMONADE), lemonade + 3);
  EXPECT_TRUE(user.GetHaveCardId(NEW_CARD));
  EXPECT_NE(TextOf("Toaster/parts_var9_banabase/Text").find("屋頂上的名字"), std::string::npos);
  EXPECT_EQ(user.GetHaveCardId(OLD_CARD)->limitOver, blooms + 2);
  EXPECT_EQ(user.GetHaveCardId(COPIED)->limitOver, 2);
  EXPECT_EQ(Count(), "1/100 件");

  // Taken alone, the same sticker is refused with a message, and the count must not move.
  Take(journey, "節拍貼紙");
  EXPECT_NE(TextOf("NormalDialog/UICanvas/dialog/txt_Info").find("裝滿"), std::string::npos);
  Press(journey, "One_Btn/Btn_OK");
  EXPECT_EQ(Count(), "1/100 件");
  Press(journey, BOX + "ButtonMove/tab_1/Recieve_btn");
  journey.Shot("history");
  EXPECT_FALSE(IsShown(BOX + "ButtonMove/Btn_All/button_036_normal"));
  EXPECT_TRUE(IsShown(ROWS + "/GiftRow/window_005_a/txt_Recieve2"));
  EXPECT_TRUE(IsShown(ROWS + "/GiftRow/window_005_a/txt_RecieveDay"));
  journey.Back();
  journey.Wait(1);
  EXPECT_TRUE(IsShown("btn_present/badge_count")) << "one is left";
}

TEST_F(GiftTest, TheFilterSaysWhatIsTaken) {
  pilot::Journey journey("gift-filter", Start("done"));
  GoHome(journey);
  EmptyBox();
  Send(ItemType::MONEY, 0, 500);
  Send(ItemType::ITEM, LEMONADE, 2);
  Send(ItemType::DIA, 0, 10);
  OpenBox(journey);
  const auto top = [] { return TextOf(ROWS + "/GiftRow/window_005_a/txt_ItemTitle"); };
  // The newest stands on top, so the jewels sent last come first; the other order brings up the
  // money sent first.
  EXPECT_EQ(top(), "寶石");
  Press(journey, BOX + "ButtonMove/Btn_LtoS");
  EXPECT_EQ(top(), "金幣");

  // Each tap turns a box over, so this works only from boxes that are all ticked. It leaves the
  // window open for the caller to confirm or drop.
  const auto leaveOutItemsAndJewels = [&] {
    Press(journey, BOX + "ButtonMove/Btn_Filter");
    for (const char* box : {"Type_CheckBox/Item", "Type_CheckBox/Dia"}) Press(journey, box, 0.3);
  };
  leaveOutItemsAndJewels();
  journey.Shot("filter");
  // Leaving by the back key drops the choice: all three are still listed, and the boxes have to be
  // unticked again.
  journey.Back();
  journey.Wait(1);
  EXPECT_EQ(Count(), "3/100 件");
  leaveOutItemsAndJewels();
  Press(journey, "PBFilter2/window_001/btn_OK");
  // "All" means what the filter lets through: the money is taken, while the item and the jewels
  // stay in the box.
  Press(journey, BOX + "ButtonMove/Btn_All");
  journey.Shot("money");
  EXPECT_EQ(TextOf("SingleGet6/coin/txt_itemNum"), "×500");
  Press(journey, "SingleGet6/Btn_OK", 1.5);
  journey.Shot("empty");
  // The box isn't empty, only the filter finds nothing, and the two cases have different texts.
  EXPECT_TRUE(IsShown(BOX + "txt_noMatch") && !IsShown(BOX + "txt_noPresent")) << "two presents wait";
  EXPECT_EQ(UserData::Get()->giftItem.Count(), 2u);
  Press(journey, BOX + "ButtonMove/Btn_All");
  Press(journey, "One_Btn/Btn_OK");

  // The first takes away what has no limit.
  for (const auto& [limit, count] : {std::pair("btn_NoLimit", "0/100 件"), {"btn_All", "2/100 件"}}) {
    Press(journey, BOX + "ButtonMove/Btn_Filter");
    // Brings back the kinds that were left out above, so that only the limit decides the count.
    Press(journey, "checkbtn_All", 0.3);
    Press(journey, std::string("tab1/") + limit, 0.3);
    Press(journey, "PBFilter2/window_001/btn_OK");
    EXPECT_EQ(Count(), count);
  }
  Take(journey, "檸檬汽水");
  journey.Shot("item");
  Press(journey, "SingleGet6/Btn_OK", 1.5);

  EmptyBox();  // the last one has expired meanwhile
  Take(journey, "寶石");
  Press(journey, "NoGet/Btn_OK");
  EXPECT_TRUE(IsShown(BOX + "txt_noPresent"));
  Press(journey, BOX + "ButtonMove/Btn_Cancel");
  EXPECT_FALSE(IsShown("Gift"));
}

TEST_F(GiftTest, AFullBoxStaysWhereOneWasTaken) {
  pilot::Journey journey("gift-full", Start("done"));
  GoHome(journey);
  EmptyBox();
  // Every sum is different, so each row can be found by its text. With the newest on top, ×20 lies
  // about the middle and ×1 at the very bottom.
  for (int i = 1; i <= 40; ++i) Send(ItemType::MONEY, 0, i);
  OpenBox(journey);
  const Ref<ScrollArea> list = scenes::FindAnywhere(LIST)->Get<ScrollArea>();
  const auto place = [&] { return list->Content()->AnchoredPosition().y; };
  for (const auto& [position, gift] : {std::pair(0.5f, "×20"), {0.f, "×1"}}) {
    list->SetVerticalPosition(position);
    journey.Run(2);
    const float before = place();
    Press(journey, RowWith(ROWS, gift) + "/window_005_a/Btn_Recieve");
    Press(journey, "SingleGet6/Btn_OK", 1.5);
    journey.Shot("taken");
    // In the middle the offset must not move. At the bottom the list has become a row shorter, so
    // the old offset would lie beyond its end; the right place is the new height less that of the
    // view.
    EXPECT_NEAR(place(), position > 0 ? before : list->Content()->Height() - list->GetNode()->Height(), 1);
  }
}

TEST_F(GiftTest, TheGuideLeadsThroughTheBox) {
  pilot::Journey journey("gift-guide", Start("step-1730"));
  GoToTitle(journey);
  journey.Tap(TITLE);
  const std::string door = "Navigation/Canvas/Copy/btn_present";
  // Whatever comes between title and home is cleared away: dialogs first, and only if there is
  // none, a tap to turn the message.
  for (int tries = 0; tries < 180 && !IsShown(door); ++tries, journey.Wait(1)) {
    if (!Agree(journey) && IsShown("FacialMessage")) journey.TapAt({667, 375});
  }
  journey.Tap(door);
  journey.WaitForPart("TutoCanvas/tuto_push");
  journey.Wait(0.5);
  journey.Shot("row");
  // The back key must not lead out of the guide: it brings a dialog, a second press closes that,
  // and the guide's row can still be tapped.
  journey.Back();
  journey.WaitForPart(DIALOG);
  journey.Wait(0.6);
  journey.Back();
  journey.Wait(0.6);
  // The guide shows a copy of the row above its mask, and it is this copy that takes the tap.
  journey.Tap("TutoCanvas/Copy/GiftRow/window_005_a/Btn_Recieve");
  WatchCardsUntil(journey, "SingleGet6");
  journey.Shot("card");
  journey.Tap("TutoCanvas/Mask/button_036_normal");
  journey.WaitFor("the box to close", [] { return !IsShown("Gift"); });
  EXPECT_GE(UserData::Get()->m_TutorialStep, Tutorial::Step::MAP_11_TOP);
  EXPECT_TRUE(UserData::Get()->GetHaveCardId(Tutorial::TUTORIAL_GIFT_CARD));
}

TEST_F(GiftTest, WithoutItsPresentTheGuideStepsAside) {
  pilot::Journey journey("gift-no-guide", Start("done"));
  GoHome(journey);
  // The step claims that the guide is due, but the present it points to isn't in this player's
  // box. The mask must stay away, or it would cover the box with nothing to tap.
  UserData::Get()->m_TutorialStep = Tutorial::Step::GET_GIFT_SELECT_INIT;
  OpenBox(journey);
  EXPECT_FALSE(IsShown("TutoCanvas/Mask"));
}

}  // namespace
}  // namespace game
