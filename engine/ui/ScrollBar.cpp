/*
 * Turns touches on a track into a position of the scroll area, and draws the thumb from what the
 * area reports. SetValue goes to the area, which places its content and calls Show in return, so
 * the thumb follows the content and not the finger. Without an area, the value is shown directly.
 */
#include "engine/render/Camera.h"
#include "engine/scene/Description.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/ScrollArea.h"

namespace engine {
namespace {

// A thumb that can still be seen and grasped, however long the list.
constexpr float SMALLEST_THUMB = 0.06f;

}  // namespace

void ScrollBar::Describe(Description& description) {
  description.Field("thumb", &ScrollBar::m_Thumb);
  description.Field("horizontal", &ScrollBar::m_Horizontal);
}

void ScrollBar::SetValue(float value) {
  if (std::isnan(value)) return;
  value = std::clamp(value, 0.0f, 1.0f);
  if (!m_Area) return Show(value, m_Share);
  m_Horizontal ? m_Area->SetHorizontalPosition(value) : m_Area->SetVerticalPosition(value);
}

void ScrollBar::Show(float value, float visibleShare) {
  m_Value = value;
  m_Share = visibleShare;
  if (const Ref<Node> node = GetNode()) node->SetActive(visibleShare < 1);
  if (!m_Thumb) return;
  const int axis = m_Horizontal ? 0 : 1;
  const float length = std::clamp(visibleShare, SMALLEST_THUMB, 1.0f);
  Vec2 low = m_Thumb->AnchorMin(), high = m_Thumb->AnchorMax();
  // The thumb's low end runs over what its length leaves free: a value of 1 with a share of 0.25
  // spans 0.75 to 1.
  low[axis] = value * (1 - length);
  high[axis] = low[axis] + length;
  m_Thumb->SetAnchorMin(low);
  m_Thumb->SetAnchorMax(high);
}

bool ScrollBar::Takes(PointerKind kind) const {
  // Kinds that OnPointer ignores are taken as well, which keeps them from going to an ancestor.
  return kind != PointerKind::ENTER && kind != PointerKind::EXIT;
}

void ScrollBar::OnPointer(PointerKind kind, PointerEvent& event) {
  // A wheel is turned where the thumb was let go, too.
  if (kind == PointerKind::SCROLL && m_Area) pointer::Send(m_Area->GetNode(), kind, event);
  if (kind == PointerKind::POSSIBLE_DRAG) event.usesThreshold = false;
  if (kind != PointerKind::DOWN && kind != PointerKind::DRAG) return;
  const Ref<Node> track = m_Thumb ? m_Thumb->Parent() : GetNode();
  const Ref<Canvas> canvas = Canvas::Of(track);
  const Ref<Camera> camera = canvas ? canvas->GetCamera() : nullptr;
  if (!camera) return;
  const int axis = m_Horizontal ? 0 : 1;
  const Rect area = track->Area();
  const float whole = area.Size()[axis];
  if (!(whole > 0)) return;
  const float place = (camera->ScreenToLocal(event.position, *track)[axis] - area.Min()[axis]) / whole;
  const float length = std::clamp(m_Share, SMALLEST_THUMB, 1.0f), low = m_Value * (1 - length);
  // Grasped where it was touched; a touch beside the thumb brings its middle there.
  if (kind == PointerKind::DOWN) m_Grasp = place >= low && place <= low + length ? place - low : length / 2;
  // The reverse of the sum in Show. With length 0.25, a touch at 0.5 beside the thumb gives (0.5 -
  // 0.125) / 0.75 = 0.5. A thumb that fills the track has nowhere to go and would divide by zero.
  if (length < 1) SetValue((place - m_Grasp) / (1 - length));
}

ENGINE_COMPONENT(ScrollBar);

}  // namespace engine
