// Warns those who open a story that tells what comes later.
#pragma once

#include "game/ui/DialogScene.h"

namespace game {

class SpoilerCheck : public DialogScene {
 public:
  enum class MainScene { NONE = 0, OK = 1, CANCEL = 2 };

  Step Drive() override;
  MainScene GetResult() const { return Result; }

  MainScene Result = MainScene::NONE;

 protected:
  void SetUp() override;

 private:
  Ref<engine::Animator> m_Window;
  MainScene mainScene = MainScene::NONE;  // the button pressed last
};

}  // namespace game
