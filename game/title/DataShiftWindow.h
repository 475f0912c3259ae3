// Where players make sure that they find their account again: they bind sign-ins to it, or take a code with
// which it moves to another device. Players cannot let go of a binding; testers can.
#pragma once

#include <string>
#include <vector>

#include "engine/animation/Animator.h"
#include "game/frame/Root.h"
#include "game/server/LoginWay.h"
#include "game/server/calls/LinkCalls.h"
#include "game/title/AccountScreen.h"
#include "game/ui/UIOCommonButton.h"

namespace game {

enum class GameServiceResult;

class DataShiftWindow : public AccountScreen {
 public:
  enum class MainExec {
    NONE = 0,
    CLOSE = 1,
    SHIFTCODE_COPY = 2,
    INPUT_PASSWORD = 3,
    ACCOUNT_STORE = 4,
    ACCOUNT_TWITTER = 5,
    ACCOUNT_FACEBOOK = 6,
    ACCOUNT_GOOGLE = 7,
    ACCOUNT_PHONE = 8,
    ACCOUNT_APPLE = 9,
    ACCOUNT_LINE = 10,
    ACCOUNT_DELETE = 11,
    ACCOUNT_PRIVACY = 12,
    ACCOUNT_TOP = 13
  };
  enum LINK_ID {
    STORE = 0,
    TWITTER = 1,
    FACEBOOK = 2,
    GOOGLESIGNIN = 3,
    PHONENUMBERSIGNIN = 4,
    APPLE = 5,
    LINE = 6,
    NUM = 7
  };
  enum class LINK_ERROR { TRANSACTION = 0, AUTHENTICATE = 1, CONNECTION = 2, UNKNOWN = 3 };
  enum class PASWORD_ERROR { TYPE_00 = 0, TYPE_01 = 1 };  // its length; the two entries differ
  static constexpr int LINK_ON = 1, LINK_OFF = 0;

  // A row of the list. A bound one only tells that it is.
  class LinkButton {
   public:
    LinkButton(Ref<engine::Node> row, engine::ScrollArea* list);
    void SetLink(bool isLinked);
    bool IsLink() const { return Unlink->GetNode()->Active(); }
    void SetActive(bool isActive) { m_Row->SetActive(isActive); }

    Ref<UIOCommonButton> Link, Unlink;

   private:
    Ref<engine::Node> m_Row;
  };

  // --- DataShiftWindow.cpp ---

  bool IsFullScreen() const override { return true; }
  bool IsCommonHeaderActive() const override { return false; }
  Step FadeIn() { return Root::Get()->FadeIn(); }
  Step FadeOut() { return Root::Get()->FadeOut(); }
  Step Drive() override { return MainStep(); }
  Step MainStep();

 protected:
  void SetUp() override;

 private:
  void InitMain();
  void InitLinkButtons(engine::Node& rows, engine::ScrollArea* list);
  void InitDialog();
  Step ExecStep(MainExec exec);
  Step DeleteAccount();
  Step Privacy();

  Ref<engine::Camera> DLGBlurCamera, DLGCamera;
  Ref<engine::Animator> FadeAnimator, CopyDlgAnimator;
  Ref<UIOCommonButton> CopyButton, InputButton;
  MainExec m_MainExec = MainExec::NONE;
  DBConnect::LinkData DataShiftStatus;
  std::vector<LinkButton> LinkButtons;           // by LINK_ID
  std::string DataShiftCode, DataShiftPassword;  // of the last code

  // --- DataShiftPassword.cpp: the code ---

  void StepDataShiftCodeCopy();
  Step StepPassword();
  Step PasswordDlg();
  Step OpenPassword();
  void PreparePassword();
  Step PassCompleteDlg();
  Step PasswordErrorDlg(PASWORD_ERROR error);

  Ref<engine::CanvasGroup> PasswordDlgCGrp;
  Ref<engine::Animator> PasswordDlgAnim;
  Ref<engine::InputField> PasswordDlgInput01, PasswordDlgInput02;

  // --- DataShiftLinks.cpp: the sign-ins at the publisher's auth center ---

  Step GoogleBindOrUnbind() { return BindOrUnbind(LoginWay::Google, GOOGLESIGNIN); }
  Step AppleBindOrUnbind() { return BindOrUnbind(LoginWay::Apple, APPLE); }
  Step LineBindOrUnbind() { return BindOrUnbind(LoginWay::Line, LINE); }
  Step BindOrUnbind(LoginWay way, LINK_ID row);
  Step ThirdPartyBind(LoginWay way, LINK_ID row);
  Step PhoneNumberSiginIn();
  Step Bind(LoginWay way, LINK_ID row);
  Step UnBind(LoginWay way, LINK_ID row);
  Step DebugUnBind();  // all of them, one after the other
  bool IsBound(LoginWay way) const;

  Step Link_LinkCheckDlg();
  Step Link_LinkCheckAfterLoginDlg();
  Step Link_AccountAlreadyBind();
  Step Link_LinkSucceededDlg();
  Step Link_UnlinkCheckDlg();
  Step Link_UnlinkSucceededDlg();
  Step Link_LoginError();
  Step LinkErrorDlg(LINK_ERROR error);

  // --- DataShiftStore.cpp: the phone's own game service ---

 public:
  Step StepLinkStore();
  Step GooglePlayGameLink();
  Step GameCenterLink();
  Step SignInWithAppleIFLink();

 private:
  struct GameService;
  Step LinkGameService(const GameService* service);
  Step DataShiftAlreadyDlg(DBConnect::AccountData account);
  Step GameServiceErrorDlg(GameServiceResult result);
};

}  // namespace game
