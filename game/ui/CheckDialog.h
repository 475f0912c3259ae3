// Asks for something that cannot be undone: yes can be pressed only while the box is ticked.
#pragma once

#include <string>

#include "game/frame/SubScene.h"

namespace game {

class CheckDialog : public SubScene, public CheckDialogKinds {
 public:
  std::string Heading, Content;
  std::string CheckTextStr, OKButtonStr, CancelButtonStr;  // empty: the usual ones
  std::string DisableDialogText;                           // explains why yes cannot be pressed
  RESULT Result = RESULT::NONE;

  Step Drive() override { return MainStep(); }
  Step MainStep();

  bool IsFullScreen() const override { return false; }
  bool IsCommonUpdateDepth() const override { return false; }
  void SetActiveThisScene(bool) override {}
};

}  // namespace game
