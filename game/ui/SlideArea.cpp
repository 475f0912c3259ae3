/*
 * Turns finger positions into swipes: the way is measured from where the finger came down, and
 * once it is long enough Listen reports it and forgets the touch, so one press gives one swipe at
 * most.
 */
#include "game/ui/SlideArea.h"

#include "engine/host/Screen.h"
#include "engine/ui/Controls.h"
#include "engine/ui/Pointer.h"

namespace game {

void SlideArea::Listen(EventTrigger& area, std::function<void(bool isLeft)> onSwipe) {
  area.Clear();
  area.Add(PointerKind::DOWN, [this](PointerEvent&) { TouchStart(); });
  for (const PointerKind end : {PointerKind::UP, PointerKind::END_DRAG})
    area.Add(end, [this](PointerEvent&) { Reset(); });
  area.Add(PointerKind::DRAG, [this, onSwipe = std::move(onSwipe)](PointerEvent& event) {
    TouchMove();
    const bool isLeft = SlideLeft();
    if (!isLeft && !SlideRight()) return;
    Reset();
    event.mayClick = false;  // whatever the finger began on was not meant
    onSwipe(isLeft);
  });
}

void SlideArea::TouchStart() {
  startPos = pointer::Position();
  movePos = {0, 0};
  onTouch = true;
}

void SlideArea::TouchMove() {
  // Start less current position, so a finger going left gives a positive x: from 600 to 500 on a
  // width of 1000 is 0.1, past MOVE_VALUE.
  if (onTouch) movePos = (startPos - pointer::Position()) / screen::Size().x;
}

}  // namespace game
