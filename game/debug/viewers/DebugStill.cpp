// Pages through the stills of the stories and their variants, and tells whether the gallery has a thumbnail.
#include "engine/ui/Image.h"
#include "game/assets/SvrAssetManager.h"
#include "game/assets/data/Address.h"
#include "game/debug/kit/DebugTool.h"
#include "game/debug/kit/DigitPicker.h"
#include "game/debug/kit/Stepper.h"
#include "game/debug/viewers/data/StillInfo.h"
#include "game/frame/ScreenParts.h"
#include "game/player/Tables.h"
#include "game/util/Pictures.h"

namespace game {

// Buttons only store a command in m_MainExec, and MainStepLoop() carries it out. Everything shown
// follows from m_StillIndex: UpdateStill() writes the texts, while LoadStill() fetches the
// pictures and runs only on request, in automatic mode or after a dialog.
class DebugStill : public DebugTool {
 private:
  enum class MainExec {
    NONE,
    CLOSE,
    NUMBER_PLUS,
    NUMBER_MINUS,
    NUMBER_PLUS10,
    NUMBER_MINUS10,
    DIFF_PLUS,
    DIFF_MINUS,
    HIDE,
    APPER,
    LOAD,
    AUTO_LOAD,
    EXPAND,
    INPUT_ID,
    INPUT_FILENAME
  };
  enum class InputExec { NONE, CLOSE, DECIDE };
  static constexpr int LONG_STEP = 10;

  // Finds a still by one of its numbers.
  struct InputDialog {
    void Bind(Node& part, std::string_view pickerPath, int StillInfo::* number,
              const std::vector<StillInfo>& stills);
    // Shows the value, then looks it up and sets StillIndex, which stays empty when no still has
    // that number.
    void Enter(std::int64_t value);  // as far as the digits reach

    Ref<Node> Tf;
    Ref<DigitPicker> Picker;
    // Says which number of a still this dialog compares, so that one piece of code serves both the
    // ID and the filename dialog.
    int StillInfo::* Number = nullptr;
    // Points at the viewer's own list, which is still empty when Bind() stores the address and is
    // filled later by InitMain().
    const std::vector<StillInfo>* Stills = nullptr;
    std::optional<int> StillIndex;  // of the first that matches
    InputExec Exec = InputExec::NONE;
  };

  void SetUp() override;
  Step MainStep() override;
  void InitMain();
  void BindButtons();
  Step MainStepLoop();
  void Move(int step);
  void UpdateDiff(int step);
  void Select(int index);
  Step InputStep(InputDialog* dialog);

  void UpdateStill();
  void LoadStill();
  void ShowThumb(TexturePtr texture, std::string message);
  void ApplyExpandMode();

  Ref<Canvas> m_StillCanvas;
  Ref<RawImage> m_StillRawImg, m_ThumbRawImg;
  InputDialog m_InputIdDialog, m_InputFilenameDialog;

  std::vector<StillInfo> m_StillInfoList;
  int m_StillIndex = 0;
  bool m_IsAutoLoad = false, m_IsExpandMode = false;
  MainExec m_MainExec = MainExec::NONE;
};

ENGINE_COMPONENT(DebugStill);

void DebugStill::SetUp() {
  DebugTool::SetUp();
  m_StillCanvas = Need<Canvas>("StillCanvas");
  m_StillRawImg = m_StillCanvas->Need<RawImage>("Still");
  m_ThumbRawImg = m_UIObj->Need<RawImage>("Thumb");
  m_InputIdDialog.Bind(*m_Canvas->Need("InputID"), "Window/ID", &StillInfo::still_id, m_StillInfoList);
  m_InputFilenameDialog.Bind(*m_Canvas->Need("InputFilename"), "Window/Filename", &StillInfo::image_id,
                             m_StillInfoList);
}

Step DebugStill::MainStep() {
  InitMain();
  co_await ServeCommands(m_MainExec, [this] { return MainStepLoop(); }, BackKey::CLOSES);
}

// The list has to come first, since the steps after it depend on its size and content. Only texts
// are shown at this point; no picture is loaded yet.
void DebugStill::InitMain() {
  m_StillInfoList = StillInfo::CraeteStillList(OrEmpty(MasterData::Get()->mStoryStillConstData));
  // With exactly ten stills, a step of ten round the list would end on the same still, so the
  // buttons appear from eleven on.
  for (const char* path : {"Number/Plus10", "Number/Minus10"})
    m_UIObj->Need(path)->SetActive(m_StillInfoList.size() > LONG_STEP);
  UpdateStill();
  ApplyExpandMode();
  BindButtons();
}

void DebugStill::BindButtons() {
  // This button belongs to the still's canvas and not to m_UIObj, so it can still be pressed after
  // HIDE has switched m_UIObj off. It is the way to get the controls back.
  BindButton(m_StillCanvas->GetNode(), "Back", m_MainExec, MainExec::APPER);
  BindButton(m_UIObj, "CloseButton", m_MainExec, MainExec::CLOSE);
  BindButton(m_UIObj, "HideButton", m_MainExec, MainExec::HIDE);
  BindButton(m_UIObj, "ExpandButton", m_MainExec, MainExec::EXPAND);
  BindButton(m_UIObj, "LoadButton", m_MainExec, MainExec::LOAD);
  BindButton(m_UIObj, "AutoLoadButton", m_MainExec, MainExec::AUTO_LOAD);
  BindButton(m_UIObj, "InputIDButton", m_MainExec, MainExec::INPUT_ID);
  BindButton(m_UIObj, "InputFilenameButton", m_MainExec, MainExec::INPUT_FILENAME);
  BindStep(m_UIObj, "Name/DiffPlus", m_MainExec, MainExec::DIFF_PLUS);
  BindStep(m_UIObj, "Name/DiffMinus", m_MainExec, MainExec::DIFF_MINUS);
  BindStep(m_UIObj, "Number/Plus", m_MainExec, MainExec::NUMBER_PLUS);
  BindStep(m_UIObj, "Number/Minus", m_MainExec, MainExec::NUMBER_MINUS);
  BindStep(m_UIObj, "Number/Plus10", m_MainExec, MainExec::NUMBER_PLUS10);
  BindStep(m_UIObj, "Number/Minus10", m_MainExec, MainExec::NUMBER_MINUS10);
}

Step DebugStill::MainStepLoop() {
  switch (m_MainExec) {
    case MainExec::NUMBER_PLUS:
      Move(1);
      break;
    case MainExec::NUMBER_MINUS:
      Move(-1);
      break;
    case MainExec::NUMBER_PLUS10:
      Move(LONG_STEP);
      break;
    case MainExec::NUMBER_MINUS10:
      Move(-LONG_STEP);
      break;
    case MainExec::DIFF_PLUS:
      UpdateDiff(1);
      break;
    case MainExec::DIFF_MINUS:
      UpdateDiff(-1);
      break;
    case MainExec::HIDE:
      m_UIObj->SetActive(false);
      break;
    case MainExec::APPER:
      m_UIObj->SetActive(true);
      break;
    case MainExec::LOAD:
      LoadStill();
      break;
    case MainExec::AUTO_LOAD:
      m_IsAutoLoad = !m_IsAutoLoad;
      m_UIObj->Need("AutoLoadButton/CheckBox/Check")->SetActive(m_IsAutoLoad);
      // Switching it on loads the current still at once; after that Select() loads at each move.
      if (m_IsAutoLoad) LoadStill();
      break;
    case MainExec::EXPAND:
      m_IsExpandMode = !m_IsExpandMode;
      ApplyExpandMode();
      break;
    case MainExec::INPUT_ID:
      // The dialog runs inside this command, so the main commands wait until it has been closed.
      co_await InputStep(&m_InputIdDialog);
      break;
    case MainExec::INPUT_FILENAME:
      co_await InputStep(&m_InputFilenameDialog);
      break;
    default:
      break;
  }
}

// --- Choosing ---

void DebugStill::Move(int step) {
  Select(WrappedIndex(m_StillIndex, step, m_StillInfoList.size()));
}

void DebugStill::UpdateDiff(int step) {
  // Select() reads nothing from an empty list, but StepDiff() is given an index into it, so the
  // case is stopped here.
  if (!m_StillInfoList.empty()) Select(StillInfo::StepDiff(m_StillInfoList, m_StillIndex, step));
}

// The common end of stepping by number and by variant. The texts always follow the index, the
// pictures only in automatic mode.
void DebugStill::Select(int index) {
  m_StillIndex = index;
  UpdateStill();
  if (m_IsAutoLoad) LoadStill();
}

void DebugStill::InputDialog::Bind(Node& part, std::string_view pickerPath, int StillInfo::* number,
                                   const std::vector<StillInfo>& stills) {
  Tf = &part;
  Number = number;
  Stills = &stills;
  Picker = part.Need<DigitPicker>(pickerPath);
  // The picker's steps go through Enter() as well, so each is limited and looked up just like a
  // number set from outside. The handler keeps this dialog's address, so the dialog must stay
  // where it is.
  Picker->SetOnStep([this](int step) { Enter(Picker->Value() + step); });
  BindButton(Tf, "Window/BackButton", Exec, InputExec::CLOSE);
  BindButton(Tf, "Window/StartButton", Exec, InputExec::DECIDE);
}

void DebugStill::InputDialog::Enter(std::int64_t value) {
  // The largest number that the digits can show: four digits give 10^4 - 1 = 9999, so 10000 is
  // shown as 9999 and -1 as 0. Rounding keeps a power that comes out a hair too small from losing
  // one.
  const std::int64_t most = std::llround(std::pow(10.0, Picker->DigitCount())) - 1;
  Picker->Show(std::clamp<std::int64_t>(value, 0, most));
  const auto found = std::ranges::find(*Stills, Picker->Value(), Number);
  // Emptied before the result is looked at, or the match of an earlier number could still be
  // confirmed.
  StillIndex.reset();
  if (found != Stills->end()) StillIndex = static_cast<int>(found - Stills->begin());
  Tf->Need<Label>("Window/StillName/StillNameText")
      ->SetText(StillIndex ? found->name : "該当スチルなし(リスト上は)");
}

// Shows the dialog until it is closed or a listed still is confirmed. Closing leaves the current
// still as it was.
Step DebugStill::InputStep(InputDialog* dialog) {
  dialog->Tf->SetActive(true);
  // Starts from the current still's number, so the dialog opens with a match. An empty list starts
  // from 0 and finds nothing.
  dialog->Enter(m_StillInfoList.empty() ? 0 : m_StillInfoList[m_StillIndex].*dialog->Number);
  bool isOk = false;
  while (!isOk) {
    // Cleared before the wait, so that what is read after it was pressed during that frame.
    dialog->Exec = InputExec::NONE;
    co_await NextFrame();
    if (dialog->Exec == InputExec::CLOSE || Util::IsPressEscape()) break;
    // Confirming a number without a still changes nothing and the dialog stays open. This is also
    // what makes it valid to read StillIndex after the loop.
    isOk = dialog->Exec == InputExec::DECIDE && dialog->StillIndex;
  }
  dialog->Tf->SetActive(false);
  if (!isOk) co_return;
  m_StillIndex = *dialog->StillIndex;
  UpdateStill();
  // Loads whatever m_IsAutoLoad says, unlike Select(), because confirming a number is itself the
  // request to see it.
  LoadStill();
}

// --- Showing ---

void DebugStill::UpdateStill() {
  // Without stills the variant buttons are hidden too; the texts then keep what they had.
  const bool isExistDiff = !m_StillInfoList.empty() && m_StillInfoList[m_StillIndex].IsExistDiff();
  for (const char* path : {"Name/DiffPlus", "Name/DiffMinus"}) m_UIObj->Need(path)->SetActive(isExistDiff);
  if (m_StillInfoList.empty()) return;
  const StillInfo& still = m_StillInfoList[m_StillIndex];
  // Counted from 1 for the reader: index 0 of 120 stills reads "(  1/120)".
  m_UIObj->Need<Label>("Number/Text")
      ->SetText(Format("({0,3}/{1,3}) {2,4} : {3}", m_StillIndex + 1, m_StillInfoList.size(), still.still_id,
                       Address::StoryStill(still.image_id)));
  m_UIObj->Need<Label>("Name/Text")->SetText(still.name);
}

void DebugStill::LoadStill() {
  if (m_StillInfoList.empty()) return;
  const StillInfo& still = m_StillInfoList[m_StillIndex];
  // Drops what was reserved for the still before, so that its thumbnail does not turn up beside
  // this one when stills are changed quickly.
  m_Reserve.RemoveAll();
  // Stands in until the new picture is there, so the previous still is not taken for this one.
  m_StillRawImg->SetTexture(Util::LoadDefaultSprite()->texture);
  LoadAddressableTexture(OwnLoader(), m_StillRawImg, Address::StoryStill(still.image_id));

  const TexturePtr white = Util::LoadWhiteSprite()->texture;
  // A still that the gallery leaves out is not asked for a thumbnail. The plain message tells this
  // case from the red one below, where a thumbnail is expected but its data cannot be loaded.
  if (!still.is_gallery) return ShowThumb(white, "ギャラリーに\nサムネイルを\n表示しない\nスチルです");
  m_Reserve.Add(OwnLoader()->ReserveLoadTexture(
      Address::StoryStillThumb(still.image_id), [this](const TexturePtr& thumb) { ShowThumb(thumb, ""); },
      [this, white] {
        ShowThumb(white, InRed("ギャラリーに\nサムネイルを\n表示するスチル\nですがデータが\n存在しません"));
      }));
}

void DebugStill::ShowThumb(TexturePtr texture, std::string message) {
  // Picture and message are set together, so an empty message clears the one left by the still
  // before.
  m_ThumbRawImg->SetTexture(std::move(texture));
  m_ThumbRawImg->Need<Label>("Message")->SetText(std::move(message));
}

// Takes both the check mark and the scaling from m_IsExpandMode. InitMain() calls it too, so the
// two agree before the first tap.
void DebugStill::ApplyExpandMode() {
  m_UIObj->Need("ExpandButton/CheckBox/Check")->SetActive(m_IsExpandMode);
  m_StillCanvas->SetScaling(m_IsExpandMode ? Canvas::Scaling::EXPAND : Canvas::Scaling::COVER);
}

}  // namespace game
