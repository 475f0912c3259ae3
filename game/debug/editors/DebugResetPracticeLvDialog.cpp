// Puts the practice of the ticked characters back to the first level.
#include "game/debug/editors/PracticeTool.h"
#include "game/player/FreePracticeData.h"
#include "game/server/DBConnect.h"

namespace game {

// The base class calls InitMain before the window opens and Send after it has been closed with OK.
// In between, _selectedCharaIDSet is the only record of the ticks, and the boxes are drawn from
// it.
class DebugResetPracticeLvDialog : public PracticeTool {
  static constexpr std::size_t _nodeCountInGroup = 3;

  struct CheckboxGroup {
    explicit CheckboxGroup(Node& row) {
      // The nodes are numbered from 1, so a row must contain Node_Checkbox1 to Node_Checkbox3.
      for (std::size_t i = 1; i <= _nodeCountInGroup; ++i)
        _checkboxList.emplace_back(*row.Need(Format("Node_Checkbox{0}", i)));
    }
    std::vector<Checkbox> _checkboxList;
  };

  void SetUp() override;
  void InitMain() override;
  Step Send() override;
  void SelectAll() { _selectedCharaIDSet.insert(_charaIDList.begin(), _charaIDList.end()); }
  void TakeChara(const Checkbox& box, int charaID);
  // Calls `visit` with each box of a row that stands for somebody, and hides the others.
  void ForBoxes(const CheckboxGroup& group, int row, const std::function<void(const Checkbox&, int)>& visit);

  std::vector<int> _charaIDList;
  // Btn_All and Btn_None change just this set; the list's second callback carries the change to
  // the boxes.
  std::set<int> _selectedCharaIDSet;
};

ENGINE_COMPONENT(DebugResetPracticeLvDialog);

void DebugResetPracticeLvDialog::SetUp() {
  PracticeTool::SetUp();
  const Ref<Node> window = Need("UICanvas/DebugResetPracticeLvDialog/Safe/window_001");
  BindWindow(window);
  OnClick(window, "Btn_None", Se::CURSOR, [this] { _selectedCharaIDSet.clear(); });
  OnClick(window, "Btn_All", Se::CURSOR, [this] { SelectAll(); });
}

void DebugResetPracticeLvDialog::InitMain() {
  _charaIDList = PractisingCharas();
  // Everybody starts ticked, so pressing OK at once resets all the listed characters.
  SelectAll();
  // The division rounds up to make room for a last row that is not full: 7 characters give (7 + 2)
  // / 3 = 3 rows.
  _list->Show<CheckboxGroup>(
      "Prefab/Debug/PracticeResetRow", (_charaIDList.size() + _nodeCountInGroup - 1) / _nodeCountInGroup,
      [this](CheckboxGroup& group, int row) {
        ForBoxes(group, row, [this](const Checkbox& box, int id) { TakeChara(box, id); });
      },
      [this](CheckboxGroup& group, int row) {
        ForBoxes(group, row, [this](const Checkbox& box, int id) {
          box.button->setSwitchFlag(_selectedCharaIDSet.contains(id), true);
        });
      });
}

void DebugResetPracticeLvDialog::ForBoxes(const CheckboxGroup& group, int row,
                                          const std::function<void(const Checkbox&, int)>& visit) {
  // With 7 characters, row 2 starts at place 6. Its first box takes the last character, place
  // becomes 7, and the other two boxes are hidden.
  std::size_t place = row * _nodeCountInGroup;
  for (const Checkbox& box : group._checkboxList) {
    box.node->SetActive(place < _charaIDList.size());
    if (place < _charaIDList.size()) visit(box, _charaIDList[place++]);
  }
}

void DebugResetPracticeLvDialog::TakeChara(const Checkbox& box, int charaID) {
  ShowChara(box, charaID);
  box.button->SetOnClick([this, button = box.button, charaID] {
    // A result of 0 from erase means the character was not ticked, so this tap ticks it; otherwise
    // the erase has already unticked it.
    const bool isOn = _selectedCharaIDSet.erase(charaID) == 0;
    if (isOn) _selectedCharaIDSet.insert(charaID);
    button->setSwitchFlag(isOn, false);
    PlaySe(Se::CURSOR);
  });
}

Step DebugResetPracticeLvDialog::Send() {
  const std::vector<int> ids(_selectedCharaIDSet.begin(), _selectedCharaIDSet.end());
  // With nothing ticked, the dialog ends without a call and without a message.
  if (ids.empty()) co_return;
  co_await Checked(Connecting(DBConnect::Get()->DebugResetFreePracticeLevel(ids)));
  // The local levels are reset only after the checked call to the server.
  FreePracticeData::Get()->DebugResetCharaLevel(ids);
  co_await Tell("選択したキャラの自主練Lvをリセットしました。");
}

}  // namespace game
