/*
 * Lays out one filter category as lines of buttons and keeps their look in step with a
 * FilterChoice, which alone knows what is ticked. The constructor puts the "all" button before the
 * category's values and opens lines as places run out. A click goes through SwitchFlag, which
 * changes the choice, repaints the buttons and only then calls the owner's function, so the owner
 * reads the new flags.
 */
#include "game/card/sort/FilterPanel.h"

#include "engine/scene/Template.h"
#include "game/frame/ScreenParts.h"
#include "game/master/MUtility.h"
#include "game/master/MasterData.h"
#include "game/ui/TextExtensions.h"

namespace game {
namespace {

constexpr int BUTTON_COUNT = 4;  // places on a line
constexpr float LARGE_SIZE = 409;
constexpr float PANEL_MARGIN = 25;

}  // namespace

void ShowFilterValue(const Node& button, const FilterValue& value) {
  const bool isText = value.picture.empty();
  for (const Ref<Node>& look : button.Need("Button")->Children()) {
    look->Need("Text")->SetActive(isText);
    look->Need("Icon")->SetActive(!isText);
    if (isText) {
      TextExtensions::SetScaledText(*look->Need<Label>("Text"), value.text);
    } else {
      look->Need<Image>("Icon")->SetPicture(LoadPicture(value.picture));
    }
  }
}

FilterPanel::FilterPanel(Node& root, const FilterCategory& category, std::set<int> ticked, SimpleFunc func)
    : m_Choice(category.values.size(), std::move(ticked)), m_Func(std::move(func)) {
  std::vector<FilterValue> values = category.values;
  values.insert(values.begin(), {FilterChoice::ALL, MasterData::Texts().filter_all()});
  const TemplatePtr lineTemplate = LoadTemplate("Prefab/Card/FilterLine");
  Ref<Node> line;
  float height = 0;
  // Starting as if a line were full makes the first value open one. A large button takes two
  // places, so large ones land in Node_Filter_1 and Node_Filter_3; five small values plus "all"
  // make a line of four and a line of two.
  int place = BUTTON_COUNT;
  for (const FilterValue& value : values) {
    if (place >= BUTTON_COUNT) {
      const bool isFirst = !line;
      line = Instantiate(lineTemplate, root.Need("Lines"));
      line->SetAnchoredY(-height);
      line->Need("FilterLabel")->SetActive(isFirst);
      line->Need<Label>("FilterLabel/txt_Label")->SetText(category.label);
      height += line->Height();
      place = 0;
    }
    AddButton(*line->Need(Format("Node_Filter_{0}", place + 1)), value, category.isLarge);
    place += category.isLarge ? 2 : 1;
  }
  root.SetHeight(height + PANEL_MARGIN);
  UpdateButtons();
}

void FilterPanel::AddButton(Node& place, const FilterValue& value, bool isLarge) {
  const Ref<Node> node = Instantiate(LoadTemplate("Prefab/Card/FilterButton"), &place);
  if (isLarge) place.SetWidth(LARGE_SIZE);
  ShowFilterValue(*node, value);
  const Ref<UIOCommonSwitchButton> button = node->Get<UIOCommonSwitchButton>();
  button->SetDragDistance(true).SetOnClick([this, flag = value.value] {
    SwitchFlag(flag);
    PlaySe(Se::CURSOR);
  });
  m_Buttons.emplace_back(value.value, button);
}

void FilterPanel::SwitchFlag(int flag) {
  m_Choice.SwitchFlag(flag);
  UpdateButtons();
  m_Func();
}

void FilterPanel::UpdateButtons() {
  // Every button is set again because one click can change several: ticking the last open value
  // empties the set, which turns all values off and "all" on.
  for (const auto& [flag, button] : m_Buttons) button->setSwitchFlag(m_Choice.IsOn(flag), false);
}

}  // namespace game
