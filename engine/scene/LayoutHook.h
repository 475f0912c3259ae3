// Where the scene tree and the layout of the interface meet. The tree knows nothing of groups, fitters and
// canvases: it reports what has changed and lets the layout settle before it answers.
#pragma once

namespace engine {

class Node;

// An empty base of component classes that place or size nodes. Nodes count theirs (SceneAccess), from the
// moment at which such a component is added, hidden or not, until it is destroyed; all other nodes pay
// nothing.
struct LayoutPart {};

struct LayoutHook {
  // Readers of rectangles and of world places call `settle` first, but only while this is not zero.
  static inline int pending = 0;
  static inline void (*settle)(const Node& node) = [](const Node&) {};

  // Called when the node or its parent has layout parts, and one of these changed: the node's rectangle data
  // or resolved size, its own active flag, its index, its children, its components or their switches. Also
  // for a parent that has lost a child.
  static inline void (*changed)(Node& node) = [](Node&) {};

  // The world place of a node that carries a camera has changed (SceneAccess::Watch), so its canvases must
  // follow.
  static inline void (*moved)(Node& node) = [](Node&) {};
};

}  // namespace engine
