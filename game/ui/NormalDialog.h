// A heading, a text, and one button or two.
#pragma once

#include <string>

#include "game/ui/DialogScene.h"

namespace game {

class NormalDialog : public DialogScene, public NormalDialogKinds {
 public:
  TYPE DialogType = TYPE::NORMAL;
  std::string Heading, Content;
  bool isBlurActive = true;                       // off over screens that blur by themselves
  PRESS_STATE LastPressState = PRESS_STATE::NUM;  // the answer

  Step Drive() override;

 protected:
  void SetUp() override;

 private:
  Ref<engine::Animator> FadeAnimator;
  Ref<engine::Label> HeadingTxt, ContentTxt;
  Ref<engine::Node> NormalObj, ChekObj;
};

}  // namespace game
