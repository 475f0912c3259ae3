// One category of a sort window: its label, and its buttons on lines of four places.
#pragma once

#include "engine/scene/Node.h"
#include "game/card/sort/FilterChoice.h"
#include "game/ui/UIOCommonSwitchButton.h"

namespace game {

// Writes a text or a picture on all four looks of a Prefab/Card/FilterButton.
void ShowFilterValue(const engine::Node& button, const FilterValue& value);

class FilterPanel {
 public:
  // Fills `root`, a Prefab/Card/FilterPanel, and gives it the height that it needs. `func` hears of every
  // change.
  FilterPanel(engine::Node& root, const FilterCategory& category, std::set<int> ticked, SimpleFunc func);
  FilterPanel(const FilterPanel&) = delete;  // its buttons point to it

  void SwitchFlag(int flag);
  const std::set<int>& GetEnabledFlags() const { return m_Choice.GetEnabledFlags(); }

 private:
  void AddButton(engine::Node& place, const FilterValue& value, bool isLarge);
  void UpdateButtons();

  FilterChoice m_Choice;
  std::vector<std::pair<int, engine::Ref<UIOCommonSwitchButton>>> m_Buttons;  // with their values
  SimpleFunc m_Func;
};

}  // namespace game
