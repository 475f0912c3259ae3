// All that matters for drawing in the loaded scenes, in hierarchy order. Made anew only when the tree has
// changed.
#pragma once

#include <vector>

#include "engine/render/Camera.h"
#include "engine/render/Renderable.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"

namespace engine {

// A group, a mask or the like holds for everything below its node, and points to the next one above.
template <class T>
struct PartScope {
  int above = -1;
  T* component = nullptr;
  Node* node = nullptr;
};

struct ScenePart {
  Renderable* renderable;
  Graphic* graphic;  // the same, when it is one
  Node* node;
  int canvas = -1, group = -1, mask = -1, sorting = -1;  // the nearest above
  bool onlyMasks = false;                                // a mask's picture that does not show itself
};

struct CanvasPart {
  Canvas* canvas;
  Node* node;
  // Of this frame:
  Camera* camera = nullptr;  // none when it is not shown
  float unit = 1;            // in pixels
  float worldUnit = 100;
};

struct MaskScope {
  int above = -1;
  Node* node = nullptr;
  RectMask* rect = nullptr;
  PictureMask* picture = nullptr;
};

struct SceneParts {
  std::vector<ScenePart> parts;
  std::vector<CanvasPart> canvases;
  std::vector<PartScope<CanvasGroup>> groups;
  std::vector<float> groupAlpha;  // with all above
  std::vector<MaskScope> masks;
  std::vector<PartScope<SortingGroup>> sortings;
  std::vector<PartScope<SpriteMask>> spriteMasks;

  // Brings everything up to this frame.
  void Update();

 private:
  struct Above {
    int canvas = -1, group = -1, mask = -1, sorting = -1;
  };
  void Walk(Node& node, Above above);
  std::uint32_t m_TreeVersion = 0;
};

}  // namespace engine
