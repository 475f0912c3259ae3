/*
 * Carries out the changes a player can make on her profile, each as a step that
 * MyProfileWindow::ExecStep starts. Names are edited in a dialog, checked here, then sent; cards
 * are chosen in a sub-scene between two fades; costume and titles have scenes of their own.
 * UserData is written after the server has answered, and the window is then redrawn from it, so
 * that order matters in every step that sends something.
 */
#include "game/card/CardSelectScene.h"
#include "game/card/RunningBonuses.h"
#include "game/character/costume/ClosetWindow.h"
#include "game/frame/Root.h"
#include "game/frame/ScreenParts.h"
#include "game/friend/MyProfileWindow.h"
#include "game/master/ConstText.h"
#include "game/master/StrTable.h"
#include "game/mission/AchievementWindow.h"
#include "game/player/Tutorial.h"
#include "game/player/UserData.h"
#include "game/ui/InnerDialog.h"
#include "game/ui/UIHelper.h"
#include "game/util/ConstData.h"

namespace game {

namespace {

constexpr float FADE_SECONDS = 0.33f;
// ClosetStep compares this with the player's state through Tutorial::IsOlder to decide whether the
// closet opens.
constexpr int CLOSET_VERSION = ConstData::Version_1_06_20;

}  // namespace

// --- Names ---

Ref<InputField> MyProfileWindow::NameField(const Node& dialog, const char* path, const std::string& name,
                                           int limit) {
  const Ref<InputField> field = dialog.Need<InputField>(path);
  // Each finished edit is passed through InputField_OnEndEdit with the limit and written back, so
  // the text read after the dialog is the adjusted one, not the raw input. The callback keeps its
  // own reference to the field.
  field->SetOnEnd([field, limit](const std::string& typed) {
    field->SetText(UIHelper::InputField_OnEndEdit(typed, limit, false));
  });
  field->SetText(name);
  return field;
}

// Blank names are looked for first, across all names, then letters that are not allowed. With a
// good family name and a given name of blanks, the first test already fails and one error dialog
// covers both fields.
StepOf<bool> MyProfileWindow::CheckNames(Lines names) {
  if (std::ranges::any_of(names, [](const std::string& name) { return TrimBlanks(name).empty(); })) {
    co_await NormalDialogStep(STR_TABLE::MPRF_HEADING_ERROR(), STR_TABLE::MPRF_CONTENT_ERROR());
    co_return false;
  }
  if (std::ranges::all_of(names, CheckNGLetter)) co_return true;
  co_await NGLetterErrorDialogStep();
  co_return false;
}

// Awaits the call, then reads the outcome from the shared DBConnect, so no other call may come
// between. Two result codes concern the text and get their own dialogs; any other failure is shown
// as a connection error. False means the player has already been told.
StepOf<bool> MyProfileWindow::IsAccepted(Step call) {
  co_await std::move(call);
  DBConnect* connect = DBConnect::Get();
  if (connect->IsCompleted()) co_return true;
  if (connect->m_ResultCode == DBConnect::ResultCode::IncludeNgWord) {
    co_await NGWordErrorDialogStep();
  } else if (connect->m_ResultCode == DBConnect::ResultCode::InvalidInputParameter) {
    co_await NGLetterErrorDialogStep();
  } else {
    co_await ConnectErrorDialogStep(connect);
  }
  co_return false;
}

Step MyProfileWindow::ChangePlayerNameDlg() {
  PlaySe(Se::CATEGORY_OK);
  UserData& user = *UserData::Get();
  const Ref<Node> dialog = Need("DLGCanvas/player_name_change");
  const auto field = NameField(*dialog, "player_name/InputField", user.user_name, ConstData::USER_NAME_LIMIT);
  // A dialog left without confirming returns false, and nothing is checked or sent.
  if (!co_await RunInnerDialog(BackgroundImg, dialog)) co_return;
  const std::string name = field->Text();
  // The order counts: the local check comes first, and a name that fails it is never sent.
  if (!co_await CheckNames({name}) || !co_await IsAccepted(DBConnect::Get()->SendPlayerName(name))) co_return;
  user.user_name = name;
  UpdateMyProfile();
}

Step MyProfileWindow::ChangeHeroineNameDlg() {
  PlaySe(Se::CATEGORY_OK);
  UserData& user = *UserData::Get();
  const Ref<Node> dialog = Need("DLGCanvas/heroine_name_change");
  const auto familyField =
      NameField(*dialog, "last_name/InputField", user.heroine_surname, ConstData::HEROINE_FAMILY_NAME_LIMIT);
  const auto givenField =
      NameField(*dialog, "first_name/InputField", user.heroine_name, ConstData::HEROINE_FIRST_NAME_LIMIT);
  if (!co_await RunInnerDialog(BackgroundImg, dialog)) co_return;
  const std::string family = familyField->Text(), given = givenField->Text();
  // Both names are checked together and sent in one call, so a refusal leaves both as they were.
  if (!co_await CheckNames({family, given})) co_return;
  if (!co_await IsAccepted(DBConnect::Get()->SendHeroineName(family, given))) co_return;
  user.heroine_surname = family;
  user.heroine_name = given;
  UpdateMyProfile();
}

// --- Cards ---

Step MyProfileWindow::ChangeSupportCard() {
  PlaySe(Se::CATEGORY_OK);
  // A reference into UserData: the assignment further down changes the stored slot itself.
  int& lent = UserData::Get()->m_RentalCardSlot;
  const Ref<CardSelectScene> picker = co_await OpenPicker(lent);
  // The bonus display is set for support cards and not for the favourite; it must be in place
  // before the picker is driven.
  picker->IsShowBonusMode = true;
  MarkRunningBonuses(*picker);
  co_await picker->Drive();
  // Choosing the same card again costs no call to the server.
  if (const int slot = picker->selectPracticeCardSlot_; slot != lent) {
    co_await Checked(DBConnect::Get()->SendSupportCardSlotID(slot));
    lent = slot;
    // Here the missions just cleared are added to the count, while ChangeFavoriteCard replaces it
    // with the total in the reply. From 3 with one cleared, this gives 4; there a reply of 4 is
    // stored as it is.
    UserData::Get()->missionCount += DBConnect::Get()->GetCommonConnectData().CountCleared();
  }
  co_await ClosePicker(picker);
}

Step MyProfileWindow::ChangeFavoriteCard() {
  UserData& user = *UserData::Get();
  const Ref<CardSelectScene> picker = co_await OpenPicker(user.m_FavoriteCardSlot);
  co_await picker->Drive();
  if (const int slot = picker->selectPracticeCardSlot_; slot != user.m_FavoriteCardSlot) {
    const JSON2Object reply = co_await Checked(DBConnect::Get()->SendFavoriteCardSlotID(slot));
    user.m_FavoriteCardSlot = slot;
    user.missionCount = reply.getInt("missionCount");
  }
  co_await ClosePicker(picker);
}

// Returns with the screen faded out and the picker not yet running, so the caller can still set
// options. The slot passed in is the one preselected, and it is what comes back if nothing else is
// chosen.
StepOf<Ref<CardSelectScene>> MyProfileWindow::OpenPicker(int slot) {
  co_await Root::Get()->FadeOut(FADE_SECONDS);
  const Ref<CardSelectScene> picker = CreateSubScene<CardSelectScene>();
  picker->bCommonAction = true;
  picker->selectPracticeCardSlot_ = slot;
  co_return picker;
}

Step MyProfileWindow::ClosePicker(Ref<CardSelectScene> picker) {
  UpdateFavoriteCard();
  UpdateMyProfile();
  // Has to be read before the picker is released. A status above 0 makes Drive leave the profile
  // too.
  m_CommonStatus = picker->m_CommonStatus;
  co_await Root::Get()->FadeOut(FADE_SECONDS);
  ReleaseSubScene(picker);
  // When the player is leaving, the screen stays dark for what follows.
  if (m_CommonStatus == 0) co_await Root::Get()->FadeIn(FADE_SECONDS);
}

// --- Costume and titles ---

Step MyProfileWindow::ClosetStep() {
  // A player for whom this holds gets a notice and stays on the profile.
  if (Tutorial::IsOlder(CLOSET_VERSION)) {
    co_await SimpleDialogStep({STR_TABLE::SYS_HEADING_CHECK(), STR_TABLE::CLOSET_SEALED_CONTENT()});
    co_return;
  }
  PlaySe(Se::CATEGORY_OK);
  // Hides the figure while the closet is open. CreateSDChara(false) afterwards brings it back,
  // rebuilt if another costume was put on.
  SetFigureAlpha(0);
  co_await FollowSubScene(CreateSubScene<ClosetWindow>());
  UpdateEquipAvatarName();
  CreateSDChara(false);
}

Step MyProfileWindow::ChangeAchievement() {
  PlaySe(Se::CATEGORY_OK);
  co_await DriveSubScene<AchievementWindow>();
  // Redraws the chosen titles and the badge for new ones.
  UpdateMyProfile();
}

}  // namespace game
