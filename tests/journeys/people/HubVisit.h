// The way to the members' hub, and through what it opens.
#pragma once

#include "game/card/list/UiCardList.h"
#include "game/deck/hub/CardDeckMenu.h"
#include "tests/journeys/GameVisit.h"

namespace game {

class HubVisit : public GameVisit {
 protected:
  static constexpr char LESSON[] = "ButtonObj/CenterRight/Button2", ARRANGE[] = "ButtonObj/LeftTop/Button5",
                        GIFT[] = "ButtonObj/LeftTop/Button6", MEMBERS[] = "ButtonObj/LeftDown/Button8",
                        CAKE[] = "ButtonObj/LeftTop/Button9";
  static constexpr char CARDS[] = "CardList1/Safe/window_011/ScrollV/ScrollV/Scroll/Content";

  // Looks the hub up anew at each call, so no reference outlives a visit. The hub must be open,
  // since the result is dereferenced unchecked.
  static const CardDeckMenu& Hub() { return *scenes::FindAnywhere("CardDeckMenu")->Get<CardDeckMenu>(); }

  static void GoToHub(pilot::Journey& journey) {
    GoHome(journey);
    journey.Tap("BottomMiddle/CardButton");
    journey.WaitForPart("CardDeckMenu");
    journey.Wait(2);
  }
  // Waits until what the tap opens has come in.
  static void Tap(pilot::Journey& journey, const std::string& part, double seconds = 1.5) {
    journey.Tap(part);
    journey.Wait(seconds);
  }
  static void Back(pilot::Journey& journey) {
    journey.Back();
    journey.Wait(2.5);
  }
  // Of the rows in view, from 1.
  static void TapCard(pilot::Journey& journey, int place) {
    // Places run along the rows: place NODE_NUM is the last of row 0, and the next one is the
    // first of row 1. Rows count from 0, but the nodes in a row from 1, hence column + 1 below.
    const int row = (place - 1) / UiCardList::NODE_NUM, column = (place - 1) % UiCardList::NODE_NUM;
    // A name of its own keeps the path from meeting another row.
    scenes::FindAnywhere(CARDS)->Child(row)->SetName(Format("Row{0}", row));
    Tap(journey, Format("{0}/Row{1}/Node_card_{2}/card_000_dummy", CARDS, row, column + 1));
  }
};

}  // namespace game
