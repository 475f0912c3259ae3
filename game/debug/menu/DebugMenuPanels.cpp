/*
 * Holds the panel controls, the list and the dialogs that the debug commands are built from.
 * Buttons don't run commands themselves: they store a value in m_Request, and the waiting
 * coroutine picks it up through NextRequest. OpenPanel has to come first, because the binding
 * helpers look up their paths below m_Panel. The number dialog waits on the same m_Request, so one
 * waiter at a time takes the presses.
 */
#include "game/debug/kit/Stepper.h"
#include "game/debug/menu/DebugMenu.h"
#include "game/frame/ScreenParts.h"
#include "game/master/ConstText.h"
#include "game/server/DBConnect.h"

namespace game {

// --- Panels and their controls ---

Ref<Node> DebugMenu::OpenPanel(std::string_view name, std::string_view title) {
  // Set before SetText and BindRequest, which both search below it.
  m_Panel = Need("UICanvas/RectMask")->Need(name);
  topManuLayer_->SetActive(false);
  m_Panel->SetActive(true);
  if (!title.empty()) SetText("Title", title);
  BindRequest("BackButton", Request::BACK);
  return m_Panel;
}

// Does nothing when no panel is open, so it can be called after commands that never opened one.
void DebugMenu::ClosePanel() {
  if (!m_Panel) return;
  // Their rows read what the command that has ended kept.
  for (const Ref<EditList>& list : m_Panel->GetAllBelow<EditList>()) list->Clear();
  // Bars are switched on by the command that needs them; left active, they would show up in the
  // next command and be counted by ShowList.
  if (const Ref<Node> bars = m_Panel->Find("Bars")) {
    for (const Ref<Node>& bar : bars->Children()) bar->SetActive(false);
  }
  m_Panel->SetActive(false);
  m_Panel = nullptr;
  topManuLayer_->SetActive(true);
}

StepOf<DebugMenu::Request> DebugMenu::NextRequest() {
  // Drops a press made while the command was busy, so that an old one isn't answered now.
  m_Request = Request::NONE;
  while (m_Request == Request::NONE) co_await NextFrame();
  co_return m_Request;
}

void DebugMenu::BindRequest(std::string_view path, Request request) {
  BindButton(m_Panel, path, m_Request, request);
}

void DebugMenu::SetText(std::string_view path, std::string_view text) {
  m_Panel->Need<Label>(path)->SetText(text);
}

void DebugMenu::BindPicker(std::string_view path, Reader value, Stepper step) {
  const Ref<DigitPicker> picker = m_Panel->Need<DigitPicker>(path);
  // The value is read again after the step, because the step may refuse or limit the change.
  const auto press = std::make_shared<Stepper>([=](int by) {
    step(by);
    picker->Show(value());
  });
  picker->SetOnStep([press](int by) { (*press)(by); });
  picker->Show(value());
}

// Keeps a reference to the flag, which must therefore outlive the button's use: a member, or a
// local of the coroutine that waits on the panel.
void DebugMenu::BindCheck(std::string_view path, bool& isChecked) {
  const Ref<UIOCommonButton> button = m_Panel->Need<UIOCommonButton>(path);
  Node* mark = button->Need("CheckBox/Check");
  mark->SetActive(isChecked);
  button->SetOnClick([&isChecked, mark] {
    isChecked = !isChecked;
    mark->SetActive(isChecked);
  });
}

// The same binding as BindStepper, after which the hold time is set on the buttons below the node.
void DebugMenu::BindFastStepper(std::string_view path, const Stepper& step) {
  constexpr float REPEAT_TIME = 0.05f;
  const Ref<Node> stepper = m_Panel->Need(path);
  BindStepper(stepper, step);
  for (const Ref<UIOCommonButton>& button : stepper->GetAllBelow<UIOCommonButton>())
    button->m_KeepHoldKeepSec = REPEAT_TIME;
}

void DebugMenu::MarkTab(std::string_view path, bool isChosen) {
  m_Panel->Need(path)->Need<Image>("Ground")->SetColor(isChosen ? EditRow::CURRENT : EditRow::PLAIN);
}

// --- The list and its dialog ---

void DebugMenu::ShowList(const char* rowTemplate, std::size_t count, EditList::Fill<EditRow> take,
                         std::function<std::string(int)> amount) {
  constexpr float TITLE_ROOM = 88, BAR_ROOM = 64;
  const Ref<EditList> list = m_Panel->Need<EditList>("Window");
  // Each active bar pushes the top of the list down by 64: none gives an offset of -88, one gives
  // -152. Bars must be switched before this call.
  const auto bars = std::ranges::count_if(m_Panel->Need("Bars")->Children(), &Node::Active);
  list->GetNode()->SetOffsetMax(
      {list->GetNode()->OffsetMax().x, -TITLE_ROOM - BAR_ROOM * static_cast<float>(bars)});

  // Clears the picture, colour and text before take runs, since take may fill only some of them
  // and would otherwise leave those of another item.
  const auto begin = [this, take](EditRow& row, int item) {
    ClearPicture(row.picture);
    row.ground->SetColor(EditRow::PLAIN);
    row.expire->SetText("");
    row.button->SetOnClick([this, item] {
      // The item is stored before the request, so that m_Chosen is valid once the waiting command
      // wakes up.
      m_Chosen = item;
      m_Request = Request::CHOSEN;
    });
    take(row, item);
  };
  list->Show<EditRow>(rowTemplate, count, begin,
                      [amount](EditRow& row, int item) { row.num->SetText(amount(item)); });
}

// Changes take effect through step at each press; closing doesn't undo them. The result tells
// whether a step was made, even if the value ended up the same.
StepOf<bool> DebugMenu::NumberDialogStep(std::string name, Reader value, Stepper step) {
  const Ref<Node> dialog = m_Panel->Need("Dialog");
  bool isEdited = false;
  dialog->SetActive(true);
  SetText("Dialog/Window/Name", name);
  BindRequest("Dialog", Request::BACK);
  BindPicker("Dialog/Window/Picker", value, [&](int by) {
    isEdited = true;
    step(by);
  });
  co_await NextRequest();
  dialog->SetActive(false);
  co_return isEdited;
}

// --- Dialogs and calls ---

Step DebugMenu::Tell(std::string title, Lines lines) {
  return SimpleDialogStep(DialogText(title, std::move(lines)));
}

// Stays false unless the yes button runs agree, so closing in another way counts as no. An empty
// yes selects the dialog's own captions.
StepOf<bool> DebugMenu::Ask(Lines lines, std::string title, std::string yes, std::string no) {
  bool isAgreed = false;
  const SimpleFunc agree = [&isAgreed] { isAgreed = true; };
  const DialogText text(title, std::move(lines));
  co_await (yes.empty() ? YesNoDialogStep(text, agree) : YesNoDialogStep(text, agree, yes, no));
  co_return isAgreed;
}

// The status belongs to the shared connection, so it is read right after the call ends, before
// another call can replace it.
StepOf<bool> DebugMenu::Completes(Step call) {
  co_await std::move(call);
  co_return DBConnect::Get()->IsCompleted();
}

}  // namespace game
