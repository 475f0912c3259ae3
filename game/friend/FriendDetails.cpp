/*
 * Shows one player of the list in detail, with a profile tab and a progress tab, in place of the
 * list. DetailFriendDlg runs the whole visit: it asks the server, fills the parts through SetData,
 * fades the list out and the details in, and afterwards undoes its changes to header and camera
 * depths. Between the fades ServeDetailsStep handles the buttons, which pass their wish through
 * m_MainExec. SendFriendIndex names the player throughout, so it is written back wherever a tap or
 * a dialog may have changed it.
 */
#include "game/frame/Common.h"
#include "game/frame/SceneBase.h"
#include "game/frame/ScreenParts.h"
#include "game/friend/FriendWindow.h"
#include "game/master/MasterData.h"
#include "game/master/data/MPlayerAvatar.h"
#include "game/player/JumpData.h"
#include "game/player/Tutorial.h"
#include "game/ui/UIHelper.h"
#include "game/util/Objects.h"

namespace game {

namespace {

// The blank in APPLY belongs to the path by which BindDetails and SetData look the button up, so
// tidying it away would change what they look for.
constexpr char APPLY[] = "window_011/header/Btn_Apply /button_091_normal",
               REMOVE[] = "window_011/header/Btn_Remove/button_091_normal";
constexpr char PROFILE_BUTTON[] = "tab_1/Btn_Profile/tab_002_inactive",
               PROGRESS_BUTTON[] = "tab_1/Btn_Play/tab_004_inactive";
constexpr char CARD[] = "UICanvas/FavoriteCard", CARD_NAME[] = "UICanvas/BottomLeft";

constexpr int FIRST_AVATAR = 1;
constexpr Vec2 FIGURE_PLACE{-1.2f, -2.5f}, OLD_FIGURE_PLACE{5.5f, -2.6f};
constexpr float FIGURE_SCALE = 0.26f;

}  // namespace

void FriendWindow::BindDetails() {
  FriendDetailsDlg = Need("UICanvas/SafeArea/Window/PlayerDetail");
  BindButton(FriendDetailsDlg, PROFILE_BUTTON, m_MainExec, MainExec::PROFILE_TAB);
  BindButton(FriendDetailsDlg, PROGRESS_BUTTON, m_MainExec, MainExec::PROGRESS_TAB);
  BindButton(FriendDetailsDlg, APPLY, m_MainExec, MainExec::ORDER_FRIEND);
  BindButton(FriendDetailsDlg, REMOVE, m_MainExec, MainExec::REMOVE_FRIEND);
}

// Does nothing without a chosen row, or when the index lies past the end of the list. The player
// is copied out of FriendItems, so the data stays valid across the waits even if the list changes.
Step FriendWindow::DetailFriendDlg() {
  if (!SendFriendIndex || *SendFriendIndex >= std::ssize(FriendItems)) co_return;
  const int index = *SendFriendIndex;
  const FriendData player = FriendItems[index];
  const DBConnect::FriendDetail detail(
      co_await Checked(DBConnect::Get()->SendFriendPlayingProgress(player.showID)));
  ShowHeader(false);
  SetData(player, detail);
  co_await UIHelper::WaitAnimation(Page().FadeAnimator, "Out");
  Page().ListObject->SetActive(false);
  SendFriendIndex = index;  // another row may have been tapped meanwhile

  // The back button comes in front of the card, and the dialogs in front of that.
  const Ref<SceneBase> scene = SceneBase::m_CurrentScene;
  // With a largest depth of 10, the common parts go to 10, the blur to 11 and the dialogs to 12.
  // The old depth is kept, because the common parts belong to the scene and must get it back.
  const float depth = scene->m_CommonDepth(), front = Util::LargestCameraDepth(*GetNode());
  scene->UpdateCommonDepth(front);
  Need<Camera>("Camera/DlgBlurCamera")->SetDepth(front + 1);
  Need<Camera>("Camera/DlgCamera")->SetDepth(front + 2);
  co_await FadeDetails(true);
  // The pending jump is held here during the visit and taken up again only if the player stays in
  // this window.
  const JumpData::Mission jump = JumpData::PutAside();
  const bool staysHere = co_await ServeDetailsStep();
  if (staysHere) JumpData::TakeUp(jump);
  co_await FadeDetails(false);
  scene->UpdateCommonDepth(depth);
  InitDepths();
  ShowHeader(true);
  // Header and depths are restored for either outcome, but the list comes back only if she stays.
  if (!staysHere) co_return;

  m_Common->InitPushState();
  PlaySe(Se::MENU);
  Page().ListObject->SetActive(true);
  co_await UIHelper::WaitAnimation(Page().FadeAnimator, "In");
}

// Until the player goes back, or has confirmed a request or a parting. False when she wants another screen.
StepOf<bool> FriendWindow::ServeDetailsStep() {
  const std::optional<int> index = SendFriendIndex;
  m_MainExec = MainExec::NONE;
  // A decision left over from an earlier dialog would otherwise end the loop before its first
  // round.
  LastPressState = PRESS_STATE::NONE;
  for (; LastPressState != PRESS_STATE::DECISION; co_await NextFrame()) {
    // A status of 0 counts as staying, 1 or more as leaving for another screen.
    if (ProcCommon()) co_return m_CommonStatus < 1;
    if (m_MainExec == MainExec::ORDER_FRIEND || m_MainExec == MainExec::REMOVE_FRIEND) {
      co_await EntryStep(m_MainExec);
    } else if (m_MainExec == MainExec::PROFILE_TAB || m_MainExec == MainExec::PROGRESS_TAB) {
      PlaySe(Se::TAB);
      UpdateTab(m_MainExec);
      SetFigureAlpha(m_MainExec == MainExec::PROFILE_TAB ? 1 : 0);
    }
    // EntryStep may take many frames. Whatever was tapped meanwhile is dropped here, so that the
    // next round again concerns the player on show.
    SendFriendIndex = index;
    m_MainExec = MainExec::NONE;
  }
  co_return true;
}

void FriendWindow::ShowHeader(bool isShown) {
  m_Common->SetActiveTitleLabel(isShown);
  m_Common->SetActiveHeader(isShown);
}

void FriendWindow::SetData(const FriendData& player, const DBConnect::FriendDetail& detail) {
  FriendDetailsDlg->Need(APPLY)->SetActive(FocusTabID == TabID::SEARCH);
  FriendDetailsDlg->Need(REMOVE)->SetActive(FocusTabID == TabID::FRIEND);
  FriendDetailsDlg->Need<Label>("window_011/header/txt_PlayerID")->SetText(player.showID);

  const Ref<Node> profile =
      ChooseLayout(*FriendDetailsDlg->Need("playerProfile"), "window_014", "window_014_Old");
  ShowTitles(TitlePlates(*profile, "Achievement/AchievementIcon"), player.acvids);
  profile->Need<Label>("Rank/txt_Rank")->SetText(std::to_string(player.rnk));
  profile->Need<Label>("Player_Name/txt_Player_Name")->SetText(player.name);
  ShowFavoriteCard(*Need(CARD), *Need(CARD_NAME)->Need("cardName/anim"),
                   {detail.prfcdid, ImageNo(detail.prfcdthmnum)});
  const Ref<Node> support = profile->Need("Support");
  ShowSupportCard(*support->Need("SupportCardIcon"), *support->Need<Label>("txt_SupportCardName"),
                  *support->Need<Label>("txt_SupportCardChara"),
                  {detail.supcdid, ImageNo(detail.supcdthmnum), detail.supcdlv});
  ShowAssistCard(*support->Need("AssistCard"), detail.supascdid);

  Progress progress{detail.nmlquclcnt, detail.hrdquclcnt};
  for (const auto& stories : detail.CharaProgress) progress.stories.PutIfAbsent(stories.id, stories.opncnt);
  ShowProgress(*FriendDetailsDlg->Need("play_progress"), progress);
  UpdateTab(MainExec::PROFILE_TAB);
  CreateSDChara(detail.avid);
}

// An avatar missing from the master data is replaced by the first one; if that is missing too, the
// figure is made with id 0.
void FriendWindow::CreateSDChara(int avatar_id) {
  auto avatar = MasterData::Find(&MasterData::mPlayerAvatar, avatar_id);
  if (!avatar) avatar = MasterData::Find(&MasterData::mPlayerAvatar, FIRST_AVATAR);
  CreateFigure(avatar ? avatar->sd_id : 0,
               Tutorial::SealMultipleAchievement() ? OLD_FIGURE_PLACE : FIGURE_PLACE, FIGURE_SCALE);
}

void FriendWindow::UpdateTab(MainExec tab) {
  const bool isProfile = tab == MainExec::PROFILE_TAB;
  FriendDetailsDlg->Need<UIOCommonButton>(PROFILE_BUTTON)->SetDisable(isProfile);
  FriendDetailsDlg->Need<UIOCommonButton>(PROGRESS_BUTTON)->SetDisable(!isProfile);
  FriendDetailsDlg->Need("playerProfile")->SetActive(isProfile);
  FriendDetailsDlg->Need("play_progress")->SetActive(!isProfile);
}

Step FriendWindow::FadeDetails(bool isIn) {
  const char* state = isIn ? "In" : "Out";
  // The parts must be active before their animators can play, even for fading out; only after the
  // fade do they take their final state.
  const Ref<Node> parts[] = {FriendDetailsDlg, Need(CARD), Need(CARD_NAME)};
  for (const Ref<Node>& part : parts) part->SetActive(true);
  isIn ? PlaySe(Se::MENU) : ReleaseSDChara();
  Need<Animator>(CARD)->Play(state, 0);
  Need(CARD_NAME)->Need<Animator>("cardName/anim")->Play(state, 0);
  // The three animations start together but only this one is awaited, so on the way out the card
  // and its name are switched off when it ends.
  co_await UIHelper::WaitAnimation(FriendDetailsDlg->Get<Animator>(), state);
  for (const Ref<Node>& part : parts) part->SetActive(isIn);
  while (m_SDCharaSpine && m_SDCharaSpine->m_Spine->m_IsTextureLoad()) co_await NextFrame();
  // Comes after the wait for the texture, so that the figure is not shown half loaded.
  SetFigureAlpha(1);
}

}  // namespace game
