/*
 * Handles what follows a tap in the titles window: showing a title in detail, putting it into the
 * chosen slot and taking one off. ExecStep turns the pending command into the step that MainStep
 * awaits. DetailsDlg marks the open dialog; it is set on opening and emptied on closing, and
 * ClosingStep relies on it to tell whether the dialog or the window goes. The title in question is
 * not passed along but looked up by TappedItem, so Items must not be rebuilt before it has been
 * read.
 */
#include "game/frame/ScreenParts.h"
#include "game/master/ConstText.h"
#include "game/master/MUtility.h"
#include "game/master/MasterData.h"
#include "game/master/StrTable.h"
#include "game/mission/AchievementWindow.h"
#include "game/ui/Gauge.h"
#include "game/ui/UIHelper.h"

namespace game {

// The order of creation is a rule: the six dialogs must line up with the commands from BAR1DLG to
// NOBA3RDLG, since ExecStep uses the distance between commands as the index.
void AchievementWindow::BindDialogs() {
  for (const char* kind : {"bar", "nobar"}) {
    for (const int number : {1, 2, 3}) {
      const Ref<Node> dialog = Need(Format("DLGCanvas/AchievementDialog_{0}_{1}", kind, number));
      // The first of each kind is for a title not earned yet, so it can be acknowledged but not
      // worn.
      const bool onlyTells = number == 1;
      BindButton(dialog, "window_001/Btn_OK/button_036_normal", m_MainExec,
                 onlyTells ? MainExec::CHECK : MainExec::CHANGE);
      if (!onlyTells)
        BindButton(dialog, "window_001/Btn_Cancel/button_038_normal", m_MainExec, MainExec::CANCEL);
      m_Dialogs.push_back(dialog);
    }
  }
}

Step AchievementWindow::ExecStep() {
  const MUtility& texts = MasterData::Texts();
  // Distance from the first command of a run: NOBA3RDLG gives 7 - 2 = 5, the last dialog, and
  // CHARA_TAB gives 16 - 15 = 1.
  const auto after = [this](MainExec first) {
    return static_cast<int>(m_MainExec) - static_cast<int>(first);
  };
  switch (m_MainExec) {
    case MainExec::NONE:
      return {};
    case MainExec::CHANGE:
      return StepChange(true);
    case MainExec::CANCEL:
      return StepDismiss(Se::CANCEL);
    case MainExec::CHECK:
      return StepDismiss(Se::CHOICE);
    case MainExec::REMOVE:
      return StepRemove();
    case MainExec::ERROR:
      PlaySe(Se::CHOICE);
      return SimpleDialogStep(
          DialogText(STR_TABLE::ACHVMNT_HEADING_CHECK(), STR_TABLE::ACHVMNT_CONTENT_ERROR()));
    case MainExec::ERROR_EMPTY:
      PlaySe(Se::CHOICE);
      return SimpleDialogStep(DialogText(texts.function_not_open(), texts.function_achievement()));
    case MainExec::MAIN_TAB:
    case MainExec::CHARA_TAB:
    case MainExec::EVENT_TAB:
      PlaySe(Se::TAB);
      UpdateListContents(after(MainExec::TAB_TOP));
      return {};
    // Takes the dialog commands. CLOSE and DECIDE do not get here because MainStep sends them to
    // ClosingStep; any other value outside the six dialogs would make at() throw.
    default:
      return OpenDetailDialog(m_Dialogs.at(after(MainExec::BAR1DLG)));
  }
}

// Null stands both for no valid cell and for the cell that takes a title off.
std::shared_ptr<ItemAchievement> AchievementWindow::TappedItem() const {
  const int index = idxSelectItems[SelectingAcvSlot];
  return index >= 0 && index < std::ssize(Items) ? Items[index] : nullptr;
}

// --- A title in detail ---

void AchievementWindow::FillDialog(Node& window, const ItemAchievement& title) {
  const Ref<RawImage> plate = window.Need<RawImage>("Achievement");
  ClearPicture(plate);
  LoadAddressableAchievement(OwnLoader(), plate, title.NowAchvID());
  window.Need<Label>("Detail/txt_Detail")->SetText(title.NowAchvText());
  const Ref<Node> gauge = window.Find("Gauge");
  // Dialogs without a gauge are finished here.
  if (!gauge) return;
  // Progress past the goal is cut: 130 of 100 shows as 100 of 100. A goal of 0 is divided by 1
  // instead, which leaves the gauge empty.
  const int goal = title.NowCountMax(), done = std::min(goal, title.DBData.progress);
  gauge->Need<Gauge>("gauge_achieve/gage_kyoku_bar")
      ->SetValue(static_cast<float>(done) / static_cast<float>(std::max(1, goal)));
  gauge->Need<Label>("txt_AchieveNum")->SetText(Format(STR_TABLE::SYS_FMT_PROGRESS(), done, goal));
}

void AchievementWindow::ShowBackground(bool isShown) {
  m_UICamera->GetNode()->Get<Blur>()->SetEnabled(isShown);
  Need("DLGCanvas/Background")->SetActive(isShown);
}

Step AchievementWindow::OpenDetailDialog(Ref<Node> dialog) {
  PlaySe(Se::CHOICE);
  PlaySe(Se::MENU);
  const std::shared_ptr<ItemAchievement> title = TappedItem();
  if (!title) co_return;
  m_Tabs.MarkOpened(*title);
  DetailsDlg = dialog;
  dialog->SetActive(true);
  FillDialog(*dialog->Need("window_001"), *title);
  ShowBackground(true);
  co_await UIHelper::WaitAnimation(dialog->Get<Animator>(), "In");
}

Step AchievementWindow::CloseDetailDialog() {
  // StepChange also comes here from StepRemove, where no detail dialog is open.
  if (!DetailsDlg) co_return;
  // The closing animation has to end before the node goes inactive.
  co_await UIHelper::WaitAnimation(DetailsDlg->Get<Animator>(), "Out");
  ShowBackground(false);
  std::exchange(DetailsDlg, nullptr)->SetActive(false);
}

Step AchievementWindow::StepDismiss(const char* effect) {
  PlaySe(effect);
  co_await CloseDetailDialog();
  UpdateWindow();
}

// --- Changing a slot ---

Step AchievementWindow::StepChange(bool isPlaySe) {
  if (isPlaySe) PlaySe(Se::CHOICE);
  co_await CloseDetailDialog();
  // Read before UpdateListContents, which may add or drop the cell in front: once an empty slot is
  // filled, the title at index 4 stands at 5.
  const std::shared_ptr<ItemAchievement> title = TappedItem();
  WearTitle(SettingAcvIDs, SelectingAcvSlot, title ? title->NowAchvID() : 0);
  // Rebuilding the list shows the grid afresh, so the scroll place is saved before and restored
  // after.
  const float place = ScrollView.Place();
  UpdateListContents(FocusTabID);
  ScrollView.GoOnAt(place);
  UpdateWindow();
}

Step AchievementWindow::StepRemove() {
  PlaySe(Se::CHOICE);
  const MUtility& texts = MasterData::Texts();
  // Shared between this step and the callback, so the flag lives as long as either of them needs
  // it.
  const auto isWanted = std::make_shared<bool>(false);
  co_await YesNoDialogStep(
      DialogText(texts.common_confirmation(), texts.shogo_remove_confirm()), [isWanted] { *isWanted = true; },
      texts.shogo_remove(), texts.common_cancel());
  // The tapped cell holds no title, so StepChange passes 0 and the slot becomes empty. The sound
  // has been played above already.
  if (*isWanted) co_await StepChange(false);
}

}  // namespace game
