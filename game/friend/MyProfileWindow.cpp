/*
 * Runs the player's own profile from opening to closing. InitMain fetches the profile, copies its
 * card slots and achievements into UserData and draws everything before the window fades in. After
 * that, buttons write a command into m_MainExec and Drive runs one at a time through ExecStep. The
 * Update methods mostly read UserData, so a change has to be stored there before they are called;
 * the progress page alone draws on MyProfile, which is filled once on opening.
 */
#include "game/friend/MyProfileWindow.h"

#include "engine/render/Camera.h"
#include "game/frame/Common.h"
#include "game/frame/ScreenParts.h"
#include "game/master/MasterData.h"
#include "game/master/StrTable.h"
#include "game/master/data/MPlayerAvatar.h"
#include "game/player/HaveCard.h"
#include "game/player/Tutorial.h"
#include "game/player/UserData.h"
#include "game/ui/UIHelper.h"
#include "game/util/Objects.h"
#include "game/util/Texts.h"

namespace game {

ENGINE_COMPONENT(MyProfileWindow);

namespace {

// Both paths are looked up below FadeAnimator's node, once to bind the buttons and again in
// ShowTab to disable one.
constexpr char PROFILE_BUTTON[] = "tab_1/Btn_Profile/tab_002_inactive",
               PROGRESS_BUTTON[] = "tab_1/Btn_Play/tab_004_inactive";
constexpr char CHANGE[] = "Btn_change/button_078_normal";
constexpr Vec2 FIGURE_PLACE{-1, -2.9f};
constexpr float FIGURE_SCALE = 0.22f;
constexpr float GUIDE_WAIT = 0.5f;

// The result may be empty when master data has no row for the worn costume, so both callers test
// it before use.
Row<MPlayerAvatar::One> WornAvatar() {
  return MasterData::Find(&MasterData::mPlayerAvatar, UserData::Get()->m_EquipPlayerAvatar());
}

}  // namespace

void MyProfileWindow::SetUp() {
  RaiseCameras();
  FadeAnimator = Need<Animator>("UICanvas/SafeArea/Window/Profile");
  FavoriteCardAnim = Need<Animator>("UICanvas/FavoriteCard");
  FavoriteCardFrontAnim = Need<Animator>("UICanvas/Front/FavoriteCard");
  CopyNoticDlgFadeAnimator = Need<Animator>("UICanvas/Front/copy_dialog");
  MyProfileObj = FadeAnimator->Need("myProfile");
  PlayProgressObj = FadeAnimator->Need("play_progress");
  // Picks one of two layouts of the page. BindButtons and the Update methods search below m_Page,
  // so this must be settled first.
  m_Page = ChooseLayout(*MyProfileObj, "window_014", "window_014_Old");
  BackgroundImg = Need<Image>("DLGCanvas/Background");
  BindButtons();
  ShowTab(true);
}

void MyProfileWindow::BindButtons() {
  BindButton(FadeAnimator->GetNode(), PROFILE_BUTTON, m_MainExec, MainExec::MYPROFILE_TAB);
  BindButton(FadeAnimator->GetNode(), PROGRESS_BUTTON, m_MainExec, MainExec::PLAYERPROFILE_TAB);
  BindButton(MyProfileObj, "window_011/header/Btn_copy/button_090_normal", m_MainExec,
             MainExec::NOTICE_PLAYERID_COPY);
  BindButton(m_Page->Need("Player_Name"), CHANGE, m_MainExec, MainExec::CHANGE_PLAYERNAME);
  BindButton(m_Page->Need("Heroine_Name"), CHANGE, m_MainExec, MainExec::CHANGE_HEROINENAME);
  BindButton(m_Page->Need("Support"), CHANGE, m_MainExec, MainExec::CHANGE_SUPPORTCARD);
  BindButton(m_Page->Need("Closet"), CHANGE, m_MainExec, MainExec::CHANGE_CLOSET);
  BindButton(m_Page->Need("Achievement"), CHANGE, m_MainExec, MainExec::CHANGE_ACHIEVEMENT);
  // The sound is given here because ChangeFavoriteCard, unlike the other change steps, plays none
  // at its start.
  BindButton(FavoriteCardFrontAnim->GetNode(), CHANGE, m_MainExec, MainExec::CHANGE_FAVORITECARD,
             Se::CATEGORY_OK);
}

// --- Its life ---

Step MyProfileWindow::Drive() {
  // Nothing is shown until the server has answered and the page is filled.
  co_await InitMain();
  PlaySe(Se::MENU);
  co_await FadeWindow("In");
  // InitMain made the figure invisible; it appears once the window has come in.
  SetFigureAlpha(1);
  co_await GuideStep();
  m_Common->InitSelect();
  // Starting from NONE drops presses made during the opening and the guide. The loop ends as soon
  // as the common frame asks for something.
  for (m_MainExec = MainExec::NONE; !ProcCommon(); co_await NextFrame()) {
    if (m_MainExec == MainExec::NONE) continue;
    co_await ExecStep();
    m_MainExec = MainExec::NONE;
    // Returns without the closing animations below. After a card picker the screen is already
    // faded out at this point.
    if (m_CommonStatus > 0) co_return;  // asked for in the closet or among the cards
  }
  ReleaseSDChara();
  Need<Animator>("BGCanvas")->Play("Out");
  co_await FadeWindow("Out");
  while (m_Reserve.Any()) co_await NextFrame();
}

Step MyProfileWindow::InitMain() {
  // One above the deepest camera so far: if the largest depth is 7, the dialog camera gets 8.
  Need<Camera>("Camera/DLGCamera")->SetDepth(Util::LargestCameraDepth() + 1);  // before the footer
  const JSON2Object reply = co_await Checked(DBConnect::Get()->PickPlayingProgress());
  // MyProfile is empty until here, and UpdatetPlayprogress reads it without a test. Drive keeps to
  // this by awaiting InitMain before it accepts commands.
  MyProfile.emplace(reply);
  UserData& user = *UserData::Get();
  // The server's slots replace the local ones before the cards are drawn, since CardIn is given
  // the slots from UserData.
  user.m_FavoriteCardSlot = MyProfile->prfcdslid;
  user.m_RentalCardSlot = MyProfile->supcdslid;
  user.m_RentalAssistSlot = MyProfile->supascdslid;
  user.LoadAchievementDB(reply);
  UpdateMyProfile();
  UpdateFavoriteCard();
  UpdateEquipAvatarName();
  // Built hidden, so that it does not stand there before the window has faded in.
  CreateSDChara(true);
}

Step MyProfileWindow::GuideStep() {
  // A reference, so the step passed on at the end is the value held after the guide, not one
  // copied before it.
  int& step = UserData::Get()->m_OneTimePlayerProfileStep;
  if (step != Tutorial::OneTimeStep::START) co_return;
  co_await Seconds(GUIDE_WAIT);
  co_await HowToPlayStep(Tutorial::HowTo::PLAYER_PROFILE, true);
  co_await SetTutorialStep(Tutorial::PLAYER_PROFILE, UserData::CheckOneTimeTutorialNext(step));
}

Step MyProfileWindow::FadeWindow(const char* state) {
  // Both card animators start together with the window, but the returned step waits for the
  // window's animation alone.
  for (const Ref<Animator>& card : {FavoriteCardAnim, FavoriteCardFrontAnim}) {
    card->GetNode()->SetActive(true);
    card->Play(state, 0);
  }
  return UIHelper::WaitAnimation(FadeAnimator, state);
}

Step MyProfileWindow::ExecStep() {
  // Tab changes and the copy notice are done on the spot and end at the empty Step below. The
  // others return their coroutine, which Drive awaits before it takes another command.
  switch (m_MainExec) {
    case MainExec::MYPROFILE_TAB:
      StepMyProfile();
      break;
    case MainExec::PLAYERPROFILE_TAB:
      StepPlayerProfile();
      break;
    case MainExec::NOTICE_PLAYERID_COPY:
      NoticePlayIDCopy();
      break;
    case MainExec::CHANGE_PLAYERNAME:
      return ChangePlayerNameDlg();
    case MainExec::CHANGE_HEROINENAME:
      return ChangeHeroineNameDlg();
    case MainExec::CHANGE_SUPPORTCARD:
      return ChangeSupportCard();
    case MainExec::CHANGE_FAVORITECARD:
      return ChangeFavoriteCard();
    case MainExec::CHANGE_CLOSET:
      return ClosetStep();
    case MainExec::CHANGE_ACHIEVEMENT:
      return ChangeAchievement();
    case MainExec::NONE:
    case MainExec::CLOSE:
      break;
  }
  return {};
}

void MyProfileWindow::NoticePlayIDCopy() {
  PlaySe(Se::CATEGORY_OK);
  CopyNoticDlgFadeAnimator->Play("up_1", 0);
  // Copies the same ID that the page shows in its header.
  Util::CopyString(UserData::Get()->m_ShowID);
}

// --- The tabs ---

void MyProfileWindow::ShowTab(bool isProfile) {
  // The button of the tab on show is the disabled one, so exactly one of the two can be pressed.
  FadeAnimator->Need<UIOCommonButton>(PROFILE_BUTTON)->SetDisable(isProfile);
  FadeAnimator->Need<UIOCommonButton>(PROGRESS_BUTTON)->SetDisable(!isProfile);
  MyProfileObj->SetActive(isProfile);
  PlayProgressObj->SetActive(!isProfile);
  // The figure is hidden by its alpha, separately from the two pages, and so is kept rather than
  // rebuilt when the tabs change.
  SetFigureAlpha(isProfile ? 1 : 0);
}

void MyProfileWindow::StepMyProfile() {
  PlaySe(Se::TAB);
  ShowTab(true);
  UpdateMyProfile();
}

void MyProfileWindow::StepPlayerProfile() {
  PlaySe(Se::TAB);
  ShowTab(false);
  // Shows the progress as it was when the window opened; changing tabs does not fetch it again.
  UpdatetPlayprogress();
}

// --- What it shows ---

ProfileScene::ShownCard MyProfileWindow::CardIn(int slot) {
  const auto card = UserData::Get()->GetHave(slot);
  // The middle value is the picture: 2 if the card's image was changed, otherwise 1. A changed
  // card 1203 at level 40 gives {1203, 2, 40}. A slot without a card gives an empty ShownCard.
  return card ? ShownCard{card->card_id, card->imageChange() ? 2 : 1, card->Level} : ShownCard{};
}

// Redraws the whole page from UserData, whichever part has changed, so callers need not say what
// they altered.
void MyProfileWindow::UpdateMyProfile() {
  const UserData& user = *UserData::Get();
  MyProfileObj->Need<Label>("window_011/header/txt_PlayerID")->SetText(user.m_ShowID);
  m_Page->Need<Label>("Player_Name/txt_Player_Name")->SetText(user.user_name);
  m_Page->Need<Label>("Heroine_Name/txt_Heroine_Name")
      ->SetText(user.heroine_surname + " " + user.heroine_name);
  m_Page->Need<Label>("Rank/txt_Rank")->SetText(std::to_string(user.playerLv));
  // The birthday is one number, month times 100 plus day: 1224 / 100 gives month 12, and 1224 %
  // 100 gives day 24.
  m_Page->Need<Label>("Birthday/txt_Birthday")
      ->SetText(Format(STR_TABLE::SYS_FMT_BIRTHDAY(), user.birthday / 100, user.birthday % 100));
  ShowTitles(TitlePlates(*m_Page, "Achievement/AchievementIcon"), user.AchievementIDs);
  m_Page->Need("Achievement/icon_point_new")->SetActive(user.isNewAchievement());
  const Ref<Node> support = m_Page->Need("Support");
  ShowSupportCard(*support->Need("SupportCardIcon"), *support->Need<Label>("txt_SupportCard_title"),
                  *support->Need<Label>("txt_SupportCard_name"), CardIn(user.m_RentalCardSlot));
}

void MyProfileWindow::UpdatetPlayprogress() {
  // Normal and hard counts and the stories come straight from the reply stored in InitMain.
  ShowProgress(*PlayProgressObj, {MyProfile->nmlquclcnt, MyProfile->hrdquclcnt, MyProfile->Stories});
}

void MyProfileWindow::UpdateFavoriteCard() {
  // The card and its name hang under different nodes, so both are passed.
  ShowFavoriteCard(*FavoriteCardAnim->GetNode(), *FavoriteCardFrontAnim->Need("cardName"),
                   CardIn(UserData::Get()->m_FavoriteCardSlot));
}

// The newer layout names the costume; the older one shows it on the heroine.
void MyProfileWindow::UpdateEquipAvatarName() {
  const auto avatar = WornAvatar();
  // A costume without a row clears the label, so the name of the previous one does not stay
  // behind.
  if (const Ref<Label> name = m_Page->Find<Label>("Closet/txt_Costume"))
    name->SetText(avatar ? avatar->name : "");
}

void MyProfileWindow::CreateSDChara(bool hide) {
  // When this does not hold, no figure is made and the alpha is left alone.
  if (!Tutorial::SealMultipleAchievement()) return;
  const int worn = UserData::Get()->m_EquipPlayerAvatar();
  const auto avatar = WornAvatar();
  // Stores the worn costume and compares it with the one before. It starts at -1, so a first
  // costume 5 builds the figure; coming back from the closet still wearing 5 skips that and just
  // sets the alpha.
  if (std::exchange(m_EquipAvatar, worn) != worn)
    CreateFigure(avatar ? avatar->sd_id : 0, FIGURE_PLACE, FIGURE_SCALE);
  SetFigureAlpha(hide ? 0 : 1);
}

}  // namespace game
