#include "game/ui/SlideArea.h"

#include "engine/host/Screen.h"
#include "engine/ui/Pointer.h"

namespace game {

void SlideArea::TouchStart() {
  startPos = pointer::Position();
  movePos = {0, 0};
  onTouch = true;
}

void SlideArea::TouchMove() {
  if (onTouch) movePos = (startPos - pointer::Position()) / screen::Size().x;
}

}  // namespace game
