// From the title to the home screen: the first run of a new player, and the tabs of one who comes back.
#include <gtest/gtest.h>

#include "engine/pilot/Journey.h"
#include "engine/scene/Scenes.h"
#include "engine/ui/Label.h"
#include "game/frame/SceneBase.h"
#include "game/player/UserData.h"
#include "game/title/Title.h"
#include "sample/server/Server.h"

namespace game {
namespace {

using namespace engine;

// Drives the game from its title against a sample server that lives as long as one test. The
// constructor gives Title the server's address before a Journey can load the scene. From there a
// test may take on an account or set a fault, then taps the title, and AgreeUntil answers dialogs
// until the wanted part shows.
class HomeTest : public testing::Test {
 protected:
  HomeTest() { Title::m_Server = m_World.Address(); }

  static void LoadTitle() { scenes::Load("Title"); }
  // The device becomes that of a player of the named start.
  void Become(const std::string& start) {
    m_World.WithWorld([&](sample::World& world) {
      ASSERT_TRUE(world.Start(start));
      // Takes the first player in the world's list, so the named start has to bring at least one.
      const sample::Player& player = *world.AllPlayers().All().begin()->second;
      UserData::Get()->SetRegist(player.uuid, player.key, player.show_id);
    });
  }
  static bool IsShown(const std::string& path) {
    const Ref<Node> node = scenes::FindAnywhere(path);
    // A part that is missing counts as hidden, and so does one whose parent is switched off.
    return node && node->ActiveInTree();
  }
  // Says yes to whatever the game asks on the way, and takes its picture.
  static void AgreeUntil(pilot::Journey& journey, const std::string& part) {
    for (int tries = 0; tries < 60 && !IsShown(part); ++tries) {
      journey.Wait(1);
      for (const char* yes : {"SimpleDialog/UICanvas/UIO_Dialog/dialog_base/basewin/Btn_OK",
                              "NormalDialog/UICanvas/dialog/One_Btn/Btn_OK",
                              "NormalDialog/UICanvas/dialog/Two_Btn/Btn_OK", "TutorialOutline/Btn_OK"}) {
        if (!IsShown(yes)) continue;
        journey.Wait(0.3);
        journey.Shot("question");
        journey.Tap(yes);
        // One answer a round: the tap may close this dialog or bring another, so the list is gone
        // through afresh after the next wait.
        break;
      }
    }
    // The loop also ends when its 60 tries run out, so it is this wait that insists on the part.
    journey.WaitForPart(part);
    journey.Wait(1);
  }

  sample::Server m_World;
};

TEST_F(HomeTest, EveryTabOpensItsScreen) {
  pilot::Journey journey("home", LoadTitle);
  journey.WaitForPart("Title/Canvas/Start");
  journey.Wait(0.5);
  journey.Shot("title");
  Become("done");
  journey.Tap("Title/Canvas/Touch");
  AgreeUntil(journey, "Mypage/Page");
  journey.Shot("home");
  // Home stands last because the journey is already on Mypage: put first, its wait could pass
  // without any change of screen.
  const std::pair<const char*, const char*> tabs[] = {
      {"Story", "StorySelect"}, {"Card", "CardDeckMenu"}, {"Gacha", "Gacha3"}, {"Quest", "QuestSelect"},
      {"Shop", "ShopTop"},      {"Menu", "MenuTop"},      {"Home", "Mypage"}};
  for (const auto& [tab, screen] : tabs) {
    journey.Tap(std::string("BottomMiddle/") + tab + "Button");
    journey.WaitForPart(std::string(screen) + "/Page");
    journey.Wait(0.5);
    journey.Shot(tab);
  }
  // The loop ended on Mypage, so Menu is opened once more to give Back a screen to leave.
  journey.Tap("BottomMiddle/MenuButton");
  journey.WaitForPart("MenuTop/Page");
  journey.Back();
  journey.WaitForPart("Mypage/Page");
}

TEST_F(HomeTest, NewPlayersMaySkipTheGuide) {
  pilot::Journey journey("first-run", LoadTitle);
  journey.Tap("Title/Canvas/Touch");
  AgreeUntil(journey, "Main/CommonCanvas/Rect/Common/Footer");
  journey.Shot("arrived");
}

// Whatever fails ends in the title, from which one begins anew.
TEST_F(HomeTest, ALostConnectionLeadsBackToTheTitle) {
  pilot::Journey journey("lost", LoadTitle);
  journey.WaitForPart("Title/Canvas/Start");
  // Set after the title is up and before the tap, so that the fault meets the calls the tap sets
  // off.
  m_World.Fail(sample::Fault::DROP, "start.php", 5);
  journey.Tap("Title/Canvas/Touch");
  journey.WaitForPart("SimpleDialog/UICanvas/UIO_Dialog/dialog_base");
  journey.Wait(0.5);
  journey.Shot("error");
  journey.Tap("SimpleDialog/UICanvas/UIO_Dialog/dialog_base/basewin/Btn_OK");
  journey.Wait(2);
  journey.WaitForPart("Title/Canvas/Start");
  // IsShown looks once and does not wait, so these two checks come after the title is back.
  EXPECT_FALSE(IsShown("SimpleDialog"));
  EXPECT_FALSE(IsShown("LoadEffectConnect"));
}

}  // namespace
}  // namespace game
