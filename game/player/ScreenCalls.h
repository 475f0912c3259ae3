// What the player's state and the server's client ask of the screens above them.
//
//   co_await ScreenCalls::Get().TitleBackDialogStep(ConstText::ConnectError());   // never goes on
//
// The scene framework answers; a test sets an object of its own and looks at what came.
#pragma once

#include "engine/base/Step.h"

namespace game {

namespace ConstText {
struct DialogText;
}

class ScreenCalls {
 public:
  static ScreenCalls& Get();            // one that only waits, as long as nobody has been set
  static void Set(ScreenCalls* calls);  // not owned; null takes it back

  virtual ~ScreenCalls() = default;

  // Shows the text, goes back to the title and waits for ever: whoever awaits it never resumes.
  virtual engine::Step TitleBackDialogStep(ConstText::DialogText text) = 0;
  virtual void SetConnectingEffect(bool on) = 0;
  virtual void UpdateStamina() = 0;          // the LP have changed
  virtual engine::Step RequestReview() = 0;  // the store's own prompt

  // Moments that the publisher counts.
  virtual void MissionClear(int mission_id) = 0;
  virtual void LocalQuest(int stage_id) = 0;
};

}  // namespace game
