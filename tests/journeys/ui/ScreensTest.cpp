// What holds for every screen.
#include <filesystem>

#include "tests/journeys/GameVisit.h"

namespace game {
namespace {

using ScreensTest = GameVisit;

TEST_F(ScreensTest, EveryScreenFindsItsParts) {
  pilot::Journey journey("screens", Start("done"));
  GoHome(journey);
  TakeLoggedErrors();
  for (const auto& file : std::filesystem::directory_iterator("content/Prefab/SubScene")) {
    const Ref<SubScene> screen =
        Instantiate<SubScene>(LoadTemplate("Prefab/SubScene/" + file.path().stem().string()));
    EXPECT_TRUE(screen) << file.path();
    SubScene::RemoveSubScene(screen);
    EXPECT_THAT(TakeLoggedErrors(), testing::IsEmpty()) << file.path();
  }
}

}  // namespace
}  // namespace game
