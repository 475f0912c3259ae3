/*
 * Makes a scroll area come to rest on whole pages. A drag moves the content freely, its end picks
 * a page, and OnUpdate then draws the content there frame by frame. The shared target is
 * prevPageIndex_, which TurnTo keeps in range and PagePlace turns into a position. The horizontal
 * variant reads the touches itself and passes them to the same drag handlers.
 */
#include "game/debug/cards/TestSkillRoadScroll.h"

#include <cmath>

#include "engine/base/Clock.h"
#include "engine/host/Screen.h"

namespace game {

ENGINE_COMPONENT(TestSkillRoadScrollRect);
ENGINE_COMPONENT(TestSkillRoadScrollHRect);

void PagedScrollArea::OnCreated() {
  ScrollArea::OnCreated();
  const Ref<GridLayout> grid = m_Content ? m_Content->Get<GridLayout>() : nullptr;
  if (!grid) return;
  // From one page to the next is a cell plus the gap: 200 and 20 make 220.
  pageSize_ = grid->CellSize()[m_Way.axis] + grid->Spacing()[m_Way.axis];
  pageNum_ = m_Content->ChildCount();
}

void PagedScrollArea::TurnTo(int page) {
  // With no pages the upper bound becomes 0 and not -1, so the clamp stays valid.
  prevPageIndex_ = std::clamp(page, 0, std::max(0, pageNum_ - 1));
}

float PagedScrollArea::Place() const {
  return m_Content ? m_Content->AnchoredPosition()[m_Way.axis] : 0;
}

float PagedScrollArea::PagePlace() const {
  return m_Way.direction * pageSize_ * static_cast<float>(prevPageIndex_);
}

void PagedScrollArea::MoveTo(float place) {
  if (!m_Content) return;
  m_Way.axis == 0 ? m_Content->SetAnchoredX(place) : m_Content->SetAnchoredY(place);
}

void PagedScrollArea::SetScroll(int pageNumber, bool is_scroll) {
  // Page numbers count from 1, the index from 0. Unless the jump is immediate, OnUpdate does the
  // moving.
  TurnTo(pageNumber - 1);
  if (!is_scroll) MoveTo(PagePlace());
}

void PagedScrollArea::BeginDrag(PointerEvent& event) {
  ScrollArea::BeginDrag(event);
  isDrag_ = true;
}

void PagedScrollArea::Drag(PointerEvent& event) {
  ScrollArea::Drag(event);
  // Divided by the scale so that the flick threshold does not depend on the screen's resolution.
  m_LastMove = event.delta[m_Way.axis] / screen::DesignScale();
  m_LastMoveTime = clock::GameSeconds();
}

void PagedScrollArea::EndDrag(PointerEvent& event) {
  constexpr float FLICK = 5;
  constexpr double REST = 0.1;  // a finger that has stood still so long flicks nothing
  ScrollArea::EndDrag(event);
  isDrag_ = false;
  Stop();
  if (pageSize_ <= 0) return;
  // With direction -1 and a page size of 220, a place of -350 gives about 1.6 and so page 2.
  int page = static_cast<int>(std::nearbyint(m_Way.direction * Place() / pageSize_));
  const float onwards = clock::GameSeconds() - m_LastMoveTime < REST ? m_Way.direction * m_LastMove : 0;
  // A flick counts only when the nearest page is still the old one, or a long quick drag would
  // turn one page too many. Let go at 2.2 from page 2 with a last move of 6 onwards, it turns to
  // 3.
  if (page == prevPageIndex_ && std::abs(onwards) >= FLICK) page += onwards > 0 ? 1 : -1;
  TurnTo(page);
}

void PagedScrollArea::OnUpdate() {
  isDecidedFlag_ = false;
  if (isDrag_) return;
  Stop();
  // A long frame must not carry it past the page.
  const float move = (PagePlace() - Place()) * std::min(1.0f, m_Way.gain * clock::FrameSeconds());
  // Each step covers a fraction of what is left, so the content would creep without arriving; once
  // a step is small enough it is put exactly on the page.
  isDecidedFlag_ = std::abs(move) < m_Way.snapDistance;
  MoveTo(isDecidedFlag_ ? PagePlace() : Place() + move);
}

bool TestSkillRoadScrollHRect::IsOnArea(Vec2 screen) const {
  const std::vector<pointer::Hit> hits = pointer::HitsAt(screen);
  // Only the topmost hit counts, so something lying over the list keeps a drag from starting.
  return !hits.empty() && hits.front().node->IsBelow(Viewport());
}

// The events made here tell of no movement, so a drag always ends on the nearest page.
void TestSkillRoadScrollHRect::UpdateTouchInfo() {
  using pointer::Phase;
  for (const pointer::Touch& touch : pointer::Touches()) {
    PointerEvent event;
    event.position = touch.position;
    event.dragging = touch.phase != Phase::ENDED && touch.phase != Phase::CANCELLED;
    // One finger owns the drag from its start to its end, and the others are ignored meanwhile.
    // Each call passes on one event at most.
    if (touchFingure == NO_FINGER) {
      if (touch.phase != Phase::BEGAN || !IsOnArea(touch.position)) continue;
      touchFingure = touch.finger;
      return PagedScrollArea::BeginDrag(event);
    }
    if (touch.finger != touchFingure) continue;
    if (event.dragging) return PagedScrollArea::Drag(event);
    touchFingure = NO_FINGER;
    return PagedScrollArea::EndDrag(event);
  }
}

}  // namespace game
