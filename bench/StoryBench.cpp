// The story tab, and a story that is read from it.
#include "bench/Visits.h"
#include "tests/journeys/StoryReading.h"

namespace game {
namespace {

constexpr double NONE = bench::FrameGoals::NONE;

class StoryVisit : public StoryReading {
 protected:
  static constexpr char MAIN_DOOR[] = "StorySelect/UICanvas/safe/StoryTop/StoryTop1/Btn_Main";
  static constexpr char CHAPTERS[] = "MainStory/MainStory_Chapter/ScrollV/ScrollV/Scroll/Content";
  static constexpr char EPISODES[] = "MainStoryEp/MainStory_Episode/ScrollV/ScrollV/Scroll/Content";

  static void OpenTab(pilot::Journey& journey) {
    journey.Tap("BottomMiddle/StoryButton");
    AgreeUntil(journey, MAIN_DOOR);
    while (Agree(journey)) journey.Wait(1);
  }

  // Until the fishmonger has joined the two in the market.
  static void ReadToThreePeople(pilot::Journey& journey) {
    GoHome(journey);
    OpenTab(journey);
    journey.Tap(std::string(MAIN_DOOR) + "/door");
    journey.WaitForPart(CHAPTERS);
    journey.Wait(2);
    journey.Tap(RowWith(CHAPTERS, "魚市場進行曲"));
    journey.WaitForPart(EPISODES);
    journey.Wait(2);
    bench::WayIn(journey);
    journey.Tap(RowWith(EPISODES, "賠我一首"));
    journey.WaitFor("the story", IsPlaying, 60);
    for (int taps = 0; !Says("是我們。對不起。"); ++taps) {
      if (taps > 200) journey.Fail("nobody says sorry");
      TurnPage(journey, "market", 1);
    }
    journey.Wait(1);
  }

  static bool Says(const std::string& words) {
    return std::ranges::any_of(
        scenes::FindAnywhere("SubEvent/FrontCanvas")->GetAllBelow<Label>(),
        [&](const Ref<Label>& label) { return label->Text().find(words) != std::string::npos; });
  }
};

}  // namespace

FRAME_COST(story_tab, StoryVisit, "done") {
  GoHome(journey);
  OpenTab(journey);  // once before, for its guide
  journey.Tap("BottomMiddle/HomeButton");
  AgreeUntilHome(journey);
  bench::WayIn(journey);
  OpenTab(journey);
}

// Sky, place, three people and the window all blend: six screens, none of which hides another.
FRAME_COST(story, StoryVisit, "done", .screens = NONE) {
  ReadToThreePeople(journey);
}

FRAME_COST(story_blurred, StoryVisit, "done", .screens = NONE) {
  ReadToThreePeople(journey);
  journey.Tap("SubEvent/FrontCanvas/safe_area/BottomRight/Menu/SkipButton/button");
  journey.WaitForPart("SkipDialog/Window/OK");
  journey.Wait(1);
}

}  // namespace game
