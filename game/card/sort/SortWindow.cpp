/*
 * Runs the sort window from opening to closing. Drive lets the subclass fill tabs and panels
 * through SetInit, then MainStep polls once a frame for a single pending request that the click
 * handlers leave in sortButton_. Serve carries the request out on the subclass's working copy and
 * tells whether to close.
 */
#include "game/card/sort/SortWindow.h"

#include "engine/scene/Template.h"
#include "game/frame/ScreenParts.h"
#include "game/master/MUtility.h"
#include "game/master/MasterData.h"
#include "game/util/ScreenPoints.h"

namespace game {
namespace {

constexpr int TABS_IN_ROW = 5, MOST_ROWS = 3;

}  // namespace

void SetSortTabText(const Node& tab, std::string_view text) {
  for (const Ref<Node>& look : tab.Need("Button")->Children()) look->Need<Label>("Text")->SetText(text);
}

Step SortWindowBase::Drive() {
  SetInit();
  UpdateSortButton();
  co_await MainStep();
}

void SortWindowBase::ShowTabs(const std::vector<std::string>& names) {
  const int count = std::min(static_cast<int>(names.size()), TABS_IN_ROW * MOST_ROWS);
  // Rounds up: seven names need (7 + 4) / 5 = 2 rows. Without names the one-row window is still
  // used, and names past the fifteenth get no tab.
  const int rows = std::max(1, (count + TABS_IN_ROW - 1) / TABS_IN_ROW);
  const Ref<Node> variant = Need(Format("UICanvas/RectMask/PracticeFilter{0}", rows));
  variant->SetActive(true);
  const Ref<Node> window = variant->Need("Safe/window_001");
  m_WindowAnimator = window->Get<Animator>();
  window->Need<Label>("label_Title/txt_TitleFilter")->SetText(MasterData::Texts().sort_filter());
  window->Need<Label>("Title_Sort/txt_Sort")->SetText(MasterData::Texts().sort());
  window->Need<Label>("Title_Filter/txt_Filter")->SetText(MasterData::Texts().filter());
  BindButton(window, "Btn_Cancel/button_038_normal", sortButton_, SortButton::BACK);
  BindButton(window, "Btn_OK/button_036_normal", sortButton_, SortButton::OK);
  BindButton(window, "Btn_Reset_1/btn_var3_007", sortButton_, SortButton::RESET);
  for (int tab = 0; tab < MOST_ROWS * TABS_IN_ROW; ++tab) {
    const Ref<Node> node = window->Need(Format("tab1/btn_{0}/tab_005_inactive", tab + 1));
    node->SetActive(tab < count);
    if (tab >= count) continue;
    SetSortTabText(*node, names[tab]);
    m_SortButtonList.push_back(node->Get<UIOCommonButton>());
    m_SortButtonList.back()->SetOnClick([this, tab] {
      m_SelectedTab = tab;
      sortButton_ = SortButton::SELECT_SORT;
    });
  }
}

// Below those that are there.
void SortWindowBase::AddPanel(const FilterCategory& category, std::set<int> ticked) {
  const Ref<Node> content = m_WindowAnimator->Need("ScrollV/Scroll/Content");
  // This must come before the new panel is added, while the last child is still the previous one.
  // The last panel thus has no line below it.
  if (!m_FilterNodeList.empty()) content->Children().back()->Need("line_003")->SetActive(true);
  const Ref<Node> panel = Instantiate(LoadTemplate("Prefab/Card/FilterPanel"), content);
  panel->SetName(category.label);
  // The buttons hold a pointer to their FilterPanel, and a deque leaves its elements in place when
  // it grows at the end.
  m_FilterNodeList.emplace_back(*panel, category, std::move(ticked),
                                [this] { sortButton_ = SortButton::SELECT_FILTER; });
  // The constructor above has set the panel's height by now. The panel goes to the old lower edge
  // of the content, which then grows by that height.
  panel->SetAnchoredY(-content->Height());
  content->SetHeight(content->Height() + panel->Height());
}

void SortWindowBase::UpdateSortButton() {
  // The button of the current sort is hidden, so only the other sorts can be clicked.
  for (int tab = 0; tab < std::ssize(m_SortButtonList); ++tab)
    m_SortButtonList[tab]->SetActive(!IsCurrentSort(tab));
}

Step SortWindowBase::MainStep() {
  PlaySe(Se::MENU);
  co_await Open(m_WindowAnimator);
  while (!Serve(Util::IsPressEscape() ? SortButton::BACK : sortButton_)) {
    // Cleared after Serve and not before: a reset switches the panels, whose callback leaves
    // SELECT_FILTER behind, and that leftover is dropped here.
    sortButton_ = SortButton::NONE;
    co_await NextFrame();
  }
  co_await Close(m_WindowAnimator);
}

bool SortWindowBase::Serve(SortButton request) {
  switch (request) {
    case SortButton::BACK:
      // isUpdate_ stays false here although the working copy may already hold changes, so a caller
      // has to look at isUpdate_ before taking the filter.
      PlaySe(Se::CANCEL);
      return true;
    case SortButton::OK:
      PlaySe(Se::CHOICE);
      // Only one request is kept, so a filter click followed by OK in the same frame is known only
      // to the panels. Reading them again before IsChanged picks it up.
      SyncFilterState();
      isUpdate_ = IsChanged();
      return true;
    case SortButton::RESET:
      PlaySe(Se::CHOICE);
      for (FilterPanel& panel : m_FilterNodeList) panel.SwitchFlag(FilterChoice::ALL);
      ResetState();
      UpdateSortButton();
      break;
    case SortButton::SELECT_SORT:
      PlaySe(Se::CURSOR);
      SelectSort(m_SelectedTab);
      UpdateSortButton();
      break;
    case SortButton::SELECT_FILTER:
      SyncFilterState();
      break;
    case SortButton::NONE:
      break;
  }
  return false;
}

}  // namespace game
