// Walks through the showroom the way a visitor would. Its pictures in build/shots/showroom-... are there to
// be looked at.
#include <gmock/gmock.h>

#include "engine/animation/Animator.h"
#include "engine/assets/Assets.h"
#include "engine/audio/SoundOutput.h"
#include "engine/pilot/Journey.h"
#include "engine/scene/Scenes.h"
#include "engine/ui/Controls.h"
#include "engine/ui/Label.h"
#include "engine/ui/Layout.h"
#include "engine/ui/ScrollArea.h"
#include "engine/video/VideoPlayer.h"
#include "sample/server/Server.h"

namespace game {
namespace {

using namespace engine;

// Each test enters the showroom afresh, goes to a tab with Open, touches parts by their path and
// reads the result from the scene. The server in m_World feeds the assets and, as a member,
// outlives the journey that each test body holds.
class ShowroomTest : public testing::Test {
 protected:
  pilot::Journey Enter(std::string name) {
    // The server is set before the scene loads, since the scene's assets are to come from there.
    return pilot::Journey(std::move(name), [this] {
      assets::SetServer(m_World.Address() + "assets/");
      scenes::Load("Showroom");
    });
  }
  static void Open(pilot::Journey& journey, const std::string& tab, bool second = false) {
    journey.Tap("Footer/" + tab);
    if (second) journey.Tap("Parts/Second");
    journey.Wait(1);
  }
  // A missing part yields a text that names its path, so a failed comparison says what was not
  // found instead of crashing.
  static std::string TextOf(const std::string& path) {
    const Ref<Node> node = scenes::FindAnywhere(path);
    return node ? node->Get<Label>()->Text() : "(no " + path + ")";
  }
  static Ref<Node> Part(const std::string& path) { return scenes::FindAnywhere(path); }

  sample::Server m_World;
};

TEST_F(ShowroomTest, HomeReacts) {
  pilot::Journey journey = Enter("showroom-home");
  journey.WaitForPart("Person/Figure/hair");
  journey.Wait(1);
  journey.Shot("home");

  // Noted before the touch, as only a change of words is asked for, not a certain remark.
  const std::string remark = TextOf("Balloon/Label");
  journey.Tap("Person/Touch", {0.4f, 0.7f});
  EXPECT_NE(TextOf("Balloon/Label"), remark);

  journey.Tap("Header/Lp");
  journey.Wait(0.5);
  journey.Shot("refill");
  journey.Tap("Window/OK");
  journey.Wait(1);
  // A refill may go over the limit: 96 of 72.
  EXPECT_EQ(TextOf("Header/Lp/Label"), "LP 96/72");
  EXPECT_EQ(TextOf("Header/Jewels/Label"), "1,450");
  EXPECT_FALSE(Part("RefillDialog"));

  journey.Tap("Content/Gifts");
  journey.Wait(0.3);
  EXPECT_EQ(TextOf("Gifts/Badge/Label"), "4");
  journey.Tap("NextStop");
  // The words change some time after the tap, so they are waited for rather than compared at once.
  journey.WaitFor("the next stop",
                  [] { return TextOf("NextStop/Button/Normal/Words/Note").starts_with("魚市場"); });
  journey.Shot("next-stop");
}

TEST_F(ShowroomTest, TextsAndFilms) {
  pilot::Journey journey = Enter("showroom-story");
  Open(journey, "Story");
  journey.Tap("Field");
  // The pause sign lies outside the basic plane of Unicode and takes four bytes in UTF-8; it has
  // to pass through the field and the label unharmed.
  journey.Type("下一站，𝄐 休息。");
  journey.Tap("Say");
  journey.Wait(0.25);
  journey.Shot("speaking");
  EXPECT_EQ(TextOf("Talk/Text"), "下一站，𝄐 休息。");

  Open(journey, "Story", true);
  const Ref<VideoPlayer> film = Part("Screen/Picture")->Get<VideoPlayer>();
  journey.WaitFor("the film", [film] { return film->FrameNumber() > 30; });
  journey.Shot("film");
  // A touch near the right end of the bar jumps there: with 200 frames the film must be past frame
  // 150 shortly after.
  journey.Tap("Content/Place", {0.9f, 0.5f});
  journey.Wait(0.2);
  EXPECT_GT(film->FrameNumber(), film->FrameCount() * 3 / 4);
  journey.Shot("end");
}

TEST_F(ShowroomTest, ListsAndLayout) {
  pilot::Journey journey = Enter("showroom-card");
  Open(journey, "Card");
  journey.Shot("list");
  // A finger that scrolls the list chooses nothing, one that stays turns the tile over.
  const Ref<ScrollArea> list = Part("Rows/Scroll")->Get<ScrollArea>();
  // Counts among the rows as they are when it is called, so the same test can be asked again after
  // each touch.
  const auto count = [&list](const auto& test) {
    return std::ranges::count_if(list->Content()->Children(), test);
  };
  const auto isChosen = [](const Ref<Node>& row) { return row->Need("Button/Chosen")->ActiveInTree(); };
  const auto isTurned = [](const Ref<Node>& row) {
    return row->Need<Label>("Button/Note")->Text().starts_with("瓦片翻面");
  };
  journey.Drag("Rows/Scroll", {0, 300}, 0.2);
  // Position 1 is the top of the list and 0 its end, so anything below 1 means that the drag has
  // scrolled.
  EXPECT_LT(list->VerticalPosition(), 1);
  EXPECT_EQ(count(isChosen), 0);
  // Jumps to the end, where the row numbered 500 is looked for below.
  list->SetVerticalPosition(0);
  journey.Tap("Rows/Scroll", {0.5f, 0.1f});
  // Held at another height than the tap before, so it meets another row. That one turns over but
  // is not chosen, and the count of chosen rows stays at one.
  journey.Hold("Rows/Scroll", 0.7, {0.5f, 0.5f});
  EXPECT_EQ(count(isChosen), 1);
  EXPECT_EQ(count(isTurned), 1);
  EXPECT_EQ(count([](const Ref<Node>& row) { return row->Need<Label>("Button/Number")->Text() == "500"; }),
            1);
  journey.Drag("Cards", {-400, 0});
  journey.Wait(0.5);
  journey.Shot("end");

  Open(journey, "Card", true);
  // Measured before the tap, because only the growth of exactly 60 is fixed, not the height
  // itself.
  const float height = Part("Crew")->Height();
  journey.Tap("More");
  journey.Wait(0.2);
  EXPECT_EQ(Part("Crew")->Height(), height + 60);
  journey.Tap("Columns", {0.5f, 0.5f});
  EXPECT_EQ(Part("Grid")->Get<GridLayout>()->Columns(), 3);
  journey.Wait(0.3);
  journey.Shot("layout");
}

TEST_F(ShowroomTest, MotionsAndParticles) {
  pilot::Journey journey = Enter("showroom-gacha");
  Open(journey, "Gacha");
  journey.Wait(1);
  journey.Tap("Again");
  journey.Wait(1);
  journey.Shot("race");
  const Ref<Animator> bus = Part("Stage")->Get<Animator>();
  // Leave is tapped only once the bus has reached its Wait state, however long the drive there
  // takes.
  journey.WaitFor("the bus", [bus] { return bus->IsIn("Wait"); });
  journey.Tap("Leave");
  journey.Wait(1);
  journey.Shot("leaving");

  Open(journey, "Gacha", true);
  journey.Wait(2);
  journey.Tap("Content/Place", {0.6f, 0.6f});
  // Only a short run, since the burst goes away by itself, as the last line waits to see.
  journey.Run(5);
  journey.Shot("particles");
  journey.WaitFor("the burst's end", [] { return !scenes::FindAnywhere("Burst"); });
}

TEST_F(ShowroomTest, FiguresAndSound) {
  pilot::Journey journey = Enter("showroom-quest");
  Open(journey, "Quest");
  journey.Wait(1);
  for (int motion = 0; motion < 8; ++motion) {
    journey.Tap("Motions/M" + std::to_string(motion));
    journey.Wait(0.7);
    journey.Shot("figures-" + std::to_string(motion));
  }

  Open(journey, "Quest", true);
  journey.Tap("Together");
  journey.Wait(2);
  // Recording begins after two seconds of playing, so the one second taken holds the music and not
  // the silence before it.
  sound::Record();
  journey.Wait(1);
  const std::vector<float> together = sound::TakeRecording();
  // One loud sample is enough: this tells sound from silence and says nothing of how it sounds.
  EXPECT_GT(*std::ranges::max_element(together), 0.05f);
  journey.Shot("sound");
}

// Nothing is compared here; the four pictures are the result, and a person has to look at them.
TEST_F(ShowroomTest, MasksAndFilters) {
  pilot::Journey journey = Enter("showroom-shop");
  Open(journey, "Shop");
  journey.Wait(1);
  journey.Shot("masks");
  journey.Tap("Blinds", {0.5f, 0.5f});
  journey.Tap("House");
  journey.Wait(0.3);
  journey.Shot("blinds");

  Open(journey, "Shop", true);
  journey.Tap("K2");
  journey.Wait(0.3);
  journey.Shot("sepia");
  journey.Tap("K0");
  journey.Drag("Pane", {300, -60});
  journey.Tap("Blur", {0.6f, 0.5f});
  journey.Wait(0.3);
  journey.Shot("blur");
}

TEST_F(ShowroomTest, ControlsAndWindows) {
  pilot::Journey journey = Enter("showroom-menu");
  Open(journey, "Menu");
  journey.Tap("Content/Toggle");
  journey.Tap("Ability/Tabs/B");
  journey.Wait(0.5);
  journey.Shot("controls");
  // Still on after the tap on the tabs, so one control does not undo the other.
  EXPECT_TRUE(Part("Content/Toggle")->Get<Toggle>()->On());

  Open(journey, "Menu", true);
  journey.Shot("windows");
  journey.Tap("News");
  journey.Wait(0.5);
  journey.Shot("news");
  journey.Tap("Window/OK");
  journey.Wait(0.5);
  // The window gets half a second to close first, so that Back is meant for the tab and leads to
  // Home.
  journey.Back();
  journey.WaitForPart("Home");
}

}  // namespace
}  // namespace game
