/*
 * Runs the talk, narration and floating windows of a story scene: which one shows, who speaks,
 * what is typed and how far the panel has faded. Callers ask for a window through setWindowType_,
 * while nowWindowType_ is the one on screen; Update brings the two together by fading the old one
 * out, swapping, and fading the new one in. A page goes from SetTalkText or AddTalkText into a
 * TextMessage, UpdateTalkText types it, and SetEndText then shows the mark for going on. Speaker
 * or floating mode must be set before the text, because the text goes to whatever setWindowType_
 * names.
 */
#include "game/story/stage/StoryTalkWindowManager.h"

#include <algorithm>

#include "engine/base/Number.h"
#include "engine/base/Text.h"
#include "engine/render/Material.h"
#include "game/assets/SvrAssetManager.h"
#include "game/master/MasterData.h"
#include "game/story/ControlSound.h"
#include "game/story/StorySubEvent.h"
#include "game/story/cast/StoryCharacter.h"
#include "game/story/data/MStoryCharaData.h"
#include "game/story/stage/StoryScreenFilterManager.h"
#include "game/story/stage/StorySelectWindowManager.h"

namespace game {
namespace {

// The panel is LINE_PITCH * (lines - 1) + PANEL_MARGIN high: 100 for one line, 220 for three, 580
// for MOST_LINES.
constexpr float LINE_PITCH = 60, PANEL_MARGIN = 100;  // of the floating window
constexpr int MOST_LINES = 9;
constexpr float NOVEL_HEIGHT = 600, NOVEL_PITCH = 42, NOVEL_MARGIN = 20;  // margin between messages
constexpr float FUDO_NEXT_ICON_X = 350;

// Indexed by namePlateType_, with entry 0 as the fallback. GetNameMark holds the length of this
// table as a plain 9, so the two must change together.
constexpr const char* NAME_MARKS[] = {"#E8B64C", "#2E9CA8", "#B8C4D9", "#F6C945", "#B08CCB",
                                      "#D9772F", "#F08A7C", "#7DB356", "#3FAE8F"};

void Show(engine::Node* node, bool isShown) {
  // A missing node is passed over, and a node already in the wanted state is left alone.
  if (node && node->Active() != isShown) node->SetActive(isShown);
}

}  // namespace

SubEvent::StoryTalkWindowManager::StoryTalkWindowManager(SubEvent& scene) : scene_(scene) {
  const Ref<engine::Node> talk = scene.Need("FrontCanvas/safe_area/BottomMiddle/MessageWindow");
  const auto bind = [](const Ref<engine::Node>& window) {
    return Window{window->Need<TextMessage>("MessagePanel/TextMessage"),
                  window->Need("MessagePanel/NextIcon"), window->Need<engine::Graphic>("MessagePanelImg")};
  };
  talk_ = bind(talk);
  narration_ = bind(scene.Need("FrontCanvas/safe_area/BottomMiddle/NarrationWindow"));
  // Fade(0) at the end reaches just the panel of nowWindowType_, which starts as TALK, so
  // narration has to be made transparent here.
  narration_.panel->SetAlpha(0);
  talkNamePanel_ = talk->Need("NamePanel");
  talkNameMark_ = talk->Need<engine::Image>("NamePanel/Colour");
  talkNameTextMessage_ = talk->Need<TextMessage>("NamePanel/TextMessage");
  talkMiniFace_ = talk->Need<engine::RawImage>("WindowChara");

  const Ref<engine::Node> floating = scene.Need("FrontCanvas/RectMask/FloatingWindow/MessagePanel");
  // There is no panel to fade. Fade returns before it would touch this null for either floating
  // type.
  floating_ = {floating->Need<TextMessage>("TextMessage"), floating->Need("NextIcon"), nullptr};
  floatingMessagePanel_ = floating;
  floatingWindow_ = scene.Need<engine::Graphic>("FilterCanvas/FloatingWindow");
  floatingWindowEffect_ = scene.Need("FrontEffectShrinkCanvas/ef_event_029");

  // Needs every node above to be bound. FLOATING stands for NOVEL too, as both use floating_.
  ShowParts(WindowType::TALK, false);
  ShowParts(WindowType::NARRATION, false);
  ShowParts(WindowType::FLOATING, false);
  Fade(0);
}

// FLOATING and NOVEL share one Window and so one TextMessage. What one of them sets there, such as
// line distance or box height, stays until the other sets it anew.
SubEvent::StoryTalkWindowManager::Window& SubEvent::StoryTalkWindowManager::Of(WindowType type) {
  return IsFloating(type) ? floating_ : type == WindowType::TALK ? talk_ : narration_;
}
const SubEvent::StoryTalkWindowManager::Window& SubEvent::StoryTalkWindowManager::Of(WindowType type) const {
  return IsFloating(type) ? floating_ : type == WindowType::TALK ? talk_ : narration_;
}

// --- The frame ---

void SubEvent::StoryTalkWindowManager::Update() {
  // A tap counts here if the reader hid the window. One hidden by SetNonActive(false) has
  // userFlag_ off and stays away.
  if (!activeFlag_ && userFlag_ && scene_.isPush_) ComeBack();

  // While the asked-for type differs from the one on screen, the timer runs down even though the
  // window is active.
  const bool changes = activeFlag_ && setWindowType_ != nowWindowType_;
  const float step = scene_.GetTime(1, true);
  if (activeFlag_ && !changes) {
    // Fade stores the new time in timer_, and the cap makes it exactly FADE_TIME, so the test
    // below can end the wait in this same frame.
    if (timer_ < FADE_TIME) Fade(std::min(timer_ + step, FADE_TIME));
    if (timer_ >= FADE_TIME) procFlag_ = false;
  } else {
    if (timer_ > 0) Fade(std::max(timer_ - step, 0.0f));
    // With steps of 0.15 and a full timer, the second frame reaches 0 and swaps, and the next two
    // fade the new window in. procFlag_ isn't cleared at the swap, so whoever waits on it waits
    // for the fade-in too.
    if (timer_ <= 0 && changes) {
      // Hide before show: between FLOATING and NOVEL both calls reach the same nodes, and the
      // other order would leave them hidden.
      ShowParts(nowWindowType_, false);
      nowWindowType_ = setWindowType_;
      ShowParts(nowWindowType_, true);
    } else if (timer_ <= 0) {
      procFlag_ = false;
    }
  }

  for (const Ref<TextMessage>& text : {narration_.text, talk_.text}) {
    // Asking takes the tap away, so one tap opens the dictionary once.
    if (const int word = text->CheckTapDictionary(); word >= 0) scene_.OpenDictionary(word);
    text->UpdateDictionaryWordColor(scene_.dictionaryID_, scene_.GetTime(1, false));
  }
}

void SubEvent::StoryTalkWindowManager::ComeBack() {
  // Uses the tap up, so that it doesn't also count for something else later in the scene.
  scene_.isPush_ = false;
  PlayControlSe(Sound::Se::OPEN);
  SetActive();
  if (scene_.selectWindowManager_->procFlag_) {
    scene_.selectWindowManager_->SetActive();
    // Must follow SetActive, which can show the mark again through ShowParts. nextPageFlag_ is
    // kept, so the mark can return after the choice.
    HideNextIcons();
  }
  scene_.hideFlag_ = false;
  scene_.autoTimer_ = 0;
}

void SubEvent::StoryTalkWindowManager::Fade(float time) {
  timer_ = time;
  const float alpha = time / FADE_TIME;
  // Floating text has no panel, but the timer above still runs for it, so procFlag_ lasts as long
  // as with the other windows.
  if (IsFloating(nowWindowType_)) return;
  Of(nowWindowType_).panel->SetAlpha(alpha);
  if (nowWindowType_ != WindowType::TALK) return;
  talkMiniFace_->SetAlpha(alpha);
  talkNamePanel_->Get<engine::CanvasGroup>()->SetAlpha(alpha);
}

// Texts come and go at once; ground, name plate and face fade in.
void SubEvent::StoryTalkWindowManager::ShowParts(WindowType type, bool isShown) {
  const Window& window = Of(type);
  Show(window.text->GetNode(), isShown);
  // The mark returns with its window if the page had been typed to the end before the window was
  // hidden.
  Show(window.nextIcon, isShown && nextPageFlag_);
  if (type != WindowType::TALK) return;
  // The plate waits for talkerFlag_, which Begin sets, so a new name doesn't show before its first
  // text.
  Show(talkNamePanel_, isShown && talkerFlag_ && !m_TalkName.empty());
  Show(talkMiniFace_->GetNode(), isShown && !miniFaceID_.empty());
}

void SubEvent::StoryTalkWindowManager::SetActive() {
  const bool was_hidden_before = std::exchange(userFlag_, false) && !scene_.hideTalkWindowFlag_;
  if (was_hidden_before) return;
  activeFlag_ = procFlag_ = true;
  // Shows the asked-for type, which may not be nowWindowType_ yet; Update then fades the old panel
  // out first.
  ShowParts(setWindowType_, true);
}

// Texts, marks, plate and face go at once, while the panel fades in Update, which clears procFlag_
// when the timer reaches 0. A reader's hiding keeps the face for the return; otherwise it is
// dropped and must be set again.
void SubEvent::StoryTalkWindowManager::SetNonActive(bool isByReader) {
  activeFlag_ = false;
  userFlag_ = isByReader;
  ShowParts(WindowType::TALK, false);
  ShowParts(WindowType::NARRATION, false);
  ShowParts(WindowType::FLOATING, false);
  procFlag_ = true;
  if (isByReader) {
    PlayControlSe(Sound::Se::CLOSE);
  } else {
    ClearMiniFace();
  }
}

// --- Who talks ---

void SubEvent::StoryTalkWindowManager::SetTalkChara(std::string_view id, std::string_view name) {
  SetTalkChara(std::vector<std::string>{std::string(id)}, name);
}

void SubEvent::StoryTalkWindowManager::SetTalkChara(const std::vector<std::string>& ids,
                                                    std::string_view name) {
  // Keeps the plate hidden until Begin, even if ShowParts runs in between.
  talkerFlag_ = false;
  Show(talkNamePanel_, false);
  SetClearMessage();
  setWindowType_ = WindowType::TALK;

  // No id gives 0, several give MANID_NOT_APPLICABLE, and one is exchanged and read as a number,
  // or 0 if it can't be read. A negative result leaves the name empty, which hides the plate.
  int id = ids.empty() ? 0 : MANID_NOT_APPLICABLE;
  if (ids.size() == 1) id = engine::ReadInt(Exchange(ids[0])).value_or(0);
  m_TalkName = id < 0 ? "" : name;
  talkNameTextMessage_->SetText(m_TalkName, false);
  talkNameMark_->SetColor(GetNameMark(id));

  // The face stays if the same single character goes on talking, so it needn't be set again for
  // each line.
  if (ids.size() != 1 || StoryCharacter::GetCharaID(miniFaceID_) != id) ClearMiniFace();
  // Nothing is visible at 0, so the type can change at once and Update has no fade-out to do.
  if (timer_ <= 0) nowWindowType_ = setWindowType_;
}

engine::Color SubEvent::StoryTalkWindowManager::GetNameMark(int chara_id) {
  const auto row = MasterData::Find(&MasterData::mStoryCharaData, chara_id);
  const int plate = row ? row->namePlateType_ : 0;
  engine::Color color;
  // Plate 3 gives "#F6C945". A character without a row, or a plate outside 1 to 8, gets entry 0.
  engine::Color::Parse(NAME_MARKS[plate > 0 && plate < 9 ? plate : 0], color);
  return color;
}

void SubEvent::StoryTalkWindowManager::SetMiniFace(std::string_view face_id) {
  miniFaceID_ = face_id;
  talkMiniFace_->SetTexture(scene_.m_SoundSvrAssetMgr->GetTexture("wu_" + miniFaceID_));
  // The alpha is still that of the last Fade: the face appears at once in a full talk window and
  // fades in with one that is opening.
  Show(talkMiniFace_->GetNode(), true);
}

void SubEvent::StoryTalkWindowManager::ClearMiniFace() {
  miniFaceID_.clear();
  talkMiniFace_->SetTexture(scene_.clearTexture_);
  Show(talkMiniFace_->GetNode(), false);
}

void SubEvent::StoryTalkWindowManager::SetSepiaMiniFace() {
  // Loaded at the first call and shared from then on.
  static const engine::MaterialPtr SEPIA = engine::LoadMaterial("Story/Material/SepiaTone");
  talkMiniFace_->SetMaterial(SEPIA);
}

void SubEvent::StoryTalkWindowManager::SetGrayMiniFace() {
  static const engine::MaterialPtr GRAY = engine::LoadMaterial("Story/Material/Grayscale");
  talkMiniFace_->SetMaterial(GRAY);
}

void SubEvent::StoryTalkWindowManager::ClearMiniFaceFilter() {
  talkMiniFace_->SetMaterial(nullptr);
}

// --- What is said ---

void SubEvent::StoryTalkWindowManager::SetClearMessage() {
  HideNextIcons();
  nextPageFlag_ = false;
  for (const Window* window : {&talk_, &narration_, &floating_}) window->text->SetText("", false);
}

void SubEvent::StoryTalkWindowManager::Begin(std::string_view page) {
  // Counts the lines that aren't empty, so blank lines add nothing to the time.
  scene_.lowerTime_ = static_cast<float>(TextMessage::CheckLine(page));
  scene_.lowerTimer_ = 0;
  talkerFlag_ = true;
}

void SubEvent::StoryTalkWindowManager::SetTalkText(std::string_view page) {
  Begin(page);
  TextMessage& text = *Of(setWindowType_).text;
  if (!IsFloating(setWindowType_)) {
    Show(talkNamePanel_, activeFlag_ && setWindowType_ == WindowType::TALK && !m_TalkName.empty());
    text.SetText(page, false);
  } else if (setWindowType_ == WindowType::FLOATING) {
    const std::string lines = engine::ReplaceAll(std::string(page), "\r\n", "|");
    const int count =
        underHeightSize_ > 0 ? underHeightSize_ : static_cast<int>(engine::Split(lines, "|").size());
    // A height asked for in SetActiveFloating wins over the number of lines in the page.
    floatingMessagePanel_->SetHeight(LINE_PITCH * static_cast<float>(count - 1) + PANEL_MARGIN);
    // Brings back the template's own line distance, which a novel page replaces with NOVEL_PITCH.
    // It must precede SetText, since each line takes its distance when laid.
    text.ResetText(text.LineHeight(), 0);
    text.SetText(page, false);
    // Passes false because SetCardinalType, right after, places the lines in the new box anyway.
    text.SetBoxHeight(text.GetHeight(), false);
    text.SetCardinalType(m_IsLeftUp ? TextMessage::CARDINAL_LEFT_CENTER
                                    : TextMessage::CARDINAL_CENTER_DISP_ALIG);
  } else {
    floatingMessagePanel_->SetHeight(NOVEL_HEIGHT);
    text.ResetText(NOVEL_PITCH, NOVEL_MARGIN);
    text.SetText(page, false);
    text.SetBoxHeight(NOVEL_HEIGHT, false);
    text.SetCardinalType(m_IsLeftUp ? TextMessage::CARDINAL_DEF : TextMessage::CARDINAL_CENTER_UP);
  }
  scene_.parent_->AddDictionaryWord(text.GetDictionaryIDs());
  text.SetMask(0);
  PlaceFloatingIcon();
}

void SubEvent::StoryTalkWindowManager::AddTalkText(std::string_view page) {
  if (setWindowType_ != WindowType::NOVEL) return;
  Begin(page);
  // AddText returns the index of its first new line, so with three lines there already typing
  // starts at index 3 and the earlier ones stay readable.
  floating_.text->SetMask(floating_.text->AddText(page, false));
  scene_.parent_->AddDictionaryWord(floating_.text->GetDictionaryIDs());
  PlaceFloatingIcon();
}

void SubEvent::StoryTalkWindowManager::PlaceFloatingIcon() {
  if (IsFloating(setWindowType_)) {
    // Reads where the last line lies, so it has to run after the lines are placed.
    floating_.nextIcon->SetAnchoredPosition({FUDO_NEXT_ICON_X, floating_.text->GetNextIconPos().y});
  }
}

void SubEvent::StoryTalkWindowManager::SetActiveFloating(std::string_view lines, std::string_view position,
                                                         std::string_view talkType) {
  const bool is_novel = talkType == "ノベル";
  underHeightSize_ = engine::ReadInt(lines).value_or(0);
  // 0 means as many lines as the page has; "12" and unreadable text end up there too.
  if (underHeightSize_ < 1 || underHeightSize_ > MOST_LINES) underHeightSize_ = 0;
  // A novel is left-aligned unless "中央" is asked for; other floating text is centred unless "左"
  // is.
  m_IsLeftUp = position == "左" || (is_novel && position != "中央");
  floatingMessagePanel_->SetAnchoredPosition({0, 0});
  userFlag_ = false;
  activeFlag_ = procFlag_ = true;
  setWindowType_ = is_novel ? WindowType::NOVEL : WindowType::FLOATING;
  ShowParts(setWindowType_, true);
}

void SubEvent::StoryTalkWindowManager::SetLineSec(float seconds) {
  for (const Window* window : {&talk_, &narration_, &floating_}) window->text->SetLineSec(seconds);
}

bool SubEvent::StoryTalkWindowManager::UpdateTalkText() {
  // Still true in the frame that opens the last of the text, and false from the next call on.
  return Of(setWindowType_).text->UpdateMask(scene_.GetTime(1, true));
}
bool SubEvent::StoryTalkWindowManager::CheckTalkText() const {
  return !Of(setWindowType_).text->IsOpen();
}
void SubEvent::StoryTalkWindowManager::FullOpenText() {
  Of(setWindowType_).text->SetFullOpen();
}

int SubEvent::StoryTalkWindowManager::GetViewIdx() const {
  const TextMessage& text = *Of(setWindowType_).text;
  return IsFloating(setWindowType_) ? text.GetViewLineIdx() : text.GetViewTextIdx();
}

void SubEvent::StoryTalkWindowManager::SetEndText() {
  nextPageFlag_ = true;
  // A hidden window gets its mark later: ShowParts reads nextPageFlag_ when it returns.
  if (activeFlag_) Show(Of(nowWindowType_).nextIcon, true);
}

void SubEvent::StoryTalkWindowManager::SetClearNextIcon() {
  // Without this, ShowParts would bring the mark back; HideNextIcons by itself leaves that
  // possible.
  nextPageFlag_ = false;
  HideNextIcons();
}

void SubEvent::StoryTalkWindowManager::HideNextIcons() {
  for (const Window* window : {&talk_, &narration_, &floating_}) Show(window->nextIcon, false);
}

void SubEvent::StoryTalkWindowManager::SetNonActiveDictionary() {
  for (const Window* window : {&talk_, &narration_, &floating_}) window->text->NonActiveDictionary();
}

// --- The dark behind floating text ---

void SubEvent::StoryTalkWindowManager::FudoScreenEffect(std::string_view effect) {
  StoryScreenFilterManager& filter = *scene_.screenFilterManager_;
  if (effect == "モノトーン") {
    filter.CommandMonotoneOn(true);
    SetFloatingShade(MONO_TONE_ALPHA);
  } else if (effect == "セピア") {
    filter.CommandSepiaOn(true);
    SetFloatingShade(SEPIA_ALPHA);
  } else if (effect == "通常") {
    SetFloatingShade(NORMAL_ALPHA);
    SetFloatingEffect(true);
  } else {
    // Any other word, the empty one included, ends filters, effect and shade alike, so the caller
    // needn't know which of them was on.
    filter.CommandMonotoneOff();
    filter.CommandSepiaOff();
    SetFloatingEffect(false);
    SetFloatingShade(0);
  }
}

void SubEvent::StoryTalkWindowManager::SetFloatingShade(float alpha) {
  floatingWindow_->SetColor({0, 0, 0, alpha});
  Show(floatingWindow_->GetNode(), alpha > 0);
}

void SubEvent::StoryTalkWindowManager::SetFloatingEffect(bool isShown) {
  Show(floatingWindowEffect_, isShown);
}

}  // namespace game
