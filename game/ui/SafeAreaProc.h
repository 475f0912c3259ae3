// Keeps a panel inside the part of the screen without notches and round corners, and makes other parts
// smaller with it.
#pragma once

#include <vector>

#include "engine/scene/Component.h"

namespace game {

class SafeAreaProc : public engine::Component {
 public:
  static void Describe(engine::Description& description);

  engine::Ref<engine::Node> panel;
  std::vector<engine::Ref<engine::Node>> SafeSclRect;

  void OnCreated() override { OnUpdate(); }
  void OnUpdate() override;

 private:
  void ApplySafeArea(const engine::Rect& area);
  void ApplyScl();

  engine::Rect lastSafeArea;
  std::size_t lastSafeSclRectNum = 0;
};

}  // namespace game
