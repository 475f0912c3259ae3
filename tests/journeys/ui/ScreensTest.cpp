// What holds for every screen.
#include <filesystem>

#include "engine/render/Camera.h"
#include "engine/ui/Canvas.h"
#include "game/frame/Root.h"
#include "game/frame/SceneBase.h"
#include "game/util/Objects.h"
#include "tests/journeys/GameVisit.h"
#include "tests/journeys/WideScreen.h"

namespace game {
namespace {

using ScreensTest = GameVisit;

// Builds each prefab of the folder once and removes it again, so a new screen is tested as soon as
// its file lies there.
TEST_F(ScreensTest, EveryScreenFindsItsParts) {
  pilot::Journey journey("screens", Start("done"));
  GoHome(journey);
  // Empties the log of what the way home left in it, or the first screen would be blamed for it.
  TakeLoggedErrors();
  for (const auto& file : std::filesystem::directory_iterator("content/Prefab/SubScene")) {
    const Ref<SubScene> screen =
        Instantiate<SubScene>(LoadTemplate("Prefab/SubScene/" + file.path().stem().string()));
    EXPECT_TRUE(screen) << file.path();
    // Removed before the log is read, so errors made while leaving count as well, and the next
    // screen starts without this one.
    SubScene::RemoveSubScene(screen);
    EXPECT_THAT(TakeLoggedErrors(), testing::IsEmpty()) << file.path();
  }
}

// Where a part begins and ends on the screen, in its pixels.
std::pair<float, float> EdgesOf(const char* part) {
  const Ref<Node> node = scenes::FindAnywhere(part);
  const Rect area = node->Area();
  const auto onScreen = [&](Vec2 place) {
    // A corner goes from the node's own space to the world and through its canvas's camera to
    // pixels; only x is kept.
    return Canvas::Of(node)->GetCamera()->WorldToScreen(node->ToWorld(Vec3(place, 0))).x;
  };
  return {onScreen(area.Min()), onScreen(area.Max())};
}

TEST_F(ScreensTest, CoversReachTheEdgesOfTheScreen) {
  // Comes before the journey starts and lasts to the end of the test, so the whole visit sees the
  // wide screen.
  const WideScreen phone;
  pilot::Journey journey("covers", Start());
  GoToTitle(journey);
  Root* root = Root::Get();
  root->FadeActive(true);
  journey.Wait(0.1);
  // The right edge is to stand 48 pixels inside a screen 1624 wide, at 1576, give or take one.
  EXPECT_NEAR(EdgesOf("UICanvas/Loading/Load").second, 1624 - 48, 1) << "where 連線中 stands";
  root->FadeActive(false);
  const Routine wipe = root->StartRoutine(root->WipeIn());
  journey.WaitFor("the night", [&] { return !wipe.IsRunning(); });
  // The night may reach beyond both edges, but must not leave a strip free on either side.
  EXPECT_LE(EdgesOf("UICanvas/Wipe/Night").first, 0);
  EXPECT_GE(EdgesOf("UICanvas/Wipe/Night").second, 1624);
}

TEST_F(ScreensTest, HeaderAndFooterStayWhileATabComes) {
  pilot::Journey journey("tabs", Start("done"));
  GoHome(journey);
  for (const std::string tab : {"Story", "Card", "Gacha", "Quest", "Shop"}) {
    journey.Tap("BottomMiddle/MenuButton");
    journey.WaitForPart("MenuTop");
    journey.Wait(2);
    const Ref<Node> menu = scenes::FindAnywhere("MenuTop");
    // Starts at 0 and can only fall, so it stays 0 as long as the leaving menu never lies above
    // the new scene. With a common depth of 50, a menu camera at 40 leaves it at 0, one at 55
    // makes it -5.
    float lowest = 0;  // of the header, beside the screen that leaves
    journey.Tap("BottomMiddle/" + tab + "Button");
    // The condition also does the measuring: each time it is asked while the menu still exists,
    // the depths are compared anew.
    journey.WaitFor(tab, [&] {
      if (menu)
        lowest =
            std::min(lowest, SceneBase::m_CurrentScene->m_CommonDepth() - Util::LargestCameraDepth(*menu));
      return !menu;
    });
    EXPECT_EQ(lowest, 0) << tab;
    journey.Wait(1);
    while (Agree(journey)) journey.Wait(1);
  }

  // Nor is there a black screen between two tabs.
  journey.Tap("BottomMiddle/CardButton");
  const Ref<Node> hub = journey.WaitForPart("CardDeckMenu");
  journey.Wait(3);
  journey.Tap("BottomMiddle/MenuButton");
  journey.WaitFor("the menu", [&] { return !hub; });
  // Read at the moment the old tab vanishes: the menu must be nearly opaque by then, or the dark
  // behind it would show.
  EXPECT_GT(scenes::FindAnywhere("MenuTop/UICanvas")->Get<CanvasGroup>()->Alpha(), 0.8f);
}

}  // namespace
}  // namespace game
