// From the home screen to the kiosk's shelves.
#pragma once

#include "tests/journeys/quest/QuestRoad.h"

namespace game {

class KioskVisit : public QuestRoad {
 public:
  static void OpenShop(pilot::Journey& journey) {
    journey.Tap("BottomMiddle/ShopButton");
    journey.WaitForPart("LIST1");
    Settle(journey);
  }
  static void ChooseTab(pilot::Journey& journey, const std::string& tab) {
    Press(journey, "MoveAnim/Btn_" + tab + "/tab");
  }

  // A tap, and time for what it opens or closes.
  static void Press(pilot::Journey& journey, const std::string& part) {
    journey.Tap(part);
    journey.Wait(1.2);
  }
  static std::string TextOf(pilot::Journey& journey, const std::string& part) {
    return journey.WaitForPart(part)->Get<Label>()->Text();
  }
  // The path of the place whose tag bears this name; empty when no shelf has it.
  static std::string Place(const std::string& name) {
    for (int row = 1; row <= 3; ++row) {
      const std::string place = RowWith(Format("LIST{0}/Places", row), name);
      if (place.starts_with("LIST")) return place;
    }
    return {};
  }
};

}  // namespace game
