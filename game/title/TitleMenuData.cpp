// The downloaded files are thrown away, or the account is.
#include "engine/base/Random.h"
#include "game/assets/LocalClean.h"
#include "game/assets/ServerAssetManager.h"
#include "game/frame/Root.h"
#include "game/frame/ScreenParts.h"
#include "game/master/ConstText.h"
#include "game/master/MasterData.h"
#include "game/master/StrTable.h"
#include "game/player/LocalSave.h"
#include "game/player/Tutorial.h"
#include "game/player/UserData.h"
#include "game/server/ReplyLists.h"
#include "game/server/calls/ShopCalls.h"
#include "game/title/CacheClearDialog.h"
#include "game/title/TitleMenuWindow.h"
#include "game/ui/Caption.h"
#include "game/ui/DialogBehavior.h"
#include "game/ui/UIOCommonButton.h"
#include "game/util/GameFiles.h"

namespace game {
namespace {

constexpr char DELETE_DIALOG[] = "AccountDelete_Dialog";

std::string Say(const char* key) {
  return MasterData::Texts().GetString(key);
}
ConstText::DialogText Says(const char* title, const char* text) {
  // The looked-up text is a temporary that ends with this statement, so DialogText has to take
  // what it needs while it is being constructed.
  return ConstText::DialogText(Say(title), std::string_view(Say(text)));
}

}  // namespace

// --- Downloaded files ---

Step TitleMenuWindow::StepChacheClear() {
  co_await DataRepairDlg();
  // The dialog leaves its answer in LastPressState, and anything but a decision ends the step with
  // the files untouched.
  if (LastPressState != PRESS_STATE::DECISION) co_return;
  if (!CacheClearDialog::SetChacheList()) {
    co_await NormalDialogStep(STR_TABLE::SYS_HEADING_CHECK(), STR_TABLE::CACHE_CLEAR_NONE());
    co_return;
  }
  co_await CacheClearAsset();
  co_await FadeIn();
  // The outcome marks its line breaks with "|", so "A|B" is shown as two lines.
  co_await NormalDialogStep(STR_TABLE::SYS_HEADING_CHECK(),
                            ReplaceAll(CacheClearDialog::Outcome(), "|", "\n"));
  bReturnToTitle = true;
}

// What an older build has left is of no use to this one. Asked once: the mark stays.
Step TitleMenuWindow::CheckOldAssetVersion() {
  // Only the existence of the mark counts here, not its content. The testers' panel can remove it
  // to bring this check back.
  if (Util::IsExistFile(Util::GameFilePath(Util::CURRENT_BUILD_MARK))) co_return;
  if (CacheClearDialog::SetChacheList()) {
    // The notice has to be visible and usable, so the connecting effect goes and the screen fades
    // in first.
    Root::Get()->SetConnectingEffect(false);
    co_await FadeIn();
    co_await SimpleDialogStep(ConstText::DialogText(STR_TABLE::SYS_HEADING_CHECK(),
                                                    std::string_view(STR_TABLE::CACHE_CLEAR_OLD_VERSION())));
    co_await LocalClean();
  }
  // Written last, and also when there was nothing to clean. If the game is closed during the
  // cleaning, the mark is still missing and the next run starts over.
  Util::SaveGameFile(Util::CURRENT_BUILD_MARK, random::SecureBytes(16));
}

Step TitleMenuWindow::LocalClean() {
  // The namespace is needed because this method hides the class of the same name.
  Ref<game::LocalClean> window = CreateSubScene<game::LocalClean>();
  co_await window->InitSmallLoading();
  co_await ProcessCacheRemove(window);
  co_await Seconds(0.5);
  ReleaseSubScene(window);
  // The manager is reset after the removal, so that it does not go on working with files that are
  // gone.
  ServerAssetManager::Get()->Reset();
}

// --- The account ---

void TitleMenuWindow::InitDeleteDlg() {
  const Ref<Node> panel = Panel(DELETE_DIALOG);
  panel->Need<Label>("label/txt_Title")->SetText(Say("delete_account_00_title"));
  const auto bind = [&](const char* path, const char* text, DELETE_STEP step) {
    const Ref<UIOCommonButton> button = panel->Need<UIOCommonButton>(path);
    button->Get<Caption>()->SetText(Say(text));
    // The step is captured by value because the click comes long after bind has returned. It is
    // stored before the panel is told to close, since DeleteDlg reads it as soon as the panel has
    // ended.
    button->SetOnClick([this, step] {
      m_DeleteStep = step;
      DialogBehavior::OnClickOK();
    });
    return button;
  };
  const Ref<UIOCommonButton> remove =
      bind("Btn_Convention/button_038_normal", "delete_account_00_button0", DELETE_STEP::DELETE_ACCOUNT);
  // A disabled button still answers a tap. It closes the panel as a cancel, yet DeleteDlg goes by
  // m_DeleteStep and not by the press state, so the notice still appears.
  remove->SetOnDisableClick([this] {
    m_DeleteStep = DELETE_STEP::NOT_IMPLEMENT;
    DialogBehavior::OnClickCancel();
  });
  remove->SetDisable(Tutorial::SealDeleteAccount());
  bind("Btn_Right/button_038_normal", "delete_account_00_button1", DELETE_STEP::INIT_PINFO);
  // This button gets the cancel caption and no step. m_DeleteStep stays NONE, and that ends
  // DeleteDlg.
  panel->Need<Caption>("Btn_OK/button_036_normal")->SetText(Say("common_cancel"));
}

Step TitleMenuWindow::DeleteDlg() {
  InitDeleteDlg();
  while (!bReturnToTitle) {
    // Cleared before each showing, or closing the panel would repeat the last choice. A player who
    // declines a question comes back to this panel; bReturnToTitle ends the loop.
    m_DeleteStep = DELETE_STEP::NONE;
    co_await PanelStep(DELETE_DIALOG, PRESS_STATE::DECISION);
    if (m_DeleteStep == DELETE_STEP::NOT_IMPLEMENT) {
      co_await NotImplementDialog(Say("delete_account_10_title"));
    } else if (m_DeleteStep == DELETE_STEP::INIT_PINFO) {
      co_await StepInitPinfo();
    } else if (m_DeleteStep == DELETE_STEP::DELETE_ACCOUNT) {
      co_await StepDeleteAccount();
    } else {
      co_return;
    }
  }
}

Step TitleMenuWindow::NotImplementDialog(std::string title) {
  return SimpleDialogStepOk(
      ConstText::DialogText(title, std::string_view(Say("delete_account_button_close"))),
      Say("common_confirmation"));
}

Step TitleMenuWindow::StepDeleteAccount() {
  DBConnect* connect = DBConnect::Get();
  co_await Checked(Connecting(connect->GetSubscriptionStatus()));
  const DBConnect::SubscriptionStatusList passes(connect->m_ResponseJson);
  // One pass that still renews is enough to stop the deletion. An empty list gives false, and the
  // questions follow.
  const bool isRenewing = std::any_of(passes.sbscstatList.begin(), passes.sbscstatList.end(),
                                      [](const auto& pass) { return pass.renew; });
  if (isRenewing) {
    co_await SimpleDialogStepOk(Says("delete_account_20_title", "delete_account_20_text"),
                                Say("common_confirmation"));
    bReturnToTitle = true;
    co_return;
  }
  bool isWanted = false;
  co_await YesNoDialogStep(
      Says("delete_account_10_title", "delete_account_10_text"), [&isWanted] { isWanted = true; },
      Say("delete_account_button10"), Say("common_cancel"));
  if (!isWanted) co_return;
  // Cleared between the two questions, or the first yes would also count for the second.
  isWanted = false;
  co_await CheckDialogStep(
      Say("delete_account_11_title"), Say("delete_account_11_text"), Say("delete_account_no_problem"),
      [&isWanted] { isWanted = true; }, Say("delete_account_button11"), Say("common_cancel"),
      Says("common_confirmation", "delete_account_problem"));
  if (!isWanted) co_return;

  // The server deletes first. If the local data went before that and the call failed, the device
  // would no longer know its account.
  co_await Checked(Connecting(connect->DeleteUserData()));
  LocalSave::ClearAllLocalUserData();
  UserData::Get()->InitAccount();
  // Set here and in TakeOverAccount, where the account on this device has changed.
  bUserLogin = true;
  co_await SimpleDialogStepOk(Says("delete_account_12_title", "delete_account_12_text"),
                              Say("common_confirmation"));
  bReturnToTitle = true;
}

Step TitleMenuWindow::StepInitPinfo() {
  const struct {
    const char *title, *text, *button;
  } QUESTIONS[] = {{"delete_account_30_title", "delete_account_30_text", "delete_account_button20"},
                   {"delete_account_31_title", "delete_account_31_text", "delete_account_button21"}};
  for (const auto& question : QUESTIONS) {
    // A fresh flag for each question, so both need a yes of their own. A no to either one ends the
    // step before the server is asked for anything.
    bool isWanted = false;
    co_await YesNoDialogStep(
        Says(question.title, question.text), [&isWanted] { isWanted = true; }, Say(question.button),
        Say("common_cancel"));
    if (!isWanted) co_return;
  }
  // The id and key on this device are left as they are, and bUserLogin is not set, unlike after a
  // deletion.
  co_await Checked(Connecting(DBConnect::Get()->ResetUserData()));
  co_await SimpleDialogStepOk(Says("delete_account_32_title", "delete_account_32_text"),
                              Say("common_confirmation"));
  bReturnToTitle = true;
}

}  // namespace game
