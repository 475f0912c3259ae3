/*
 * Makes a scroll area rest on whole pages. BeginDrag and EndDrag note where the content was,
 * GetSnapPosition turns the two places into a SlideIndex and a target, and OnUpdate glides there
 * once the drag is over. SetContentGameObject has to come first, since without content the
 * dragging methods do no paging.
 */
#include "game/ui/ScrollRectAdd.h"

#include <cmath>

#include "engine/base/Clock.h"
#include "engine/host/Screen.h"
#include "engine/scene/Description.h"
#include "game/util/Maths.h"

namespace game {
namespace {

constexpr float ARRIVED = 5;  // units from the page

}  // namespace

ENGINE_COMPONENT(ScrollRectAdd);

void ScrollRectAdd::SetContentGameObject(std::shared_ptr<UIOScrollView::ScrollView> view, Vec3 initPos,
                                         int Max, bool loop) {
  scrollView = std::move(view);
  ContentObj = scrollView ? scrollView->ContentObj : nullptr;
  InitPos = initPos;
  MaxNodeSize = Max;
  isLoop = loop;
  // OnUpdate moves the content itself, so the area must not coast on its own.
  SetInertia(false);
}

float ScrollRectAdd::getNormalizedSize() const {
  const Ref<Node> page = Viewport();
  return ContentObj && page ? Util::mNormalizeValue(begin_x - end_x, page->Width()) : 0;
}

Vec3 ScrollRectAdd::GetSnapPosition() {
  const Ref<Node> viewport = Viewport();
  if (!ContentObj || !viewport) return Vec3(0);
  const Vec3 place = ContentObj->LocalPosition();
  const float page = viewport->Width();
  if (!(page > 0)) return place;
  // Pages of 1000 with the content at -1300 give floor(-1.3) = -2. A swipe to later pages then
  // rests on -2, one back on -1, and one below scrollWeight keeps the old SlideIndex.
  const int left = FloorToInt((place.x - InitPos.x) / page);  // the page at the left edge, or cut by it
  const float swipe = getNormalizedSize();
  if (isLoop || (left > -MaxNodeSize && left < 0)) {
    if (swipe >= scrollWeight) SlideIndex = left;
    if (swipe <= -scrollWeight) SlideIndex = left + 1;
  } else {
    // Past either end the nearest page wins: with 5 pages that is -4 or 0.
    SlideIndex = left < 0 ? 1 - MaxNodeSize : 0;
  }
  return {InitPos.x + page * static_cast<float>(SlideIndex), place.y, place.z};
}

void ScrollRectAdd::ScrollTo(int x, int y) {
  hIndex = x;
  vIndex = y;
  targetPosition = GetSnapPosition();
  update = true;
}

void ScrollRectAdd::BeginDrag(PointerEvent& event) {
  ScrollArea::BeginDrag(event);
  if (!ContentObj) return;
  update = cliccheck = true;
  begin_x = ContentObj->LocalPosition().x;
}

void ScrollRectAdd::Drag(PointerEvent& event) {
  const float moved = (event.pressPosition.x - event.position.x) / screen::Size().x;
  // Once the finger has strayed, coming back does not make it a tap again. On a screen 2000 wide
  // the limit is 25.
  if (std::abs(moved) > MOVE_VALUE) cliccheck = false;
  ScrollArea::Drag(event);
}

void ScrollRectAdd::EndDrag(PointerEvent& event) {
  ScrollArea::EndDrag(event);
  if (!ContentObj) return;
  end_x = ContentObj->LocalPosition().x;
  targetPosition = GetSnapPosition();
  if (event.button == 0 && IsOn()) ClickUnder(event);
}

// The area has taken the press from the button on the page. The screen asks getUpdate whether it was a tap.
void ScrollRectAdd::ClickUnder(const PointerEvent& event) const {
  Ref<Node> button;
  for (const pointer::Hit& hit : pointer::HitsAt(event.position)) {
    // There is no break, so the last matching button in the order of the hits gets the click.
    if (hit.node && hit.node->IsBelow(GetNode()) && hit.node->Get<Button>()) button = hit.node;
  }
  if (!button) return;
  PointerEvent click = event;
  click.hit = click.pressHit = click.pressed = button;
  click.mayClick = true;
  pointer::Send(button, PointerKind::CLICK, click);
}

void ScrollRectAdd::OnUpdate() {
  if (!ContentObj || !update || m_Dragging) return;
  const Vec3 place = ContentObj->LocalPosition();
  if (ToInt(place.x) == ToInt(targetPosition.x)) return;
  // At a smoothness of 10, a frame of 0.02 seconds covers a fifth of the way. The clamp keeps a
  // long frame from overshooting.
  const Vec3 next =
      place + (targetPosition - place) * std::clamp(smoothness * clock::FrameSeconds(), 0.0f, 1.0f);
  if (glm::distance(next, targetPosition) >= ARRIVED) {
    ContentObj->SetLocalPosition(next);
    return;
  }
  // An endless row goes back to its first round once nobody can see it jump.
  if (MaxNodeSize > 0) SlideIndex %= MaxNodeSize;
  // Worked out again because the index may have changed: with 5 pages, -5 has become 0 and -6 has
  // become -1.
  targetPosition.x = InitPos.x + Viewport()->Width() * static_cast<float>(SlideIndex);
  ContentObj->SetLocalPosition(targetPosition);
  update = false;
}

}  // namespace game
