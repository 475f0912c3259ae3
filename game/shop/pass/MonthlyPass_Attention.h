// The small print of the pass, and the way to the members' questions.
#pragma once

#include "game/ui/DialogScene.h"

namespace game {

class MonthlyPass_Attention : public DialogScene {
 public:
  Step Drive() override;

 protected:
  void SetUp() override;

 private:
  enum class Scene { NONE = 0, END = 1, HELP = 3 };

  Scene scene = Scene::NONE;
  Ref<engine::Animator> anim;
};

}  // namespace game
