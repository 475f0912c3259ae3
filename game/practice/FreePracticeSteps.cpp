// What the views of the practice screen ask for: the next view, a window, a question.
#include "game/assets/data/MSystemVoice.h"
#include "game/character/MemberList.h"
#include "game/character/costume/ChangeCostumeWindow.h"
#include "game/character/costume/ClosetWindow.h"
#include "game/frame/Root.h"
#include "game/master/ConstText.h"
#include "game/master/MUtility.h"
#include "game/player/Tables.h"
#include "game/player/Tutorial.h"
#include "game/practice/FreePractice.h"
#include "game/practice/FreePracticeDialogs.h"
#include "game/practice/views/EditView.h"
#include "game/practice/views/SelectView.h"

namespace game {

// --- Messages ---

Step FreePractice::DriveSimpleDialog(std::string title, std::string content) {
  return SimpleDialogStep(DialogText(title, content));
}

Step FreePractice::Tell(std::string content) {
  return DriveSimpleDialog(MasterData::Texts().common_confirmation(), std::move(content));
}

StepOf<bool> FreePractice::Confirm(std::string title, std::string content, std::string yes) {
  bool isYes = false;
  // The callback writes to a local of this step, which lives on because the dialog is awaited
  // here. Closing the window in any way other than yes leaves the answer at false.
  co_await YesNoDialogStep(
      DialogText(title, content), [&isYes] { isYes = true; }, yes, MasterData::Texts().common_cancel());
  co_return isYes;
}

// --- Choosing a menu ---

Step FreePractice::SelectStep() {
  co_await ChangeViewStep(ViewType::Select);
  int& guide = UserData::Get()->m_OneTimeFreePracticeStepStep;
  // The guide is shown only while its step is 0, and after the change of view, so that the player
  // sees the screen it speaks of.
  if (guide != 0) co_return;
  co_await HowToPlayStep(MasterData::Texts().free_practice24());
  co_await SetTutorialStep(Tutorial::FREE_PRACTICE, UserData::CheckOneTimeTutorialNext(guide));
}

Step FreePractice::SelectSortFilterStep() {
  const Ref<FreePracticeSortFilterDialog> dialog = CreateSubScene<FreePracticeSortFilterDialog>();
  co_await dialog->Drive();
  // The dialog's status is passed on to this screen. At 1 or more the choice is dropped, even if
  // OK was pressed.
  m_CommonStatus = dialog->m_CommonStatus;
  if (dialog->IsResultOK && m_CommonStatus < 1) {
    // Stored before ApplySettings, so that the list is sorted by the new type; the dialog is
    // released only after its result has been read.
    _freePracticeData->Settings->MenuSortType = dialog->Result;
    _selectView->ApplySettings();
  }
  ReleaseSubScene(dialog);
}

Step FreePractice::ErrorPremiseNotClearedStep() {
  // Two lookups in a row: the selected menu, then the one it depends on. If either is missing, the
  // message without a name is used.
  const Row<MFreePracticeMenu::One> menu = MenuOf(_selectedMenuID),
                                    premise = MenuOf(menu ? menu->PremiseID : 0);
  const MUtility& texts = MasterData::Texts();
  return Tell(premise ? Format(texts.free_practice6(), premise->Name) : texts.free_practice21());
}

// While its members were chosen, its time has ended.
Step FreePractice::ErrorMenuOverStep() {
  while (_editView->IsSendingDeck) co_await NextFrame();
  co_await Tell(MasterData::Texts().practice_menu_over());
  // Init follows instead of a return to the edit view, whose menu can no longer be started.
  _nextMainExec = MainExec::Init;
}

// --- Filling the deck ---

Step FreePractice::EditStep() {
  co_await ChangeViewStep(ViewType::Edit);
  _attrEffectCamera->GetNode()->SetActive(true);
}

Step FreePractice::EditHeroineAvatarStep() {
  // The figures are taken down before the closet opens and built again afterwards, so they show
  // the costume put on there.
  _editView->TermSpine();
  const Ref<ClosetWindow> closet = CreateSubScene<ClosetWindow>();
  closet->SetOnEndTradeShopStep([this] { InitCommon(); });
  co_await FollowSubScene(closet);
  _editView->InitSpine();
}

// A member, then a costume; going back from the costumes leads to the members again.
StepOf<int> FreePractice::PickAvatar() {
  // Each round shows the members and then the costumes. Backing out of the costumes starts the
  // next round; a choice, a status of 1 or more, or leaving the members without a selection ends
  // the loop.
  for (;;) {
    const Ref<MemberList> members = CreateSubScene<MemberList>();
    members->IsFreePractice = true;
    co_await members->Drive();
    m_CommonStatus = members->StatusValue;
    const int chara_id = members->GetSelectedCharaID();
    if (m_CommonStatus >= 1) {
      co_await Root::Get()->FadeOut();
    } else if (chara_id > 0) {
      co_await members->Uncover();  // else its stage is still empty
    }
    ReleaseSubScene(members);
    // Returning the previous avatar tells EditMemberAvatarStep that nothing has changed.
    if (m_CommonStatus >= 1 || chara_id < 1) co_return _previousAvatarID;

    const Ref<ChangeCostumeWindow> costumes = CreateSubScene<ChangeCostumeWindow>();
    costumes->SetCharaID(chara_id);
    costumes->EquipAvatarID = _previousAvatarID;
    co_await costumes->Drive();
    m_CommonStatus = costumes->m_CommonStatus;
    const bool isChosen = costumes->Result == ChangeCostumeWindow::ChangeResult::OK;
    const int avatar_id = costumes->SelectAvatarID;
    ReleaseSubScene(costumes);
    // With a status of 1 or more the avatar is returned even if it was not confirmed; the caller
    // checks the status first and does not use it.
    if (isChosen || m_CommonStatus >= 1) co_return avatar_id;
  }
}

Step FreePractice::EditMemberAvatarStep() {
  _editView->TermSpine();
  _editView->SetActive(false);
  const int avatar_id = co_await PickAvatar();
  // The screen is being left, so the view stays hidden and the draft as it was.
  if (m_CommonStatus >= 1) co_return;
  // Choosing the same avatar again neither touches the draft nor plays the voice.
  if (avatar_id != _previousAvatarID) {
    _editView->Draft.SetAvatarID(_selectedSlotIndex, avatar_id);
    if (const auto voice =
            OrEmpty(MasterData::Get()->mSystemVoice).GetFormation(PracticeDeckDraft::CharaOf(avatar_id)))
      Sound::Get()->LoadAndPlayVoice(OwnLoader(), voice->address(), false);
  }
  InitCommon();
  SetSceneName();
  _editView->SetActive(true);
  // Comes last, because the figures are built from the draft and the view has to be active again.
  _editView->InitSpine();
}

Step FreePractice::EditAutomaticBuildStep() {
  const MUtility& texts = MasterData::Texts();
  if (!co_await Confirm(texts.free_practice31(), texts.free_practice32(), texts.common_ok())) co_return;
  // The draft changes at once and without a way back, hence the question before it.
  _editView->Draft.SetRandomAvatarID();
  _editView->InitSpine();
}

// --- While it runs ---

Step FreePractice::StageStep(ViewType type) {
  if (type == ViewType::Process) ReleaseSpineArea();  // the deck may be another one
  // For End the figures of Process are still there and this call does nothing; when the screen
  // opens directly at End, it builds them.
  LoadSpineChara();
  // The stems load beside the change of view, so the player does not wait for them. This has to
  // start before PlayHarmonyMake, which gives up when there are no stems.
  StartRoutine(LoadHarmonyMake());
  co_await ChangeViewStep(type);
  StartRoutine(PlayHarmonyMake());
}

Step FreePractice::ProcessConfirmStep() {
  const MUtility& texts = MasterData::Texts();
  if (!co_await Confirm(texts.common_confirmation(), texts.free_practice10(), texts.common_ok())) co_return;
  // Asked only after the answer, since the practice may run out while the question is open.
  if (!_freePracticeData->IsWorking()) co_return co_await Tell(texts.voluntary_practice_cancel_ng());
  // The selection may point to another menu or to none, so it is set to the running one before
  // Cancel is served.
  _selectedMenuID = _freePracticeData->MenuID;
  _nextMainExec = MainExec::Cancel;
}

Step FreePractice::ProcessSkipStep() {
  const MUtility& texts = MasterData::Texts();
  if (!co_await Confirm(texts.common_confirmation(), texts.voluntary_practice_command1_confirm(),
                        texts.voluntary_practice_command1()))
    co_return;
  // As with cancelling, the practice may have ended during the question, and then there is no time
  // left to shorten.
  if (!_freePracticeData->IsWorking()) co_return co_await Tell(texts.voluntary_practice_update_ng());
  _nextMainExec = MainExec::ReduceTime;
}

}  // namespace game
