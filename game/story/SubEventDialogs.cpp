// Leaving a story or a film early.
#include "game/assets/Sound.h"
#include "game/master/ConstText.h"
#include "game/master/StrTable.h"
#include "game/player/UserData.h"
#include "game/story/ControlSound.h"
#include "game/story/StorySubEvent.h"
#include "game/story/SubEventParts.h"
#include "game/story/script/ConditionData.h"
#include "game/story/stage/StorySelectWindowManager.h"
#include "game/ui/UIHelper.h"
#include "game/util/ScreenPoints.h"

namespace game {
namespace {

engine::Step Open(Ref<engine::Animator> dialog, Ref<engine::Blur> behind) {
  dialog->GetNode()->SetActive(true);
  behind->SetEnabled(true);
  return UIHelper::WaitAnimation(dialog, "In");
}

engine::Step Close(Ref<engine::Animator> dialog, Ref<engine::Blur> behind) {
  co_await UIHelper::WaitAnimation(dialog, "Out");
  dialog->GetNode()->SetActive(false);
  behind->SetEnabled(false);
}

}  // namespace

SubEvent::Dialogs::Dialogs(SubEvent& scene) {
  const Ref<Node> dialogs = scene.Need("DialogCanvas/dialog/MiddleMiddle");
  skip = dialogs->Need<engine::Animator>("SkipDialog");
  skip->Need<engine::Button>("Window/OK")->SetOnClick([&scene] { scene.AnswerSkipDialog(true); });
  skip->Need<engine::Button>("Window/Cancel")->SetOnClick([&scene] { scene.AnswerSkipDialog(false); });
  skipsChoices = skip->Need<engine::Toggle>("Window/SelectCheckBox");
  skipsChoices->SetOnChange([](bool) { PlayControlSe(Sound::Se::CURSOR); });
  movie = dialogs->Need<engine::Animator>("MovieSkipDialog");
  behind = scene.Need<engine::Blur>("Camera/FrontCamera");
  fade = scene.Need<Image>("DialogCanvas/RectMask/SkipFadeImg");
}

void SubEvent::PressSkip() {
  if (!CheckOperationable()) return;
  if (selectWindowManager_->procFlag_) return PlayControlSe(Sound::Se::CANCEL);
  if (!parent_->conditionData_->concertFlag_ || !parent_->isLoadFromConcert) return SetSkipDialog();
  if (parent_->enableConcertSkip_) return StartSkip();
  StartRoutine(ConcertFirstSkipStep());
}

// --- The story ---

void SubEvent::SetSkipDialog() {
  if (IsSkipDialog() || isSkipFade_ || CheckSkip()) return;
  PlayControlSe(Sound::Se::OPEN);
  m_Dialogs->skipsChoices->SetOnSilently(UserData::Get()->config.skip_select);
  m_Dialogs->isAsking = true;
  m_Dialogs->skipMotion = StartRoutine(Open(m_Dialogs->skip, m_Dialogs->behind));
}

void SubEvent::AnswerSkipDialog(bool isYes) {
  if (!m_Dialogs->isAsking) return;
  PlayControlSe(isYes ? Sound::Se::DECISION : Sound::Se::CLOSE);
  if (isYes && !IsAsking()) StartSkip();
  EndSkipDialog();
}

void SubEvent::EndSkipDialog() {
  if (!m_Dialogs->isAsking) return;
  m_Dialogs->isAsking = false;
  m_Dialogs->skipMotion.Stop();
  m_Dialogs->skipMotion = StartRoutine(Close(m_Dialogs->skip, m_Dialogs->behind));
}

bool SubEvent::IsSkipDialog() const {
  return m_Dialogs->skip->GetNode()->Active();
}

engine::Step SubEvent::ConcertFirstSkipStep() {
  if (m_Dialogs->isAskingInConcert) co_return;
  m_Dialogs->isAskingInConcert = true;
  co_await YesNoDialogStep({STR_TABLE::SYS_HEADING_CHECK(), STR_TABLE::STORY_SKIP_CHECK()},
                           [this] { StartSkip(); });
  m_Dialogs->isAskingInConcert = false;
}

// --- A film ---

engine::Step SubEvent::MovieSkipDialogStep(SimpleFunc yes) {
  enum class Answer { NONE, YES, NO } answer = Answer::NONE;
  const Ref<engine::Animator> dialog = m_Dialogs->movie;
  PlayControlSe(Sound::Se::OPEN);
  co_await Open(dialog, m_Dialogs->behind);
  dialog->Need<engine::Button>("Window/OK")->SetOnClick([&answer] { answer = Answer::YES; });
  dialog->Need<engine::Button>("Window/Cancel")->SetOnClick([&answer] { answer = Answer::NO; });
  while (answer == Answer::NONE) {
    if (Util::IsPressEscape()) answer = Answer::NO;
    if (answer == Answer::NONE) co_await NextFrame();
  }
  dialog->Need<engine::Button>("Window/OK")->ClearOnClick();
  dialog->Need<engine::Button>("Window/Cancel")->ClearOnClick();
  PlayControlSe(answer == Answer::YES ? Sound::Se::DECISION : Sound::Se::CLOSE);
  if (answer == Answer::YES) yes();
  co_await Close(dialog, m_Dialogs->behind);
}

// --- The dark between a skip and the stage ---

void SubEvent::SetSkipFade(float alpha) {
  m_Dialogs->fade->GetNode()->SetActive(true);
  m_Dialogs->fade->SetAlpha(alpha);
}

void SubEvent::HideSkipFade() {
  m_Dialogs->fade->GetNode()->SetActive(false);
}

}  // namespace game
