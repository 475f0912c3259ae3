/*
 * Moves a content node under a viewport by drag, wheel, bar or code, and lets it glide or spring
 * back afterwards. Pointer events come in through OnPointer and place the content at once, while
 * Advance runs once a frame to measure the speed of a drag or to spend it. Both rest on Measure,
 * which gives view size, hidden length and start for both axes, and on Overshoot, which tells how
 * far a move would leave the ends. Drag reckons from the finger and content places that BeginDrag
 * stored, so it does nothing without one.
 */
#include "engine/ui/ScrollArea.h"

#include <cmath>

#include "engine/base/Clock.h"
#include "engine/render/Camera.h"
#include "engine/scene/Description.h"
#include "engine/scene/Frame.h"
#include "engine/scene/SceneAccess.h"
#include "engine/ui/Canvas.h"

namespace engine {
namespace {

// What is hidden by less than this fits.
constexpr float FITS = 0.01f;
// Below this speed, in units a second, a glide stands still.
constexpr float STANDING = 1;

// For a direct child, the box comes from its local position and scale alone, with no way through
// world space.
Rect ContentIn(const Node& view, const Node& content) {
  const Rect area = content.Area();
  if (SceneAccess::ParentOf(content) == &view) {
    const Vec2 place(content.LocalPosition()), scale(content.LocalScale());
    return {place.x + area.x * scale.x, place.y + area.y * scale.y, area.width * scale.x,
            area.height * scale.y};
  }
  // Deeper content takes its two corners through world space into the view's units; this gives its
  // box as long as nothing on the way is turned.
  const Vec2 low(view.ToLocal(content.ToWorld(Vec3(area.Min(), 0))));
  const Vec2 high(view.ToLocal(content.ToWorld(Vec3(area.Max(), 0))));
  return {low.x, low.y, high.x - low.x, high.y - low.y};
}

// How much of a pull past the end shows: nearly all at first, never more than the view.
float Stretch(float over, float view) {
  // A view without size, or not-a-number, shows no stretch and is not divided by. Otherwise a pull
  // of 100 in a view of 400 gives pulled = 0.1375 and shows about 48.
  if (!(view > 0)) return 0;
  const float pulled = std::abs(over) * 0.55f / view;
  return std::copysign((1 - 1 / (pulled + 1)) * view, over);
}

// A critically damped spring: where `offset` from its rest and its speed stand after `seconds`.
void Spring(float& offset, float& speed, float smoothness, float seconds) {
  // The floor keeps a smoothness of zero from dividing by zero. With 0.1 the rate is 20: an offset
  // of 100 at rest stands at about 41 after 0.1 seconds.
  const float rate = 2 / std::max(smoothness, 0.001f);
  const float decay = std::exp(-rate * seconds);
  const float drive = speed + rate * offset;
  offset = (offset + drive * seconds) * decay;
  speed = (speed - rate * drive * seconds) * decay;
  // Both must be small: an offset near zero at high speed is only passing through its rest.
  if (std::abs(offset) < 0.1f && std::abs(speed) < 10) offset = speed = 0;
}

void AdvanceAll() {
  // The walk goes over a copy, so areas registered by a handler meanwhile wait for the next frame.
  static std::vector<ScrollArea*>& areas = *new std::vector<ScrollArea*>;  // keeps its memory
  areas = Registered<ScrollArea>::All();
  for (ScrollArea* area : areas) {
    if (!area->IsOn()) continue;
    SceneAccess::Guard(*area, "scrolling", [area] { area->Advance(clock::FrameSeconds()); });
  }
}

ENGINE_IN_FRAME(AFTER, -100, AdvanceAll);

}  // namespace

void ScrollArea::Describe(Description& description) {
  description.Field("content", &ScrollArea::m_Content);
  description.Field("viewport", &ScrollArea::m_Viewport);
  description.Field("horizontal", &ScrollArea::m_Horizontal);
  description.Field("vertical", &ScrollArea::m_Vertical);
  description.Choice(
      "movement", &ScrollArea::m_Movement,
      {{"free", Movement::FREE}, {"elastic", Movement::ELASTIC}, {"clamped", Movement::CLAMPED}});
  description.Field("elasticity", &ScrollArea::m_Elasticity);
  description.Field("inertia", &ScrollArea::m_Inertia);
  description.Field("deceleration", &ScrollArea::m_Deceleration);
  description.Field("wheel", &ScrollArea::m_WheelSensitivity);
  description.Field("horizontalBar", &ScrollArea::m_HorizontalBar);
  description.Field("verticalBar", &ScrollArea::m_VerticalBar);
}

// Only the link changes here. Bars and handlers hear of the new content when Advance next calls
// TellMoved.
void ScrollArea::SetContent(Node* content) {
  m_Content = content;
}
Ref<Node> ScrollArea::Viewport() const {
  return m_Viewport ? m_Viewport : GetNode();
}

void ScrollArea::SetHorizontalBar(ScrollBar* bar) {
  m_HorizontalBar = bar;
  ShowBars();
}
void ScrollArea::SetVerticalBar(ScrollBar* bar) {
  m_VerticalBar = bar;
  ShowBars();
}

// Content that fits counts as large as the view, placed by its pivot: hung from the top, or centred.
ScrollArea::Span ScrollArea::Measure() const {
  const Ref<Node> viewport = Viewport();
  // Without content all spans are zero, which Position reads as 0 and 1 and Overshoot as nothing
  // to correct.
  if (!viewport || !m_Content) return {};
  const Rect view = viewport->Area();
  const Rect content = ContentIn(*viewport, *m_Content);
  const Vec2 pivot = m_Content->Pivot();
  Span span{view.Size(), content.Size() - view.Size(), content.Min() - view.Min()};
  for (int axis = 0; axis < 2; ++axis) {
    // A list of 300 hung at the top of a view of 400 with pivot 1 has start 100 and hidden -100;
    // both become 0, so it counts as at rest.
    if (span.hidden[axis] > FITS) continue;
    span.start[axis] += span.hidden[axis] * pivot[axis];
    span.hidden[axis] = 0;
  }
  return span;
}

// How far the content would have to come back after such a move.
Vec2 ScrollArea::Overshoot(Vec2 move) const {
  if (m_Movement == Movement::FREE) return {0, 0};
  const Span span = Measure();
  Vec2 back(0);
  for (int axis = 0; axis < 2; ++axis) {
    if (!(axis == 0 ? m_Horizontal : m_Vertical)) continue;
    // At rest, start lies between -hidden and 0. With 600 hidden, a start of -590 moved by -30
    // gives -620, and 20 to come back.
    const float start = span.start[axis] + move[axis];
    if (start > 0) back[axis] = -start;
    if (start < -span.hidden[axis]) back[axis] = -start - span.hidden[axis];
    // Rounding must not pass for a stretch, or Advance would go on moving content that is at its
    // end.
    if (std::abs(back[axis]) < 0.001f) back[axis] = 0;
  }
  return back;
}

Vec2 ScrollArea::Position() const {
  const Span span = Measure();
  // Measure has set hidden to 0 where the content fits, so nothing is divided by it there. A start
  // of -150 with 600 hidden reads 0.25.
  return {span.hidden.x > 0 ? -span.start.x / span.hidden.x : 0,
          span.hidden.y > 0 ? -span.start.y / span.hidden.y : 1};
}

void ScrollArea::SetPosition(Vec2 position) {
  PlaceAlong(0, position.x);
  PlaceAlong(1, position.y);
  // Told after both axes are placed, so handlers get one call and no half-set position.
  TellMoved();
}
void ScrollArea::SetHorizontalPosition(float position) {
  PlaceAlong(0, position);
  TellMoved();
}
void ScrollArea::SetVerticalPosition(float position) {
  PlaceAlong(1, position);
  TellMoved();
}

void ScrollArea::PlaceAlong(int axis, float position) {
  // Clamping would let not-a-number through and spoil the content's place for good.
  if (!m_Content || std::isnan(position)) return;
  const Span span = Measure();
  const float start = -std::clamp(position, 0.0f, 1.0f) * span.hidden[axis];
  const float move = start - span.start[axis];
  // Comes before the early return, so that setting the present position also halts a glide.
  m_Velocity[axis] = 0;
  if (std::abs(move) < 0.001f) return;
  Vec2 place = m_Content->AnchoredPosition();
  place[axis] += move;
  m_Content->SetAnchoredPosition(place);
  // Moved by code, which is no speed.
  m_LastPlace[axis] += move;
}

void ScrollArea::MoveContent(Vec2 anchored) {
  const Vec2 place = m_Content->AnchoredPosition();
  // An axis that is switched off keeps its place, whatever the caller worked out for it. Callers
  // check m_Content first.
  m_Content->SetAnchoredPosition({m_Horizontal ? anchored.x : place.x, m_Vertical ? anchored.y : place.y});
  TellMoved();
}

void ScrollArea::TellMoved() {
  const Vec2 position = Position();
  // Comes before the comparison, because a change in the size of view or content alters the thumb
  // even at the same position.
  ShowBars();
  if (position == m_LastTold) return;
  // Stored before the call, so a handler that sets this same position again does not set off
  // another round.
  m_LastTold = position;
  m_Handlers.Call(position);
}

void ScrollArea::ShowBars() {
  if (!m_HorizontalBar && !m_VerticalBar) return;
  const Span span = Measure();
  const Vec2 position = Position(), back = Overshoot({0, 0});
  for (int axis = 0; axis < 2; ++axis) {
    const Ref<ScrollBar>& bar = axis == 0 ? m_HorizontalBar : m_VerticalBar;
    if (!bar) continue;
    // This is where a bar learns its area, which it needs to pass on touches.
    bar->m_Area = this;
    const float whole = span.view[axis] + span.hidden[axis];
    // A stretched end shortens the thumb: with a view of 400, 600 hidden and 50 pulled past the
    // end, the share falls from 0.4 to 0.35.
    const float seen = span.view[axis] - std::abs(back[axis]);
    bar->Show(std::clamp(position[axis], 0.0f, 1.0f), span.hidden[axis] > 0 ? seen / whole : 1);
  }
}

std::optional<Vec2> ScrollArea::PointIn(Vec2 screen) const {
  const Ref<Node> viewport = Viewport();
  const Ref<Canvas> canvas = Canvas::Of(viewport);
  const Ref<Camera> camera = canvas ? canvas->GetCamera() : nullptr;
  if (!camera) return std::nullopt;
  return camera->ScreenToPlaneOf(screen, camera->Projection() * camera->ViewMatrix(), *viewport);
}

void ScrollArea::PossibleDrag(PointerEvent& event) {
  Stop();
}

void ScrollArea::BeginDrag(PointerEvent& event) {
  if (event.button != 0 || !m_Content || !IsOn()) return;
  const std::optional<Vec2> point = PointIn(event.position);
  if (!point) return;
  m_Dragging = true;
  m_DragStart = *point;
  // The last place starts here too, so that the first speed measured holds nothing from before the
  // drag.
  m_ContentStart = m_LastPlace = m_Content->AnchoredPosition();
}

void ScrollArea::Drag(PointerEvent& event) {
  if (event.button != 0 || !m_Dragging || !m_Content) return;
  const std::optional<Vec2> point = PointIn(event.position);
  if (!point) return;
  // Reckoned from the start of the drag and not from the last event, so neither rounding nor
  // stretch adds up.
  Vec2 next = m_ContentStart + *point - m_DragStart;
  const Vec2 back = Overshoot(next - m_Content->AnchoredPosition());
  next += back;
  if (m_Movement == Movement::ELASTIC) {
    const Vec2 view = Measure().view;
    // The content has been set back to its end; now the damped part of the pull is given out
    // again. When clamped, it stays at the end.
    next -= Vec2(Stretch(back.x, view.x), Stretch(back.y, view.y));
  }
  MoveContent(next);
}

void ScrollArea::EndDrag(PointerEvent& event) {
  // The speed is left standing for Advance to glide on with.
  if (event.button == 0) m_Dragging = false;
}

void ScrollArea::Scroll(const PointerEvent& event) {
  if (!m_Content) return;
  Vec2 amount = event.scroll;
  // A plain wheel turns a list that only runs sideways, too. Fingers on a touchpad stray a little.
  if (!m_Vertical && std::abs(amount.x) < std::abs(amount.y)) amount.x = -amount.y;
  const Vec2 move = Vec2(-amount.x, -amount.y) * m_WheelSensitivity;
  Stop();
  // Overshoot is taken off at once, so a wheel stops at the end and never stretches it, unless
  // movement is free.
  MoveContent(m_Content->AnchoredPosition() + move + Overshoot(move));
}

// A button in a row may take the press and all that follows; it still stops the rows from gliding on.
bool ScrollArea::IsTouchedNow() const {
  if (!pointer::Pressed()) return false;
  const std::vector<pointer::Hit> hits = pointer::HitsAt(pointer::Position());
  // Only the topmost hit counts: a touch on something that lies over the area leaves the glide
  // alone.
  return !hits.empty() && hits.front().node->IsBelow(Viewport());
}

void ScrollArea::Advance(float seconds) {
  // The speed of a drag is divided by the seconds, so a frame without length is left out.
  if (!m_Content || !(seconds > 0)) return;
  if (!m_Dragging && m_Velocity != Vec2(0) && IsTouchedNow()) Stop();
  const Vec2 place = m_Content->AnchoredPosition();
  // The speed closes in on the measured one by a share of the gap: a sixth in a frame of 1/60
  // second, all of it from 0.1 seconds on.
  if (m_Dragging) {
    // Measured in every frame, so that a finger which rests before it lifts leaves no glide.
    if (m_Inertia)
      m_Velocity += ((place - m_LastPlace) / seconds - m_Velocity) * std::min(seconds * 10, 1.0f);
  } else {
    const Vec2 back = Overshoot({0, 0});
    if (back != Vec2(0) || m_Velocity != Vec2(0)) {
      Vec2 next = place;
      for (int axis = 0; axis < 2; ++axis) {
        if (m_Movement == Movement::ELASTIC && back[axis] != 0) {
          // The spring works on the distance past the end, so next becomes the end plus what is
          // left of it. A glide that ran over keeps its speed into the spring.
          float offset = -back[axis];
          Spring(offset, m_Velocity[axis], m_Elasticity, seconds);
          next[axis] += back[axis] + offset;
        } else if (m_Inertia) {
          // A power of the seconds slows alike at any frame rate: with 0.135, a speed of 1000 is
          // 135 after one second.
          m_Velocity[axis] *= std::pow(std::max(m_Deceleration, 0.0f), seconds);
          // Decay alone would never reach zero. Written as a negation, so that not-a-number ends
          // here as well.
          if (!(std::abs(m_Velocity[axis]) >= STANDING)) m_Velocity[axis] = 0;
          next[axis] += m_Velocity[axis] * seconds;
        } else {
          m_Velocity[axis] = 0;
        }
      }
      if (m_Movement == Movement::CLAMPED) {
        // Clamped content lands exactly on its end and loses its speed on that axis, while the
        // other glides on.
        const Vec2 over = Overshoot(next - place);
        next += over;
        for (int axis = 0; axis < 2; ++axis) {
          if (over[axis] != 0) m_Velocity[axis] = 0;
        }
      }
      MoveContent(next);
    }
  }
  // Also needed at rest, since content or view may have changed size since the last frame.
  TellMoved();
  // Checked again, because a handler may have taken the content away.
  if (m_Content) m_LastPlace = m_Content->AnchoredPosition();
}

void ScrollArea::OnDeactivated() {
  // A drag does not outlive the switch-off; after it, moves are ignored until a new BeginDrag.
  m_Dragging = false;
  Stop();
}

bool ScrollArea::Takes(PointerKind kind) const {
  switch (kind) {
    case PointerKind::POSSIBLE_DRAG:
    case PointerKind::BEGIN_DRAG:
    case PointerKind::DRAG:
    case PointerKind::SCROLL:
      return m_Horizontal || m_Vertical;
    case PointerKind::END_DRAG:
      // Still taken during a drag when both axes have been switched off meanwhile, so that
      // m_Dragging gets cleared.
      return m_Horizontal || m_Vertical || m_Dragging;
    default:
      return false;
  }
}

void ScrollArea::OnPointer(PointerKind kind, PointerEvent& event) {
  switch (kind) {
    case PointerKind::POSSIBLE_DRAG:
      return PossibleDrag(event);
    case PointerKind::BEGIN_DRAG:
      return BeginDrag(event);
    case PointerKind::DRAG:
      return Drag(event);
    case PointerKind::END_DRAG:
      return EndDrag(event);
    case PointerKind::SCROLL:
      return Scroll(event);
    default:
      return;
  }
}

ENGINE_COMPONENT(ScrollArea);

}  // namespace engine
