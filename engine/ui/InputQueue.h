// What the host, the pilot and tests feed in, in the order of its arrival. Touches and typing share one line,
// since a tap may end an edit in the same pass.
#pragma once

#include <string>

#include "engine/ui/InputField.h"
#include "engine/ui/Pointer.h"

namespace engine {

struct InputEvent {
  enum class Kind { DOWN, MOVE, UP, LOST, SCROLL, BACK_DOWN, BACK_UP, TEXT, COMPOSITION, KEY };
  Kind kind;
  int finger = 0;
  Vec2 position{0};
  Vec2 amount{0};
  std::string text;
  typing::Key key = typing::Key::RETURN;
};

namespace pointer {
void Feed(InputEvent event);
}

namespace typing {
void Take(const InputEvent& event);
// A finger was lifted from `hit`, right before its click: an edit elsewhere ends now.
void NoteLift(const Node* hit);
}  // namespace typing

}  // namespace engine
