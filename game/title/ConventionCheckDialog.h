// A new player agrees to the terms of use.
#pragma once

#include "game/ui/DialogScene.h"

namespace game {

class UIOCommonButton;
class UIOCommonSwitchButton;

class ConventionCheckDialog : public DialogScene {
 public:
  enum class MainExec { NONE = 0, CLOSE = 1, RULE = 2 };

  bool bAccepted = false;  // the box, and the result

  Step Drive() override;
  bool IsFullScreen() const override { return true; }

 protected:
  void SetUp() override;

 private:
  Step MainStep();
  void InitMain();
  Step StepRule();  // reads them

  MainExec m_MainExec = MainExec::NONE;
  Ref<engine::Animator> FadeAnimator;
  Ref<UIOCommonButton> DialogRule, DialogOK;
  Ref<UIOCommonSwitchButton> DialogAccept;
};

}  // namespace game
