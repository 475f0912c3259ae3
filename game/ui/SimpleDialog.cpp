/*
 * Runs a dialog that has five windows in its scene and shows one of them. SetUp binds the windows,
 * the setters store what is asked, and Drive picks the window by dialogType_, fills it and waits.
 * The button handlers and the waiting loop meet in result: a handler writes it, and the loop ends
 * when it is no longer NONE or the back key is pressed. Fill reads the stored values once, so the
 * setters belong before Drive.
 */
#include "game/ui/SimpleDialog.h"

#include "engine/ui/Image.h"
#include "game/assets/data/Address.h"
#include "game/card/data/MCard.h"
#include "game/frame/ScreenParts.h"
#include "game/home/data/MPoster.h"
#include "game/master/MUtility.h"
#include "game/master/MasterData.h"
#include "game/ui/Caption.h"
#include "game/ui/DialogWindowAnim.h"
#include "game/ui/ImageControl.h"
#include "game/ui/UIOCommonButton.h"
#include "game/util/ScreenPoints.h"

namespace game {

ENGINE_COMPONENT(SimpleDialog);

// --- The windows ---

struct SimpleDialog::Parts {
  const char *root, *frame;
  const char *title, *info, *ok, *cancel, *third;  // below the frame; null for what it lacks
};

namespace {

constexpr char OK_BUTTON[] = "Btn_OK/button_036_normal", CANCEL_BUTTON[] = "Btn_Cancel/button_038_normal";

// An empty text leaves the caption that the button already has. With any other text the button
// must exist.
void Write(const Ref<UIOCommonButton>& button, const std::string& text) {
  if (!text.empty()) button->Get<Caption>()->SetText(text);
}

// Texts may come with a blank line at either end.
std::string Message(std::vector<std::string> lines) {
  const auto isBlank = [](const std::string& line) { return TrimBlanks(line).empty(); };
  // Drops at most one blank line at each end. The list is checked for emptiness again because a
  // single blank line is already gone by then.
  if (!lines.empty() && isBlank(lines.front())) lines.erase(lines.begin());
  if (!lines.empty() && isBlank(lines.back())) lines.pop_back();
  return Join(lines, "\n");
}

}  // namespace

void SimpleDialog::SimpleDialogBase::SetActive(bool isActive) {
  if (tf) tf->SetActive(isActive);
}

Step SimpleDialog::SimpleDialogBase::WindowAnim(std::string state) const {
  return DialogWindowAnim::Play(tf, anim, std::move(state));
}

void SimpleDialog::SetUp() {
  DialogScene::SetUp();
  // The strings follow the order of the fields in Parts: root, frame, title, info, ok, cancel,
  // third.
  dialog_base_ = Bind({"dialog_base", "basewin", "name/dialogTitle", "thissentence", OK_BUTTON, CANCEL_BUTTON,
                       "CommonButton/button_038_normal"});
  playInductionDialog_ = Bind({"PlayInductionDialog", "window_011", "label/txt_Title", "Info/txt_Info",
                               OK_BUTTON, CANCEL_BUTTON, nullptr});
  reqOpenStory = Bind({"ReqOpenStory", "window_011", "Episode/txt_Episode", "Requirement/txt_Info2",
                       OK_BUTTON, CANCEL_BUTTON, "Btn_Release/button_036_normal"});
  eventEndDialog = Bind({"EventEndDialog", "window_011", "label/txt_Title", "Info/txt_Info",
                         "Btn_OK/button_037_normal", nullptr, nullptr});
  cardIconDialog =
      Bind({"CharaChange_Check", "window_001", nullptr, "txt_Info", OK_BUTTON, CANCEL_BUTTON, nullptr});
}

// The root is sought below the dialog canvas, the frame below the root, and the rest below the
// frame. Root, frame, info and ok have to be given; title, cancel and third may be null and then
// stay empty in the window.
SimpleDialog::Window SimpleDialog::Bind(const Parts& parts) const {
  Window window;
  window.tf = Need(std::string("UICanvas/UIO_Dialog/") + parts.root);
  window.frame = window.tf->Need(parts.frame);
  window.anim = window.frame->Need<Animator>("");
  window.info = window.frame->Need<Label>(parts.info);
  if (parts.title) window.title = window.frame->Need<Label>(parts.title);
  const auto button = [&window](const char* path) {
    return path ? window.frame->Need<UIOCommonButton>(path) : nullptr;
  };
  window.ok = button(parts.ok);
  window.cancel = button(parts.cancel);
  window.third = button(parts.third);
  return window;
}

// Returns the member itself, not a copy, because Fill and AnswerBack tell the windows apart by
// address. Types not named here, CHECK and COMMON among them, use dialog_base_.
SimpleDialog::Window& SimpleDialog::WindowOfType() {
  switch (dialogType_) {
    case DialogType::CHECK2:
      return playInductionDialog_;
    case DialogType::NORMAL2:
    case DialogType::NORMAL4:
      return reqOpenStory;
    case DialogType::NORMAL3:
      return eventEndDialog;
    case DialogType::CARD_ICON:
    case DialogType::POSTER:
      return cardIconDialog;
    default:
      return dialog_base_;
  }
}

// --- What is asked ---

void SimpleDialog::SetType(DialogType type) {
  // For CHECK and COMMON this overwrites both button texts, so texts of one's own have to be set
  // after the type.
  dialogType_ = type;
  if (type == DialogType::CHECK || type == DialogType::COMMON) SetYesNoBtnText("OK", "取消");
}

void SimpleDialog::SetText(std::string title, std::vector<std::string> lines) {
  title_ = std::move(title);
  texts_ = std::move(lines);
}

void SimpleDialog::SetText(const ConstText::DialogText& text) {
  SetText(text.title, text.texts);
}

void SimpleDialog::SetYesNoBtnText(std::string yes, std::string no) {
  okBtnText_ = std::move(yes);
  noBtnText_ = std::move(no);
}

void SimpleDialog::SetOkBtnText(std::string text) {
  okBtnText_ = std::move(text);
}

void SimpleDialog::SetCommonBtnText(std::string text) {
  CommonBtnText_ = std::move(text);
}

// Acts at once and on dialog_base_ only, so SetUp must have bound the window. A height of 0 or
// less changes nothing.
void SimpleDialog::SetWindowHi(int height) {
  if (height > 0) dialog_base_.frame->SetHeight(static_cast<float>(height));
}

void SimpleDialog::SetActiveBackGround(bool isActive) {
  Need("Camera/BackGround")->SetActive(isActive);
}

void SimpleDialog::SetFront() {
  m_BlurCamera->SetDepth(98);
  m_UICamera->SetDepth(99);
}

void SimpleDialog::SetSvrAssetManager(std::shared_ptr<SvrAssetManager> loader) {
  svrAssetManager = std::move(loader);
}

// For a POSTER dialog the same field holds the id of the poster.
void SimpleDialog::SetCardId(int card_id, int image_no) {
  DialogCardId = card_id;
  DialogImageNo = image_no;
}

void SimpleDialog::Fill(Window& window) {
  // Makes a click handler that stores the given answer. It changes nothing else; the loop in Drive
  // notices the change in a later frame.
  const auto answer = [this](Result answer) { return [this, answer] { result = answer; }; };
  const bool isStory = &window == &reqOpenStory;
  // With isNoGolden the two buttons trade answers, and in dialog_base_ their texts as well, so
  // that the main button there says and means no.
  window.ok->SetOnClick(answer(isNoGolden ? Result::NG : Result::OK));
  if (window.cancel) window.cancel->SetOnClick(answer(isNoGolden ? Result::OK : Result::NG));
  if (window.third) window.third->SetOnClick(answer(isStory ? Result::OK : Result::COMMON));

  // The lines for eventEndDialog are joined without breaks; it gets them from the "|" signs
  // replaced further down.
  std::string text = Join(texts_, &window == &eventEndDialog ? "" : "\n");
  if (&window == &dialog_base_) {
    text = Message(texts_);
    Write(window.ok, isNoGolden ? noBtnText_ : okBtnText_);
    Write(window.cancel, isNoGolden ? okBtnText_ : noBtnText_);
    Write(window.third, CommonBtnText_);
    PlaceButtons();
  } else if (isStory) {
    // The story window shows either its ok button alone, or cancel together with the third button,
    // which then answers OK.
    const bool isRelease = dialogType_ == DialogType::NORMAL4;
    Write(window.third, okBtnText_);
    window.ok->GetNode()->SetActive(!isRelease);
    window.cancel->GetNode()->SetActive(isRelease);
    window.third->GetNode()->SetActive(isRelease);
  } else if (dialogType_ == DialogType::CARD_ICON) {
    // The text from the master data takes the place of the caller's lines, here and for posters.
    text = MasterData::Texts().card_change_check();
    ShowCard();
  } else if (dialogType_ == DialogType::POSTER) {
    text = MasterData::Texts().poster_change_check();
    ShowPoster();
  }

  // The button that would say yes is greyed out but still answers: a click gives DISABLE, which
  // closes the dialog and counts as no. In the story window that is the third button, as ok is
  // hidden there.
  if (bDisableButton && (dialogType_ == DialogType::CHECK || dialogType_ == DialogType::NORMAL4)) {
    const Ref<UIOCommonButton> button = isStory ? window.third : window.ok;
    button->SetOnDisableClick(answer(Result::DISABLE)).SetDisable(true);
  }
  // Messages quote what players have written, so they show every sign.
  const auto broken = [&](const std::string& words) {
    // Everywhere but in dialog_base_ a "|" stands for a line break.
    return &window == &dialog_base_ ? words : ReplaceAll(words, "|", "\n");
  };
  if (window.title) window.title->SetText(broken(title_));
  window.info->SetText(broken(text));
  MakeRoom(*window.frame, *window.info);
}

// One to three, around the middle; the main one stands right.
void SimpleDialog::PlaceButtons() {
  const int count = dialogType_ == DialogType::COMMON ? 3 : dialogType_ == DialogType::CHECK ? 2 : 1;
  const float width = count == 3 ? 200 : 280, gap = count == 3 ? 20 : 80;
  // Three buttons are 220 apart and stand at 220, 0 and -220; two are 360 apart, at 180 and -180;
  // a single one stands at 0.
  float x = static_cast<float>(count - 1) * (width + gap) / 2;
  int left = count;
  for (const Ref<UIOCommonButton>& button : {dialog_base_.ok, dialog_base_.cancel, dialog_base_.third}) {
    const Ref<Node> place = button->GetNode()->Parent();
    // Counts down while it goes through ok, cancel and third: with a count of 2 the first two show
    // and the third is hidden. The holder is switched and moved, not the button in it.
    place->SetActive(left-- > 0);
    place->SetWidth(width);
    place->SetAnchoredX(x);
    x -= width + gap;
  }
}

void SimpleDialog::ShowCard() {
  const Ref<Node> cell =
      cardIconDialog.frame->Need("Chara/GachaResultIcon/Card/icon_002_charathum/IconButton");
  const auto card = MasterData::Find(&MasterData::mCard, DialogCardId);
  // With an unknown id the text and buttons still work; only the picture is left as it is.
  if (!card) return;
  cell->Need<ImageControl>("imgctl_006")->Change(card->rarity);
  LoadAddressableCardIcon(svrAssetManager, cell->Need<RawImage>("Button/Normal"), DialogCardId,
                          DialogImageNo);
}

void SimpleDialog::ShowPoster() {
  // The holders are swapped before the lookup, so an unknown poster does not leave the card
  // showing.
  cardIconDialog.frame->Need("Chara")->SetActive(false);
  cardIconDialog.frame->Need("Poster")->SetActive(true);
  const auto poster = MasterData::Find(&MasterData::mPoster, DialogCardId);
  if (!poster) return;
  LoadAddressableTexture(svrAssetManager, cardIconDialog.frame->Need<RawImage>("Poster/Still"),
                         Address::StoryStillThumb(poster->thumb_id));
}

// --- What is answered ---

Step SimpleDialog::Drive() {
  Window& window = WindowOfType();
  for (Window* one : {&dialog_base_, &playInductionDialog_, &reqOpenStory, &eventEndDialog, &cardIconDialog})
    one->SetActive(one == &window);
  // Cleared before the handlers are attached, or an answer left from before would end the loop at
  // once. A click during the opening animation counts, since nothing resets it afterwards.
  result = Result::NONE;
  Fill(window);
  // The veil is not awaited, so it fades while the window's own animation runs.
  m_Veil->Play("In", 0);
  co_await window.InAnim();
  while (result == Result::NONE && !Util::IsPressEscape()) co_await NextFrame();
  // NONE after the loop can only mean the back key. OK and COMMON count as yes for the sound.
  const bool isNo =
      result == Result::NONE ? AnswerBack(window) : result == Result::NG || result == Result::DISABLE;
  PlaySe(isNo ? Se::CANCEL : Se::CHOICE);
  m_Veil->Play("Out", 0);
  co_await window.OutAnim();
}

// The back key means no where there is a button for it. Only stories take it for an answer: the others tell
// it apart from a touch.
bool SimpleDialog::AnswerBack(const Window& window) {
  // A cancel button that exists but is hidden does not count. So the back key gives NG for
  // NORMAL4, where cancel shows, and OK for NORMAL2, where it does not.
  const bool isNo = window.cancel && window.cancel->GetNode()->ActiveInTree();
  if (&window == &reqOpenStory) result = isNo ? Result::NG : Result::OK;
  isOptionSystem_Escape = isNo && &window == &dialog_base_;
  return isNo;
}

}  // namespace game
