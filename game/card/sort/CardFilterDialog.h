// Chooses how the gallery's cards are sorted and narrowed; used as CardSortWindow is.
#pragma once

#include <vector>

#include "game/card/sort/GalleryCardSortFilter.h"
#include "game/ui/DialogScene.h"

namespace game {

struct FilterValue;
class UIOCommonButton;
class UIOCommonSwitchButton;

class CardFilterDialog : public DialogScene {
 public:
  using GalleryCardSortFilter = game::GalleryCardSortFilter;

  bool isUpdate_ = false;  // confirmed, and not as it was handed in

  void SetFilter(const GalleryCardSortFilter& filter);
  const GalleryCardSortFilter& GetFilter() const { return workFilter_; }
  void GetFilter(GalleryCardSortFilter& filter) const { filter.Set(workFilter_); }
  Step Drive() override;

 protected:
  void SetUp() override;

 private:
  // From SELECT_STATE on, one for each category.
  enum class SortButton { NONE = 0, BACK = 1, OK = 2, RESET = 3, SELECT_SORT = 6, SELECT_STATE = 7 };

  void BindSorts();
  void BindGroups(const engine::Node& content);
  void BindCharacters(const engine::Node& group);
  void AddFilterButton(int category, const engine::Node& node, const FilterValue& value);
  void Select(SortButton command, int index);
  void Serve(SortButton command);
  void UpdateButtons();

  Ref<engine::Animator> WindowAnim;
  std::vector<Ref<UIOCommonButton>> CardSortButtons;
  std::array<std::vector<Ref<UIOCommonSwitchButton>>, GalleryCardSortFilter::NODE_TYPE_NUM> CardFilterButtons;
  GalleryCardSortFilter baseFilter_, workFilter_;
  SortButton sortButton_ = SortButton::NONE;
  int selectSortID_ = 0;
};

}  // namespace game
