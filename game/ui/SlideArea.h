// Tells which way a finger swipes. A screen feeds it from the events of its own parts: TouchStart, with each
// drag TouchMove and a look at the four ways, and Reset once it has turned the page or the finger has lifted.
#pragma once

#include <functional>

#include "engine/base/Geometry.h"

namespace engine {
class EventTrigger;
}

namespace game {

class SlideArea {
 public:
  static constexpr float MOVE_VALUE = 0.05f;  // of the screen's width

  // Does all that for a part that only turns pages sideways, in place of the handlers that it had.
  void Listen(engine::EventTrigger& area, std::function<void(bool isLeft)> onSwipe);

  void TouchStart();
  void TouchMove();
  void Reset() { onTouch = false; }

  bool SlideLeft() const { return onTouch && movePos.x > MOVE_VALUE; }
  bool SlideRight() const { return onTouch && movePos.x < -MOVE_VALUE; }
  bool SlideUp() const { return onTouch && movePos.y < -MOVE_VALUE; }
  bool SlideDown() const { return onTouch && movePos.y > MOVE_VALUE; }

 private:
  engine::Vec2 startPos{0};  // in pixels
  engine::Vec2 movePos{0};   // back to the start, in widths of the screen
  bool onTouch = false;
};

}  // namespace game
