// The option screen's care of what is kept on the device.
#include "game/frame/Root.h"
#include "game/frame/ScreenParts.h"
#include "game/master/StrTable.h"
#include "game/menu/OptionPages.h"
#include "game/title/CacheClearDialog.h"
#include "game/ui/DialogBehavior.h"
#include "game/ui/SimpleDialog.h"
#include "game/util/Objects.h"
#include "game/util/Texts.h"

namespace game {
namespace {

// The argument is the value the player wants, not the one in force. Empty strings are blank lines
// of the dialog.
SubScene::Lines LocalClearQuestion(bool deletes) {
  if (deletes) {
    return {"將資料的保存設定為｢刪除｣嗎？",
            "",
            "如設定為｢刪除｣，已下載的語音及影片",
            "的資料，將會在遊戲啟動時被刪除。",
            "(｢一次下載｣的資料也會被刪除)",
            "",
            "將檔案大小輕量化，",
            "遊戲程式所使用的儲存容量將會減少。",
            "但是，再次讀取故事時等，會再次下載",
            "必要的檔案，可能產生連線費用，請務必注意。"};
  }
  return {"將資料的保存設定為｢不刪除｣嗎？",
          "",
          "如設定為｢不刪除｣，已下載的語音及影片",
          "的資料，不會在遊戲啟動時被刪除。",
          "",
          "遊戲程式的檔案大小將會變大，",
          "請留意剩餘的儲存容量。"};
}

SubScene::Lines DownloadedLines() {
  return {"下載完成", "返回標題畫面"};
}

}  // namespace

// Serves the flags that the system page's buttons raise. MainStep waits here, so no tab is changed
// and the screen doesn't close until the dialogs are done.
Step OptionMenu::MaintenanceStep() {
  OptionSystem& page = *m_OptionSystem;
  if (page.m_BatchFlag) {
    PlaySe(Se::DECISION);
    // Saved before the download, so that the choices do not depend on how it ends.
    co_await SaveStep();
    co_await DownloadAllResource();
  }
  if (page.m_LocalClearFlag) co_await LocalCleanUpResource();
  // After a finished download the screen is already bound for the title, so the cache question is
  // dropped.
  if (page.m_ChacheClearFlag && !m_isTitleBack) {
    PlaySe(Se::DECISION);
    co_await ChacheClearDlg();
  }
  // Cleared together at the end, which also drops a request raised while another was being served.
  page.m_BatchFlag = page.m_LocalClearFlag = page.m_ChacheClearFlag = false;
}

// SaveOption copies the page values at its start and then waits for the server. A change made
// during that wait would be missed, hence no input until it is over.
Step OptionMenu::SaveStep() {
  const Ref<CanvasGroup> page = Need<CanvasGroup>("UICanvas");
  page->SetTakesInput(false);
  co_await m_Settings.SaveOption();
  page->SetTakesInput(true);
}

// The page shows the new value already, but whoever closes the game at the question has not said yes.
Step OptionMenu::LocalCleanUpResource() {
  bool& deletes = m_Settings.pages.cache_clear;
  // The tap has already flipped the value, so flipping it again restores the old one. After a tap
  // on delete, wish is true and cache_clear is false again while the question is open, and that is
  // what OnQuit would store.
  const bool wish = std::exchange(deletes, !deletes);
  const Ref<SimpleDialog> dialog = CreateSubScene<SimpleDialog>();
  dialog->SetType(DialogType::CHECK);
  dialog->SetYesNoBtnText(STR_TABLE::SYS_TXT_OK(), STR_TABLE::SYS_TXT_CANCEL());
  dialog->SetText("確認", LocalClearQuestion(wish));
  co_await dialog->Drive();
  if (dialog->result != SimpleDialog::Result::NG && !dialog->isOptionSystem_Escape) deletes = wish;
  ReleaseSubScene(dialog);
  // Lights the button of the value that now holds, which after a refusal is the earlier one.
  m_OptionSystem->InitState();
}

Step OptionMenu::DownloadAllResource() {
  bool isDone = false, isNothing = false;
  // The callbacks write to locals of this coroutine, which live on while it is suspended here. If
  // neither is called, the step ends without a message.
  co_await DownloadAllAsset([&isDone] { isDone = true; }, [&isNothing] { isNothing = true; });
  if (isDone) {
    co_await Root::Get()->FadeIn();
    co_await SimpleDialogStep("結束", DownloadedLines(), DialogType::NORMAL);
    GoBackToTitle();
  } else if (isNothing) {
    co_await NormalDialogStep(STR_TABLE::SYS_HEADING_CHECK(), STR_TABLE::TTLMENU_CONTENT_DOWNLOAD());
  }
}

Step OptionMenu::ChacheClearDlg() {
  // In front of header and footer.
  for (const Ref<Camera>& camera : {BlurCamera_DLG, Need<Camera>("Camera/DLGCamera")})
    camera->SetDepth(Util::LargestCameraDepth() + 1);
  BlurCamera_DLG->SetEnabled(true);
  const DialogBehavior question{BackgroundImg, DataRepairDlg->Get<CanvasGroup>(),
                                DataRepairDlg->Get<Animator>()};
  co_await question.Processing(PRESS_STATE::CANCEL);
  BlurCamera_DLG->SetEnabled(false);
  // Every answer but DECISION leaves settings and files as they are; the blur is off again by then
  // in either case.
  if (LastPressState != PRESS_STATE::DECISION) co_return;
  co_await SaveStep();
  co_await StartChacheClear();
}

Step OptionMenu::StartChacheClear() {
  const bool hasFiles = CacheClearDialog::SetChacheList();
  if (hasFiles) {
    co_await CacheClearAsset();
    co_await Root::Get()->FadeIn();
  }
  // Asked for after the clearing, as it tells the result. In these texts "|" marks a line break.
  const std::string outcome = hasFiles ? CacheClearDialog::Outcome() : STR_TABLE::CACHE_CLEAR_NONE();
  co_await NormalDialogStep(STR_TABLE::SYS_HEADING_CHECK(), ReplaceAll(outcome, "|", "\n"));
  // With nothing to clear, the player stays on the option screen.
  if (hasFiles) GoBackToTitle();
}

// Only sets the flag. MainStep sees it once MaintenanceStep returns, then saves and plays the
// screen out as on a normal close.
void OptionMenu::GoBackToTitle() {
  m_isTitleBack = true;
  Root::Get()->SetConnectingEffect(true);
}

}  // namespace game
