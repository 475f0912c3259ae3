// Where players make sure that they find their account again: they bind sign-ins to it, or take a code with
// which it moves to another device. Players cannot let go of a binding.
#pragma once

#include <string>
#include <vector>

#include "engine/animation/Animator.h"
#include "game/server/data/LinkCalls.h"
#include "game/title/AccountScreen.h"
#include "game/ui/UIOCommonButton.h"

namespace engine {
class ScrollArea;
}

namespace game {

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
  enum LINK_ID { STORE = 0, TWITTER, FACEBOOK, GOOGLESIGNIN, PHONENUMBERSIGNIN, APPLE, LINE, LINK_NUM };
  enum class LINK_ERROR { TRANSACTION = 0, AUTHENTICATE = 1, CONNECTION = 2, UNKNOWN = 3 };
  enum class PASWORD_ERROR { TYPE_00 = 0, TYPE_01 = 1 };  // its length; the two entries differ

  // A row of the list. A bound one only tells that it is.
  class LinkButton {
   public:
    LinkButton() = default;
    LinkButton(Ref<engine::Node> row, engine::ScrollArea* list);
    void SetLink(bool isLinked);
    bool IsLink() const;
    void SetActive(bool isActive) { m_Row->SetActive(isActive); }

    Ref<UIOCommonButton> Link, Unlink;

   private:
    Ref<engine::Node> m_Row;
  };

  // --- DataShiftWindow.cpp ---

  bool IsCommonHeaderActive() const override { return false; }
  Step Drive() override;

 protected:
  void SetUp() override;

 private:
  void InitMain();
  Step ExecStep(MainExec exec);
  void StepDataShiftCodeCopy();

  Ref<engine::Animator> FadeAnimator, CopyDlgAnimator;
  MainExec m_MainExec = MainExec::NONE;
  DBConnect::LinkData DataShiftStatus;
  std::vector<LinkButton> LinkButtons;
  std::string DataShiftCode, DataShiftPassword;  // of the last code

  // --- DataShiftPassword.cpp: the code ---

  Step StepPassword();
  Step PassCompleteDlg();
  Step PasswordErrorDlg(PASWORD_ERROR error);

  // --- DataShiftLinks.cpp: the sign-ins ---

  Step BindOrUnbind(LoginWay way, LINK_ID row);
  Step PhoneNumberSiginIn();
  Step Bind(LoginWay way, LINK_ID row);
  Step StepLinkStore();
  Step LinkErrorDlg(LINK_ERROR error);
  Step Succeeded(DBConnect* connect);  // ends in the title when the last call has failed
  bool IsBound(LoginWay way) const;
};

}  // namespace game
