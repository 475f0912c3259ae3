/*
 * Shows the dialogs that a scene opens for itself, and ends the scene when a failure leaves no way
 * on. Connection, gacha and time-out errors pass through TitleBackDialogStep to EndStep, which
 * starts one farewell and does not return to its caller. TellAndLeave is that farewell: dialog,
 * cover, title. Plain dialogs do return, and the tutorial steps at the end write to the server
 * before UserData.
 */
#include "game/assets/Sound.h"
#include "game/frame/Common.h"
#include "game/frame/Root.h"
#include "game/frame/SceneBase.h"
#include "game/frame/ScreenParts.h"
#include "game/master/ConstText.h"
#include "game/player/Tutorial.h"
#include "game/player/UserData.h"
#include "game/server/DBConnect.h"
#include "game/title/CacheClearDialog.h"
#include "game/ui/SimpleDialog.h"

namespace game {

// Several calls may fail in one moment, and the screens that made them may close. The first failure is told,
// and by the scene itself.
Step SceneBase::EndStep(Step farewell) {
  if (!m_Farewell.IsRunning() && !m_IsChangeScene()) m_Farewell = StartRoutine(std::move(farewell));
  // Whoever awaits this stays here, so the code after a failed request is not run with a missing
  // result.
  co_await Forever();
}

Step SceneBase::TitleBackDialogStep(ConstText::DialogText text) {
  return EndStep(TellAndLeave(std::move(text)));
}

Step SceneBase::TellAndLeave(ConstText::DialogText text) {
  // A download step may be held in EndStep with its window still open, so the window is closed
  // from here.
  Root::Get()->HideDownloadWindow();
  Root::Get()->SetConnectingEffect(false);
  PlaySe(Se::OPEN);
  Ref<SimpleDialog> dialog = CreateSubScene<SimpleDialog>();
  dialog->SetText(text);
  dialog->SetFront();
  co_await dialog->Drive();

  // With music playing and no cover, the fade runs beside the music's fade-out and only the latter
  // is awaited. The dialog is released after that wait.
  const bool covered = Root::Get()->IsFade();
  if (covered || Sound::instance_->IsPlayingBgm()) {
    if (!covered) StartRoutine(Root::Get()->TitleFadeOut());
    co_await Sound::instance_->FadeOutBgm(Sound::FADEOUT_BGM);
  } else {
    co_await Root::Get()->TitleFadeOut();
  }
  ReleaseSubScene(dialog);
  RequestScene(Scene::TITLE);
}

Step SceneBase::ConnectErrorDialogStep(DBConnect* connect) {
  return TitleBackDialogStep(connect->CreateDialogText());
}

Step SceneBase::ConnectErrorDialogStep() {
  return TitleBackDialogStep(ConstText::ConnectError());
}

Step SceneBase::ConnectGachaErrorDialogStep() {
  return TitleBackDialogStep(ConstText::ConnectGachaError());
}

Step SceneBase::ConnectTimeOutDialogStep() {
  return TitleBackDialogStep(ConstText::TimeOut());
}

Step SceneBase::NotEnoughCapacityDialogStep() {
  // This way out skips TellAndLeave, which would have turned the effect off.
  Root::Get()->SetConnectingEffect(false);
  return EndStep(DriveSubScene<CacheClearDialog>());  // orders the title
}

Step SceneBase::NotEnoughMovieCapacityDialogStep() {
  return DialogStep(ConstText::NotEnoughMovieCapacityError());
}

Step SceneBase::DialogStep(ConstText::DialogText text) {
  PlaySe(Se::OPEN);
  Ref<SimpleDialog> dialog = CreateSubScene<SimpleDialog>();
  dialog->SetText(text);
  co_await DriveSubScene(dialog);
}

Step SceneBase::DialogStepYesNo(ConstText::DialogText text, SimpleFunc OkFunc, std::string yesBtnText,
                                std::string noBtnText) {
  PlaySe(Se::OPEN);
  Ref<SimpleDialog> dialog = CreateSubScene<SimpleDialog>();
  dialog->SetType(SimpleDialog::DialogType::CHECK);
  dialog->SetText(text);
  dialog->SetYesNoBtnText(yesBtnText, noBtnText);
  co_await dialog->Drive();
  // The result is read while the dialog still exists, so OkFunc runs before the release.
  if (dialog->result == SimpleDialog::Result::OK) OkFunc();
  ReleaseSubScene(dialog);
}

Step SceneBase::SetTutorialStep(int tutchn, int tutstep) {
  co_await Checked(DBConnect::Get()->SetTutorialStep(tutchn, tutstep));
}

Step SceneBase::Tutorial_RecordNext() {
  co_await SetTutorialStep(Tutorial::CHANNEL_MAIN, UserData::Get()->CheckTutorialNext());
  UserData::Get()->TutorialNext();
}

}  // namespace game
