// What the sort windows of cards and of assist cards have in common: tabs for the sort, a panel for each
// filter category, and a working copy of the state.
#pragma once

#include <algorithm>
#include <deque>

#include "game/card/sort/FilterCategories.h"
#include "game/card/sort/FilterPanel.h"
#include "game/ui/DialogScene.h"

namespace game {

class UIOCommonButton;

// Writes a text on the three looks of a Prefab/Card/SortTab.
void SetSortTabText(const engine::Node& tab, std::string_view text);

// The window, which knows sorts and categories by their places only.
class SortWindowBase : public DialogScene {
 public:
  bool isUpdate_ = false;  // confirmed, and not as it was handed in

  Step Drive() override;

 protected:
  virtual void SetInit() = 0;  // calls the next two
  void ShowTabs(const std::vector<std::string>& names);
  void AddPanel(const FilterCategory& category, std::set<int> ticked);

  virtual bool IsCurrentSort(int tab) const = 0;
  virtual void SelectSort(int tab) = 0;
  virtual void SyncFilterState() = 0;  // from the panels
  virtual void ResetState() = 0;
  virtual bool IsChanged() const = 0;

  std::deque<FilterPanel> m_FilterNodeList;

 private:
  enum class SortButton { NONE = 0, BACK = 1, OK = 2, RESET = 3, SELECT_SORT = 4, SELECT_FILTER = 5 };

  Step MainStep();
  bool Serve(SortButton request);  // true to close
  void UpdateSortButton();

  Ref<engine::Animator> m_WindowAnimator;
  std::vector<Ref<UIOCommonButton>> m_SortButtonList;
  SortButton sortButton_ = SortButton::NONE;
  int m_SelectedTab = 0;
};

template <class Window, class Filter>
class SortWindow : public SortWindowBase {
 public:
  using SortType = Filter::SortType;
  using FilterType = Filter::FilterType;

  void SetFilter(const Filter& filter) { baseFilter_ = workFilter_ = filter; }
  const Filter& GetFilter() const { return workFilter_; }
  void GetFilter(Filter& filter) const { filter = workFilter_; }

  // What is offered; before Drive.
  void AddSortType(const std::vector<SortType>& types) { Add(m_SortTypeList, types); }
  void RemoveSortType(const std::vector<SortType>& types) { Remove(m_SortTypeList, types); }
  void AddFilterType(const std::vector<FilterType>& types) { Add(m_FilterTypeList, types); }
  void RemoveFilterType(const std::vector<FilterType>& types) { Remove(m_FilterTypeList, types); }

 protected:
  std::vector<SortType> m_SortTypeList = AllOf<SortType>();
  std::vector<FilterType> m_FilterTypeList = AllOf<FilterType>();
  bool m_isSortButtonSort = true;

 private:
  template <class Type>
  static std::vector<Type> AllOf() {
    std::vector<Type> types;
    for (int type = 0; type < static_cast<int>(Type::TYPE_NUM); ++type) types.push_back(Type{type});
    return types;
  }
  static void Add(auto& offered, const auto& types) {
    for (const auto type : types) {
      if (std::ranges::count(offered, type) == 0) offered.push_back(type);
    }
  }
  static void Remove(auto& offered, const auto& types) {
    for (const auto type : types) std::erase(offered, type);
  }

  void SetInit() override {
    if (m_isSortButtonSort) std::ranges::sort(m_SortTypeList);
    std::ranges::sort(m_FilterTypeList);
    std::vector<std::string> names;
    for (const SortType type : m_SortTypeList) names.push_back(Window::SortName(type));
    ShowTabs(names);
    for (const FilterType type : m_FilterTypeList)
      AddPanel(CategoryOf(type), workFilter_.filterState_.Get(type));
  }
  bool IsCurrentSort(int tab) const override { return m_SortTypeList[tab] == workFilter_.sortState_; }
  void SelectSort(int tab) override { workFilter_.SetSortType(m_SortTypeList[tab]); }
  void SyncFilterState() override {
    for (std::size_t i = 0; i < m_FilterTypeList.size(); ++i)
      workFilter_.SetFlag(m_FilterTypeList[i], m_FilterNodeList[i].GetEnabledFlags());
  }
  void ResetState() override { workFilter_.Reset(); }
  bool IsChanged() const override { return !baseFilter_.Compare(workFilter_); }

  Filter baseFilter_, workFilter_;
};

}  // namespace game
