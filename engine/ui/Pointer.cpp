// From fed events to touches, and from touches to the events that objects receive.
#include "engine/ui/Pointer.h"

#include <deque>

#include "engine/base/Clock.h"
#include "engine/host/Screen.h"
#include "engine/scene/Frame.h"
#include "engine/scene/SceneAccess.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/InputQueue.h"
#include "engine/ui/ScrollArea.h"

namespace engine {

float PointerEvent::Travel() const {
  return glm::distance(pressPosition, position) / screen::DesignScale();
}

namespace pointer {
namespace {

constexpr double DOUBLE_CLICK_SECONDS = 0.4;
constexpr float LONGEST_FRAME = 0.1f;  // of those: whoever clicks in a longer one has not seen its outcome
constexpr float DRAG_THRESHOLD = 10;   // in design units
constexpr float FINGERTIP = 40;        // as far apart may two taps on one spot land

// A finger on the screen and what it has touched.
struct Finger {
  int id = 0;
  Phase phase = Phase::BEGAN;
  Vec2 frameStart{0};
  PointerEvent event;
  Ref<Node> clicked;  // who takes a click, when the finger lifts over it again
};

struct State {
  std::deque<InputEvent> queue;
  std::vector<Finger> fingers;
  std::vector<Touch> touches;
  std::vector<int> changed;  // fingers that went down or up in this frame
  Vec2 position{0};
  bool pressed = false, held = false, released = false, back = false;
  bool multiTouch = false;
  double seconds = 0;  // of all frames, none longer than LONGEST_FRAME
  Ref<Node> lastClicked;
  Vec2 lastClickPosition{0};
  double lastClickTime = -1;
};
State& state = *new State;

// The groups above a node may shut it: it then still catches touches, but nothing below them hears of any.
bool IsShut(const Node& node) {
  for (const Node* above = &node; above; above = SceneAccess::ParentOf(*above)) {
    const Ref<CanvasGroup> group = above->Get<CanvasGroup>();
    if (!group || !group->Enabled()) continue;
    if (!group->TakesInput()) return true;
    if (group->IgnoresGroupsAbove()) return false;
  }
  return false;
}

bool CanReceive(const Component& component, const PointerReceiver& receiver, PointerKind kind) {
  return component.IsOn() && receiver.Takes(kind);
}

bool HasReceiver(const Node& node, PointerKind kind) {
  for (const auto& component : node.Components()) {
    const auto* receiver = dynamic_cast<const PointerReceiver*>(component.get());
    if (receiver && CanReceive(*component, *receiver, kind)) return true;
  }
  return false;
}

Ref<Node> ReceiverAbove(const Node* node, PointerKind kind) {
  for (; node; node = SceneAccess::ParentOf(*node)) {
    if (HasReceiver(*node, kind)) return IsShut(*node) ? nullptr : const_cast<Node*>(node);
  }
  return nullptr;
}

// To all receivers on the node. A handler may destroy any of them, or the node.
bool Deliver(const Ref<Node>& node, PointerKind kind, PointerEvent& event) {
  if (!node || !node->ActiveInTree()) return false;
  std::vector<Ref<Component>> components;
  for (const auto& component : node->Components()) components.emplace_back(component.get());
  bool taken = false;
  for (const Ref<Component>& component : components) {
    auto* receiver = dynamic_cast<PointerReceiver*>(component.Get());
    if (!receiver || !CanReceive(*component, *receiver, kind)) continue;
    taken = true;
    SceneAccess::Guard(*component, "pointer handler", [&] { receiver->OnPointer(kind, event); });
  }
  return taken;
}

// Entering counts for everything above the hit too, so a part that changes under the finger is no exit.
void Hover(Finger& finger, Node* hit) {
  std::vector<Ref<Node>> now;
  for (Node* node = hit; node; node = SceneAccess::ParentOf(*node)) now.emplace_back(node);
  const std::vector<Ref<Node>> before = std::exchange(finger.event.hovered, now);
  finger.event.entered = hit;
  const auto holds = [](const std::vector<Ref<Node>>& list, const Node* node) {
    return std::ranges::any_of(list, [node](const Ref<Node>& one) { return one.Get() == node; });
  };
  for (const Ref<Node>& node : before) {
    if (node && !holds(now, node)) Deliver(node, PointerKind::EXIT, finger.event);
  }
  for (const Ref<Node>& node : now) {
    if (node && !holds(before, node) && !IsShut(*node)) Deliver(node, PointerKind::ENTER, finger.event);
  }
}

void ListTouches() {
  state.touches.clear();
  for (const Finger& finger : state.fingers) {
    state.touches.push_back(
        {finger.id, finger.event.position, finger.event.position - finger.frameStart, finger.phase});
  }
}

Ref<Node> TopmostAt(Vec2 place) {
  const std::vector<Hit> hits = HitsAt(place);
  return hits.empty() ? nullptr : hits.front().node;
}

void LookUnder(Finger& finger) {
  finger.event.hit = TopmostAt(finger.event.position);
}

// A finger that stops rows on the move means none of them.
bool StopsRows(const Ref<Node>& hit) {
  constexpr float MOVING = 100;  // units a second; slower ones lie where she saw them
  const Ref<ScrollArea> area = hit ? hit->GetAbove<ScrollArea>() : nullptr;
  if (!area || glm::length(area->Velocity()) < MOVING) return false;
  const Vec2 place = area->Position();  // past an end they only spring back
  return place == glm::clamp(place, 0.0f, 1.0f);
}

// The second press of a double click is not meant for what has come under the finger since the first. While
// nothing has, a neighbour may be pressed at once.
bool IsLeftOver(const Finger& finger) {
  const PointerEvent& event = finger.event;
  if (finger.clicked == state.lastClicked || event.clickTime - state.lastClickTime >= DOUBLE_CLICK_SECONDS)
    return false;
  const float way = glm::distance(event.pressPosition, state.lastClickPosition) / screen::DesignScale();
  if (way >= FINGERTIP) return false;
  const Ref<Node> there = ReceiverAbove(TopmostAt(state.lastClickPosition), PointerKind::CLICK);
  return !there || there != state.lastClicked;
}

void Press(Finger& finger) {
  PointerEvent& event = finger.event;
  LookUnder(finger);
  event.pressHit = event.hit;
  event.pressPosition = event.position;
  Hover(finger, event.hit);
  const Ref<Node> hit = event.pressHit;

  // Who takes the press, the click and the drag is decided now, before a handler changes anything.
  const Ref<Node> presses = ReceiverAbove(hit, PointerKind::DOWN);
  const Ref<Node> drags = ReceiverAbove(hit, PointerKind::DRAG);
  finger.clicked = ReceiverAbove(hit, PointerKind::CLICK);
  event.pressed = presses ? presses : finger.clicked;
  event.dragged = drags;
  event.clickTime = state.seconds;
  event.mayClick = !StopsRows(hit) && !IsLeftOver(finger);

  Deliver(presses, PointerKind::DOWN, event);
  Deliver(drags, PointerKind::POSSIBLE_DRAG, event);
}

void DragOn(Finger& finger) {
  PointerEvent& event = finger.event;
  if (!event.dragged) return;
  if (!event.dragging) {
    if (event.usesThreshold && event.Travel() < DRAG_THRESHOLD) return;
    event.dragging = true;
    Deliver(event.dragged, PointerKind::BEGIN_DRAG, event);
    // Another object has the press: it ends here, without a click.
    if (event.pressed && event.pressed != event.dragged) {
      Deliver(event.pressed, PointerKind::UP, event);
      event.pressed = nullptr;
      event.mayClick = false;
    }
  }
  Deliver(event.dragged, PointerKind::DRAG, event);
}

void Move(Finger& finger, Vec2 position) {
  PointerEvent& event = finger.event;
  event.delta = position - event.position;
  event.position = position;
  ListTouches();
  LookUnder(finger);
  Hover(finger, event.hit);
  DragOn(finger);
  event.delta = {0, 0};
}

void Lift(Finger& finger, bool lost) {
  PointerEvent& event = finger.event;
  if (!lost) LookUnder(finger);
  Deliver(event.pressed, PointerKind::UP, event);
  if (!lost) {
    typing::NoteLift(event.hit);
    const Ref<Node> receiver = ReceiverAbove(event.hit, PointerKind::CLICK);
    if (event.mayClick && receiver && receiver == finger.clicked) {
      state.lastClicked = receiver;
      state.lastClickPosition = event.pressPosition;
      state.lastClickTime = event.clickTime;
      Deliver(receiver, PointerKind::CLICK, event);
    }
  }
  event.mayClick = false;
  event.pressed = nullptr;
  if (event.dragging) Deliver(event.dragged, PointerKind::END_DRAG, event);
  event.dragging = false;
  event.dragged = nullptr;
  Hover(finger, nullptr);
}

Finger* FindFinger(int id) {
  for (Finger& finger : state.fingers) {
    if (finger.id == id && finger.phase != Phase::ENDED && finger.phase != Phase::CANCELLED) return &finger;
  }
  return nullptr;
}

// False when the event has to wait for the next frame: a finger goes down or up once in a frame, or those who
// look at the state once a frame would miss a short tap.
bool Process(const InputEvent& event) {
  using Kind = InputEvent::Kind;
  if (event.kind == Kind::DOWN || event.kind == Kind::UP || event.kind == Kind::LOST) {
    if (std::ranges::find(state.changed, event.finger) != state.changed.end()) return false;
  }
  switch (event.kind) {
    case Kind::DOWN: {
      if (FindFinger(event.finger)) break;
      const bool primary = state.fingers.empty();
      if (!primary && !state.multiTouch) break;
      Finger& finger = state.fingers.emplace_back();
      finger.id = event.finger;
      finger.frameStart = event.position;
      finger.event.pointer = event.finger;
      finger.event.position = event.position;
      state.changed.push_back(event.finger);
      if (primary) {
        state.position = event.position;
        state.pressed = state.held = true;
      }
      ListTouches();
      Press(finger);
      break;
    }
    case Kind::MOVE: {
      Finger* finger = FindFinger(event.finger);
      if (state.fingers.empty() || finger == &state.fingers.front()) state.position = event.position;
      if (!finger || finger->event.position == event.position) break;
      if (finger->phase == Phase::STATIONARY) finger->phase = Phase::MOVED;
      Move(*finger, event.position);
      break;
    }
    case Kind::UP:
    case Kind::LOST: {
      const bool lost = event.kind == Kind::LOST;
      if (lost) state.lastClickTime = -1;  // whatever comes is no second half of a double click
      Finger* finger = FindFinger(event.finger);
      if (!finger) break;
      if (!lost && finger->event.position != event.position) {
        if (finger == &state.fingers.front()) state.position = event.position;
        Move(*finger, event.position);
      }
      state.changed.push_back(event.finger);
      if (finger == &state.fingers.front()) {
        state.held = false;
        state.released = !lost;
      }
      finger->phase = lost ? Phase::CANCELLED : Phase::ENDED;
      ListTouches();
      Lift(*finger, lost);
      break;
    }
    case Kind::SCROLL: {
      PointerEvent scroll;
      scroll.position = event.position;
      scroll.scroll = event.amount;
      scroll.hit = TopmostAt(event.position);
      Deliver(ReceiverAbove(scroll.hit, PointerKind::SCROLL), PointerKind::SCROLL, scroll);
      break;
    }
    case Kind::BACK_DOWN:
      break;
    case Kind::BACK_UP:
      state.back = true;
      break;
    case Kind::TEXT:
    case Kind::COMPOSITION:
    case Kind::KEY:
      typing::Take(event);
      break;
  }
  return true;
}

void EndEdges() {
  state.pressed = state.released = state.back = false;
  state.changed.clear();
  std::erase_if(state.fingers, [](const Finger& finger) {
    return finger.phase == Phase::ENDED || finger.phase == Phase::CANCELLED;
  });
  for (Finger& finger : state.fingers) {
    finger.phase = Phase::STATIONARY;
    finger.frameStart = finger.event.position;
  }
  ListTouches();
}

void DeliverInput() {
  state.seconds += std::min(clock::FrameSeconds(), LONGEST_FRAME);
  while (!state.queue.empty()) {
    const InputEvent event = std::move(state.queue.front());
    state.queue.pop_front();
    if (!Process(event)) {
      state.queue.push_front(event);
      break;
    }
  }
  // What lies under a resting finger may have changed.
  for (Finger& finger : state.fingers) {
    if (finger.phase != Phase::STATIONARY) continue;
    LookUnder(finger);
    Hover(finger, finger.event.hit);
  }
}

ENGINE_IN_FRAME(HAND_OVER, -1000, EndEdges);
ENGINE_IN_FRAME(INPUT, 0, DeliverInput);

}  // namespace

bool Pressed() {
  return state.pressed;
}
bool Held() {
  return state.held;
}
bool Released() {
  return state.released;
}
Vec2 Position() {
  return state.position;
}
const std::vector<Touch>& Touches() {
  return state.touches;
}
bool MultiTouch() {
  return state.multiTouch;
}
void SetMultiTouch(bool on) {
  state.multiTouch = on;
}
bool BackReleased() {
  return state.back;
}

bool Send(Node* node, PointerKind kind, PointerEvent& event, bool bubble) {
  if (!node) return false;
  return Deliver(bubble ? ReceiverAbove(node, kind) : Ref<Node>(node), kind, event);
}

void Feed(InputEvent event) {
  state.queue.push_back(std::move(event));
}

void FeedDown(int finger, Vec2 position) {
  Feed({InputEvent::Kind::DOWN, finger, position});
}
void FeedMove(int finger, Vec2 position) {
  Feed({InputEvent::Kind::MOVE, finger, position});
}
void FeedUp(int finger, Vec2 position) {
  Feed({InputEvent::Kind::UP, finger, position});
}
void FeedLost(int finger) {
  Feed({InputEvent::Kind::LOST, finger});
}
void FeedScroll(Vec2 position, Vec2 amount) {
  Feed({InputEvent::Kind::SCROLL, 0, position, amount});
}
void FeedBack(bool down) {
  Feed({down ? InputEvent::Kind::BACK_DOWN : InputEvent::Kind::BACK_UP});
}

}  // namespace pointer
}  // namespace engine
