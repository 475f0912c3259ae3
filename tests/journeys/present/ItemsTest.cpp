// The bag, and the two dialogs that ask about items.
#include "game/player/JumpData.h"
#include "game/present/ItemConsumeDialog.h"
#include "game/present/ItemSelectDialog.h"
#include "tests/journeys/GameVisit.h"
#include "tests/journeys/ScreenContents.h"

namespace game {
namespace {

class ItemsTest : public GameVisit {
 protected:
  static constexpr int LEMONADE = 1001, BAG = 12001;
  static inline const std::string ROWS = "itemList/window_001/window_014/ScrollV/ScrollV/Scroll/Content";

  // The pause comes after the tap, so whatever the caller checks or taps next finds the screen 0.8
  // seconds on.
  static void Press(pilot::Journey& journey, const std::string& path) {
    journey.Tap(path);
    journey.Wait(0.8);
  }
  // The text need not be a name: the bag test also finds a row by its count.
  static bool Lists(const std::string& item) { return IsShown(RowWith(ROWS, item)); }
};

TEST_F(ItemsTest, TheBagSortsItemsIntoTabsAndOpensLuckyBags) {
  pilot::Journey journey("items", Start("done"));
  WithPlayer([](sample::Player& me) {
    me.items.clear();
    // A count of 1200 in each row makes the one bag that is opened stand out later: 1200 - 1 is
    // shown as 1,199, and no other row can show that.
    for (const int item : {LEMONADE, 2001, 2003, 9000, 8101, 14001, BAG}) me.items[item].count = 1200;
    // The index operator creates the entry, so 2002 is in the map with a count of zero, which is
    // not the same as an item that is missing.
    me.items[2002].count = 0;
  });
  GoHome(journey);
  Press(journey, "BottomMiddle/MenuButton");
  Press(journey, "menutop/Btn_Item");
  journey.Wait(1);
  journey.Shot("raise");
  ExpectPictures(ROWS);
  EXPECT_TRUE(IsShown(RowWith(ROWS, "花苞徽章") + "/window_005_a/txt_ItemBody"));
  EXPECT_FALSE(Lists("節拍卡"));
  // The mark is on the tab before it has been opened and must be gone once it has been looked at,
  // which is checked again after the tap on Btn_Other.
  EXPECT_TRUE(IsShown("Btn_Other/icon_001_new"));
  Press(journey, "itemList/tab_1/Btn_Gift");
  EXPECT_TRUE(IsShown("window_014/txt_noItem"));
  Press(journey, "itemList/tab_1/Btn_Other");
  journey.Shot("other");
  EXPECT_FALSE(IsShown("Btn_Other/icon_001_new"));
  EXPECT_FALSE(Lists("燈塔蛋糕"));
  journey.Tap(RowWith(ROWS, "失物福袋") + "/window_005_a/Btn_Open");
  journey.WaitForPart("LightSpine");
  journey.Tap("Roulette/PlayButton");
  journey.WaitForPart("GetItem/GetText");
  journey.Wait(1);
  journey.Back();
  journey.Wait(1.5);
  EXPECT_TRUE(Lists("1,199")) << "one less";
}

TEST_F(ItemsTest, ABagJustBoughtOpensByItself) {
  pilot::Journey journey("items-jump", Start("rich"));
  GoHome(journey);
  // Both values have to be there before the menu is tapped: the kind of jump, and the item's id as
  // a string.
  JumpData::Get()->banner_jump_param = JumpData::LUCKY_BAG;
  JumpData::Get()->banner_jump_param_str = std::to_string(BAG);
  journey.Tap("BottomMiddle/MenuButton");
  journey.WaitForPart("RouletteDialog");
  // The jump must be used up by now, or the bag would open again on the next visit.
  EXPECT_FALSE(JumpData::BannerCheck(JumpData::LUCKY_BAG));
}

TEST_F(ItemsTest, DialogsAskHowManyAndWhich) {
  pilot::Journey journey("item-dialogs", Start("rich"));
  GoHome(journey);
  // The dialog is driven here without the bag around it, so the item and the largest count must be
  // set before Drive starts.
  const Ref<ItemConsumeDialog> count = SubScene::Create<ItemConsumeDialog>();
  count->m_ItemID = LEMONADE;
  count->SetMaxCount(3);
  const Routine counting = count->StartRoutine(count->Drive());
  journey.Wait(0.6);
  // Straight after opening, OK and Minus both lead to a notice. It has to be closed each time
  // before the next button can be reached.
  for (const char* refused : {"window_011/Btn_OK", "UseNum/Btn_Minus"}) {
    Press(journey, refused);
    Press(journey, DIALOG_OK);
  }
  // All goes to the maximum of 3 and Minus takes one off, hence the result of 2.
  Press(journey, "UseNum/Btn_All");
  Press(journey, "UseNum/Btn_Minus");
  journey.Shot("count");
  Press(journey, "window_011/Btn_OK");
  EXPECT_FALSE(counting.IsRunning());
  EXPECT_EQ(count->m_Result, 2);
  SubScene::RemoveSubScene(count);

  const Ref<ItemSelectDialog> choice = SubScene::Create<ItemSelectDialog>();
  // The 0 in the list becomes the row for choosing nothing. Picking it ends with OK and an id of
  // 0, so 0 must not be read as a cancel.
  choice->m_ItemIDList = {LEMONADE, 0, 2003};
  choice->StartRoutine(choice->Drive());
  journey.Wait(0.6);
  journey.Shot("choice");
  Press(journey, RowWith("ItemList/window_001/ScrollV/ScrollV/Scroll/Content", "無"));
  EXPECT_EQ(choice->m_Result, ItemSelectDialog::Result::OK);
  EXPECT_EQ(choice->m_SelectedItemID, 0);
}

}  // namespace
}  // namespace game
