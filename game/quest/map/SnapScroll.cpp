/*
 * Moves the list towards m_Target on each Advance and picks a new target when something else has
 * moved the content since its last step.
 */
#include "game/quest/map/SnapScroll.h"

#include "engine/scene/Description.h"
#include "game/ui/NumberScroll.h"

namespace game {

ENGINE_COMPONENT(SnapScroll);

void SnapScroll::Describe(Description& description) {
  ScrollArea::Describe(description);
  description.Field("pitch", &SnapScroll::m_Pitch);
}

void SnapScroll::Reset(int rows, int centred) {
  SetInertia(false);
  m_Rows = rows;
  MoveTo(centred);
  m_LeftAt = static_cast<float>(m_Target) * m_Pitch;
  m_Content->SetAnchoredY(m_LeftAt);
}

void SnapScroll::MoveTo(int row) {
  // In this order an empty list gives 0: min yields -1 and max lifts it.
  m_Target = std::max(0, std::min(row, m_Rows - 1));
}

int SnapScroll::CentredRow() const {
  const int row = static_cast<int>(std::lround(m_Content->AnchoredPosition().y / m_Pitch));
  return std::max(0, std::min(row, m_Rows - 1));
}

void SnapScroll::Advance(float seconds) {
  constexpr float PULL = 10, NEAR = 0.5f;  // of the way left, in a second
  const float place = m_Content->AnchoredPosition().y;
  if (std::abs(place - m_LeftAt) > NEAR) MoveTo(CentredRow());
  const float way = m_Dragging ? 0 : static_cast<float>(m_Target) * m_Pitch - place;
  // With 200 left and 0.016 seconds this goes 32; from 0.1 seconds on it goes the whole way, never
  // beyond.
  m_LeftAt = place + (std::abs(way) < NEAR ? way : way * std::min(1.0f, PULL * seconds));
  if (way != 0) m_Content->SetAnchoredY(m_LeftAt);
}

void SnapScroll::OnPointer(PointerKind kind, PointerEvent& event) {
  if (kind != PointerKind::SCROLL) return ScrollArea::OnPointer(kind, event);
  // Counts from m_Target, so quick notches add up.
  MoveTo(m_Target + WheelSteps(m_Turned, event));
}

}  // namespace game
