/*
 * Plays a small stage through Journey, the way a person would, with taps, typing and drags, and
 * checks both what the stage makes of it and what a failing journey reports. Every test begins its
 * own journey with a name and the Begin function, which builds the stage anew. Failures are thrown
 * as JourneyFailure, and FailureOf turns them into text to compare.
 */
#include "engine/pilot/Journey.h"

#include <gmock/gmock.h>

#include "engine/base/Clock.h"
#include "engine/base/Worker.h"
#include "engine/device/Files.h"
#include "engine/scene/Scenes.h"
#include "engine/scene/Template.h"
#include "engine/ui/Controls.h"
#include "engine/ui/Image.h"
#include "engine/ui/InputField.h"
#include "engine/ui/ScrollArea.h"

namespace engine::pilot {
namespace {

using testing::HasSubstr;

// Rows is 900 high inside a List of 200, so there is something to scroll. Cover starts hidden and
// is shown by the test that needs a part in the way.
constexpr const char* STAGE = R"(
<node name="Stage">
  <camera name="Camera" clear="#1E3163"/>
  <canvas name="Canvas" camera="Camera">
    <image name="Start" size="200 80" at="0 100" color="#E8B64C"><Button/></image>
    <image name="Field" size="300 40" at="0 -100"><InputField/></image>
    <image name="List" size="200 200" at="400 0">
      <ScrollArea content="Rows"/>
      <node name="Rows" size="200 900" anchor="top"/>
    </image>
    <image name="Cover" active="false" color="#00000080"/>
  </canvas>
</node>)";

void Begin() {
  const Ref<Node> stage = Instantiate(ReadTemplate(STAGE, "stage"));
  // A single white pixel is enough, since each image brings its own color.
  const PicturePtr white = WholePicture(Texture::Create({1, 1, {255, 255, 255, 255}}));
  for (const Ref<Image>& image : stage->GetAllBelow<Image>()) image->SetPicture(white);
}

// Returns a text even when nothing was thrown, so that a missing failure shows up in the
// comparison. Other exceptions pass through and fail the test.
template <class Act>
std::string FailureOf(Act act) {
  try {
    act();
  } catch (const JourneyFailure& failure) {
    return failure.what();
  }
  return "no failure";
}

TEST(JourneyTest, PlaysThroughTheFrontDoor) {
  // This journey is a temporary and has ended before the next one begins, so its tap must leave
  // nothing behind: the second stage still counts exactly one click.
  Journey("pilot-before", Begin).Tap("Canvas/Start");  // at the same moment and place
  Journey journey("pilot-plays", Begin);
  int clicks = 0;
  scenes::FindAnywhere("Start")->Get<Button>()->SetOnClick([&clicks] { ++clicks; });
  journey.Tap("Canvas/Start");
  EXPECT_EQ(clicks, 1);

  journey.Tap("Field");
  journey.Type("小路");
  journey.Return();
  EXPECT_EQ(scenes::FindAnywhere("Field")->Get<InputField>()->Text(), "小路");

  const float top = scenes::FindAnywhere("Rows")->AnchoredPosition().y;
  journey.Drag("List", {0, 90});
  // The rows follow the finger upwards by 90, give or take 20.
  EXPECT_NEAR(scenes::FindAnywhere("Rows")->AnchoredPosition().y, top + 90, 20);

  // A part that comes a little later is waited for, and a second of the game costs no second.
  scenes::FindAnywhere("Start")->SetActive(false);
  const double before = clock::GameSeconds();
  // Waits for more than 900 seconds of game time, within a limit of 1000.
  journey.WaitFor("a quarter of an hour", [before] { return clock::GameSeconds() - before > 900; }, 1000);
}

TEST(JourneyTest, SaysWhatWentWrong) {
  Journey journey("pilot-fails", Begin);
  scenes::FindAnywhere("Canvas")->Find("Cover")->SetActive(true);
  // The message names the part in the way by its full path and lists the parts of the stage with
  // their components; a picture of the moment is saved as well.
  const std::string covered = FailureOf([&] { journey.Tap("Start"); });
  EXPECT_THAT(covered, HasSubstr("is covered by Stage/Canvas/Cover"));
  EXPECT_THAT(covered, HasSubstr("Field [Image] [InputField]"));
  EXPECT_TRUE(files::Read("build/shots/pilot-fails/01-failure.png"));
  scenes::FindAnywhere("Cover")->SetActive(false);
  // An alpha of 0 on the whole canvas hides the button although it is still active.
  scenes::FindAnywhere("Canvas")->Add<CanvasGroup>()->SetAlpha(0);
  EXPECT_THAT(FailureOf([&] { journey.Tap("Start"); }), HasSubstr("cannot be seen"));
  EXPECT_THAT(FailureOf([&] { journey.WaitForPart("Nowhere", 1); }),
              HasSubstr("waited in vain for \"Nowhere\""));
}

TEST(JourneyTest, ComparesPictures) {
  Journey journey("pilot-compares", Begin);
  const std::string expected = journey.Shot("stage");
  journey.Compare("same", expected);
  const Pixels picture = journey.Picture();
  // The byte offset of the middle of Start, in a picture 1334 wide with 4 bytes a pixel. The
  // button lies 100 above the center, so its row is 375 - 100 = 275, and 667 is the middle column.
  // 0xE8 is the red of #E8B64C.
  const std::size_t gold = (static_cast<std::size_t>(375 - 100) * 1334 + 667) * 4;
  EXPECT_EQ(picture.bytes[gold], 0xE8);
  scenes::FindAnywhere("Start")->SetAnchoredX(30);
  journey.Run();
  // The picture is the third of this journey, after Shot and the first Compare.
  EXPECT_THAT(FailureOf([&] { journey.Compare("moved", expected); }), HasSubstr("03-moved-difference.png"));
}

// Work in the background has been handed over before the next frame, however long it takes.
TEST(JourneyTest, WaitsForWorkUnderWay) {
  Journey journey("pilot-waits", Begin);
  bool arrived = false;
  // The first function sleeps in the background and the second reports back, so a single Run must
  // wait out the 30 milliseconds.
  RunInBackground([] { std::this_thread::sleep_for(std::chrono::milliseconds(30)); },
                  [&arrived] { arrived = true; });
  journey.Run();
  EXPECT_TRUE(arrived);
}

}  // namespace
}  // namespace engine::pilot
