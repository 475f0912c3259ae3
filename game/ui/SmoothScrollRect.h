// A scroll area that reads the touches themselves, so that nothing in its rows can keep a drag from it.
#pragma once

#include "engine/ui/ScrollArea.h"

namespace game {

class SmoothScrollRect : public engine::ScrollArea {
 public:
  enum class UpdateMode { Update = 0, FixedUpdate = 1 };

  UpdateMode updateMode = UpdateMode::FixedUpdate;
  void ResetDrag();  // forgets the finger

  // Events that somebody hands on change nothing.
  void BeginDrag(engine::PointerEvent&) override {}
  void Drag(engine::PointerEvent&) override {}
  void EndDrag(engine::PointerEvent&) override {}

  void OnUpdate() override;
  void OnFixedStep() override;
  void OnDeactivated() override;

 private:
  void ReadTouches();
  int FindFinger() const;

  int touchFingure = -1;  // none
};

}  // namespace game
