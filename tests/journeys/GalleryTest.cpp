// Walks through the gallery the way a visitor would, and takes its pictures into build/shots/gallery.
#include <gtest/gtest.h>

#include "engine/assets/Assets.h"
#include "engine/pilot/Journey.h"
#include "engine/scene/Scenes.h"
#include "sample/server/Server.h"

namespace game {
namespace {

using namespace engine;

// Gives each test a server of its own, which outlives the journey because the journey is a local
// of the test.
class GalleryTest : public testing::Test {
 protected:
  pilot::Journey Enter(std::string name) {
    return pilot::Journey(std::move(name), [this] {
      // The server must be set before the scene loads, or its assets would be sought elsewhere.
      assets::SetServer(m_World.Address() + "assets/");
      scenes::Load("Gallery");
    });
  }
  sample::Server m_World;
};

TEST_F(GalleryTest, Home) {
  pilot::Journey journey = Enter("gallery-home");
  journey.Wait(1);
  journey.Shot("home");
}

TEST_F(GalleryTest, Pages) {
  pilot::Journey journey = Enter("gallery");
  journey.Wait(0.5);
  // Takes two pictures of each tab, such as Story-1 and Story-2, the second after a tap on
  // Parts/Second. The waits let the page settle first.
  for (const char* tab : {"Story", "Card", "Gacha", "Quest", "Shop", "Menu"}) {
    journey.Tap(std::string("Footer/") + tab);
    journey.Wait(2);
    journey.Shot(std::string(tab) + "-1");
    journey.Tap("Parts/Second");
    journey.Wait(2);
    journey.Shot(std::string(tab) + "-2");
  }
}

}  // namespace
}  // namespace game
