// Touches, as events for what lies under the finger and as raw state.
//
// One touch gives: enter, down, begin drag and drags if it moves, up, click, end drag, and exit last. The
// receiver of a kind is the topmost hit or its nearest ancestor that takes this kind.
#pragma once

#include <cstdint>
#include <vector>

#include "engine/base/Callable.h"
#include "engine/base/Geometry.h"
#include "engine/scene/Component.h"

namespace engine {

enum class PointerKind {
  ENTER = 0,
  EXIT = 1,
  DOWN = 2,
  UP = 3,
  CLICK = 4,
  DRAG = 5,
  POSSIBLE_DRAG = 6,
  BEGIN_DRAG = 7,
  END_DRAG = 8,
  SCROLL = 9,
};

// A plain record that code may copy, build and hand on. Positions are screen pixels from the lower left.
struct PointerEvent {
  int pointer = 0;
  int button = 0;
  Vec2 position{0};
  Vec2 pressPosition{0};
  Vec2 delta{0};
  Vec2 scroll{0};
  double clickTime = 0;
  bool dragging = false;
  bool mayClick = false;
  bool usesThreshold = true;
  Ref<Node> hit;       // topmost now
  Ref<Node> pressHit;  // topmost when pressed
  Ref<Node> entered;
  Ref<Node> pressed;  // who took the press
  Ref<Node> dragged;  // who takes the drag
  std::vector<Ref<Node>> hovered;

  float Travel() const;  // from where it was pressed, in design units: as far on every screen
};

// An interface of components: buttons, triggers, scroll areas, fields.
class PointerReceiver {
 public:
  virtual ~PointerReceiver() = default;
  virtual bool Takes(PointerKind kind) const = 0;
  virtual void OnPointer(PointerKind kind, PointerEvent& event) = 0;
};

namespace pointer {

// The primary pointer. Edges last one frame; a lost touch ends "held" without a released edge.
bool Pressed();
bool Held();
bool Released();
Vec2 Position();

enum class Phase { BEGAN, MOVED, STATIONARY, ENDED, CANCELLED };
struct Touch {
  int finger;
  Vec2 position;
  Vec2 delta;
  Phase phase;
};
const std::vector<Touch>& Touches();  // the mouse is one too
bool MultiTouch();
void SetMultiTouch(bool on);  // off from the start: a second finger does nothing

// The back key: true in exactly one frame, that of its release, for every reader.
bool BackReleased();

// Every part of the interface under a screen point, topmost first, whether it takes events or not. Words
// count only where they are part of a control.
struct Hit {
  Ref<Node> node;
  float distance;
};
std::vector<Hit> HitsAt(Vec2 screen);

// Hands an event to the receivers on a node; true when one took it. With `bubble`, to the nearest at or above
// it.
bool Send(Node* node, PointerKind kind, PointerEvent& event, bool bubble = false);

// From the host, the pilot and tests. Events wait for the input part of the next frame; a down and an up that
// arrive together are spread over two frames.
void FeedDown(int finger, Vec2 position);
void FeedMove(int finger, Vec2 position);
void FeedUp(int finger, Vec2 position);
void FeedLost(int finger);
void FeedScroll(Vec2 position, Vec2 amount);
void FeedBack(bool down);

}  // namespace pointer
}  // namespace engine
