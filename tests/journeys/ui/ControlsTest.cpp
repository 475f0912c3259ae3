// Parts that lie over whatever screen is showing, used the way a player does. Their pictures in
// build/shots/controls-... are there to be looked at.
#include <gtest/gtest.h>

#include "engine/assets/Assets.h"
#include "engine/device/Device.h"
#include "engine/device/Files.h"
#include "engine/pilot/Journey.h"
#include "engine/render/Camera.h"
#include "engine/scene/Scenes.h"
#include "game/Precompiled.h"
#include "game/master/MasterData.h"
#include "game/ui/BandText.h"
#include "game/ui/FacialMessage.h"
#include "game/ui/SlideBar.h"
#include "game/ui/TextBalloon.h"
#include "game/util/Objects.h"
#include "sample/server/Server.h"

namespace game {
namespace {

using namespace engine;

// Lays single controls over the Showroom scene and works them by touch, without a sign-in or the
// rest of the game. Enter points the assets at the sample server and loads the scene; a test then
// waits until the figure's hair is there, creates its control and checks words or positions
// between taps. The server belongs to the fixture and so outlives the journey that fetches from
// it.
class ControlsTest : public testing::Test {
 protected:
  pilot::Journey Enter(std::string name) {
    return pilot::Journey(std::move(name), [this] {
      assets::SetServer(m_World.Address() + "assets/");
      scenes::Load("Showroom");
    });
  }
  sample::Server m_World;
};

TEST_F(ControlsTest, TheGuideTalks) {
  // Nothing has signed in here, so the master data is made by hand, and before the first
  // FacialMessage asks for it. Only this one table is filled; if the file is missing, it is
  // created from an empty text.
  MasterData::CreateInstance();
  MasterData::Get()->mFacialMessage =
      MFacialMessage::Create(files::Read("sample/tables/csv/facial_message.csv").value_or(""));

  pilot::Journey journey = Enter("controls-guide");
  journey.WaitForPart("Person/Figure/hair");
  // Finds the label anew at each call, so it also reads the second message further down.
  const auto words = [] { return scenes::FindAnywhere("Left/Window/Text")->Get<Label>()->Text(); };
  const Ref<FacialMessage> guide = FacialMessage::Create(201);
  const Routine talk = guide->StartRoutine(guide->WaitPushAll(nullptr));
  journey.Wait(0.5);
  journey.Shot("first");
  EXPECT_EQ(words(), "這裡是末班車瓦。\n樂團就住在車上瓦。");
  journey.Tap("UICanvas/BgButton", {0.1f, 0.9f});
  journey.Run(2);
  EXPECT_EQ(words(), "出發瓦。\n按發亮的按鈕瓦。");
  // Talk 201 has two pages: the first tap only turns to the second, and the next one ends the
  // routine.
  EXPECT_TRUE(talk.IsRunning());
  journey.Tap("UICanvas/BgButton", {0.1f, 0.9f});
  journey.Run(2);
  EXPECT_FALSE(talk.IsRunning());
  guide->Release();

  // A talk that nobody has written; the screen below takes the taps meanwhile.
  const Ref<FacialMessage> lost = FacialMessage::Create(9999);
  // Invisible and open to touches, the message must let the tap on Footer/Card through to the
  // screen below.
  lost->SetBgColorAlpha(0);
  lost->SetActiveRaycast(false);
  // With no page to wait for, the routine is over as soon as it is started, and the text names the
  // number that was asked for.
  EXPECT_FALSE(lost->StartRoutine(lost->WaitPushLast(nullptr)).IsRunning());
  EXPECT_TRUE(words().ends_with("指定編號=9999"));
  journey.Wait(0.2);
  journey.Shot("lost");
  journey.Tap("Footer/Card");
  journey.WaitForPart("Rows/Scroll");
  lost->Release();
}

TEST_F(ControlsTest, BandsAndBalloonsSpeak) {
  pilot::Journey journey = Enter("controls-words");
  journey.WaitForPart("Person/Figure/hair");
  const Ref<Node> canvas = scenes::FindAnywhere("Dialogs/Canvas");
  const Ref<BandText> band = BandText::CreatePlay(canvas, "燈塔街通關");
  const Ref<TextBalloon> balloon = Instantiate<TextBalloon>(LoadTemplate("Widget/TextBalloon"), canvas);
  Util::TakeLayer(*balloon->GetNode());
  balloon->Set({-420, 120, 0});
  balloon->SetText("這一拍是我的。", 0.5f);
  // Set with no frame in between, the later text must replace the first, which the check near the
  // end confirms.
  balloon->SetText("不，是我的。", 0);
  journey.Wait(0.5);
  journey.Shot("both");
  EXPECT_EQ(band->Need<Label>("Text/Text")->Text(), "燈塔街通關");
  // Adds up to 0.5 + 1.3 = 1.8 seconds, when the band is still there; 0.2 later it has removed
  // itself and the Ref turns false. The balloon stays until SetEnd.
  journey.Wait(1.3);
  EXPECT_TRUE(band);
  journey.Shot("leaving");
  journey.Wait(0.2);
  EXPECT_FALSE(band);
  EXPECT_EQ(balloon->Need<Label>("Base/Text")->Text(), "不，是我的。");
  balloon->SetEnd();
  journey.WaitFor("its end", [&balloon] { return balloon->GetState() == TextBalloon::STATE_NONE; });
}

TEST_F(ControlsTest, APanelSlidesInAndOut) {
  pilot::Journey journey = Enter("controls-panel");
  journey.WaitForPart("Person/Figure/hair");
  const Ref<Node> canvas = scenes::FindAnywhere("Dialogs/Canvas");
  const Ref<Camera> camera = scenes::FindAnywhere("Dialogs/Camera")->Get<Camera>();
  const Ref<Node> part = Instantiate(LoadTemplate("Widget/SlideBar"), canvas);
  Util::TakeLayer(*part);
  // SlideBar is no component and cannot run a routine, so one on the part itself lends a hand.
  const Ref<Component> screen = part->GetBelow<Animator>();
  SlideBar bar(part);
  bar.InitButton();
  bar.SetSide(*camera);
  journey.Wait(0.1);
  journey.Shot("closed");
  // Does what the owner of a SlideBar has to do: see after a tap that a move is asked for, run
  // PlayWindow and wait for its end. The tap on the way must neither stop nor turn the move.
  const auto serve = [&] {
    ASSERT_TRUE(bar.PlayFlag());
    const Routine move = screen->StartRoutine(bar.PlayWindow());
    journey.Run(2);
    journey.Tap("TabSlide/Tab");  // changes nothing on the way
    journey.WaitFor("the panel", [&move] { return !move.IsRunning(); });
  };
  journey.Tap("TabSlide/Tab");
  serve();
  EXPECT_TRUE(bar.BlockFlag());
  // The screen is 1334 wide, so its right edge lies at 667 from the middle. Open, the panel stands
  // 440 further in, at 227.
  EXPECT_NEAR(part->Find("SlideObj/Slide3/slide_001_normal")->LocalPosition().x, 667 - 440, 0.5f);
  journey.Shot("open");
  journey.Tap("TabSlide/Tab");
  serve();
  EXPECT_FALSE(bar.BlockFlag());
  EXPECT_NEAR(part->Find("SlideObj/Slide3/slide_001_normal")->LocalPosition().x, 667, 0.5f);
}

// On a screen with a notch the tab stays clear of it, and the panel still comes from the very edge.
TEST_F(ControlsTest, APanelKeepsClearOfTheNotch) {
  pilot::Journey journey = Enter("controls-notch");
  journey.WaitForPart("Person/Figure/hair");
  device::Facts().safeArea = {0, 0, 1250, 750};
  const Ref<Node> canvas = scenes::FindAnywhere("Dialogs/Canvas");
  const Ref<Node> part = Instantiate(ReadTemplate(R"(
      <use template="Widget/SlideBar" layer="UI">
        <set part="SlideObj/Slide3/TabSlide/Tab/Arrow"><ImageControl sprites="art/icon/back, art/icon/next"/></set>
      </use>)",
                                                  "panel"),
                                     canvas);
  // Unlike SlideBar, this one moves by itself after a tap; nobody has to start a routine.
  SlideBar2 bar(part->GetBelow<Animator>(), part);
  bar.SetSlidePos(*scenes::FindAnywhere("Dialogs/Camera")->Get<Camera>());
  const Ref<Node> panel = part->Find("SlideObj/Slide3/slide_001_normal");
  const Ref<Node> tab = part->Find("SlideObj/Slide3/TabSlide/Tab");
  const auto places = [&] {
    return std::pair(RoundToInt(tab->LocalPosition().x), RoundToInt(panel->LocalPosition().x));
  };
  // The safe area ends at 1250, which is 1250 - 667 = 583 from the middle. The tab moves by 440,
  // from 527 to 87. The panel waits at the true edge, 667, and opens to 143, so it travels 84
  // more, the width of the notch.
  const std::pair closed(583 - 56, 667), open(583 - 56 - 440, 583 - 440);
  EXPECT_EQ(places(), closed);
  journey.Tap("TabSlide/Tab");
  journey.Wait(1);
  EXPECT_EQ(places(), open);
  journey.Shot("open");
  journey.Tap("TabSlide/Tab");
  journey.Wait(1);
  EXPECT_EQ(places(), closed);
  // Open puts both in place at once, so there is no wait before the check.
  bar.Open();
  EXPECT_EQ(places(), open);
  // The facts belong to the whole process; later tests need the full width back.
  device::Facts().safeArea = {0, 0, 1334, 750};
}

}  // namespace
}  // namespace game
