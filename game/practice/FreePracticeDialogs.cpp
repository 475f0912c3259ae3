/*
 * Runs two modal windows: one picks the sort order of the practice menus, the other lists rewards
 * for reached levels. In both, SetUp finds the window and binds its buttons to a member, and Drive
 * fills in the texts, opens the window, waits frame by frame until that member changes or escape
 * is pressed, and closes it again. SetUp has to come before Drive, which uses the animator found
 * there. The sort choice is handed back in Result and IsResultOK.
 */
#include "game/practice/FreePracticeDialogs.h"

#include "game/assets/ItemLooks.h"
#include "game/master/MUtility.h"
#include "game/master/StrTable.h"
#include "game/master/data/MChara.h"
#include "game/player/FreePracticeData.h"
#include "game/ui/TextExtensions.h"
#include "game/util/Kinds.h"
#include "game/util/ScreenPoints.h"

namespace game {

ENGINE_COMPONENT(FreePracticeSortFilterDialog);
ENGINE_COMPONENT(FreePracticeRewardListDialog);

namespace {

// The tabs and the check of the stored setting both go through this list, and its first entry is
// the fallback. A type added here needs its own tab in the window, since TabOf looks one up for
// each entry.
constexpr FreePracticeMenuSort SORT_TYPES[] = {FreePracticeMenuSort::MenuGroup,
                                               FreePracticeMenuSort::RequiredTime};

// The nodes are numbered one above the enum value: a type of value 1 is found at
// Tabs/Button2/tab_005.
Ref<UIOCommonButton> TabOf(const Animator& window, FreePracticeMenuSort type) {
  return window.Need<UIOCommonButton>(Format("Tabs/Button{0}/tab_005", static_cast<int>(type) + 1));
}

}  // namespace

// --- Sorting ---

void FreePracticeSortFilterDialog::SetUp() {
  DialogScene::SetUp();
  _animator = Need<Animator>("UICanvas/window_029");
  BindButton(_animator->GetNode(), "Btn_Cancel/button", _mainExec, MainExec::Cancel, Se::CANCEL);
  BindButton(_animator->GetNode(), "Btn_OK/button", _mainExec, MainExec::OK, Se::CHOICE);
}

void FreePracticeSortFilterDialog::Choose(FreePracticeMenuSort chosen) {
  Result = chosen;
  // The chosen tab is the disabled one and the others are enabled again, so one tab is marked at a
  // time.
  for (const FreePracticeMenuSort type : SORT_TYPES) TabOf(*_animator, type)->SetDisable(type == chosen);
}

Step FreePracticeSortFilterDialog::Drive() {
  for (const char* path : {"label/txt_Title", "txt_Subtitle"})
    _animator->Need<Label>(path)->SetText(MasterData::Texts().sort());
  for (const FreePracticeMenuSort type : SORT_TYPES) {
    const Ref<UIOCommonButton> tab = TabOf(*_animator, type);
    // Each look has a label of its own, so all three need the text, or the caption would differ
    // between the states of the button.
    for (const char* look : {"Normal", "Press", "Disable"})
      tab->Need<Label>(Format("Button/{0}/Text", look))->SetText(FreePracticeData::GetMenuSortTypeName(type));
    tab->SetOnClick([this, type] {
      PlaySe(Se::CURSOR);
      Choose(type);
    });
  }
  const FreePracticeMenuSort stored = FreePracticeSettings::Get()->MenuSortType;
  // A stored value without a tab falls back to the first type; otherwise no tab would be marked
  // and OK would return a type that was never offered.
  Choose(std::ranges::count(SORT_TYPES, stored) > 0 ? stored : SORT_TYPES[0]);

  PlaySe(Se::MENU);
  co_await Open(_animator);
  while (_mainExec == MainExec::None && !Util::IsPressEscape()) co_await NextFrame();
  // Escape leaves _mainExec at None, so it counts as a cancel.
  IsResultOK = _mainExec == MainExec::OK;
  co_await Close(_animator);
}

// --- Rewards ---

void FreePracticeRewardListDialog::SetUp() {
  DialogScene::SetUp();
  _animator = Need<Animator>("UICanvas/OpenStoryDialog/window_011");
  BindButton(_animator->GetNode(), "Btn_OK/button_036_normal", _isClosed, true, Se::CHOICE);
}

void FreePracticeRewardListDialog::SetData(Node& line, const MFreePracticeLv::One& reward) {
  const int kind = reward.RewardType;
  if (const std::string address = ItemType::GetIconAddress(kind, reward.RewardID); !address.empty())
    LoadAddressableTexture(OwnLoader(), line.Need<RawImage>("Icon"), address);
  TextExtensions::SetScaledText(*line.Need<Label>("txt_Name"), ItemType::GetItemName(kind, reward.RewardID));
  const auto chara = MasterData::Find(&MasterData::mChara, reward.CharaID);
  // A character that is not in the table leaves the name blank but keeps the level in the line.
  line.Need<Label>("txt_Info")
      ->SetText(Format(MasterData::Texts().free_practice16(), chara ? chara->name : "", reward.Lv));
  line.Need<Label>("txt_Count")->SetText(Format(STR_TABLE::SYS_FMT_PIECES(), reward.RewardNum));
  // The count is written for every kind but shown for these four only. The flag is set either way,
  // so a line used again does not keep the state of its last reward.
  line.Need("txt_Count")
      ->SetActive(kind == ItemType::MONEY || kind == ItemType::DIA || kind == ItemType::CARD ||
                  kind == ItemType::ITEM);
}

Step FreePracticeRewardListDialog::Drive() {
  _animator->Need<Label>("label/txt_Title")->SetText(MasterData::Texts().free_practice17());
  // The callback reads DataList by index, so the caller has to fill the list before Drive and
  // leave it alone while the window is open.
  _scrollWrapper.Show(_animator->Need("ScrollV/ScrollV"), _nodeList, DataList.size(),
                      [this](ScrollNode& node, int item) { SetData(*node.line, *DataList[item]); });
  _animator->Play("Out", 1);
  while (m_Reserve.Any()) co_await NextFrame();
  PlaySe(Se::MENU);
  co_await Open(_animator);
  while (!_isClosed && !Util::IsPressEscape()) co_await NextFrame();
  co_await Close(_animator);
}

}  // namespace game
