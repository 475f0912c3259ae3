/*
 * Holds one pointer to whoever answers the calls; until Set gives another, and after Set(nullptr),
 * it points at NoScreen, so Get has an object to return.
 */
#include "game/player/ScreenCalls.h"

#include "game/master/ConstText.h"

namespace game {
namespace {

// Before the first screen there is nobody to tell.
class NoScreen : public ScreenCalls {
 public:
  Step TitleBackDialogStep(ConstText::DialogText text) override {
    LogWarning("No screen can show: {0}", text.title);
    // Returning here would let callers run on after an error that should have ended them.
    co_await Forever();
  }
  void SetConnectingEffect(bool) override {}
  void UpdateStamina() override {}
  Step RequestReview() override { co_return; }
  void MissionClear(int) override {}
  void LocalQuest(int) override {}
};

NoScreen no_screen;
ScreenCalls* screen = &no_screen;

}  // namespace

ScreenCalls& ScreenCalls::Get() {
  return *screen;
}
void ScreenCalls::Set(ScreenCalls* calls) {
  screen = calls ? calls : &no_screen;
}

}  // namespace game
