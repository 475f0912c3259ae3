// Asks for a telephone number or for the code that was sent to it.
#pragma once

#include <string>

#include "game/frame/NamePage.h"

namespace game {

class PhoneNumberSignInInputWindow : public NamePage {
 public:
  NormalDialogKinds::TYPE DialogType = NormalDialogKinds::TYPE::CHECK;
  std::string Heading, Content, Placeholder;
  engine::Callable<void(const std::string&)> OnConfirm;
  SimpleFunc OnCancel;
  PRESS_STATE LastPressState = PRESS_STATE::NONE;
  bool IsFullScreen() const override { return false; }
};

}  // namespace game
