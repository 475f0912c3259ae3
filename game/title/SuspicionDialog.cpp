/*
 * Drives a dialog with two panels, one chosen by m_Mode: a notice of suspension with a contact
 * button, or a form that presents a four-digit number and takes one typed in. Buttons only record
 * a wish in m_MainExec, and the loop in Drive carries it out. In entry mode SetNum has to supply
 * the number before Drive. SendNumber passes the entry to the server, stores the suspicion level
 * from the reply and reports acceptance when that level is 0; a closing dialog then tells the
 * result.
 */
#include "game/title/SuspicionDialog.h"

#include "engine/base/Number.h"
#include "game/assets/Sound.h"
#include "game/frame/Root.h"
#include "game/frame/ScreenParts.h"
#include "game/frame/WebPages.h"
#include "game/master/ConstText.h"
#include "game/master/MUtility.h"
#include "game/master/MasterData.h"
#include "game/player/UserData.h"
#include "game/server/DBConnect.h"
#include "game/ui/Caption.h"
#include "game/ui/UIHelper.h"
#include "game/ui/UIOCommonButton.h"

namespace game {
namespace {

// The two belong together: four digits hold 0 to 9999, so a change to one needs the other, and the
// format in SetDialogContents too.
constexpr int DIGITS = 4, NUMBERS = 10000;

std::string Text(int n) {
  return MasterData::Texts().Account_ban(n);
}

// After a second suspicion the words are stricter.
int ByLevel(int usual, int stricter) {
  constexpr int STRICT_LEVEL = 3;
  // At level 3 ByLevel(2, 11) picks text 11, at any other level text 2.
  return UserData::Get()->m_SuspicionLevel == STRICT_LEVEL ? stricter : usual;
}

// The arguments come by value because the coroutine outlives the call that made it. When `state`
// is over, the animator is put into `rest`.
Step Play(Ref<Animator> animator, std::string state, std::string rest) {
  co_await UIHelper::WaitAnimation(animator, state);
  animator->Play(rest, 0);
}

}  // namespace

ENGINE_COMPONENT(SuspicionDialog);

// --- The panels ---

void SuspicionDialog::Dialog::Bind(Node& window, const char* button) {
  Window = &window;
  Anim = window.Need<Animator>("window");
  Title = window.Need<Label>("window/label/txt_Title");
  Info = window.Need<Label>("window/txt_Info");
  Button = window.Need<UIOCommonButton>(button);
}

void SuspicionDialog::Dialog::SetButtonText(const std::string& text) {
  Button->Get<Caption>()->SetText(text);
}

void SuspicionDialog::Dialog::SetButtonFunc(SimpleFunc onClick, SimpleFunc onDisableClick) {
  Button->SetOnClick(std::move(onClick)).SetOnDisableClick(std::move(onDisableClick));
}

void SuspicionDialog::Dialog::SetButtonDisable(bool isDisable) {
  Button->SetDisable(isDisable);
}

Step SuspicionDialog::Dialog::InAnim() {
  return Play(Anim, "In", "Appear");
}

Step SuspicionDialog::Dialog::OutAnim() {
  return Play(Anim, "Out", "Default");
}

void SuspicionDialog::AccoutSuspendDialog::Bind(Node& canvas) {
  Dialog::Bind(*canvas.Need("SimpleVariableDialog"), "window/Btn_Center/button_103_normal");
}

void SuspicionDialog::InputNumDialog::Bind(Node& canvas) {
  Dialog::Bind(*canvas.Need("EntryFormDialog"), "window/EntryForm/Btn_Send/button_077_normal");
  PresentedNum = Window->Need<Label>("window/txt_Num");
  NumInputField = Window->Need<InputField>("window/EntryForm/label_033_normal/InputField");
  Placeholder = NumInputField->Need<Label>("View/Placeholder");
  Info2 = Window->Need<Label>("window/txt_Info_1");
}

void SuspicionDialog::InputNumDialog::SetInputField(int digits) {
  NumInputField->SetKeyboard(InputField::Keyboard::PHONE);
  NumInputField->SetLimit(0);
  NumInputField->SetText("");
  NumInputField->SetOnEnd([this, digits](const std::string& typed) {
    const std::string text = UIHelper::InputField_OnEndEdit(typed, digits, false);
    NumInputField->SetText(text);
    // Kept as text, so an entry such as 0042 does not lose its zeros; what does not read as a
    // number empties the entry and disables the button.
    EnteredNum = ReadInt(text) ? text : "";
    SetButtonDisable(EnteredNum.empty());
  });
}

void SuspicionDialog::SetUp() {
  DialogScene::SetUp();
  const Ref<Node> canvas = Need("UICanvas");
  m_AccoutSuspendDialog.Bind(*canvas);
  m_InputNumDialog.Bind(*canvas);
}

void SuspicionDialog::SetNum(int number) {
  // A number out of range is dropped and the earlier one stays; Drive turns a negative one away in
  // entry mode.
  if (number >= 0 && number < NUMBERS) m_PresentedNum = number;
}

void SuspicionDialog::SetActiveWindow() {
  m_AccoutSuspendDialog.SetActive(m_Mode == SUSPENDED);
  m_InputNumDialog.SetActive(m_Mode == ENTRY);
  m_CurrentDialog = m_Mode == ENTRY ? static_cast<Dialog*>(&m_InputNumDialog) : &m_AccoutSuspendDialog;
}

void SuspicionDialog::SetDialogContents() {
  if (m_Mode == SUSPENDED) {
    m_AccoutSuspendDialog.SetTitle(Text(15));
    m_AccoutSuspendDialog.SetInfo(Text(16));
    m_AccoutSuspendDialog.SetButtonText(Text(17));
    m_AccoutSuspendDialog.SetButtonFunc([this] { m_MainExec = Exec::CONTACT; });
    return;
  }
  m_InputNumDialog.SetTitle(Text(ByLevel(1, 10)));
  m_InputNumDialog.SetInfo(Text(ByLevel(2, 11)));
  m_InputNumDialog.Info2->SetText(Text(ByLevel(5, 12)));
  m_InputNumDialog.Placeholder->SetText(Text(3));
  m_InputNumDialog.SetButtonText(Text(4));
  m_InputNumDialog.SetButtonFunc([this] { m_MainExec = Exec::SEND; }, [] { PlaySe(Se::DISABLE); });
  // Nothing has been typed yet; the field's end handler enables the button once there is a number.
  m_InputNumDialog.SetButtonDisable(true);
  m_InputNumDialog.SetInputField(DIGITS);
  // Padded to four places: 42 appears as 0042.
  m_InputNumDialog.PresentedNum->SetText(Format("{0:0000}", m_PresentedNum));
}

// --- The dialog ---

Step SuspicionDialog::Drive() {
  if (m_Mode == ENTRY && m_PresentedNum < 0) {
    Util::Err("Authentication number is not set.");
    co_return;
  }
  SetActiveWindow();
  SetDialogContents();
  PlaySe(Se::OPEN);
  m_Veil->Play("In", 0);
  co_await m_CurrentDialog->InAnim();
  // Reset after the opening animation, so taps made while it ran are dropped.
  m_MainExec = Exec::NONE;
  while (m_MainExec != Exec::SEND) {
    if (m_MainExec == Exec::CONTACT) {
      PlaySe(Se::CATEGORY_OK);
      // Lets the tap's sound finish before the browser takes over.
      co_await Until([] { return !Sound::Get()->IsPlayingSe(); });
      Util::OpenBrowserContactForm();
      // Back to NONE, so one tap opens the form once and the notice stays; only SEND leaves the
      // loop.
      m_MainExec = Exec::NONE;
    }
    co_await NextFrame();
  }

  PlaySe(Se::CATEGORY_OK);
  bool isAccepted = false;
  co_await SendNumber([&isAccepted] { isAccepted = true; });
  co_await Close();
  const std::string title = Text(isAccepted ? 1 : 8);
  const std::string text = Text(isAccepted ? ByLevel(7, 13) : ByLevel(9, 14));
  co_await SimpleDialogStep(DialogText(title, std::string_view(text)));
}

Step SuspicionDialog::SendNumber(SimpleFunc onAccepted) {
  DBConnect* connect = DBConnect::Get();
  Root::Get()->SetConnectingEffect(true);
  co_await connect->SendSuspicionAuthCode(m_InputNumDialog.EnteredNum);
  if (!connect->IsCompleted()) {
    co_await Close();
    co_await ConnectErrorDialogStep(connect);
  }
  const int level = connect->m_ResponseJson.getInt("aftersusLv");
  UserData::Get()->SetSuspicionLevel(level);
  // Level 0 is the sign of acceptance; any other leaves isAccepted false in Drive.
  if (level == 0) onAccepted();
  Root::Get()->SetConnectingEffect(false);
}

Step SuspicionDialog::Close() {
  // The veil starts at the call, while the panel's animation is the step returned for the caller
  // to await.
  m_Veil->Play("Out", 0);
  return m_CurrentDialog->OutAnim();
}

}  // namespace game
