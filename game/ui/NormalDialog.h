// A heading, a text and one button or two, in the style of a small scene.
#pragma once

#include <string>

#include "game/frame/SubScene.h"

namespace game {

class NormalDialog : public SubScene, public NormalDialogKinds {
 public:
  TYPE DialogType = TYPE::NORMAL;
  std::string Heading, Content;
  bool isBlurActive = true;
  PRESS_STATE LastPressState = PRESS_STATE::NONE;  // the answer

  Step Drive() override { return MainStep(); }
  Step MainStep();

  bool IsFullScreen() const override { return false; }
  bool IsCommonUpdateDepth() const override { return false; }
  void SetActiveThisScene(bool) override {}
};

}  // namespace game
