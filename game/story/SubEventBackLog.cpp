// The lines already read, and the words explained.
#include "engine/scene/Template.h"
#include "game/assets/Sound.h"
#include "game/master/MasterData.h"
#include "game/story/ControlSound.h"
#include "game/story/StorySubEvent.h"
#include "game/story/SubEventParts.h"
#include "game/story/cast/StoryCharacterManager.h"
#include "game/story/cast/StoryMiniCharaManager.h"
#include "game/story/data/MStoryDictionaryWordData.h"
#include "game/story/stage/StorySelectWindowManager.h"
#include "game/story/stage/StoryTalkWindowManager.h"
#include "game/story/stage/TextMessage.h"
#include "game/util/Objects.h"

namespace game {
namespace {

// Both the final darkness and the mark at which UpdateBackLog takes the opening as finished.
constexpr float DARK_ALPHA = 0.75f;
constexpr float DARK_TIME = 0.15f;  // seconds
constexpr float ROW_GAP = 12;

// The one that was taken stands out among the others.
std::string ChoiceText(const StorySubEvent::BackLogElem& choice) {
  // The number of lines made so far is the index of the option in hand. With selectedIdx_ 1, the
  // second option gets the mark of the taken one; with -1, none does.
  std::vector<std::string> lines;
  for (const std::string& option : choice.selections_) {
    const bool is_taken = static_cast<int>(lines.size()) == choice.selectedIdx_;
    lines.push_back(
        Format(is_taken ? "[選択済]　{0}[/選択済]" : "[非アクティブ]　{0}[/非アクティブ]", option));
  }
  return engine::Join(lines, "\n");
}

}  // namespace

// Binds the parts of the template and leaves the back log hidden. The buttons keep a reference to
// the scene, which owns this object.
SubEvent::BackLog::BackLog(SubEvent& scene) {
  const Ref<Node> canvas = scene.Need("BackLogCanvas");
  window = canvas->Need("Window");
  dark = canvas->Need<Image>("Window/Dark");
  content = canvas->Need("Window/Content");
  content->Need<UIOCommonButton>("CloseButton")->SetOnClick([&scene] { scene.CloseBackLog(); });
  camera = scene.Need("Camera/BackLogFilterCamera");
  Show(false);

  dictionary = scene.Need("DialogCanvas/dialog/MiddleMiddle/Dictionary");
  word = dictionary->Need<engine::Label>("Window/Title/Label");
  explanation = dictionary->Need<engine::Label>("Window/Text");
  dictionary->Need<UIOCommonButton>("Window/Close")->SetOnClick([&scene] { scene.CloseDictionary(); });
}

// The content stays hidden in either case. When opening, UpdateBackLog shows it once the
// background is fully dark.
void SubEvent::BackLog::Show(bool isShown) {
  window->SetActive(isShown);
  camera->SetActive(isShown);
  content->SetActive(false);
}

// Also runs before any list has been built, since OpenBackLog clears first.
void SubEvent::BackLog::Clear() {
  ScrollObjectBase::Release(list);
}

// A row for each entry, as high as its text.
void SubEvent::BackLog::Build(SubEvent& scene) {
  using Type = StorySubEvent::BACK_LOG_TYPE;
  // Runs each time the back log has finished darkening, so the rows match the entries held at that
  // moment.
  const Ref<Node> place = content->Need("List");
  const engine::TemplatePtr row_template = engine::LoadTemplate("Prefab/Story/BackLogBox");
  list = std::make_unique<SavingScrollObject2>(place, place->Width(), place->Height());
  list->Padding(0, 0, 5, 5).Spacing(ROW_GAP);
  for (const StorySubEvent::BackLogElem& entry : scene.parent_->backLogElems_) {
    const Ref<Node> row = engine::Instantiate(row_template);
    // Without a row the loop ends, and the rows added so far remain.
    if (!row) break;
    row->SetWidth(place->Width());
    // Only messages with a talker's name show the name part; choices and system lines do not, and
    // their text moves up into its place.
    const bool has_name = entry.type_ == Type::MESSAGE && !entry.talkCharaName_.empty();
    const Ref<Node> name = row->Need("Name");
    name->SetActive(has_name);
    name->Need<engine::Label>("Label")->SetText(entry.talkCharaName_);
    name->Need<Image>("Colour")->SetColor(StoryTalkWindowManager::GetNameMark(entry.talkCharaId_));

    const Ref<TextMessage> text = row->Need<TextMessage>("Text");
    if (entry.type_ == Type::SYSTEM) {
      text->SetText(Format("[選択済]{0}[/選択済]", entry.message_), true);
    } else {
      text->SetText(entry.type_ == Type::SELECTION ? ChoiceText(entry) : entry.message_, true);
    }

    const Ref<UIOCommonButton> voice = row->Need<UIOCommonButton>("Voice");
    voice->GetNode()->SetActive(!entry.voiceID_.empty());
    // The voice id and echo are copied into the handler, so a row does not depend on its entry
    // later. Voices of both casts are stopped before the new one starts. The flag gathers with |=,
    // so a later voice that fails to play does not wipe out an earlier one that did.
    voice->SetDragDistance(true).SetOnClick([this, &scene, id = entry.voiceID_, is_echo = entry.voiceEcho_] {
      scene.charaManager_->StopVoice();
      scene.miniCharaManager_->StopVoice();
      isVoiceHeard |= scene.MessageVoicePlay(id, is_echo);
    });

    // The template's text offset serves as padding above and below, so it must be read before the
    // text is moved. With the text at y -10, a name 30 high and a text 50 high, the text moves to
    // -40 and the row becomes 30 + 50 + 20 = 100 high. The text is set before this, because its
    // height depends on it.
    const float padding = -text->GetNode()->AnchoredPosition().y, above = has_name ? name->Height() : 0;
    text->GetNode()->SetAnchoredY(-padding - above);
    text->SetBoxHeight(text->GetHeight(), true);
    list->AddObject(row, place->Width(), above + text->GetHeight() + 2 * padding, {});
  }
  list->ObjectCommit(static_cast<int>(scene.parent_->backLogElems_.size()), true);
  list->SetScrollBar(content->Need<engine::ScrollBar>("Bar/ScrollBar"));
  list->NormalizedPosition(0);
}

// --- Opening and closing ---

void SubEvent::OpenBackLog() {
  // Refused while the reader may not operate the stage. Otherwise this only starts the darkening;
  // UpdateBackLog finishes the opening over the next frames.
  if (!CheckOperationable()) return;
  m_BackLog->motion = BackLog::Motion::COMES;
  m_BackLog->alpha = 0;
  m_BackLog->Clear();
  m_BackLog->Show(true);
  m_BackLog->dark->SetAlpha(0);
  // Remembers whether the talk window was showing, so that closing brings it back only if it was
  // hidden here.
  hideTalkWindowFlag_ = talkWindowManager_->activeFlag_;
  if (hideTalkWindowFlag_) talkWindowManager_->SetNonActive(true);
  PlayControlSe(Sound::Se::OPEN);  // over the one with which the window goes
  if (selectWindowManager_->procFlag_) selectWindowManager_->SetNonActive();
  hideFlag_ = true;
}

void SubEvent::CloseBackLog() {
  // The window still counts as open while it fades out, so the second test keeps another press
  // from closing it twice.
  if (!IsBackLog() || m_BackLog->motion == BackLog::Motion::GOES) return;
  // The alpha is left as it is: closing during the darkening fades back from the point reached,
  // without a jump.
  m_BackLog->motion = BackLog::Motion::GOES;
  m_BackLog->content->SetActive(false);
  m_BackLog->Clear();
  PlayControlSe(Sound::Se::CLOSE);
  if (hideTalkWindowFlag_) talkWindowManager_->SetActive();
  // A running choice gets its window back as well, and the talk window's icons for going on are
  // hidden, since the choice is what waits for the reader.
  if (selectWindowManager_->procFlag_) {
    selectWindowManager_->SetActive();
    talkWindowManager_->HideNextIcons();
  }
  hideFlag_ = false;
  // Stops the voice only if one was started from a row, and resets the flag for the next opening.
  if (std::exchange(m_BackLog->isVoiceHeard, false)) Sound::Get()->StopVoice();
  // Auto counts its quiet time from zero again, so the line does not turn at once when the reader
  // returns.
  autoTimer_ = 0;
}

// True from the start of the darkening until the fade out has ended, not only while the rows can
// be read.
bool SubEvent::IsBackLog() const {
  return m_BackLog->window->Active();
}

void SubEvent::UpdateBackLog() {
  BackLog& log = *m_BackLog;
  if (log.motion == BackLog::Motion::STILL) return;
  // Alpha changes by 0.75 / 0.15 = 5 a second. At an unhurried 0.02 s a frame that is 0.1, so the
  // darkening takes eight frames, the last one cut off by the clamp. Auto and skip shorten it.
  const float step = GetTime(1, true) * DARK_ALPHA / DARK_TIME;
  const bool is_coming = log.motion == BackLog::Motion::COMES;
  // The clamp lands exactly on 0 or DARK_ALPHA, which the comparisons below rely on to end the
  // motion.
  log.alpha = std::clamp(log.alpha + (is_coming ? step : -step), 0.0f, DARK_ALPHA);
  log.dark->SetAlpha(log.alpha);
  if (is_coming && log.alpha >= DARK_ALPHA) {
    log.motion = BackLog::Motion::STILL;
    // Shown before Build, which measures the list's place and the texts.
    log.content->SetActive(true);
    log.Build(*this);
  } else if (!is_coming && log.alpha <= 0) {
    log.motion = BackLog::Motion::STILL;
    log.Show(false);
  }
}

// --- Words ---

void SubEvent::OpenDictionary(int id) {
  const auto words = MasterData::Get()->mStoryDictionaryWordData;
  const auto word = words ? words->Get(id) : nullptr;
  // An unknown word, or a table that is not there, changes nothing and makes no sound; a word
  // already open stays.
  if (!word) return;
  dictionaryID_ = id;
  m_BackLog->word->SetText(word->name_);
  // The table writes line breaks as "|", so "a|b" is shown on two lines.
  m_BackLog->explanation->SetText(engine::ReplaceAll(word->info_, "|", "\n"));
  m_BackLog->dictionary->SetActive(true);
  PlayControlSe(Sound::Se::OPEN);
}

void SubEvent::CloseDictionary() {
  // Keeps the closing sound from playing when no word is open.
  if (!IsDictionary()) return;
  m_BackLog->dictionary->SetActive(false);
  // Back to -1, which stands for no word being looked up.
  dictionaryID_ = -1;
  PlayControlSe(Sound::Se::CLOSE);
}

bool SubEvent::IsDictionary() const {
  return m_BackLog->dictionary->Active();
}

}  // namespace game
