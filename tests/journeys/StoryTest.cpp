// Stories, read the way players read them: tap by tap, with choices, in the first run and later.
#include "engine/scene/Scenes.h"
#include "game/frame/SceneBase.h"
#include "game/frame/SubScene.h"
#include "game/story/StorySubEvent.h"
#include "game/story/script/ConditionData.h"
#include "game/util/Kinds.h"
#include "tests/journeys/GameVisit.h"

namespace game {
namespace {

constexpr char CHOICES[] = "SubEvent/FrontCanvas/safe_area/BottomMiddle/SelectWindow/SelectPanel/Select";

// Opens stories as any screen does.
class Reader : public SubScene {
 public:
  Step Drive() override { co_return; }
  Step Read(int type, int id) {
    isReading = true;
    co_await StoryStep(type, id);
    isReading = false;
  }
  bool isReading = false;
};
ENGINE_COMPONENT(Reader);

class StoryTest : public GameVisit {
 protected:
  static bool IsPlaying() { return IsShown("SubEvent/Camera/BaseCamera"); }

  // Taps from line to line until the story ends, and takes a picture now and then.
  static void ReadOn(pilot::Journey& journey, const std::string& name, int choice, int every) {
    journey.WaitFor("the story " + name, IsPlaying, 60);
    for (int taps = 0; IsPlaying(); ++taps) {
      if (taps > 3000) journey.Fail("the story " + name + " does not end");
      const std::string option = CHOICES + std::to_string(choice) + "/button";
      if (every > 0 && taps % every == 0) journey.Shot(name);
      if (IsShown(option)) {
        journey.Shot(name + "-choice");
        journey.Tap(option);
      } else {
        journey.TapAt({667, 300});
      }
      journey.Wait(0.6);
    }
  }
};

TEST_F(StoryTest, OpensTheFirstRun) {
  pilot::Journey journey("story-first", Start("step-100"));
  GoToTitle(journey);
  journey.Tap(TITLE);
  for (const char* story : {"main-0", "main-1000", "main-2000"}) ReadOn(journey, story, 1, 25);
}

}  // namespace
}  // namespace game
