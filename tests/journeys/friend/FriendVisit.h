// Ways and words that the journeys through friends and profile share.
#pragma once

#include "engine/ui/InputField.h"
#include "tests/journeys/quest/DetailVisit.h"

namespace game {

class FriendVisit : public DetailVisit {
 protected:
  static void Press(pilot::Journey& journey, const std::string& path, double seconds = 1) {
    journey.Tap(path);
    journey.Wait(seconds);
  }
  static void GoBack(pilot::Journey& journey, double seconds = 1) {
    journey.Back();
    journey.Wait(seconds);
  }
  static void OpenFromMenu(pilot::Journey& journey, const std::string& button) {
    Press(journey, "BottomMiddle/MenuButton", 1.5);
    Press(journey, "menutop/" + button, 2);
  }
  // In place of what stands there; the edit goes on.
  static void Write(pilot::Journey& journey, const std::string& field, const std::string& text) {
    journey.WaitForPart(field)->Get<InputField>()->SetText("");
    journey.Tap(field);
    journey.Type(text);
  }
  void UseDataVersion(int version) {
    m_World.WithWorld([&](sample::World& world) { world.switches.data_version = version; });
  }
};

}  // namespace game
