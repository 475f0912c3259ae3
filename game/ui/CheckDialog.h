// Asks for something that cannot be undone: yes can be pressed only while the box is ticked.
#pragma once

#include <string>

#include "game/master/ConstText.h"
#include "game/ui/DialogScene.h"

namespace game {

class UIOCommonButton;
class UIOCommonSwitchButton;

class CheckDialog : public DialogScene, public CheckDialogKinds {
 public:
  std::string Heading, Content;
  std::string CheckTextStr, OKButtonStr, CancelButtonStr;  // empty: the usual ones
  ConstText::DialogText DisableDialogText;                 // explains why yes cannot be pressed; may be empty
  RESULT Result = RESULT::NONE;

  Step Drive() override;

 protected:
  void SetUp() override;

 private:
  void WriteTexts();
  void OnCheck();
  Step Explain();

  Ref<engine::Animator> FadeAnimator;
  Ref<engine::Label> HeadingTxt, ContentTxt, CheckTxt;
  Ref<UIOCommonButton> OKButton, CancelButton;
  Ref<UIOCommonSwitchButton> CheckButton;
  bool isCheckOn = false;
  bool m_IsAskedWhy = false;  // yes was pressed while it is disabled
};

}  // namespace game
