// Asks for a telephone number or for the code that was sent to it.
#pragma once

#include <string>

#include "engine/ui/InputField.h"
#include "game/ui/DialogScene.h"

namespace game {

class PhoneNumberSignInInputWindow : public DialogScene {
 public:
  using TYPE = NormalDialogKinds::TYPE;

  TYPE DialogType = TYPE::NORMAL;
  std::string Heading, Content, Placeholder;
  engine::Callable<void(const std::string&)> OnConfirm;  // before the window goes
  SimpleFunc OnCancel;
  bool isBlurActive = true;
  PRESS_STATE LastPressState = PRESS_STATE::NONE;

  Step Drive() override;

 protected:
  void SetUp() override;

 private:
  void Bind(const char* path, PRESS_STATE state);

  Ref<engine::Animator> m_Dialog;
  Ref<engine::InputField> m_Field;
};

}  // namespace game
