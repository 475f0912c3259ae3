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
  struct Dialog {
    void SetTitle(const std::string& text) { Title->SetText(text); }
    void SetInfo(const std::string& text) { Info->SetText(text); }
    void SetButtonText(const std::string& text);
    void SetButtonFunc(SimpleFunc onClick, SimpleFunc onDisableClick = {});
    void SetButtonDisable(bool isDisable);
    void SetActive(bool isActive) { Window->SetActive(isActive); }
    Step InAnim();
    Step OutAnim();

    Ref<engine::Node> Window;
    Ref<engine::Animator> Anim;
    Ref<engine::Label> Title, Info;
    Ref<UIOCommonButton> Button;

   protected:
    void Bind(engine::Node& window, const char* button);
  };

  struct AccoutSuspendDialog : Dialog {
    void Bind(engine::Node& canvas);
  };

  struct InputNumDialog : Dialog {
    void Bind(engine::Node& canvas);
    void SetInputField(int digits);

    Ref<engine::Label> PresentedNum, Placeholder, Info2;
    Ref<engine::InputField> NumInputField;
    std::string EnteredNum;  // empty until it is a number
  };

  void SetActiveWindow();
  void SetDialogContents();
  Step SendNumber(SimpleFunc onAccepted);
  Step Close();

  int m_Mode = ENTRY;
  int m_PresentedNum = -1;
  enum class Exec { NONE = 0, SEND = 1, CONTACT = 2 } m_MainExec = Exec::NONE;
  Dialog* m_CurrentDialog = nullptr;  // one of the two
  AccoutSuspendDialog m_AccoutSuspendDialog;
  InputNumDialog m_InputNumDialog;
};

}  // namespace game
