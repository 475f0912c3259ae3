// An account moves to this device. Nothing changes before the player has seen which one it is and the server
// has handed it over.
#include "game/frame/ScreenParts.h"
#include "game/master/ConstText.h"
#include "game/master/StrTable.h"
#include "game/player/Account.h"
#include "game/player/LocalSave.h"
#include "game/player/UserData.h"
#include "game/publisher/GameServices.h"
#include "game/publisher/Loggers.h"
#include "game/server/ClientKey.h"
#include "game/server/LinkChecks.h"
#include "game/server/calls/LinkCalls.h"
#include "game/title/AuthConnect.h"
#include "game/title/PhoneConnect.h"
#include "game/title/TitleMenuWindow.h"
#include "game/ui/DialogBehavior.h"
#include "game/ui/UIHelper.h"
#include "game/ui/UIOCommonButton.h"
#include "game/util/ScreenPoints.h"

namespace game {
namespace {

// In the order of DATA_SHIFT_STEP, from MENU_TOP on. Those that the template leaves out do nothing.
constexpr const char* CHOICES[] = {"Btn_DataShift_1/button_038_normal",
                                   "Btn_DataShift_2_android/btn_Google",
                                   "Btn_DataShift_4/btn_Facebook",
                                   "Btn_DataShift_3/btn_Twitter",
                                   "Btn_DataShift_5_delete/btn_Delete",
                                   "Btn_Google/btn_Google",
                                   "Btn_Phone/btn_Phone",
                                   "Btn_Apple/btn_Apple",
                                   "Btn_Line/btn_Line"};
constexpr int LONGEST_PASSWORD = 12;

// TransferStep is no coroutine and has to return a Step in every case. This one ends at once.
Step Nothing() {
  co_return;
}

}  // namespace

void TitleMenuWindow::InitDataShiftDlg() {
  const Ref<Node> dialog = Panel("DataShift_dialog");
  const auto bind = [&](const char* path, DATA_SHIFT_STEP step) {
    // Find is used instead of Need because a button may be absent; then there is nothing to bind.
    if (const Ref<UIOCommonButton> button = dialog->Find<UIOCommonButton>(path))
      button->SetOnClick([this, step] { DataShiftStep = step; });
  };
  for (std::size_t i = 0; i < std::size(CHOICES); ++i) {
    // The index is added to MENU_TOP: entry 0 stands for MENU_TOP itself and entry 8, the last,
    // for MENU_TOP + 8. The table and the enum must therefore be changed together.
    bind(CHOICES[i], static_cast<DATA_SHIFT_STEP>(i + static_cast<std::size_t>(DATA_SHIFT_STEP::MENU_TOP)));
  }
  bind("Btn_OK/button_036_normal", DATA_SHIFT_STEP::CLOSE);
  Clean(Panel("DataShift_Code")->Need<InputField>("Code/InputField"), 0);
  Clean(Panel("DataShift_Code")->Need<InputField>("Password/InputField"), LONGEST_PASSWORD);
}

Step TitleMenuWindow::StepDataShift() {
  const Ref<Node> dialog = Panel("DataShift_dialog");
  const Ref<Animator> animator = dialog->Need<Animator>("");
  dialog->SetActive(true);
  do {
    // Cleared before the panel comes in, so an old choice is forgotten while a tap during the
    // animation already counts.
    DataShiftStep = DATA_SHIFT_STEP::NONE;
    PlaySe(Se::MENU);
    co_await UIHelper::WaitAnimation(animator, "In");
    while (DataShiftStep == DATA_SHIFT_STEP::NONE) {
      // The escape key does the same as the close button. No frame is waited for then, and the
      // loop ends at its next test.
      if (Util::IsPressEscape()) {
        DataShiftStep = DATA_SHIFT_STEP::CLOSE;
      } else {
        co_await NextFrame();
      }
    }
    // Copied because a tap during the closing animation could still change DataShiftStep.
    const DATA_SHIFT_STEP choice = DataShiftStep;
    if (choice == DATA_SHIFT_STEP::CLOSE) PlaySe(Se::CHOICE);
    co_await UIHelper::WaitAnimation(animator, "Out");
    if (choice == DATA_SHIFT_STEP::CLOSE) break;
    // A transfer that fails or is cancelled leaves bReturnToTitle unset, and the choices come in
    // again.
    co_await TransferStep(choice);
  } while (!bReturnToTitle);
  dialog->SetActive(false);
}

Step TitleMenuWindow::TransferStep(DATA_SHIFT_STEP choice) {
  switch (choice) {
    case DATA_SHIFT_STEP::CODE:
      return CodeDataShift();
    case DATA_SHIFT_STEP::STORE:
      return StepDataShiftStore();
    case DATA_SHIFT_STEP::DELETEACCOUNT:
      return DeleteAccount();
    case DATA_SHIFT_STEP::GOOGLE:
      return ThirdPartyDataShift(LoginWay::Google);
    case DATA_SHIFT_STEP::APPLE:
      return ThirdPartyDataShift(LoginWay::Apple);
    case DATA_SHIFT_STEP::LINE:
      return ThirdPartyDataShift(LoginWay::Line);
    case DATA_SHIFT_STEP::PHONE:
      return PhoneLoginDataShift();
    // Some buttons of the table have no way of transfer here. Their choice ends at once and the
    // panel returns.
    default:
      return Nothing();
  }
}

Step TitleMenuWindow::CodeDataShift() {
  const Ref<Node> panel = Panel("DataShift_Code");
  const Ref<InputField> codeField = panel->Need<InputField>("Code/InputField");
  const Ref<InputField> passwordField = panel->Need<InputField>("Password/InputField");
  // Both fields start empty, so nothing from an earlier try is left in them.
  codeField->SetText("");
  passwordField->SetText("");
  co_await PanelStep("DataShift_Code", PRESS_STATE::CANCEL);
  const std::string code = codeField->Text(), password = passwordField->Text();
  // The password leaves the field before the answer is looked at, so it is gone after a cancel as
  // well.
  passwordField->SetText("");
  if (LastPressState == PRESS_STATE::CANCEL) co_return;
  if (code.empty() || password.empty()) {
    co_await DataShiftErrorDlg(DATASHIFT_ERROR::NO_INPUT);
    co_return;
  }

  // Only this code is reported as a wrong entry. Other failures go on to ConfirmAccount, which
  // shows them as connection errors.
  constexpr int WRONG_CODE = 18000;
  DBConnect* connect = DBConnect::Get();
  co_await connect->SendInfoMigrationCode(code, password);
  if (!connect->IsCompleted() && connect->m_ResultCode == WRONG_CODE) {
    co_await DataShiftErrorDlg(DATASHIFT_ERROR::CODE_INCORRECT);
    co_return;
  }
  // ConfirmAccount is a coroutine without a result and writes its answer here. It stays false
  // unless the player decides for the account shown.
  const auto isConfirmed = std::make_shared<bool>(false);
  co_await ConfirmAccount(isConfirmed, DATASHIFT_ERROR::CODE_INCORRECT);
  if (!*isConfirmed) co_return;
  // A new key for each takeover. It is shared with TakeOverAccount, which needs the same one to
  // work out the common key from the server's reply.
  const auto key = std::make_shared<ClientKey>();
  // The first call only asked which account belongs to the code. This one carries out the move, so
  // it must come after the confirmation.
  co_await connect->SendMigrationExecute(code, password, key->STR_PUB_KEY);
  co_await TakeOverAccount(key);
}

Step TitleMenuWindow::StepDataShiftStore() {
  PlaySe(Se::CATEGORY_OK);
  co_await StepDataShiftGooglePlay();
}

Step TitleMenuWindow::StepDataShiftGooglePlay() {
  co_await GooglePlayGameIF::Login();
  if (GooglePlayGameIF::m_Result != GooglePlayGameIF::Result::SUCCEEDED) {
    co_await DataShiftErrorDlg(DATASHIFT_ERROR::ACCOUNT_INCORRECT);
    co_return;
  }
  // The id is copied once, so the inquiry and the restore speak of the same account even if the
  // static value changes in between.
  const std::string id = GooglePlayGameIF::m_userID;
  DBConnect* connect = DBConnect::Get();
  co_await connect->SendInfoPlayGame(id, LinkChecks::OfInfo(id));
  const auto isConfirmed = std::make_shared<bool>(false);
  co_await ConfirmAccount(isConfirmed, DATASHIFT_ERROR::ACCOUNT_NOT_EXIST);
  if (!*isConfirmed) co_return;
  const auto key = std::make_shared<ClientKey>();
  // The check value covers the public key as well as the id here, while the inquiry above covered
  // the id alone.
  co_await connect->SendRestoreLinkPlayGame(key->STR_PUB_KEY, id,
                                            LinkChecks::OfRestore(id, key->STR_PUB_KEY));
  co_await TakeOverAccount(key);
}

Step TitleMenuWindow::ThirdPartyDataShift(LoginWay way) {
  co_await AuthConnect::ThirdPartyLogin(way);
  // The sign-in leaves its outcome in AuthConnect. A failure is shown to the player, whereas
  // PhoneLoginDataShift only logs one.
  if (AuthConnect::IsAuthStateSuccess()) {
    co_await AuthCenterDataShift();
  } else {
    co_await DataShiftErrorDlg(DATASHIFT_ERROR::ACCOUNT_INCORRECT);
  }
}

Step TitleMenuWindow::PhoneLoginDataShift() {
  co_await PhoneConnect::PhoneNumberSiginIn(this);
  if (PhoneConnect::IsPhoneSignInFailOrCancel) {
    publisher::ShareLogger::Instance()->Warn("PhoneNumberSiginIn Fail");
  } else {
    co_await AuthCenterDataShift();
  }
}

// The token of the sign-in is with the server's client.
Step TitleMenuWindow::AuthCenterDataShift() {
  DBConnect* connect = DBConnect::Get();
  // The reply stays in the client, where ConfirmAccount reads it.
  co_await connect->GetBindInfo();
  const auto isConfirmed = std::make_shared<bool>(false);
  co_await ConfirmAccount(isConfirmed, DATASHIFT_ERROR::ACCOUNT_NOT_EXIST);
  if (!*isConfirmed) co_return;
  const auto key = std::make_shared<ClientKey>();
  co_await connect->RestoreUser();
  co_await TakeOverAccount(key);
}

Step TitleMenuWindow::ConfirmAccount(std::shared_ptr<bool> isConfirmed, DATASHIFT_ERROR missing) {
  DBConnect* connect = DBConnect::Get();
  // Works on the reply of the last call, so no other request may come between the inquiry and this
  // step. TakeOverAccount relies on the same order.
  if (!connect->IsCompleted()) co_await ConnectErrorDialogStep(connect);
  const DBConnect::AccountData account(connect->m_ResponseJson);
  // The caller names the error for an account that is not there: a wrong code for the code
  // transfer, a missing account for the other ways.
  if (account.linked != 1) {
    co_await DataShiftErrorDlg(missing);
    co_return;
  }
  // Each device begins with an account of its own, but until it has a name nothing can be lost with it.
  Panel("DataShift_Check")->Need("Loss")->SetActive(!UserData::Get()->user_name.empty());
  co_await DataShiftCheckDlg(account);
  *isConfirmed = LastPressState == PRESS_STATE::DECISION;
}

Step TitleMenuWindow::TakeOverAccount(std::shared_ptr<ClientKey> key) {
  DBConnect* connect = DBConnect::Get();
  if (!connect->IsCompleted()) co_await ConnectErrorDialogStep(connect);
  // The account has to be registered and saved before the success is shown and the flags send the
  // player back to the title.
  co_await DataShift(key, DBConnect::MigrationData(connect->m_ResponseJson));
  co_await DataShiftCompleteDlg();
  bUserLogin = true;
  bReturnToTitle = true;
}

Step TitleMenuWindow::DataShift(std::shared_ptr<ClientKey> key, DBConnect::MigrationData data) {
  // The common key comes from the key made for this transfer and the "pub" in the server's reply.
  const std::string accountKey = key->CreateCommonKey(data.pub);
  // A reply without an identity must not take the place of the account that is here.
  if (data.uuid.empty() || accountKey.empty()) co_await ConnectErrorDialogStep();
  UserData::Get()->SetRegist(data.uuid, accountKey, data.showID);
  // The server has already let go of the other device: without its file the account would be lost.
  while (!SaveAccount()) {
    // CreateUser gives up its new account when saving fails. Here the notice returns after each
    // failed try, until the player has made room.
    co_await SimpleDialogStep(ConstText::NotEnoughCapacityError());
  }
  // What the former account left on the device goes only after the new one is safely in its file.
  LocalSave::RemoveLocalUserData();
}

Step TitleMenuWindow::DeleteAccount() {
  return ShowPage(STR_TABLE::SYS_HEADING_DELETE_ACCOUNT, STR_TABLE::SYS_URL_DELETE_ACCOUNT());
}

Step TitleMenuWindow::DataShiftErrorDlg(DATASHIFT_ERROR error) {
  const Ref<Node> lines = Panel("DataShift_Error")->Need("Info");
  // The lines count from 1 and the errors from 0, so error 0 shows txt_Info_1 and error 2 would
  // show txt_Info_3. ACCOUNT_NOT_EXIST has to stay the last error, because the loop does not reach
  // beyond it.
  for (int i = 0; i <= static_cast<int>(DATASHIFT_ERROR::ACCOUNT_NOT_EXIST); ++i) {
    lines->Need("txt_Info_" + std::to_string(i + 1))->SetActive(i == static_cast<int>(error));
  }
  return PanelStep("DataShift_Error", PRESS_STATE::DECISION);
}

}  // namespace game
