// From the title to the home screen, with its tabs.
#include "game/master/MasterData.h"
#include "game/util/Objects.h"
#include "tests/journeys/GameVisit.h"

namespace game {
namespace {

// Walks between the home screen, its tabs and the title, and checks that each way also leads back.
// Each test starts a journey of its own with a prepared player, reaches a known screen first and
// only then changes tables, sets a fault or taps, so that the way there is not affected.
class HomeTest : public GameVisit {};

TEST_F(HomeTest, EveryTabOpensItsScreen) {
  pilot::Journey journey("home", Start("done"));
  GoHome(journey);
  journey.Shot("home");
  ExpectKnownLabels();
  // Measured before any tab is opened, as the value that the last check must find again.
  const float front = Util::LargestCameraDepth();
  const std::pair<const char*, const char*> tabs[] = {{"Story", "StorySelect/UICanvas"},
                                                      {"Card", "CardDeckMenu/UINewCanvas"},
                                                      {"Gacha", "Gacha3/UICanvas"},
                                                      {"Quest", "QuestSelect/UICanvas"},
                                                      {"Shop", "ShopTop/MainCanvas"},
                                                      {"Menu", "MenuTop/UICanvas"},
                                                      {"Home", HOME}};
  // The tab's name makes both the button's path and the picture's name. Home comes last, so the
  // loop ends where it began.
  for (const auto& [tab, screen] : tabs) {
    journey.Tap(std::string("BottomMiddle/") + tab + "Button");
    journey.WaitForPart(screen);
    journey.Wait(0.5);
    journey.Shot(tab);
  }
  journey.Tap("BottomMiddle/MenuButton");
  journey.WaitForPart("MenuTop/UICanvas");
  journey.Wait(1);
  // Leaves the menu by going back instead of by a tab; both ways must bring the camera depth down
  // to its first value.
  journey.Back();
  journey.WaitForPart(HOME);
  journey.Wait(1);
  EXPECT_EQ(Util::LargestCameraDepth(), front) << "screens climb over their covers";
}

// Of what a world may lack, events and campaigns reach the furthest.
TEST_F(HomeTest, AWorldMayHaveNeitherEventsNorCampaigns) {
  constexpr char DOORS[] = "StorySelect/UICanvas/safe/StoryTop/StoryTop1/";
  pilot::Journey journey("home-bare", Start("rich"));
  GoHome(journey);
  MasterData& tables = *MasterData::Get();
  // Emptied only once the home screen stands, so the start still had them. Home is tapped again in
  // the loop and has to be entered without them.
  tables.mCampaign.reset();
  tables.mCampaignQuestLink.reset();
  tables.mEventSchedule.reset();
  tables.mEventList.reset();
  tables.mEventBonusCard.reset();
  tables.mEventPointReward.reset();
  tables.mEventDuet.reset();
  tables.mEventDuetStory.reset();
  // Story comes last because the two doors tapped afterwards are on its screen.
  for (const std::string tab : {"Card", "Gacha", "Quest", "Shop", "Menu", "Home", "Story"}) {
    journey.Tap("BottomMiddle/" + tab + "Button");
    journey.Wait(3);
    while (Agree(journey)) journey.Wait(1);
    journey.Shot(tab);
  }
  // With no events to list, each door must answer with a dialog, which is closed before the next
  // door is tried.
  for (const std::string door : {"Btn_Extra", "Btn_Event"}) {
    journey.Tap(DOORS + door + "/door");
    journey.WaitForPart(DIALOG);
    journey.Wait(1);
    journey.Shot(door);
    journey.Back();
    journey.Wait(1);
  }
}

// Whatever fails ends in the title, from which one begins anew.
TEST_F(HomeTest, ALostConnectionLeadsBackToTheTitle) {
  pilot::Journey journey("lost", Start());
  GoToTitle(journey);
  // Set after the title has been reached, so that the failure meets the tap on the title and not
  // the way to it.
  m_World.Fail(sample::Fault::DROP, "start.php", 5);
  journey.Tap(TITLE);
  journey.WaitForPart("SimpleDialog/UICanvas/UIO_Dialog/dialog_base");
  journey.Wait(0.5);
  journey.Shot("error");
  journey.Tap("SimpleDialog/UICanvas/UIO_Dialog/dialog_base/basewin/Btn_OK");
  journey.Wait(2);
  GoToTitle(journey);
  // Reaching the title is not enough: neither the error's dialog nor the sign of a running
  // connection may be left over it.
  EXPECT_FALSE(IsShown("SimpleDialog"));
  EXPECT_FALSE(IsShown("LoadEffectConnect"));
}

}  // namespace
}  // namespace game
