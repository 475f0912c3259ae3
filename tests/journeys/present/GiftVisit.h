// The way into the present box.
#pragma once

#include "game/util/Kinds.h"
#include "tests/journeys/GameVisit.h"

namespace game {

class GiftVisit : public GameVisit {
 protected:
  static constexpr std::int64_t FOR_GOOD = 2'145'906'000;
  static inline const std::string BOX = "PresentBox5/window_001/",
                                  LIST = BOX + "window_014/ScrollV/ScrollV/Scroll", ROWS = LIST + "/Content";

  // Raising last_present before it is used as the key gives each present a number of its own, so
  // several calls in one test do not overwrite one another.
  void Send(int kind, int thing, int count, std::int64_t until = FOR_GOOD) {
    WithPlayer([&](sample::Player& me) {
      me.presents[++me.last_present] = {kind, thing, count, "港口寄來的包裹|謝謝搭乘晚安環線", until};
    });
  }
  // The counter last_present is left as it is, so presents sent afterwards go on from the old
  // numbers.
  void EmptyBox() {
    WithPlayer([](sample::Player& me) { me.presents.clear(); });
  }
  static void OpenBox(pilot::Journey& journey) {
    journey.Tap("btn_present");
    journey.WaitForPart(BOX);
    journey.Wait(1);
  }
};

}  // namespace game
