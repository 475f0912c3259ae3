/*
 * Scrolls by reading the touches directly: it picks a finger that has just come down on the view
 * and passes its positions to ScrollArea as begin, drag and end. One finger is followed at a time,
 * and touchFingure is -1 while there is none.
 */
#include "game/ui/SmoothScrollRect.h"

#include "engine/scene/Description.h"

namespace game {

ENGINE_COMPONENT(SmoothScrollRect);

void SmoothScrollRect::ResetDrag() {
  touchFingure = -1;
  m_Dragging = false;
}

void SmoothScrollRect::OnDeactivated() {
  touchFingure = -1;
  ScrollArea::OnDeactivated();
}

void SmoothScrollRect::OnUpdate() {
  if (updateMode == UpdateMode::Update) ReadTouches();
}
void SmoothScrollRect::OnFixedStep() {
  if (updateMode == UpdateMode::FixedUpdate) ReadTouches();
}

// One that has just come down on the view.
int SmoothScrollRect::FindFinger() const {
  for (const pointer::Touch& touch : pointer::Touches()) {
    if (touch.phase != pointer::Phase::BEGAN) continue;
    const std::vector<pointer::Hit> hits = pointer::HitsAt(touch.position);
    // Only the foremost hit counts, so a touch on something that covers the view does not scroll
    // it.
    if (!hits.empty() && hits.front().node && hits.front().node->IsBelow(Viewport())) return touch.finger;
  }
  return -1;
}

void SmoothScrollRect::ReadTouches() {
  // Noted before the search, since the first reading of a finger begins the drag and later ones
  // continue it.
  const bool begins = touchFingure < 0;
  if (begins) touchFingure = FindFinger();
  for (const pointer::Touch& touch : pointer::Touches()) {
    if (touch.finger != touchFingure) continue;
    PointerEvent event;
    event.position = touch.position;
    event.dragging = touch.phase != pointer::Phase::ENDED && touch.phase != pointer::Phase::CANCELLED;
    if (begins) {
      Stop();  // a button in a row may have taken the press
      return ScrollArea::BeginDrag(event);
    }
    if (event.dragging) return ScrollArea::Drag(event);
    // Free again, so the next reading can take a new finger.
    touchFingure = -1;
    return ScrollArea::EndDrag(event);
  }
}

}  // namespace game
