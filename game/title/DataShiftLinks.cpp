// Sign-ins are bound to the account: through the publisher's auth center, or with the store's game service.
#include "game/master/StrTable.h"
#include "game/publisher/AuthConnect.h"
#include "game/publisher/GameServices.h"
#include "game/publisher/Loggers.h"
#include "game/publisher/PhoneConnect.h"
#include "game/server/LinkChecks.h"
#include "game/title/DataShiftWindow.h"

namespace game {

using Type = NormalDialogKinds::TYPE;
using publisher::ShareLogger;

Step DataShiftWindow::Succeeded(DBConnect* connect) {
  if (!connect->IsCompleted()) co_await ConnectErrorDialogStep(connect);
}

bool DataShiftWindow::IsBound(LoginWay way) const {
  const DBConnect::LinkData& status = DataShiftStatus;
  return (way == LoginWay::Google && status.Google == 1) || (way == LoginWay::Apple && status.Apple == 1) ||
         (way == LoginWay::Line && status.Line == 1) ||
         (way == LoginWay::PhoneNumber && status.PhoneNumber == 1);
}

// --- Through the auth center ---

Step DataShiftWindow::BindOrUnbind(LoginWay way, LINK_ID row) {
  co_await NormalDialogStep(STR_TABLE::DATASHFIT_HEADING_LINKCHECKDLG,
                            STR_TABLE::DATASHFIT_CONTENT_LINKCHECKDLG, Type::CHECK);
  if (LastPressState != PRESS_STATE::DECISION || IsBound(way)) co_return;
  co_await AuthConnect::ThirdPartyLogin(way);
  if (!AuthConnect::IsAuthStateSuccess()) {
    co_await LinkErrorDlg(LINK_ERROR::TRANSACTION);
    co_return;
  }
  DBConnect* connect = DBConnect::Get();
  co_await connect->GetBindInfo();
  co_await Succeeded(connect);
  if (DBConnect::AccountData(connect->m_ResponseJson).linked == 1) {
    co_await NormalDialogStep(STR_TABLE::DATASHFIT_HEADING_ACCOUNTALREADYBIND,
                              STR_TABLE::DATASHFIT_CONTENT_ACCOUNTALREADYBIND);
    co_return;
  }
  co_await NormalDialogStep(STR_TABLE::DATASHFIT_HEADING_LINKCHECKAFTERLOGINDLG,
                            STR_TABLE::DATASHFIT_CONTENT_LINKCHECKAFTERLOGINDLG, Type::CHECK);
  if (LastPressState != PRESS_STATE::DECISION) co_return;
  ShareLogger::Instance()->Info("綁定{0}", NameOf(way));
  co_await Bind(way, row);
}

Step DataShiftWindow::PhoneNumberSiginIn() {
  co_await NormalDialogStep(STR_TABLE::DATASHFIT_HEADING_LINKCHECKDLG,
                            STR_TABLE::DATASHFIT_CONTENT_LINKCHECKDLG, Type::CHECK);
  if (LastPressState != PRESS_STATE::DECISION || IsBound(LoginWay::PhoneNumber)) co_return;
  co_await PhoneConnect::PhoneNumberSiginIn(this);
  if (PhoneConnect::IsPhoneSignInFailOrCancel) {
    ShareLogger::Instance()->Warn("PhoneNumberSiginIn Fail");
    co_return;
  }
  DBConnect* connect = DBConnect::Get();
  co_await connect->GetBindInfo();
  co_await Succeeded(connect);
  if (DBConnect::AccountData(connect->m_ResponseJson).linked == 1) {
    co_await NormalDialogStep(STR_TABLE::DATASHFIT_HEADING_ACCOUNTALREADYBIND,
                              STR_TABLE::DATASHFIT_CONTENT_ACCOUNTALREADYBIND);
    co_return;
  }
  ShareLogger::Instance()->Info("電話登入綁定");
  co_await Bind(LoginWay::PhoneNumber, PHONENUMBERSIGNIN);
}

Step DataShiftWindow::Bind(LoginWay way, LINK_ID row) {
  DBConnect* connect = DBConnect::Get();
  co_await connect->SetBindInfo();
  co_await Succeeded(connect);
  if (!DBConnect::GetBindAndUnBindResult(connect->m_ResponseJson)) co_return;
  LinkButtons[row].SetLink(true);
  DataShiftStatus.SetNewBindState(way, 1);
  co_await NormalDialogStep(STR_TABLE::DATASHFIT_HEADING_LINKDONE(), STR_TABLE::DATASHFIT_CONTENT_LINKDONE());
}

// --- With the store's game service ---

Step DataShiftWindow::StepLinkStore() {
  using Play = GooglePlayGameIF;
  using Result = GameServiceResult;
  DBConnect* connect = DBConnect::Get();
  co_await Play::Login();
  if (Play::m_Result == Result::SUCCEEDED) {
    co_await connect->SendInfoPlayGame(Play::m_userID, LinkChecks::OfInfo(Play::m_userID));
    co_await Succeeded(connect);
    const DBConnect::AccountData account(connect->m_ResponseJson);
    const bool isTaken = account.linked == 1;
    if (isTaken) {
      co_await AccountStep("DataShift_Already", account);
      if (LastPressState != PRESS_STATE::DECISION) co_return;
    }
    co_await Play::GooglePlayGameLink(isTaken);
  }
  switch (Play::m_Result) {
    case Result::SUCCEEDED:
      LinkButtons[STORE].SetLink(true);
      DataShiftStatus.playGame = 1;
      co_await NormalDialogStep(STR_TABLE::DATASHFIT_HEADING_LINKDONE(),
                                STR_TABLE::DATASHFIT_CONTENT_LINKDONE());
      break;
    case Result::TRANSACTION_ERROR:
      co_await LinkErrorDlg(LINK_ERROR::TRANSACTION);
      break;
    case Result::AUTHENTICATE_FAILED:
      co_await LinkErrorDlg(LINK_ERROR::AUTHENTICATE);
      break;
    case Result::CONNECTION_ERROR:
      co_await LinkErrorDlg(LINK_ERROR::CONNECTION);
      break;
    default:
      co_await LinkErrorDlg(LINK_ERROR::UNKNOWN);
  }
}

Step DataShiftWindow::LinkErrorDlg(LINK_ERROR error) {
  const std::string texts[] = {
      STR_TABLE::DATASHFIT_CONTENT_TRANSACTION(), STR_TABLE::DATASHFIT_CONTENT_AUTHENTICATE(),
      STR_TABLE::DATASHFIT_CONTENT_CONNECTION(), STR_TABLE::DATASHFIT_CONTENT_UNKNOWN()};
  return NormalDialogStep(STR_TABLE::DATASHFIT_HEADING_LINK(), texts[static_cast<int>(error)]);
}

}  // namespace game
