// Enlarges a ground of the design's size until it covers a screen of another shape, while what lies before it
// keeps its size. It serves on a canvas, and for sprites before a camera that shows the design's height.
#pragma once

#include "engine/scene/Component.h"

namespace game {

class ScreenCover : public engine::Component {
 public:
  static void Describe(engine::Description& description);

  void OnStart() override { OnUpdate(); }
  void OnUpdate() override;

 private:
  float m_Scale = 1;
  float m_Lean = 0;  // 0.5: what is too wide for the screen goes off to the right, -0.5: to the left
};

}  // namespace game
