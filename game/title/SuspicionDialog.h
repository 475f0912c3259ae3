// The server suspects the account: the player types a number to go on, or only support can help.
#pragma once

#include <string>

#include "engine/ui/InputField.h"
#include "game/ui/DialogScene.h"

namespace game {

class UIOCommonButton;

class SuspicionDialog : public DialogScene {
 public:
  static constexpr int ENTRY = 0, SUSPENDED = 1;

  void SetMode(int mode) { m_Mode = mode; }
  void SetNum(int number);  // four digits; others are not taken
  Step Drive() override;    // never ends for a suspended account

 protected:
  void SetUp() override;

 private:
  // A panel with a title, a text and a button.
  class Dialog {
   public:
    Dialog() = default;
    Dialog(engine::Node* panel, const char* button);

    void SetTitle(int text);
    void SetInfo(int text);
    void SetButtonText(int text);
    void SetActive(bool isActive) { Panel->SetActive(isActive); }

    Ref<engine::Node> Panel;
    Ref<engine::Animator> Window;
    Ref<UIOCommonButton> Button;
  };

  void SetActiveWindow();
  void SetDialogContents();
  void SetInputField();
  StepOf<bool> SendNumber();  // whether the code was accepted
  static bool IsRepeated();   // the stricter texts hold

  int m_Mode = ENTRY;
  int m_PresentedNum = -1;
  enum class Exec { NONE = 0, SEND = 1, CONTACT = 2 } m_MainExec = Exec::NONE;
  Dialog m_AccoutSuspendDialog, m_InputNumDialog;
  Ref<engine::InputField> NumInputField;
  std::string EnteredNum;
};

}  // namespace game
