// Enlarges a ground of the design's size until it covers a screen of another shape, while what lies before it
// keeps its size. It serves on a canvas, and for sprites before a camera that shows the design's height.
#pragma once

#include "engine/scene/Component.h"

namespace game {

class ScreenCover : public engine::Component {
 public:
  void OnStart() override { OnUpdate(); }
  void OnUpdate() override;

 private:
  float m_Scale = 1;
};

}  // namespace game
