/*
 * Drives the mission window through its life: set up, open, serve one command after another,
 * close. Buttons do no work themselves but leave a command in m_MainExec, which the loop in
 * MainStep picks up and ExecStep turns into a step. Commands about one mission find it through
 * TakeSelected. A command that makes the list stale sets bUpdateList, and the loop then fetches
 * the list anew before it takes further input.
 */
#include "game/mission/MissionWindow.h"

#include "engine/scene/Description.h"
#include "game/card/data/MCard.h"
#include "game/frame/Common.h"
#include "game/frame/Root.h"
#include "game/frame/ScreenParts.h"
#include "game/master/ConstText.h"
#include "game/master/MUtility.h"
#include "game/master/MasterData.h"
#include "game/master/StrTable.h"
#include "game/player/JumpData.h"
#include "game/player/Tutorial.h"
#include "game/player/UserData.h"
#include "game/ui/DialogBehavior.h"

namespace game {
namespace {

constexpr float BEFORE_PAGES = 0.5f;  // seconds, in the guide

// A jump remembers the tab that it left; a banner counts the tabs from 1.
int TakeWantedTab() {
  // Without a remembered tab the value is -1, which becomes 0, the daily tab. It is set back to -1
  // so that it counts for one opening only.
  int tab = std::max(0, JumpData::FocusTabID());
  JumpData::FocusTabID(-1);
  if (JumpData::Get()->banner_jump_param > 0) {
    // The banner overrides the remembered tab. Its text "4" gives tab 3, LIMITED; a text that is
    // no number gives 0, is raised to 1 and ends as tab 0.
    tab = std::max(1, ReadInt(JumpData::Get()->banner_jump_param_str).value_or(0)) - 1;
    JumpData::bannerParamInit();
  }
  return tab;
}

}  // namespace

ENGINE_COMPONENT(MissionWindow);

void MissionWindow::Describe(Description& description) {
  description.Field("storyIcon", &MissionWindow::StoryIcon);
}

void MissionWindow::SetUp() {
  DialogScene::SetUp();
  // One deeper than the window's own camera, so that dialogs are drawn over the list.
  Need<Camera>("Camera/DLGCamera")->SetDepth(m_UICamera->Depth() + 1);
  const Ref<Node> panel = Need("UICanvas/MissionTop3");
  ListTab = MissionListTab(*panel);
  const Ref<Node> buttons = panel->Need("window_001/moveButton");
  BindButton(buttons, "Btn_Cancel/button_038_normal", m_MainExec, MainExec::CLOSE);
  m_AllButton = BindButton(buttons, "Btn_All/button_036_normal", m_MainExec, MainExec::ALL_RECIEVE);
  // A disabled button still answers a tap, with a command that explains why there is nothing to
  // collect.
  m_AllButton->SetOnDisableClick([this] { m_MainExec = MainExec::ALL_RECIEVE_ERROR; });
}

void MissionWindow::InitMain() {
  if (m_Common) m_Common->InitSelect();
  JumpData::ResetMission();
  FocusTabID = TakeWantedTab();
}

Step MissionWindow::MainStep() {
  // Asked before InitMain, which resets mission and banner data in JumpData.
  const bool isFromBanner = JumpData::BannerMission();
  InitMain();
  // The list is fetched before the fade-in and the opening animation, so the window does not
  // appear empty.
  co_await PickMissionList();
  if (Root::Get()->IsFade()) co_await Root::Get()->FadeIn();
  if (isFromBanner) {
    UserData::Get()->mMyPageBannerMove.Init();
  } else {
    PlaySe(Se::MENU);
  }
  co_await Open(ListTab.FadeAnimator);
  if (UserData::Get()->m_TutorialStep == Tutorial::Step::MISSION) co_await Tutorial_Navigation();

  // Three things end the loop: ProcCommon, the close command, or a jump that JumpOrder has
  // recorded.
  for (; !ProcCommon() && m_MainExec != MainExec::CLOSE && JumpData::MissionFooterMenu() == 0;
       co_await NextFrame()) {
    if (m_MainExec == MainExec::NONE) continue;
    // Held until the command and a refresh it asked for are both done. Resetting m_MainExec at the
    // end also drops any command that came in meanwhile.
    bHoldTab = true;
    co_await ExecStep();
    if (std::exchange(bUpdateList, false)) co_await PickMissionList();
    bHoldTab = false;
    m_MainExec = MainExec::NONE;
  }
  if (m_MainExec == MainExec::CLOSE) PlaySe(Se::CANCEL);
  // With a jump pending the closing animation is left out.
  if (JumpData::MissionFooterMenu() == 0) co_await Close(ListTab.FadeAnimator);
}

Step MissionWindow::ExecStep() {
  switch (m_MainExec) {
    case MainExec::ALL_RECIEVE:
      return AllRecive();
    case MainExec::SINGLE_RECIEVE:
      return SingleReceive();
    case MainExec::JUMP_ORDER:
      return JumpOrder();
    case MainExec::RECEIVED_ERROR:
      return RefusalStep(STR_TABLE::MISN_HEADING_RECIVED(), STR_TABLE::MISN_CONTENT_ERROR2());
    case MainExec::EXPIRED_ERROR:
      PlaySe(Se::CHOICE);
      return NotReceivableStep();
    case MainExec::ALL_RECIEVE_ERROR:
      return NothingToReceiveStep();
    case MainExec::LIMITED_ERROR:
      return RefusalStep(STR_TABLE::MISN_HEADING_LOCK(), STR_TABLE::MISN_CONTENT_ERROR1());
    case MainExec::DEBUG_CONDITION:
      return ConditionDebug();
    default:
      PlaySe(Se::TAB);
      // Only tab commands are meant to get here, since MainStep filters out NONE and CLOSE.
      // LIMITED_TAB is 5 and TAB_TOP 2, which gives tab 3. A new command needs its own case above,
      // or it would be taken for a tab.
      UpdataListContents(static_cast<int>(m_MainExec) - static_cast<int>(MainExec::TAB_TOP));
      return {};
  }
}

auto MissionWindow::TakeSelected() -> std::shared_ptr<MissionData> {
  // Empties the selection as it reads it, so that no later command acts on an old choice. No
  // selection or an index outside the list gives null, which callers must test.
  const int index = std::exchange(SendItemIndex, std::nullopt).value_or(-1);
  return index >= 0 && index < std::ssize(MissionItems) ? MissionItems[index] : nullptr;
}

// --- Dialogs ---

Step MissionWindow::RefusalStep(std::string heading, std::string content) {
  PlaySe(Se::CANCEL);
  return NormalDialogStep(std::move(heading), std::move(content));
}

Step MissionWindow::NothingToReceiveStep() {
  return RefusalStep(STR_TABLE::SYS_HEADING_CHECK(), STR_TABLE::MISN_CONTENT_ERROR0());
}

// Runs a dialog that is already laid out in the scene, unlike the text dialogs. The button is
// wired first, because its click is what lets the dialog finish.
Step MissionWindow::OwnDialogStep(Ref<Node> dialog, Ref<UIOCommonButton> ok) {
  ok->SetOnClick(&DialogBehavior::OnClickOK);
  return DialogBehavior{.BackgroundImg = Need<Image>("DLGCanvas/Background"),
                        .DialogCGrp = dialog->Get<CanvasGroup>(),
                        .FadeAnim = dialog->Get<Animator>(),
                        .BackBlur = m_UICamera->GetNode()->Get<Blur>()}
      .Processing(PRESS_STATE::DECISION);
}

Step MissionWindow::NotReceivableStep() {
  const Ref<Node> dialog = Need("DLGCanvas/mission_NotRecieve");
  return OwnDialogStep(dialog, dialog->Need<UIOCommonButton>("Btn_OK/button_036_normal"));
}

// --- Jumps ---

Step MissionWindow::JumpOrder() {
  PlaySe(Se::CHOICE);
  const std::shared_ptr<MissionData> entry = TakeSelected();
  const Row<MMission::One> mission =
      entry ? MasterData::Find(&MasterData::mMission, entry->MissionID) : nullptr;
  if (!mission) co_return;

  // The order of the checks decides which dialog is seen: a sealed place comes before a time that
  // ran out, and both come before what the task lacks.
  MissionJumps::Check obstacle = MissionJumps::SealedPlace(*mission);
  if (!obstacle && m_Tabs.IsRecieveLimitTime(entry.get())) {
    co_await NotReceivableStep();
    // The time ran out while the list was on show, so the loop fetches a new one after this
    // dialog.
    bUpdateList = true;
    co_return;
  }
  if (!obstacle) obstacle = MissionJumps::JumpOrderError(*mission);
  if (obstacle) {
    co_await NormalDialogStep(obstacle->heading, obstacle->content);
  } else {
    MissionJumps::Record(mission, FocusTabID);
  }
}

// --- For new players, and for testers ---

Step MissionWindow::Tutorial_Navigation() {
  // Without a fifth tab button there is nothing to point at, and the guide goes straight to its
  // pages.
  if (std::ssize(ListTab.TabButtons) > TabID::BEGINNER) {
    const GuideArrow arrow{.pause = GuideArrow::PAUSE};
    co_await GuidedTap(m_UICamera, ListTab.TabButtons[TabID::BEGINNER]->GetNode(), arrow);
    PlaySe(Se::TAB);
    UpdataListContents(TabID::BEGINNER);
    co_await Seconds(BEFORE_PAGES);
  }
  co_await HowToPlayStep(Tutorial::HowTo::MISSION_2);
  co_await Tutorial_RecordNext();
  // Drops a command that a tap left during the guide; the tab has already been changed here.
  m_MainExec = MainExec::NONE;
}

// Lists the cards with which a mission can be done.
Step MissionWindow::ConditionDebug() {
  constexpr int PAGE_LINES = 10;
  const std::shared_ptr<MissionData> entry = TakeSelected();
  if (!entry) co_return;
  Lines lines;
  for (const int id : MasterData::Find(&MasterData::mMission, entry->MissionID)->target_list) {
    // Ids below 1 name no card. An unknown id above that is logged and still listed, so that a
    // tester sees the mistake in the data.
    if (id < 1) continue;
    const Row<MCard::One> card = MasterData::Find(&MasterData::mCard, id);
    if (!card) LogError("{0}:Undefined Card is set to MissionID {1} )", id, entry->MissionID);
    lines.push_back(Format("{0}:{1}", id, card ? card->name : "Undefined Card"));
  }
  const int count = static_cast<int>(lines.size()), pages = (count + PAGE_LINES - 1) / PAGE_LINES;
  for (int page = 0; page < pages; ++page) {
    Lines shown(lines.begin() + page * PAGE_LINES, lines.begin() + std::min(count, (page + 1) * PAGE_LINES));
    if (pages > 1) shown.push_back(Format("(Page {0}/{1})", page + 1, pages));
    co_await SimpleDialogStep(DialogText(MasterData::Texts().common_confirmation(), std::move(shown)));
  }
}

}  // namespace game
