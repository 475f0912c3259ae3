#include "game/title/SuspicionDialog.h"

#include "engine/base/Number.h"
#include "game/assets/Sound.h"
#include "game/frame/Root.h"
#include "game/frame/WebPages.h"
#include "game/master/ConstText.h"
#include "game/master/MUtility.h"
#include "game/master/MasterData.h"
#include "game/player/UserData.h"
#include "game/ui/Caption.h"
#include "game/ui/UIHelper.h"
#include "game/ui/UIOCommonButton.h"

namespace game {
namespace {

constexpr int DIGITS = 4, NUMBERS = 10000;

std::string Text(int n) {
  return MasterData::Texts().Account_ban(n);
}

}  // namespace

ENGINE_COMPONENT(SuspicionDialog);

// --- The panels ---

SuspicionDialog::Dialog::Dialog(Node* panel, const char* button)
    : Panel(panel), Window(panel->Need<Animator>("window")), Button(panel->Need<UIOCommonButton>(button)) {}

void SuspicionDialog::Dialog::SetTitle(int text) {
  Window->Need<Label>("label/txt_Title")->SetText(Text(text));
}
void SuspicionDialog::Dialog::SetInfo(int text) {
  Window->Need<Label>("txt_Info")->SetText(Text(text));
}
void SuspicionDialog::Dialog::SetButtonText(int text) {
  Button->Get<Caption>()->SetText(Text(text));
}

void SuspicionDialog::SetUp() {
  DialogScene::SetUp();
  m_AccoutSuspendDialog =
      Dialog(Need("UICanvas/SimpleVariableDialog").Get(), "window/Btn_Center/button_103_normal");
  m_InputNumDialog =
      Dialog(Need("UICanvas/EntryFormDialog").Get(), "window/EntryForm/Btn_Send/button_077_normal");
  NumInputField = m_InputNumDialog.Window->Need<InputField>("EntryForm/label_033_normal/InputField");
}

void SuspicionDialog::SetNum(int number) {
  if (number >= 0 && number < NUMBERS) m_PresentedNum = number;
}

void SuspicionDialog::SetActiveWindow() {
  m_AccoutSuspendDialog.SetActive(m_Mode == SUSPENDED);
  m_InputNumDialog.SetActive(m_Mode == ENTRY);
}

bool SuspicionDialog::IsRepeated() {
  return UserData::Get()->m_SuspicionLevel == UserData::SUSPICION_LV_CANNOT_ENTER + 1;
}

void SuspicionDialog::SetDialogContents() {
  if (m_Mode == SUSPENDED) {
    m_AccoutSuspendDialog.SetTitle(15);
    m_AccoutSuspendDialog.SetInfo(16);
    m_AccoutSuspendDialog.SetButtonText(17);
    m_AccoutSuspendDialog.Button->SetOnClick([this] { m_MainExec = Exec::CONTACT; });
    return;
  }
  const bool isRepeated = IsRepeated();
  m_InputNumDialog.SetTitle(isRepeated ? 10 : 1);
  m_InputNumDialog.SetInfo(isRepeated ? 11 : 2);
  m_InputNumDialog.SetButtonText(4);
  m_InputNumDialog.Window->Need<Label>("txt_Info_1")->SetText(Text(isRepeated ? 12 : 5));
  m_InputNumDialog.Window->Need<Label>("txt_Num")->SetText(Format("{0:0000}", m_PresentedNum));
  m_InputNumDialog.Button->SetOnClick([this] { m_MainExec = Exec::SEND; }).SetOnDisableClick([] {
    Sound::Get()->PlaySe(Sound::Se::DISABLE);
  });
  m_InputNumDialog.Button->SetDisable(true);
  SetInputField();
}

void SuspicionDialog::SetInputField() {
  NumInputField->Need<Label>("View/Placeholder")->SetText(Text(3));
  NumInputField->SetKeyboard(InputField::Keyboard::PHONE);
  NumInputField->SetLimit(0);
  NumInputField->SetText("");
  NumInputField->SetOnEnd([this](const std::string& typed) {
    const std::string text = UIHelper::InputField_OnEndEdit(typed, DIGITS, false);
    NumInputField->SetText(text);
    EnteredNum = ReadInt(text) ? text : "";
    m_InputNumDialog.Button->SetDisable(EnteredNum.empty());
  });
}

// --- The dialog ---

Step SuspicionDialog::Drive() {
  if (m_Mode == ENTRY && m_PresentedNum < 0) {
    Util::Err("Authentication number is not set.");
    co_return;
  }
  SetActiveWindow();
  SetDialogContents();
  Sound::Get()->PlaySe(Sound::Se::OPEN);
  co_await Open(m_Mode == ENTRY ? m_InputNumDialog.Window : m_AccoutSuspendDialog.Window);
  m_MainExec = Exec::NONE;
  while (m_MainExec != Exec::SEND) {
    if (m_MainExec == Exec::CONTACT) {
      Sound::Get()->PlaySe(Sound::Se::CATEGORY_OK);
      co_await Until([] { return !Sound::Get()->IsPlayingSe(); });
      Util::OpenBrowserContactForm();
      m_MainExec = Exec::NONE;
    }
    co_await NextFrame();
  }

  Sound::Get()->PlaySe(Sound::Se::CATEGORY_OK);
  const bool isAccepted = co_await SendNumber();
  co_await Close(m_InputNumDialog.Window);
  const bool isRepeated = IsRepeated();
  const int title = isAccepted ? 1 : 8;
  const int text = isAccepted ? (isRepeated ? 13 : 7) : (isRepeated ? 14 : 9);
  co_await SimpleDialogStep(DialogText(Text(title), std::string_view(Text(text))));
}

StepOf<bool> SuspicionDialog::SendNumber() {
  DBConnect* connect = DBConnect::Get();
  Root::Get()->SetConnectingEffect(true);
  co_await connect->SendSuspicionAuthCode(EnteredNum);
  if (!connect->IsCompleted()) {
    co_await Close(m_InputNumDialog.Window);
    co_await ConnectErrorDialogStep(connect);
  }
  // A reply without a level accepts nothing.
  const int level = connect->m_ResponseJson.has("aftersusLv") ? connect->m_ResponseJson.getInt("aftersusLv")
                                                              : UserData::Get()->m_SuspicionLevel;
  UserData::Get()->SetSuspicionLevel(level);
  Root::Get()->SetConnectingEffect(false);
  co_return level == 0;
}

}  // namespace game
