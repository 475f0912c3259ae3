/*
 * Lets the player put earned titles into slots and confirm the set. Changes are collected in
 * SettingAcvIDs and reach the server and UserData only through StepDecide. Tap handlers mostly
 * just leave a command in m_MainExec; the loop in MainStep carries it out, through ClosingStep or
 * ExecStep, and then clears it. The chosen slot, the tab in focus and Items together determine
 * what the grid shows, so a change to one of them goes through UpdateListContents.
 */
#include "game/mission/AchievementWindow.h"

#include "game/frame/Common.h"
#include "game/frame/Root.h"
#include "game/frame/ScreenParts.h"
#include "game/master/ConstText.h"
#include "game/master/MUtility.h"
#include "game/master/MasterData.h"
#include "game/player/Tutorial.h"
#include "game/player/UserData.h"
#include "game/ui/ButtonHold.h"

namespace game {
namespace {

constexpr int CLEARS_ALL_VERSION = ConstData::Version_1_16_00, MOVED_VERSION = ConstData::Version_1_21_00;

constexpr const char* TABS[] = {"tab_1/Main_btn/tab_002_active", "tab_1/Chara_btn/tab_003_inactive",
                                "tab_1/Event_btn/tab_004_inactive"};

// Brings the list to the fixed number of slots: missing ones become 0, an empty slot, and surplus
// ones are dropped. With 3 slots, {7} becomes {7, 0, 0}. The equal length is also what makes the
// comparison in UpdateWindow meaningful.
std::vector<int> WornTitles() {
  std::vector<int> worn = UserData::Get()->AchievementIDs;
  worn.resize(UserData::ACHIEVEMENT_SET_NUM());
  return worn;
}

}  // namespace

ENGINE_COMPONENT(AchievementWindow);

void AchievementWindow::SetUp() {
  DialogScene::SetUp();
  // One above the depth of the UI camera, so that the dialogs are drawn over the window.
  Need<Camera>("Camera/DlgCamera")->SetDepth(m_UICamera->Depth() + 1);
  m_Window = Need("UICanvas/AchievementTop/window_001");
  FadeAnimator = m_Window->Get<Animator>();
  BindButton(m_Window, "Btn_Cancel/button_038_normal", m_MainExec, MainExec::CLOSE);
  DecideButton = BindButton(m_Window, "Btn_OK/button_036_normal", m_MainExec, MainExec::DECIDE);
  // The button still answers while disabled, and then leads to a notice instead of a confirmation.
  DecideButton->SetOnDisableClick([this] { m_MainExec = MainExec::ERROR; });
  for (int tab = 0; tab < TabID::NUM; ++tab) {
    TabButtons.push_back(m_Window->Need<UIOCommonButton>(TABS[tab]));
    TabButtons.back()->SetOnClick([this, tab] { OnTab(tab); });
    TabNews.push_back(m_Window->Need(TABS[tab])->Need("icon_001_new"));
  }
  BindDialogs();
}

void AchievementWindow::InitMain() {
  SettingAcvIDs = WornTitles();
  // -1 means that no cell has been tapped for the slot yet; TappedItem treats it as no title.
  idxSelectItems.assign(SettingAcvIDs.size(), -1);
  BindSlots();
}

void AchievementWindow::BindSlots() {
  const bool isSingle = Tutorial::SealMultipleAchievement();
  m_Window->Need("NowSetting_Old")->SetActive(isSingle);
  m_Window->Need("NowSetting")->SetActive(!isSingle);
  // The single layout has one plate and no slot buttons or cursors, so SelectingAcvSlot stays 0.
  // Later loops therefore go by the number of plates and cursors, not by the number of slots.
  if (isSingle) return NowSettingPlates.push_back(m_Window->Need<RawImage>("NowSetting_Old/Icon"));
  for (int slot = 0; slot < std::ssize(SettingAcvIDs); ++slot) {
    const Ref<Node> node = m_Window->Need(Format("NowSetting/Icon_{0}", slot + 1));
    node->Get<UIOCommonButton>()->SetOnClick([this, slot] { OnSlot(slot); });
    NowSettingPlates.push_back(node->Need<RawImage>("Button/Normal/Icon"));
    NowSettingCursols.push_back(node->Need("Button/Normal/Select"));
  }
}

// --- Its life ---

Step AchievementWindow::MainStep() {
  // Comes first because PickList passes SettingAcvIDs on to the tabs and the repainting needs the
  // plates.
  InitMain();
  co_await PickList();
  UpdateListContents(FocusTabID);
  UpdateWindow();
  co_await MovedNoticeStep();
  PlaySe(Se::MENU);
  co_await Open(FadeAnimator);
  for (;; co_await NextFrame()) {
    // These cases can end the window, but ClosingStep has the last word: with a detail dialog
    // open, just that dialog goes and the loop continues.
    if (ProcCommon() || m_MainExec == MainExec::CLOSE || m_MainExec == MainExec::DECIDE) {
      if (co_await ClosingStep()) break;
    } else {
      co_await ExecStep();
    }
    // Cleared only after the command has finished, so OnSlot and OnCell ignore taps while it runs.
    m_MainExec = MainExec::NONE;
  }
  co_await Close(FadeAnimator);
  co_await ClearNewStep();
}

Step AchievementWindow::PickList() {
  std::vector<DBConnect::AchievementData> titles;
  DBConnect::GetAchievementListReceive(co_await Checked(DBConnect::Get()->GetAchievementList()), titles);
  m_Tabs.Fill(titles, SettingAcvIDs);
}

Step AchievementWindow::MovedNoticeStep() {
  // A reference into UserData.
  int& step = UserData::Get()->m_OneTimeMovedBDAchievement;
  if (Tutorial::IsOlder(MOVED_VERSION) || step == Tutorial::OneTimeStep::END) co_return;
  const std::string notice = m_Tabs.MovedNotice();
  if (!notice.empty())
    co_await SimpleDialogStep(DialogText(MasterData::Texts().common_confirmation(), notice));
  // The step is also advanced when there was nothing to tell.
  co_await SetTutorialStep(Tutorial::MOVED_ACHIEVEMENT, UserData::CheckOneTimeTutorialNext(step));
}

// True when it is the window that is to close.
StepOf<bool> AchievementWindow::ClosingStep() {
  // The order sets the priority: shop and stamina requests come first, then an open detail dialog,
  // and the window itself last.
  if (m_CommonLocalState == Common::LocalState::DIA_SHOP) {
    co_await BuyDialog();
  } else if (m_CommonLocalState == Common::LocalState::HEAL_STAMINA) {
    co_await HealStaminaStep();
  } else if (DetailsDlg) {
    co_await StepDismiss(Se::CANCEL);
  } else {
    if (m_MainExec == MainExec::CLOSE) PlaySe(Se::CANCEL);
    if (m_MainExec == MainExec::DECIDE) co_await StepDecide();
    co_return true;
  }
  co_return false;
}

Step AchievementWindow::StepDecide() {
  PlaySe(Se::CHOICE);
  // The copy ensures that the titles stored after the wait are exactly those that were sent.
  const std::vector<int> ids = SettingAcvIDs;
  co_await Checked(DBConnect::Get()->SetAchievement(ids));
  UserData::Get()->SetAchievementID(ids);
}

Step AchievementWindow::ClearNewStep() {
  const bool hasOpened = !m_Tabs.NewIconHide.empty();
  // Under the older rules only the opened titles lose their new flag, and the count keeps the
  // rest. Otherwise all flags go at once, even if no title was opened, as long as some are new.
  if (Tutorial::IsOlder(CLEARS_ALL_VERSION)) {
    if (!hasOpened) co_return;
    co_await DBConnect::Get()->ClearAchievementNewFlag(m_Tabs.NewIconHide);
    UserData::Get()->SetNewAchievementCount(m_Tabs.NewTotal());
  } else if (hasOpened || m_Tabs.NewTotal() > 0) {
    co_await DBConnect::Get()->ClearAllAchievementNewFlag();
    Root::Get()->StopAddingNewCount();
    UserData::Get()->SetNewAchievementCount(0);
  }
}

// --- Taps ---

void AchievementWindow::OnSlot(int slot) {
  // A waiting command works on SelectingAcvSlot, so the slot must not change before it is done.
  if (slot == SelectingAcvSlot || m_MainExec != MainExec::NONE) return;
  PlaySe(Se::CATEGORY_OK);
  SelectingAcvSlot = slot;
  UpdateCursol();
  // The grid depends on the slot: the cell for taking a title off is there only if the slot holds
  // one.
  UpdateListContents(FocusTabID);
}

void AchievementWindow::OnTab(int tab) {
  const int first = static_cast<int>(MainExec::TAB_TOP);
  // The tab commands follow each other in the order of the tabs: tab 2 gives 15 + 2 = 17,
  // EVENT_TAB. ExecStep subtracts the same base again.
  m_MainExec = m_Tabs.Lists[tab].empty() ? MainExec::ERROR_EMPTY : static_cast<MainExec>(first + tab);
}

void AchievementWindow::OnCell(int index) {
  if (m_MainExec != MainExec::NONE) return;
  // Remembered by slot, because the detail dialog and StepChange look the title up again through
  // TappedItem.
  idxSelectItems[SelectingAcvSlot] = index;
  const std::shared_ptr<ItemAchievement>& title = Items[index];
  if (!title) {
    m_MainExec = MainExec::REMOVE;
  } else if (title->MData->display) {
    m_MainExec = title->IsHide() ? MainExec::BAR1DLG : MainExec::BAR3DLG;
  } else {
    m_MainExec = title->IsHide() ? MainExec::NOBA1RDLG : MainExec::NOBA3RDLG;
  }
}

// --- What it shows ---

void AchievementWindow::UpdateWindow() {
  for (int slot = 0; slot < std::ssize(NowSettingPlates); ++slot) {
    ClearPicture(NowSettingPlates[slot]);
    if (SettingAcvIDs[slot] > 0) {
      LoadAddressableAchievement(OwnLoader(), NowSettingPlates[slot], SettingAcvIDs[slot]);
    } else {
      LoadAddressableAchievementBlank(OwnLoader(), NowSettingPlates[slot]);
    }
  }
  for (int tab = 0; tab < TabID::NUM; ++tab) TabNews[tab]->SetActive(m_Tabs.TabNewsCount[tab] > 0);
  // There is nothing to confirm while the slots equal what is worn already.
  DecideButton->SetDisable(SettingAcvIDs == WornTitles());
  ScrollView.Repaint();
  UpdateCursol();
}

void AchievementWindow::UpdateCursol() {
  for (int slot = 0; slot < std::ssize(NowSettingCursols); ++slot)
    NowSettingCursols[slot]->SetActive(slot == SelectingAcvSlot);
}

void AchievementWindow::UpdateListContents(int tab) {
  FocusTabID = tab;
  for (int i = 0; i < TabID::NUM; ++i) TabButtons[i]->SetDisable(i == tab);
  Items = m_Tabs.Lists[tab];
  // Items is a copy, so the extra cell does not get into m_Tabs. It moves every title on by one
  // index.
  if (SettingAcvIDs[SelectingAcvSlot] > 0 && !Tutorial::SealMultipleAchievement())
    Items.insert(Items.begin(), nullptr);
  // Rounds up to whole rows: 7 items in 3 columns give (7 + 2) / 3 = 3 rows, and FillCell hides
  // the two cells left over.
  ScrollView.Show(m_Window->Need("ScrollV_1/ScrollV"), Nodes, (Items.size() + COLUMNS - 1) / COLUMNS,
                  [this](const NodeAchievement& node, int row) {
                    for (int i = 0; i < COLUMNS; ++i) FillCell(node.Rows[i], row * COLUMNS + i);
                  });
}

AchievementWindow::NodeAchievement::NodeAchievement(Node& node) {
  for (int i = 0; i < COLUMNS; ++i) {
    const Ref<Node> cell = node.Need(Format("Node_Achievement_{0}", i + 1));
    Rows[i] = {cell, cell->Need("icon_001_new"), cell->Need("settei"), cell->Need<ButtonHoldDC>("Icon"),
               cell->Need<RawImage>("Icon")};
    Rows[i].Button->SetScrollRect(node.GetAbove<ScrollArea>());
  }
}

void AchievementWindow::FillCell(const NodeAchievement::Achievement& cell, int index) {
  cell.GObject->SetActive(index < std::ssize(Items));
  // Leaves before Items is read, as the index of a hidden cell lies past its end.
  if (!cell.GObject->Active()) return;
  const std::shared_ptr<ItemAchievement>& title = Items[index];
  // Clears whatever picture the plate held before, so that it does not stay while the new one
  // loads.
  ClearPicture(cell.Plate);
  if (title) {
    LoadAddressableAchievement(OwnLoader(), cell.Plate, title->NowAchvID(), title->IsHide());
  } else {
    LoadAddressableAchievementRemove(OwnLoader(), cell.Plate);
  }
  cell.Setting->SetActive(title && std::ranges::count(SettingAcvIDs, title->NowAchvID()) > 0);
  cell.New->SetActive(title && title->bNew);
  // Set on each fill, because the same cell can stand for another index after a repaint.
  cell.Button->SetOnClick([this, index] { OnCell(index); });
}

}  // namespace game
