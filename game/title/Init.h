// The scene before the home screen: fetches what the home screen shows and the sounds that are always at
// hand. It has no picture of its own.
#pragma once

#include <functional>

#include "game/frame/SceneBase.h"
#include "game/util/JSON2.h"

namespace game {

class Init : public SceneBase {
 public:
  void OnStart() override;

 private:
  engine::Step CoroDrive();
  void LoadSounds();
};

}  // namespace game
