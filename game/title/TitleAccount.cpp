/*
 * Gives the device an account and checks whether that account may play. LoginStep creates an
 * account when UserData holds no id and logs in otherwise; Login itself turns to CreateUser when
 * the server does not know the id. The code after the error dialogs counts on their not coming
 * back, so a step that ends has succeeded. CheckSuspicionLevel is separate and runs after a tap.
 */
#include "game/frame/Common.h"
#include "game/frame/ScreenParts.h"
#include "game/master/ConstText.h"
#include "game/master/StrTable.h"
#include "game/player/Account.h"
#include "game/player/LocalSave.h"
#include "game/player/UserData.h"
#include "game/publisher/ThirdPartyEventHandler.h"
#include "game/server/ClientKey.h"
#include "game/title/SuspicionDialog.h"
#include "game/title/Title.h"
#include "game/util/GameFiles.h"

namespace game {

Step Title::LoginStep() {
  if (UserData::Get()->m_UUID.empty()) return CreateUser();
  return Login();
}

Step Title::CreateUser() {
  const ClientKey key;
  const JSON2Object reply = co_await Checked(Connecting(DBConnect::Get()->CreateUser(key.STR_PUB_KEY)));
  // Only the public key was sent. The common key is worked out here from the server's "pub", and
  // later logins use it.
  const std::string uuid = reply.getString("uuid"), secret = key.CreateCommonKey(reply.getString("pub"));
  // An account that nobody could sign in to again would be lost at the next start.
  if (uuid.empty() || secret.empty()) co_await ConnectErrorDialogStep();
  UserData* user = UserData::Get();
  ConstData::ServerVersion = reply.getInt("svrver");
  user->SetRegist(uuid, secret, reply.getString("showID"));
  user->ResetTutorialStep();
  UpdateShowID();
  user->user_name.clear();
  // An account that cannot be written to the device is also dropped from memory, so the next visit
  // does not go on with it.
  if (!SaveAccount()) {
    user->InitAccount();
    co_await TitleBackDialogStep(ConstText::NotEnoughCapacityError());
  }
  m_IsCreateUser = true;
  ThirdPartyEventHandler::CreateAccount();
  ThirdPartyEventHandler::Login();
  // Data of an earlier account is removed only once the new one has been saved.
  LocalSave::RemoveLocalUserData();
}

Step Title::Login() {
  using Code = DBConnect::ResultCode;
  UserData* user = UserData::Get();
  DBConnect* connect = DBConnect::Get();
  co_await Connecting(connect->Login(user->m_UUID, user->m_CommonKey));
  if (connect->IsCompleted()) {
    user->SetLoginDB(connect->m_ResponseJson);
    UpdateShowID();
    ThirdPartyEventHandler::Login();
    co_return;
  }

  const int code = connect->m_ResultCode;
  // Both codes end in a new account and differ only in what is cleared from the device first.
  if (code == Code::UserIsNotFound || code == Code::NotFoundAccount) {
    if (code == Code::UserIsNotFound) {
      Util::RemovePersistentFile();
    } else {
      LocalSave::ClearAllLocalUserData();
    }
    user->InitAccount();
    UpdateShowID();
    co_await CreateUser();
    co_return;
  }
  const bool isMoved = code == Code::UserIsOldData;
  const std::string title = isMoved ? STR_TABLE::SYS_HEADING_CHECK() : STR_TABLE::SYS_HEADING_ERROR();
  const std::string text = isMoved ? STR_TABLE::TITLE_CONTENT_ERROR00() : STR_TABLE::TITLE_CONTENT_ERROR01();
  co_await TitleBackDialogStep(ConstText::DialogText(title, std::string_view(text)));
}

// The server can ask a player who behaves like a machine for a code, or lock the account.
Step Title::CheckSuspicionLevel() {
  // Levels 0 and 1 pass without a dialog, 2 and 3 ask for the number, and 4 or more shows the
  // account as suspended.
  constexpr int ASKS = 2, SUSPENDED = 4;
  const JSON2Object reply = co_await Checked(Connecting(DBConnect::Get()->GetSuspicionLevel()));
  const int level = reply.getInt("susLv"), number = Util::ParseInt(reply.getString("pass"));
  UserData::Get()->SetSuspicionLevel(level);
  if (level < ASKS) co_return;

  Ref<SuspicionDialog> dialog = CreateSubScene<SuspicionDialog>();
  dialog->SetMode(level < SUSPENDED ? SuspicionDialog::ENTRY : SuspicionDialog::SUSPENDED);
  dialog->SetNum(number);
  co_await DriveSubScene(dialog);
}

}  // namespace game
