// Sets the practice level and experience of one character, or of several that are alike.
#include "game/debug/editors/PracticeTool.h"
#include "game/debug/editors/data/PracticeSheet.h"
#include "game/debug/kit/DigitPicker.h"
#include "game/player/FreePracticeData.h"
#include "game/player/Tables.h"
#include "game/practice/data/MFreePracticeLv.h"
#include "game/server/DBConnect.h"

namespace game {
namespace {

// In small letters, so that its lines fit the dialog.
constexpr char RULES[] =
    "<size=21>"
    "最大レベルが同じ、且つ、経験値テーブルが同じグループの\nキャラ同士の場合のみ同時選択が可能です。\n\n"
    "「可能な限り多く選択」は所属キャラが最多の\nグループ内の全てのキャラを全て選択します。\n\n"
    "「同グループ内全て選択」は選択中のキャラが所属する\nグループ内の全てのキャラを全て選択します。</size>";

// Wide blanks keep the numbers of all rows in line.
std::string Fraction(std::string_view caption, int value, std::size_t width, int most) {
  std::string number = std::to_string(value);
  // Pads on the left to the width: 7 at width 2 becomes " 7", while a longer number is left as it
  // is.
  if (number.size() < width) number.insert(0, width - number.size(), ' ');
  // The blanks are replaced after formatting, so the one behind the caption becomes wide as well.
  // A tag in the pattern must therefore contain no blank.
  return ReplaceAll(Format("{0} {1}<size=18>/{2}</size>", caption, number, most), " ", "\u3000");
}

}  // namespace

// `_sheet` holds the standings and the selection, and the rows and both windows show what it says.
// A change passes through three stages: the edit window works on `_edited`, OK writes that to the
// selected characters of the sheet, and Send passes the sheet's changes to the server.
class DebugEditPracticeLvDialog : public PracticeTool {
  using Standing = PracticeSheet::Standing;

  void SetUp() override;
  void InitMain() override;
  Step Send() override;
  Step SendChanges(PracticeSheet::Changes changes);

  void ShowRow(const Checkbox& box, int charaID) const;
  void Toggle(const Checkbox& box, int charaID);
  void UpdateAllButton();
  void OpenEdit();
  void ShowEdit(bool isShown);
  void SetEdited(Standing standing);

  PracticeSheet _sheet;
  // The draft of the edit window. Cancel just leaves it, and OpenEdit overwrites it the next time.
  Standing _edited;
  Ref<Node> _select, _edit;
};

ENGINE_COMPONENT(DebugEditPracticeLvDialog);

void DebugEditPracticeLvDialog::SetUp() {
  PracticeTool::SetUp();
  _select = Need("UICanvas/DebugEditPracticeLvDialog/Safe/select");
  BindWindow(_select);
  OnClick(_select, "Btn_None", Se::CURSOR, [this] {
    _sheet.SelectNone();
    UpdateAllButton();
  });
  OnClick(_select, "Btn_All", Se::CURSOR, [this] {
    _sheet.SelectGroup();
    UpdateAllButton();
  });
  // A click handler is no coroutine and can't wait for the message, so it leaves the step in
  // `_pending`.
  OnClick(_select, "Btn_Info", Se::CHOICE, [this] { _pending = Tell(RULES, "同時選択のルール"); });
  OnClick(_select, "Btn_Edit", Se::CHOICE, [this] { OpenEdit(); });

  _edit = Need("UICanvas/DebugEditPracticeLvDialog/Safe/edit");
  OnClick(_edit, "Btn_Cancel", Se::CANCEL, [this] { ShowEdit(false); });
  OnClick(_edit, "Btn_OK", Se::CHOICE, [this] {
    // Up to here the sheet knows nothing of the steps made in the window.
    _sheet.SetSelected(_edited);
    ShowEdit(false);
  });
  // One handler serves both pickers; the pointer to the member tells it which number to change.
  for (const auto& [path, value] : {std::pair("content_Level/Picker", &Standing::level),
                                    std::pair("content_Exp/Picker", &Standing::exp)}) {
    _edit->Need<DigitPicker>(path)->SetOnStep([this, value](int step) {
      PlaySe(Se::CURSOR);
      _edited.*value += step;
      // The sum may lie outside the range, so it is clamped before it is shown. Any selected
      // character can supply the limits, because the sheet refuses to select characters with
      // different top levels or tables together.
      SetEdited(_sheet.AnySelected()->Clamped(_edited));
    });
  }
}

void DebugEditPracticeLvDialog::InitMain() {
  const std::vector<int> ids = PractisingCharas();
  for (const int id : ids) {
    Standing standing;
    int maxLevel = 0;
    FreePracticeData::Get()->GetCharaStatus(id, standing.level, standing.exp, maxLevel);
    std::vector<int> needs;
    // Asks for one need for each level below the top: a top level of 5 gives four entries, for
    // levels 1 to 4, and a top level of 1 gives none.
    for (int level = 1; level < maxLevel; ++level)
      needs.push_back(OrEmpty(MasterData::Get()->mFreePracticeLv).GetNeedExp(id, level));
    _sheet.Add(id, standing, std::move(needs));
  }
  // The sheet has to be filled by now, because ShowRow uses what it finds there without a test.
  _list->Show<Checkbox>(
      "Prefab/Debug/PracticeLevelRow", ids.size(),
      [this, ids](Checkbox& box, int item) {
        ShowChara(box, ids[item]);
        box.button->SetOnClick([this, &box, id = ids[item]] { Toggle(box, id); });
      },
      [this, ids](Checkbox& box, int item) { ShowRow(box, ids[item]); });
  // With a single group no two characters can clash, so the rules aren't offered.
  _select->Need("Btn_Info")->SetActive(_sheet.GroupCount() > 1);
  UpdateAllButton();
}

// --- Choosing characters ---

void DebugEditPracticeLvDialog::ShowRow(const Checkbox& box, int charaID) const {
  const PracticeSheet::Chara& chara = *_sheet.Charas().Find(charaID);
  box.button->setSwitchFlag(_sheet.IsSelected(charaID), true);
  box.SetText("Level", Fraction("Lv", chara.after.level, 2, chara.MaxLevel()));
  // The limit belongs to the level in the sheet, so it changes along with it.
  box.SetText("Exp", Fraction("Exp", chara.after.exp, 5, chara.MaxExp(chara.after.level)));
  box.SetText("Group", _sheet.GroupCount() > 1 ? Format("グループ{0}", chara.group) : "");
}

void DebugEditPracticeLvDialog::Toggle(const Checkbox& box, int charaID) {
  using Obstacle = PracticeSheet::Obstacle;
  PlaySe(Se::CURSOR);
  // On an obstacle the message names the reason and the method returns before it touches the
  // switch or the label of the button.
  if (const Obstacle obstacle = _sheet.Toggle(charaID); obstacle != Obstacle::NONE) {
    _pending = Tell(Format("{0}が異なるグループなので\n同時に選択できません。",
                           obstacle == Obstacle::MAX_LEVEL ? "最大レベル" : "経験値テーブル"));
  }
  // The switch is set from the sheet and not simply flipped, so the two can't drift apart.
  box.button->setSwitchFlag(_sheet.IsSelected(charaID), false);
  UpdateAllButton();
}

void DebugEditPracticeLvDialog::UpdateAllButton() {
  const Ref<Label> label = _select->Need<Label>("Btn_All/Text");
  const bool isOneGroup = _sheet.GroupCount() <= 1;
  // The captions for several groups take two lines, hence the smaller letters.
  label->SetFontSize(isOneGroup ? 24 : 20);
  label->SetText(isOneGroup             ? "全て選択"
                 : _sheet.AnySelected() ? "同グループ内\n全て選択"
                                        : "可能な限り\n多く選択");
}

// --- The edit window ---

void DebugEditPracticeLvDialog::OpenEdit() {
  // The edit window relies on this test: SetEdited and the pickers use the selected character
  // without checking for null.
  if (!_sheet.AnySelected()) {
    _pending = Tell("キャラを選択してください。");
    return;
  }
  // Filled before it is shown, so the window doesn't open with the numbers of the last edit.
  SetEdited(_sheet.SharedStanding());
  ShowEdit(true);
}

// The list's window keeps the state of its animation while it is away.
void DebugEditPracticeLvDialog::ShowEdit(bool isShown) {
  _edit->SetActive(isShown);
  _select->SetActive(!isShown);
  if (!isShown) _window->Play("In", 1);
}

// Sets the draft and its four displays together, so they agree. It doesn't clamp, so callers pass
// a standing that is already in range. The experience limit is written again each time because it
// depends on the level.
void DebugEditPracticeLvDialog::SetEdited(Standing standing) {
  const PracticeSheet::Chara& chara = *_sheet.AnySelected();
  _edited = standing;
  _edit->Need<DigitPicker>("content_Level/Picker")->Show(standing.level);
  _edit->Need<Label>("content_Level/Max")->SetText(Format("/{0}", chara.MaxLevel()));
  _edit->Need<DigitPicker>("content_Exp/Picker")->Show(standing.exp);
  _edit->Need<Label>("content_Exp/Max")->SetText(Format("/{0}", chara.MaxExp(standing.level)));
}

// --- The server ---

Step DebugEditPracticeLvDialog::Send() {
  const PracticeSheet::Changes changes = _sheet.GetChanges();
  // Without a changed level entry nothing is sent and no message appears.
  if (changes.levels.IsEmpty()) co_return;
  co_await Connecting(SendChanges(changes));
  co_await Tell("キャラの自主練Lvを変更しました。");
}

// Takes the changes by value, so the coroutine owns them across its waits.
Step DebugEditPracticeLvDialog::SendChanges(PracticeSheet::Changes changes) {
  // The waits keep the order: the reset of the lowered ones is back before the new levels are
  // sent, and the local data are edited last, after both requests.
  co_await Checked(DBConnect::Get()->DebugResetFreePracticeLevel(changes.lowered));
  co_await Checked(DBConnect::Get()->DebugAddFreePracticeCharaLevel(changes.levels, changes.exps));
  FreePracticeData::Get()->DebugEditCharaLevel(changes.levels, changes.exps);
}

}  // namespace game
