// The entrance screens of events, as those see them who open one.
#pragma once

#include "engine/base/Step.h"
#include "game/util/Callbacks.h"

namespace game {

class EventSceneBase {
 public:
  virtual ~EventSceneBase() = default;
  virtual void FromHome() = 0;  // opened from the home screen
  virtual engine::Step CanvasGroupFadeOut() = 0;
  virtual void SetFadeCompleteFunc(SimpleFunc func) = 0;  // called when it has faded in
};

}  // namespace game
