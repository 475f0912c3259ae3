// The account is linked to the player's account at the phone's own game service. The three services differ in
// their calls alone.
#include "game/frame/ScreenParts.h"
#include "game/publisher/GameServices.h"
#include "game/server/LinkChecks.h"
#include "game/title/DataShiftWindow.h"

namespace game {

// What LinkGameService needs to know of one service. Result and user id are references to the
// service's static members, so the values that Login and Link leave there are seen without another
// lookup.
struct DataShiftWindow::GameService {
  Step (*Login)();
  Step (*Link)(bool overwrite);
  const GameServiceResult& m_Result;
  const std::string& m_userID;
  Step (*SendInfo)(const std::string& id);
  Step (DBConnect::*SendCancelLink)();
  int (*GetCancelLinkReceive)(const JSON2Object& json);
  int DBConnect::LinkData::* status;  // none where the account itself tells that it is this player's
};

Step DataShiftWindow::StepLinkStore() {
  return GooglePlayGameLink();
}

Step DataShiftWindow::GooglePlayGameLink() {
  using Service = GooglePlayGameIF;
  // Static, because LinkGameService is a coroutine that holds only a pointer to the table and goes
  // on using it after each wait.
  static const GameService SERVICE = {
      &Service::Login,
      &Service::GooglePlayGameLink,
      Service::m_Result,
      Service::m_userID,
      [](const std::string& id) { return DBConnect::Get()->SendInfoPlayGame(id, LinkChecks::OfInfo(id)); },
      &DBConnect::SendCancelLinkPlayGame,
      &DBConnect::GetCancelLinkPlayGameReceive,
      &DBConnect::LinkData::playGame};
  return LinkGameService(&SERVICE);
}

Step DataShiftWindow::GameCenterLink() {
  using Service = GameCenterIF;
  // The last entry is null, so whether the link is the player's own is taken from the server's
  // answer and not from DataShiftStatus.
  static const GameService SERVICE = {
      &Service::Login,
      &Service::GameCenterLink,
      Service::m_Result,
      Service::m_userID,
      [](const std::string& id) { return DBConnect::Get()->SendInfoGameCenter(id); },
      &DBConnect::SendCancelLinkGameCenter,
      &DBConnect::GetCancelLinkGameCenterReceive,
      nullptr};
  return LinkGameService(&SERVICE);
}

Step DataShiftWindow::SignInWithAppleIFLink() {
  using Service = SignInWithAppleIF;
  static const GameService SERVICE = {
      &Service::Login,
      &Service::SignInWithAppleLink,
      Service::m_Result,
      Service::m_userID,
      [](const std::string& id) { return DBConnect::Get()->SendInfoSignInApple(id); },
      &DBConnect::SendCancelLinkSignInApple,
      &DBConnect::GetCancelLinkSignInAppleReceive,
      nullptr};
  return LinkGameService(&SERVICE);
}

// One path for linking and unlinking: sign in, ask the server about the user id, then let go of
// the player's own link or make a new one.
Step DataShiftWindow::LinkGameService(const GameService* service) {
  DBConnect* connect = DBConnect::Get();
  // This reference is kept across all the waits below, so LinkButtons must not be rebuilt while
  // the step runs.
  LinkButton& row = LinkButtons[STORE];
  co_await service->Login();
  if (service->m_Result != GameServiceResult::SUCCEEDED) {
    co_await GameServiceErrorDlg(service->m_Result);
    co_return;
  }
  // The user id is only read once Login has succeeded.
  co_await Checked(service->SendInfo(service->m_userID));
  const DBConnect::AccountData account(connect->m_ResponseJson);
  const bool isLinked = account.linked == LINK_ON;

  // With a status member, its value alone decides. Without one, both flags are needed: linked 1
  // and isYourself 0 is another player's link and goes on to the overwrite question.
  const bool isMine = service->status ? DataShiftStatus.*service->status == LINK_ON
                                      : isLinked && account.isYourself == LINK_ON;
  if (isMine) {
    co_await Link_UnlinkCheckDlg();
    if (LastPressState != PRESS_STATE::DECISION) co_return;
    co_await Checked((connect->*service->SendCancelLink)());
    // Only 1 counts as done. Otherwise row and status stay as they are and no dialog follows.
    if (service->GetCancelLinkReceive(connect->m_ResponseJson) != 1) co_return;
    row.SetLink(false);
    if (service->status) DataShiftStatus.*service->status = LINK_OFF;
    co_await Link_UnlinkSucceededDlg();
    co_return;
  }

  // The service account hangs on another game account, which is shown to the player before it may
  // be replaced.
  if (isLinked) {
    co_await DataShiftAlreadyDlg(account);
    if (LastPressState != PRESS_STATE::DECISION) co_return;
  }
  // If the player agreed to replace a link, isLinked is true and allows the overwrite; a free
  // account is linked with false.
  co_await service->Link(isLinked);
  if (service->m_Result != GameServiceResult::SUCCEEDED) {
    co_await GameServiceErrorDlg(service->m_Result);
    co_return;
  }
  // Row and status change only after the success, so that the list keeps matching the server when
  // a link fails.
  row.SetLink(true);
  if (service->status) DataShiftStatus.*service->status = LINK_ON;
  co_await Link_LinkSucceededDlg();
}

Step DataShiftWindow::DataShiftAlreadyDlg(DBConnect::AccountData account) {
  return AccountStep("DataShift_Already", std::move(account));
}

// Called for results other than SUCCEEDED. A result without a case of its own gets the unknown
// text.
Step DataShiftWindow::GameServiceErrorDlg(GameServiceResult result) {
  switch (result) {
    case GameServiceResult::TRANSACTION_ERROR:
      return LinkErrorDlg(LINK_ERROR::TRANSACTION);
    case GameServiceResult::AUTHENTICATE_FAILED:
      return LinkErrorDlg(LINK_ERROR::AUTHENTICATE);
    case GameServiceResult::CONNECTION_ERROR:
      return LinkErrorDlg(LINK_ERROR::CONNECTION);
    default:
      return LinkErrorDlg(LINK_ERROR::UNKNOWN);
  }
}

}  // namespace game
