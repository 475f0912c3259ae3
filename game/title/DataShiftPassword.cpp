// A code for another device, guarded by a password that the player chooses. Both stand on the screen and are
// kept nowhere.
#include "game/assets/Sound.h"
#include "game/master/StrTable.h"
#include "game/title/DataShiftWindow.h"

namespace game {
namespace {

constexpr int SHORTEST = 4, LONGEST = 12;

bool IsLong(const std::string& password) {
  const auto length = static_cast<int>(UnitCount(password));
  return length >= SHORTEST && length <= LONGEST;
}

}  // namespace

Step DataShiftWindow::StepPassword() {
  Sound::Get()->PlaySe(Sound::Se::CATEGORY_OK);
  const Ref<Node> panel = Panel("Pass_Setting");
  const Ref<InputField> fields[] = {panel->Need<InputField>("Password_1/InputField"),
                                    panel->Need<InputField>("Password_2/InputField")};
  for (;;) {
    for (const Ref<InputField>& field : fields) {
      field->SetText("");
      Clean(field, LONGEST);
    }
    co_await PanelStep("Pass_Setting", PRESS_STATE::CANCEL);
    if (LastPressState == PRESS_STATE::CANCEL) co_return;
    const std::string first = fields[0]->Text(), second = fields[1]->Text();
    if (!IsLong(first) && !IsLong(second)) {
      co_await PasswordErrorDlg(PASWORD_ERROR::TYPE_00);
    } else if (first != second) {
      co_await PasswordErrorDlg(PASWORD_ERROR::TYPE_01);
    } else {
      DataShiftPassword = second;
      break;
    }
  }
  DBConnect* connect = DBConnect::Get();
  co_await connect->SendMigrationGenerateCode(DataShiftPassword);
  co_await Succeeded(connect);
  DataShiftCode = DBConnect::GetMigrationGenerateCodeReceive(connect->m_ResponseJson);
  co_await PassCompleteDlg();
}

Step DataShiftWindow::PassCompleteDlg() {
  const Ref<Node> panel = Panel("Pass_complete");
  panel->Need<Label>("Code/txt_Code")->SetText(DataShiftCode);
  panel->Need<Label>("Password/txt_Password")->SetText(DataShiftPassword);
  return PanelStep("Pass_complete", PRESS_STATE::DECISION);
}

Step DataShiftWindow::PasswordErrorDlg(PASWORD_ERROR error) {
  const std::string text = error == PASWORD_ERROR::TYPE_00 ? STR_TABLE::DATASHFIT_CONTENT_PASSWORD00()
                                                           : STR_TABLE::DATASHFIT_CONTENT_PASSWORD01();
  return NormalDialogStep(STR_TABLE::DATASHFIT_HEADING_SETTING(), ReplaceAll(text, "|", "\n"));
}

}  // namespace game
