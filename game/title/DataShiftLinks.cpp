// Outside accounts and a telephone are bound to the account, through the publisher's auth center.
#include "game/frame/ScreenParts.h"
#include "game/master/StrTable.h"
#include "game/publisher/Loggers.h"
#include "game/title/AuthConnect.h"
#include "game/title/DataShiftWindow.h"
#include "game/title/PhoneConnect.h"

namespace game {

using Type = NormalDialogKinds::TYPE;
using publisher::ShareLogger;

// Answers from DataShiftStatus, which MainStep fills and Bind and UnBind keep current, so no
// request is made. A way without a case here counts as not bound.
bool DataShiftWindow::IsBound(LoginWay way) const {
  switch (way) {
    case LoginWay::Google:
      return DataShiftStatus.Google == LINK_ON;
    case LoginWay::Apple:
      return DataShiftStatus.Apple == LINK_ON;
    case LoginWay::Line:
      return DataShiftStatus.Line == LINK_ON;
    case LoginWay::PhoneNumber:
      return DataShiftStatus.PhoneNumber == LINK_ON;
    default:
      return false;
  }
}

// Despite the name this only binds: a way that is already bound ends here, after the question,
// without a change.
Step DataShiftWindow::BindOrUnbind(LoginWay way, LINK_ID row) {
  co_await Link_LinkCheckDlg();
  if (LastPressState != PRESS_STATE::DECISION || IsBound(way)) co_return;
  co_await ThirdPartyBind(way, row);
}

Step DataShiftWindow::ThirdPartyBind(LoginWay way, LINK_ID row) {
  co_await AuthConnect::ThirdPartyLogin(way);
  // The outcome of the sign-in is read from AuthConnect's own state. Whatever is not a success
  // gets the transaction text, a sign-in that the player broke off included.
  if (!AuthConnect::IsAuthStateSuccess()) {
    co_await LinkErrorDlg(LINK_ERROR::TRANSACTION);
    co_return;
  }
  DBConnect* connect = DBConnect::Get();
  co_await Checked(connect->GetBindInfo());
  // The sign-in may already belong to an account. This has to be known before Bind, which sends
  // its request without asking again.
  if (DBConnect::AccountData(connect->m_ResponseJson).linked == LINK_ON) {
    co_await Link_AccountAlreadyBind();
    co_return;
  }
  // A second question, now that the sign-in is known to be free. Up to this point nothing has been
  // changed on the server by SetBindInfo.
  co_await Link_LinkCheckAfterLoginDlg();
  if (LastPressState != PRESS_STATE::DECISION) co_return;
  ShareLogger::Instance()->Info("綁定{0}", NameOf(way));
  co_await Bind(way, row);
}

// The same path as ThirdPartyBind with two differences: a failed or cancelled sign-in ends with a
// log entry and no dialog, and there is no second question before Bind.
Step DataShiftWindow::PhoneNumberSiginIn() {
  co_await Link_LinkCheckDlg();
  if (LastPressState != PRESS_STATE::DECISION || IsBound(LoginWay::PhoneNumber)) co_return;
  co_await PhoneConnect::PhoneNumberSiginIn(this);
  if (PhoneConnect::IsPhoneSignInFailOrCancel) {
    ShareLogger::Instance()->Warn("PhoneNumberSiginIn Fail");
    co_return;
  }
  DBConnect* connect = DBConnect::Get();
  co_await Checked(connect->GetBindInfo());
  if (DBConnect::AccountData(connect->m_ResponseJson).linked == LINK_ON) {
    co_await Link_AccountAlreadyBind();
    co_return;
  }
  ShareLogger::Instance()->Info("電話登入綁定");
  co_await Bind(LoginWay::PhoneNumber, PHONENUMBERSIGNIN);
}

// SetBindInfo gets neither way nor row, so the sign-in has to be complete before this is called.
// The two arguments only choose what changes on this side and must belong together, such as
// LoginWay::Apple with APPLE.
Step DataShiftWindow::Bind(LoginWay way, LINK_ID row) {
  DBConnect* connect = DBConnect::Get();
  co_await Checked(connect->SetBindInfo());
  // A refusal leaves the row and DataShiftStatus as they were and ends without a dialog.
  if (!DBConnect::GetBindAndUnBindResult(connect->m_ResponseJson)) co_return;
  LinkButtons[row].SetLink(true);
  DataShiftStatus.SetNewBindState(way, LINK_ON);
  co_await Link_LinkSucceededDlg();
}

Step DataShiftWindow::UnBind(LoginWay way, LINK_ID row) {
  co_await Link_UnlinkCheckDlg();
  if (LastPressState != PRESS_STATE::DECISION) co_return;
  DBConnect* connect = DBConnect::Get();
  // Unlike SetBindInfo, this call is told the way, so no sign-in is needed first.
  co_await Checked(connect->SetUnBindInfo(way));
  if (!DBConnect::GetBindAndUnBindResult(connect->m_ResponseJson)) co_return;
  LinkButtons[row].SetLink(false);
  DataShiftStatus.SetNewBindState(way, LINK_OFF);
  co_await Link_UnlinkSucceededDlg();
}

Step DataShiftWindow::DebugUnBind() {
  constexpr std::pair<LoginWay, LINK_ID> WAYS[] = {{LoginWay::PhoneNumber, PHONENUMBERSIGNIN},
                                                   {LoginWay::Google, GOOGLESIGNIN},
                                                   {LoginWay::Apple, APPLE},
                                                   {LoginWay::Line, LINE}};
  // UnBind asks for each bound way separately. Declining one, or a refusal by the server, does not
  // stop the ones after it.
  for (const auto& [way, row] : WAYS) {
    if (IsBound(way)) co_await UnBind(way, row);
  }
}

// --- Dialogs ---

Step DataShiftWindow::Link_LinkCheckDlg() {
  // These two entries are handed over uncalled, unlike those with parentheses further down, so
  // NormalDialogStep has to take both forms. Type::CHECK is used where the caller looks at
  // LastPressState afterwards.
  return NormalDialogStep(STR_TABLE::DATASHFIT_HEADING_LINKCHECKDLG,
                          STR_TABLE::DATASHFIT_CONTENT_LINKCHECKDLG, Type::CHECK);
}
Step DataShiftWindow::Link_LinkCheckAfterLoginDlg() {
  return NormalDialogStep(STR_TABLE::DATASHFIT_HEADING_LINKCHECKAFTERLOGINDLG,
                          STR_TABLE::DATASHFIT_CONTENT_LINKCHECKAFTERLOGINDLG, Type::CHECK);
}
Step DataShiftWindow::Link_AccountAlreadyBind() {
  return NormalDialogStep(STR_TABLE::DATASHFIT_HEADING_ACCOUNTALREADYBIND,
                          STR_TABLE::DATASHFIT_CONTENT_ACCOUNTALREADYBIND);
}
Step DataShiftWindow::Link_LinkSucceededDlg() {
  return NormalDialogStep(STR_TABLE::DATASHFIT_HEADING_LINKDONE(), STR_TABLE::DATASHFIT_CONTENT_LINKDONE());
}
Step DataShiftWindow::Link_UnlinkCheckDlg() {
  return NormalDialogStep(STR_TABLE::DATASHFIT_HEADING_UNLINKCHECKDLG(),
                          STR_TABLE::DATASHFIT_CONTENT_UNLINKCHECKDLG(), Type::CHECK);
}
Step DataShiftWindow::Link_UnlinkSucceededDlg() {
  return NormalDialogStep(STR_TABLE::DATASHFIT_HEADING_UNLINKSUCCEEDEDDLG(),
                          STR_TABLE::DATASHFIT_CONTENT_UNLINKSUCCEEDEDDLG());
}
Step DataShiftWindow::Link_LoginError() {
  return NormalDialogStep(STR_TABLE::DATASHFIT_HEADING_LOGINERROR(),
                          STR_TABLE::DATASHFIT_CONTENT_LOGINERROR());
}
Step DataShiftWindow::LinkErrorDlg(LINK_ERROR error) {
  // The order has to follow LINK_ERROR, whose value is the index: CONNECTION is 2 and picks the
  // third text. A new error needs a text at its own place, or the index runs past the end.
  const std::string texts[] = {
      STR_TABLE::DATASHFIT_CONTENT_TRANSACTION(), STR_TABLE::DATASHFIT_CONTENT_AUTHENTICATE(),
      STR_TABLE::DATASHFIT_CONTENT_CONNECTION(), STR_TABLE::DATASHFIT_CONTENT_UNKNOWN()};
  return NormalDialogStep(STR_TABLE::DATASHFIT_HEADING_LINK(), texts[static_cast<int>(error)]);
}

}  // namespace game
