// Has the server count practices as done, so many times each.
#include "game/debug/editors/PracticeTool.h"
#include "game/master/MUtility.h"
#include "game/master/StrTable.h"
#include "game/player/Tables.h"
#include "game/practice/data/MFreePracticeMenu.h"
#include "game/server/DBConnect.h"
#include "game/ui/TextExtensions.h"
#include "game/util/Clocks.h"

namespace game {
namespace {

using Menu = MFreePracticeMenu::One;

std::string PeriodText(const Menu& menu) {
  std::string text = menu.StartDate ? menu.StartDate->ToYMDhmString() + " から" : "";
  // With both ends the two parts are joined by a blank, with one end just that part shows, and
  // with none the text for no limit.
  if (menu.EndDate) text += (text.empty() ? "" : " ") + menu.EndDate->ToYMDhmString() + " まで";
  return text.empty() ? STR_TABLE::SYS_TXT_KIGENNASHI() : text;
}

std::string InfoText(const Menu& menu) {
  // A closed menu shows this reason even if it also has a premise.
  if (!menu.IsImplemented()) return "因為期間外，故無法選擇";
  const Row<Menu> premise = MasterData::Find(&MasterData::mFreePracticeMenu, menu.PremiseID);
  return menu.PremiseID >= 1 && premise
             ? Format("前提メニュー: ID: {0}, 名称: {1}", premise->ID, premise->Name)
             : "";
}

}  // namespace

class DebugAddCountFreePracticeDialog : public PracticeTool {
  static constexpr int _maxCount = 999;

  // The parts of one row, looked up once when the picker is made. ShowMenu has to run before
  // ShowCount: it sets `_isOpen`, and while that is false the three buttons are disabled whatever
  // the count.
  struct CountPicker {
    explicit CountPicker(Node& row)
        : _window(row.Need("window")),
          _resetButton(_window->Need<UIOCommonButton>("Picker/ResetButton")),
          _minusButton(_window->Need<UIOCommonButton>("Picker/MinusButton")),
          _plusButton(_window->Need<UIOCommonButton>("Picker/PlusButton")),
          _countText(_window->Need<Label>("Picker/Count/Text")) {}
    void ShowMenu(const Menu& menu);
    void ShowCount(int count) const;

    Ref<Node> _window;
    Ref<UIOCommonButton> _resetButton, _minusButton, _plusButton;
    Ref<Label> _countText;
    bool _isOpen = false;
  };

  void SetUp() override;
  void InitMain() override;
  Step Send() override;
  void BindPicker(const CountPicker& picker, int menuID);

  OrderedMap<int, int> _menuCountDict;
};

ENGINE_COMPONENT(DebugAddCountFreePracticeDialog);

void DebugAddCountFreePracticeDialog::CountPicker::ShowMenu(const Menu& menu) {
  _isOpen = menu.IsImplemented();
  _window->Need("Normal")->SetActive(_isOpen);
  _window->Need("Disable")->SetActive(!_isOpen);
  TextExtensions::SetScaledText(*_window->Need<Label>("NameText"),
                                Format("ID: {0}, 名稱: {1}", menu.ID, menu.Name));
  TextExtensions::SetScaledText(*_window->Need<Label>("DateText"), PeriodText(menu));
  _window->Need<Label>("LPText")->SetText(MasterData::Texts().unit_text_stamina() +
                                          std::to_string(menu.Stamina));
  _window->Need<Label>("TIme/Text")->SetText(Util::SecondToHMMSS(std::int64_t{menu.RequiredTime}));
  _window->Need<Label>("InfoText")->SetText(InfoText(menu));
}

void DebugAddCountFreePracticeDialog::CountPicker::ShowCount(int count) const {
  const auto allow = [this](UIOCommonButton& button, bool isUseful) {
    const bool isDisabled = !_isOpen || !isUseful;
    // SetDisable is called on a change of state, so showing the same count again doesn't touch the
    // buttons.
    if (button.m_IsDisable != isDisabled) button.SetDisable(isDisabled);
  };
  allow(*_resetButton, count > 0);
  allow(*_minusButton, count > 0);
  allow(*_plusButton, count < _maxCount);
  _countText->SetText(std::to_string(count));
}

void DebugAddCountFreePracticeDialog::SetUp() {
  PracticeTool::SetUp();
  const Ref<Node> window = Need("UICanvas/DebugAddCountFreePracticeDialog/Safe/window_001");
  BindWindow(window);
  // The counts go to 0 but their entries stay, so the rows can go on reading them by menu id.
  OnClick(window, "Btn_Reset", Se::CURSOR,
          [this] { _menuCountDict.ForEach([](int, int& count) { count = 0; }); });
}

void DebugAddCountFreePracticeDialog::InitMain() {
  const std::vector<Row<Menu>> menus = OrEmpty(MasterData::Get()->mFreePracticeMenu).Rows();
  // Gives each menu its entry before the list is set up, as the rows read their counts from here.
  for (const Row<Menu>& menu : menus) _menuCountDict.Set(menu->ID, 0);
  // Both callbacks hold their own copy of `menus`, so they don't depend on the local one after
  // InitMain returns. `item` is an index into that copy, which is why the row count is its size.
  _list->Show<CountPicker>(
      "Prefab/Debug/PracticeCountRow", menus.size(),
      [this, menus](CountPicker& picker, int item) {
        picker.ShowMenu(*menus[item]);
        BindPicker(picker, menus[item]->ID);
      },
      [this, menus](CountPicker& picker, int item) {
        picker.ShowCount(_menuCountDict.Get(menus[item]->ID));
      });
}

// After a second a held button steps in every frame, even when it is disabled.
void DebugAddCountFreePracticeDialog::BindPicker(const CountPicker& picker, int menuID) {
  const auto stepBy = [this, menuID](const Ref<UIOCommonButton>& button, int step) -> SimpleFunc {
    // The handler keeps the button and the menu id by value and not the picker, so it doesn't rely
    // on the reference passed in.
    return [this, menuID, button, step] {
      // Without this test a button held at its limit would go on playing its sound in each frame,
      // though the count no longer changes.
      if (button->m_IsDisable) return;
      PlaySe(Se::CURSOR);
      // The clamp keeps the count within 0 to 999 whatever the step is, and lets one handler serve
      // all three buttons.
      _menuCountDict.Set(menuID, std::clamp(_menuCountDict.Get(menuID) + step, 0, _maxCount));
    };
  };
  // A step of the whole range down ends at 0 from any count: 37 - 999 is -962, which is clamped to
  // 0.
  picker._resetButton->SetOnClick(stepBy(picker._resetButton, -_maxCount));
  for (const auto& [button, step] : {std::pair(picker._minusButton, -1), std::pair(picker._plusButton, 1)})
    button->SetOnClick(stepBy(button, step)).SetOnHold(stepBy(button, step), false);
}

Step DebugAddCountFreePracticeDialog::Send() {
  OrderedMap<int, int> counts;
  for (const auto& [menuID, count] : _menuCountDict) {
    // Menus left at 0 aren't sent, so the request names just those to be counted up.
    if (count > 0) counts.Set(menuID, count);
  }
  // With nothing chosen it ends here, without a request or a message.
  if (counts.IsEmpty()) co_return;
  // The request is awaited before the message that reports the practices as done.
  co_await Checked(Connecting(DBConnect::Get()->DebugCountUpFreePractice(counts)));
  co_await Tell("所選擇的自主練習菜單已被執行指定次數。");
}

}  // namespace game
