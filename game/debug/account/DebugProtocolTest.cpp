// Sends any call with a request built by hand, and shows the whole reply.
#include "engine/scene/Template.h"
#include "engine/ui/InputField.h"
#include "game/debug/account/data/InputParamInfo.h"
#include "game/debug/kit/DebugTool.h"
#include "game/debug/kit/EditList.h"
#include "game/frame/ScreenParts.h"
#include "game/server/DBConnect.h"
#include "game/util/Objects.h"
#include "game/util/Texts.h"

namespace game {

// The type buttons and the fields of the rows edit one tree of InputParamInfo, rooted in
// m_InputList. A change in its shape only raises m_HasChanged, and the next OnUpdate builds the
// rows afresh from the tree. SendStep turns the same tree into the request.
class DebugProtocolTest : public DebugTool {
 public:
  void OnUpdate() override;

 private:
  enum class Exec { NONE = 0, SEND = 1, CLOSE = 2 };
  using Param = InputParamInfo::Ptr;
  using PARAM_TYPE = InputParamInfo::PARAM_TYPE;

  void Initialize();
  Step MainStep() override;
  Step SendStep();
  void InputProtID(const std::string& text);
  void ShowResult(bool isShown);

  void AddRows(const Param& parent, int depth);
  void BindRow(Node& row, const Param& parent, const Param& param);
  void UpdateEditingInput(Param tapped);  // null for none

  // The root is an ARRAY, so the request goes out as an object with named members. It has no row
  // of its own and so can be neither selected nor deleted.
  const Param m_InputList = std::make_shared<InputParamInfo>(PARAM_TYPE::ARRAY);
  Param m_EditingInputObj;  // gets what the type buttons add
  std::vector<std::pair<Param, Ref<Image>>> m_Rows;
  bool m_HasChanged = false;  // the rows are made anew outside their own handlers

  Ref<InputField> m_ProtIDInput;
  Ref<Node> m_InputParamContents, m_DialogObj;
  Ref<UIOCommonButton> m_ViewOutputButton;
  Ref<Label> m_DialogWndTxt;
  int m_ProtID = 0;
  Exec m_Exec = Exec::NONE;
};

ENGINE_COMPONENT(DebugProtocolTest);

void DebugProtocolTest::Initialize() {
  const Ref<Node> window = m_UIObj->Need("Window");
  BindButton(m_UIObj, "OKButton", m_Exec, Exec::SEND);
  BindButton(m_UIObj, "CancelButton", m_Exec, Exec::CLOSE);
  // A tap beside the rows drops the selection, so the next type button adds to the root again.
  for (const Ref<Node>& ground : {m_Canvas->Need("Back"), window->Need("InputListScroll")})
    ground->Get<UIOCommonButton>()->SetOnClick([this] { UpdateEditingInput(nullptr); });
  m_ProtIDInput = window->Need<InputField>("InputIDField");
  m_ProtIDInput->SetOnEnd([this](const std::string& text) { InputProtID(text); });
  m_InputParamContents = window->Need("InputListScroll/Viewport/Content");

  for (const PARAM_TYPE type : {PARAM_TYPE::INT, PARAM_TYPE::STRING, PARAM_TYPE::LIST, PARAM_TYPE::ARRAY}) {
    // Buttons are numbered from 1 and the types from 0: INT is on Button1, ARRAY on Button4.
    const auto button =
        window->Need<UIOCommonButton>(Format("InputParamTypes/Button{0}", static_cast<int>(type) + 1));
    button->Need<Label>("Text")->SetText(InputParamInfo::GetTypeStr(type));
    button->SetOnClick([this, type] {
      (m_EditingInputObj ? m_EditingInputObj : m_InputList)->AddElement(type);
      m_HasChanged = true;
    });
  }

  m_DialogObj = window->Need("Dialog");
  m_DialogWndTxt = m_DialogObj->Need<Label>("WindowA/Viewport/Content/Text");
  m_DialogObj->Need<UIOCommonButton>("LogCopyButton")->SetOnClick([this] {
    Util::CopyString(m_DialogWndTxt->Text());
  });
  m_ViewOutputButton = window->Need<UIOCommonButton>("ViewOutputButton");
  m_ViewOutputButton->SetOnClick([this] { ShowResult(!m_DialogObj->Active()); });
}

Step DebugProtocolTest::MainStep() {
  Initialize();
  return ServeCommands(m_Exec, [this] { return SendStep(); }, BackKey::CLOSES);
}

// --- Sending ---

void DebugProtocolTest::InputProtID(const std::string& text) {
  const std::optional<int> number = ReadInt(text);
  m_ProtID = number.value_or(m_ProtID);
  if (!number) m_ProtIDInput->SetText("");
}

Step DebugProtocolTest::SendStep() {
  // Values and the protocol ID are stored when an edit ends, so an open field must be closed
  // before the tree is read.
  if (const Ref<InputField> field = InputField::Current()) field->EndEdit();
  ShowResult(false);
  m_ViewOutputButton->GetNode()->SetActive(false);
  // An empty request is sent as one int, dummy = 0. It joins the tree and shows up as a row, which
  // the tester may delete.
  if (m_InputList->m_Elements.empty()) {
    const Param dummy = m_InputList->AddElement(PARAM_TYPE::INT);
    dummy->m_ParamName = "dummy";
    dummy->SetValue("0");
  }
  // Brings in the row of the dummy and refills the fields from the tree, where an int that could
  // not be read has no value and shows as blank.
  m_HasChanged = true;
  if (m_ProtID < 1 || !m_InputList->CheckInputInfo()) {
    co_await ShowDialog(
        "不正な入力パラメータがあります\n・プロトコルIDが空欄\n・パラメータの名前が空欄\n"
        "・intパラメータに文字列を入力している\nなど\n\n再度入力をご確認ください");
    co_return;
  }
  DBConnect* connect = DBConnect::Get();
  co_await Connecting(connect->DebugProtocolTest(m_InputList->ToObject(), m_ProtID));
  m_DialogWndTxt->SetText(connect->m_ResponseJson ? ReplyToText(connect->m_ResponseJson) : connect->m_Error);
  m_ViewOutputButton->GetNode()->SetActive(true);
  ShowResult(true);
  m_DialogObj->Need<ScrollArea>("WindowA/Viewport")->SetVerticalPosition(1);
}

// The label names what the next tap will do: it offers to close while the dialog is open.
void DebugProtocolTest::ShowResult(bool isShown) {
  m_DialogObj->SetActive(isShown);
  m_ViewOutputButton->Need<Label>("Text")->SetText(isShown ? "閉じる" : "結果表示");
}

// --- The rows: each parameter, and below it its members, indented ---

void DebugProtocolTest::OnUpdate() {
  // The flag is cleared before the work, and several changes between two updates cost one rebuild.
  // Handlers leave the rebuild to this method because the delete button would otherwise destroy
  // the row whose handler is still running.
  if (!std::exchange(m_HasChanged, false)) return;
  for (const Ref<Node>& row : m_InputParamContents->Children()) {
    row->SetActive(false);
    Destroy(row);
  }
  // Must come before AddRows, which numbers the rows by the size of m_Rows.
  m_Rows.clear();
  AddRows(m_InputList, 0);
  UpdateEditingInput(m_EditingInputObj);
}

// Goes depth first, so the members of a row stand right below it, ahead of its next sibling.
void DebugProtocolTest::AddRows(const Param& parent, int depth) {
  constexpr float INDENT = 40;
  constexpr int DEEPEST = 8;  // that leaves room for the fields
  for (const Param& param : parent->m_Elements) {
    const Ref<Node> row = Instantiate(LoadTemplate("Prefab/Debug/ParamRow"), m_InputParamContents);
    Util::TakeLayer(*row);
    row->SetName(Format("Param{0}", m_Rows.size() + 1));
    const Ref<Node> container = row->Need("Container");
    const float indent = INDENT * static_cast<float>(std::min(depth, DEEPEST));
    // The width shrinks by the indent and the position moves by half of it, which keeps the right
    // edge in place if the pivot is central. Depth 2 gives 80 less width and a shift of 40; from
    // depth 8 on the indent stays at 320.
    container->SetWidth(container->Width() - indent);
    container->SetAnchoredX(container->AnchoredPosition().x + indent / 2);
    m_Rows.emplace_back(param, container->Need<Image>("Ground"));
    BindRow(*container, parent, param);
    AddRows(param, depth + 1);
  }
}

void DebugProtocolTest::BindRow(Node& row, const Param& parent, const Param& param) {
  row.Need<Label>("Type")->SetText(InputParamInfo::GetTypeStr(param->m_ParamType));
  row.Get<UIOCommonButton>()->SetOnClick([this, param] { UpdateEditingInput(param); }).SetDragDistance(true);
  row.Need<UIOCommonButton>("DeleteButton")->SetOnClick([this, parent, param] {
    std::erase(parent->m_Elements, param);
    // The selection may be the deleted parameter or lie inside it; if kept, it would take
    // additions that are neither shown nor sent.
    m_EditingInputObj = nullptr;
    m_HasChanged = true;
  });
  // Returns the field so that the caller adds its handler after SetText, and filling a row does
  // not write back to the tree.
  const auto bindField = [&](const std::string& name, bool isShown, const std::string& text) {
    const Ref<InputField> field = row.Need<InputField>(name + "Field");
    field->GetNode()->SetActive(isShown);
    field->SetText(text);
    field->Need<UIOCommonButton>(name + "Btn")->SetOnClick([this, field, param] {
      field->Focus();
      UpdateEditingInput(param);
    });
    return field;
  };
  bindField("InputName", parent->m_ParamType != PARAM_TYPE::LIST, param->m_ParamName)
      ->SetOnChange([param](const std::string& text) { param->m_ParamName = text; });
  // Stored at the end of the edit and not at each change, as SetValue drops what does not read as
  // an int, such as a lone minus sign.
  bindField("InputValue", param->IsInputOne(), param->m_ParamValue.value_or(""))
      ->SetOnEnd([param](const std::string& text) { param->SetValue(text); });
}

void DebugProtocolTest::UpdateEditingInput(Param tapped) {
  // A tapped int or string is marked but not stored, for it can have no members; additions then go
  // to the root.
  m_EditingInputObj = tapped && !tapped->IsInputOne() ? tapped : nullptr;
  for (const auto& [param, ground] : m_Rows)
    ground->SetColor(param == tapped ? EditRow::CURRENT : EditRow::PLAIN);
}

}  // namespace game
