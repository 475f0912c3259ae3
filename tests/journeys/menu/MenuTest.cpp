// The menu hub and the help desk, as a player reaches them from the home screen and from the title.
#include "engine/audio/SoundSource.h"
#include "engine/net/Http.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Label.h"
#include "engine/ui/ScrollArea.h"
#include "game/assets/Sound.h"
#include "game/player/JumpData.h"
#include "game/player/Tutorial.h"
#include "game/player/UserData.h"
#include "tests/journeys/GameVisit.h"

namespace game {
namespace {

// Walks from the home screen or the title into the menu hub, its pages and the help desk, and
// checks that each way leads back. Open and Close are a pair: one goes from the hub to a page, the
// other presses the back key and waits until the hub can be used again. That wait is what lets the
// next tap on a hub button hit its mark. Where a page or a connection is to fail or be late, the
// fault is set just before the tap that meets it.
class MenuTest : public GameVisit {
 protected:
  static constexpr char HUB[] = "MenuTop/UICanvas/SafeArea/Window/menutop/";
  static constexpr char DESK[] = "QuestionDeskWindow/UICanvas/QuestionDesk/";

  // Buttons that are away are still there, but cannot be seen.
  static void WaitForHub(pilot::Journey& journey) {
    // The button may not be in the scene yet, so it is checked before its opacity is read. Only a
    // full opacity of 1 counts, since during the fade the button is there but not ready.
    journey.WaitFor("the hub", [] {
      const Ref<Node> button = scenes::FindAnywhere(std::string(HUB) + "Btn_Title");
      return button && button->Get<CanvasGroup>()->Alpha() == 1;
    });
  }
  // The button's name is added to the hub's path, while the window is searched for in the whole
  // scene.
  static void Open(pilot::Journey& journey, const std::string& button, const std::string& window) {
    journey.Tap(HUB + button);
    journey.WaitForPart(window);
    journey.Wait(1);
  }
  // Only for pages that lead back to the hub. One that returns elsewhere would leave this waiting.
  static void Close(pilot::Journey& journey) {
    journey.Back();
    WaitForHub(journey);
  }
};

TEST_F(MenuTest, EveryButtonLeadsSomewhereAndBack) {
  pilot::Journey journey("menu", Start("done"));
  GoHome(journey);
  // Makes the explanation come up over the hub on this visit. A later visit in the same test then
  // shows that it comes only once.
  UserData::Get()->m_OneTimeMenuStepStep = Tutorial::OneTimeStep::START;
  journey.Tap("BottomMiddle/MenuButton");
  journey.WaitForPart("HowToPlay2/UICanvas/SafeArea/Window");
  journey.Wait(1);
  journey.Tap("HowToPlay2/UICanvas/SafeArea/Window/SkipButton");
  WaitForHub(journey);
  journey.Wait(0.5);
  journey.Shot("hub");
  EXPECT_TRUE(IsShown(std::string(HUB) + "Btn_Profile/icon_001_new")) << "there are new titles";
  const std::pair<const char*, const char*> pages[] = {
      {"Btn_Profile", "MyProfileWindow/UICanvas"}, {"Btn_Friend", "FriendWindow/UICanvas"},
      {"Btn_Gallery", "GalleryScene/UICanvas"},    {"Btn_Item", "ItemListWindow/UICanvas"},
      {"Btn_Help", "HelpWindow/UICanvas"},         {"Btn_Option", "OptionMenu/UICanvas"}};
  for (const auto& [button, page] : pages) {
    journey.Tap(std::string(HUB) + button);
    journey.TapAt({1259, 702});  // a golden +, too late: the page stays
    journey.Wait(2);
    EXPECT_TRUE(IsShown(page));
    Close(journey);
  }

  // Keeps the answer about the account away for a while. Until it is there the page has to show
  // that it is loading and must not show its contents.
  http::HoldBack("prot=22050", 2);
  Open(journey, "Btn_Data", "DataShiftWindow/UICanvas");
  EXPECT_FALSE(IsShown("DataShiftTop")) << "nobody knows yet what is bound";
  EXPECT_TRUE(IsShown("LoadEffectConnect"));
  journey.Shot("late");
  http::StopHoldingBack();
  journey.WaitForPart("DataShiftTop");
  journey.Wait(1);
  EXPECT_FALSE(IsShown("LoadEffectConnect"));
  journey.Shot("account");
  // The privacy button lies further down the page, which has to be moved up before the tap can
  // reach it.
  journey.Drag("DataShiftTop/ScrollV/ScrollV/Scroll", {0, 400});
  journey.Tap("SocialAccount/Privacy/btn_Privacy");
  journey.WaitForPart("SimpleWebDialog");
  journey.Wait(1);
  journey.Shot("privacy");
  journey.Back();
  journey.Wait(1);
  // The back key has closed the web dialog just before. This press closes the account page itself.
  Close(journey);

  // A mark appears as soon as the game hears of what is new.
  EXPECT_FALSE(IsShown(std::string(HUB) + "Btn_Friend/icon_001_new"));
  // Hands the game the same kind of news that the server would send, while the hub stays open. The
  // mark has to appear without leaving and entering it again.
  JSON2Object news;
  news.putInt("newfrorder", 1);
  UserData::Get()->LoadMenuStatusDB(news);
  journey.Wait(0.2);
  EXPECT_TRUE(IsShown(std::string(HUB) + "Btn_Friend/icon_001_new"));
  journey.Shot("marks");

  journey.Tap(std::string(HUB) + "Btn_Title");
  journey.WaitForPart(DIALOG);
  journey.Wait(0.6);
  journey.Shot("sure");
  // Declines, and the hub stays. The same button is tapped once more at the end, and there the
  // answer is yes.
  journey.Back();
  journey.Wait(0.6);
  journey.Tap("BottomMiddle/HomeButton");
  journey.WaitForPart(HOME);
  journey.Wait(1);
  journey.Tap("BottomMiddle/MenuButton");
  WaitForHub(journey);
  EXPECT_FALSE(IsShown("HowToPlay2"));
  journey.Tap(std::string(HUB) + "Btn_Title");
  journey.WaitForPart(DIALOG);
  journey.Wait(0.6);
  journey.Tap(DIALOG_OK);
  journey.WaitForPart("Safe/Start", 60);
}

// Both kinds of jump are used up by a tap on the menu button, but they return differently: the
// mission's window goes back to the missions, the banner's to the hub.
TEST_F(MenuTest, JumpsOpenTheirWindowAtOnce) {
  pilot::Journey journey("menu-jumps", Start("done"));
  GoHome(journey);
  JumpData::MissionJump(MMission::Transition::FRIEND);
  journey.Tap("BottomMiddle/MenuButton");
  journey.WaitForPart("FriendWindow/UICanvas");
  journey.Wait(1);
  journey.Back();  // to the missions, from where the player came
  journey.WaitForPart("MissionTop3");
  journey.Wait(1);
  journey.Tap("MissionTop3/window_001/moveButton/Btn_Cancel");
  journey.Wait(1);
  // Close below waits for the hub, and so also checks that this jump has no missions to return to.
  JumpData::Get()->banner_jump_param = JumpData::LUCKY_BAG;
  journey.Tap("BottomMiddle/MenuButton");
  journey.WaitForPart("ItemListWindow/UICanvas");
  journey.Wait(1);
  Close(journey);
}

// It comes with the home screen, and would end with it.
TEST_F(MenuTest, ThePlayersOwnMusicFadesOnTheWayToEachTab) {
  constexpr int HER_CHOICE = 11;
  pilot::Journey journey("menu-music", Start("done"));
  GoHome(journey);
  UserData& user = *UserData::Get();
  user.mypageBgmIdx = HER_CHOICE;
  for (const std::string tab : {"Shop", "Gacha", "Card", "Story", "Quest", "Menu"}) {
    // Each tab but the card one has a badge before its visit. The visit to the shop and the scouts
    // takes theirs away, which the end of the test looks at.
    EXPECT_EQ(IsShown("BottomMiddle/" + tab + "Button/Button/Badge"), tab != "Card") << tab;
    const std::string hers = Sound::Get()->GetPlayBgm();
    journey.Tap("BottomMiddle/" + tab + "Button");
    float lowest = 1;
    // The condition is asked again and again until the tune changes, and on the way it notes the
    // lowest volume of the old one. A tune that is simply cut off would leave lowest near 1.
    journey.WaitFor("other music", [&] {
      // Read once per round, so that the volume of the new tune, which may start low, is never
      // counted as a fade of the old one.
      const bool isHers = Sound::Get()->GetPlayBgm() == hers;
      // One plays its opening, the other what repeats.
      for (const Ref<SoundSource>& music : scenes::FindAnywhere("Sound/Bgm1")->GetAllBelow<SoundSource>())
        if (isHers && music->IsPlaying()) lowest = std::min(lowest, music->Volume());
      return !isHers;
    });
    // Below 0.3 the old tune was nearly gone before the other took over.
    EXPECT_LT(lowest, 0.3f) << tab;
    journey.Wait(2);
    journey.Tap("BottomMiddle/HomeButton");
    journey.WaitForPart(HOME);
    journey.Wait(2);
  }
  user.LoadScoutCheckFlag();  // as the next start does
  user.LoadShopCheckFlag();
  // Both halves have to hold: no scout may count as new, and the set of shops that were seen may
  // not be empty.
  EXPECT_FALSE(user.AnyNewScouts() || user.m_ShopCheckFlagSet.empty()) << "what she has seen is new again";
}

TEST_F(MenuTest, ALostConnectionKeepsTheHubClosed) {
  pilot::Journey journey("menu-lost", Start("done"));
  GoHome(journey);
  // Set on the home screen, so the tap on the menu fails before the hub opens. After the message
  // only the title is left.
  m_World.Fail(sample::Fault::DROP, "prot=22700", 9);
  journey.Tap("BottomMiddle/MenuButton");
  journey.WaitForPart(DIALOG, 60);
  journey.Wait(0.6);
  journey.Tap(DIALOG_OK);
  journey.WaitForPart("LogoCanvas/Button", 30);
}

// Starts without a named save. The desk has to open from the title's own menu, without the footer
// that belongs to the game, and lead back to that menu.
TEST_F(MenuTest, TheDeskIsOpenBeforeTheGame) {
  pilot::Journey journey("desk-title", Start());
  GoToTitle(journey);
  journey.Tap("MenuButton");
  journey.Wait(1);
  journey.Tap("TitleMenu/Btn_QuestionDesk");
  journey.WaitForPart(std::string(DESK) + "Left");
  journey.Wait(1);
  journey.Shot("desk");
  EXPECT_FALSE(IsShown("Footer/BottomMiddle"));
  journey.Tap("TopLeft/BackButtonObj/Base/BackButton");
  journey.Wait(1);
  EXPECT_FALSE(IsShown("QuestionDeskWindow"));
  journey.WaitForPart("TitleMenu/Btn_QuestionDesk");
}

TEST_F(MenuTest, TheDeskAnswersQuestions) {
  pilot::Journey journey("desk", Start("done"));
  GoHome(journey);
  journey.Tap("BottomMiddle/MenuButton");
  WaitForHub(journey);
  Open(journey, "Btn_Desk", "QuestionDeskWindow/UICanvas");
  journey.Shot("hub");
  const Ref<Node> view = scenes::FindAnywhere(std::string(DESK) + "Left/ScrollV/ScrollV/Scroll");
  // The children are fetched at each call, because choosing another topic puts other rows into the
  // list.
  const auto row = [&](int index) {
    return view->Need("Content")->Children()[static_cast<std::size_t>(index)];
  };
  // The rows are tapped by a path, so the wanted one is named Question just for the tap.
  // Afterwards it is named Open, or the next search could find this row again.
  const auto open = [&](int index) {
    row(index)->SetName("Question");
    journey.Tap(std::string(DESK) + "Left/ScrollV/ScrollV/Scroll/Content/Question/Close");
    journey.Wait(0.6);
    row(index)->SetName("Open");
  };
  // The last one cannot come to the top, so the list ends with it.
  for (const int index : {0, 2, 3, 4}) open(index);
  // 0 is the lower end of the list and 1 the upper one.
  EXPECT_NEAR(view->Get<ScrollArea>()->VerticalPosition(), 0, 0.01);
  journey.Shot("answers");
  // Back to the top by hand, then question 1 is opened. With the answers below it already open,
  // the list is long enough for this row to reach the upper edge.
  view->Get<ScrollArea>()->SetVerticalPosition(1);
  open(1);
  const Ref<Node> opened = row(1);
  // Brings the row's upper edge into the view's own coordinates. It has to lie on the view's upper
  // edge, give or take 1.
  EXPECT_NEAR(view->ToLocal(opened->ToWorld({0, opened->Area().Max().y, 0})).y, view->Area().Max().y, 1);
  journey.Shot("top");
  // The topic is found by the words on its button and given a name that the tap's path can use.
  for (const Ref<Node>& topic :
       scenes::FindAnywhere(std::string(DESK) + "Right/ScrollV/ScrollV/Scroll/Content")->Children()) {
    if (topic->Need<Label>("window/Button/Normal/Text")->Text() == "帳號") topic->SetName("Account");
  }
  journey.Tap(std::string(DESK) + "Right/ScrollV/ScrollV/Scroll/Content/Account");
  journey.Wait(0.3);
  // The first row now belongs to the chosen topic, so the list on the left has been filled anew.
  EXPECT_EQ(row(0)->Need<Label>("Close/txt_Question")->Text(), "換電腦要怎麼辦？");
  journey.Shot("account");
  journey.Tap(std::string(DESK) + "Right/Btn_OtherQuestion");
  journey.Wait(0.2);
  // Asked first, because back() may not be called on an empty list.
  ASSERT_FALSE(m_Addresses.empty());
  EXPECT_NE(m_Addresses.back().find("user-id=" + UserData::Get()->m_ShowID), std::string::npos);
  journey.Tap("BottomMiddle/HomeButton");
  journey.WaitForPart(HOME);
}

}  // namespace
}  // namespace game
