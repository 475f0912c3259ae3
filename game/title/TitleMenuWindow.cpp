/*
 * Runs the title's menu as one coroutine. The menu's buttons do no work themselves: each stores a
 * MainExec value, which MainStep looks at frame by frame. For a chosen item it slides the menu
 * out, awaits the item's step and brings the menu back, until the player leaves or bReturnToTitle
 * is set. Items speak to the player through panels and read the outcome from LastPressState, or
 * from a member that a button sets before its panel closes.
 */
#include "game/title/TitleMenuWindow.h"

#include "game/assets/MoviePlay.h"
#include "game/assets/Sound.h"
#include "game/frame/Common.h"
#include "game/frame/Root.h"
#include "game/frame/SceneBase.h"
#include "game/frame/ScreenParts.h"
#include "game/master/MasterData.h"
#include "game/master/StrTable.h"
#include "game/menu/QuestionDeskWindow.h"
#include "game/player/Tutorial.h"
#include "game/player/UserData.h"
#include "game/ui/Caption.h"
#include "game/ui/DialogBehavior.h"
#include "game/ui/FlexibleScrollView.h"
#include "game/ui/UIHelper.h"
#include "game/ui/UIOCommonButton.h"
#include "game/util/Objects.h"
#include "game/util/ScreenPoints.h"

namespace game {

ENGINE_COMPONENT(TitleMenuWindow);

namespace {

// In the order of MainExec, from its first item on.
constexpr const char* MENU_BUTTONS[] = {
    "Btn_Opening/button_095_normal",       "Btn_DataShift/button_096_normal",
    "Btn_DataRepair/button_097_normal",    "Btn_DownloadAll/button_098_normal",
    "Btn_Rule/button_099_normal",          "Btn_QuestionDesk/button_100_normal",
    "Btn_AccountDelete/button_036_normal", "Btn_OK/button_036_normal"};

// Keys into the master texts. Their order is the order of the rows, and the first row is the one
// shown without its line.
constexpr const char* RIGHTS[] = {"copyright_typefaces", "copyright_spine1", "copyright_spine2",
                                  "copyright_pictures", "copyright_etc"};

}  // namespace

void TitleMenuWindow::SetUp() {
  AccountScreen::SetUp();
  m_Veil = Need<Animator>("Camera");
}

// --- The menu ---

void TitleMenuWindow::InitMain() {
  // Done at each Drive: a choice left from an earlier run would start its item as soon as the loop
  // begins.
  m_MainExec = MainExec::NONE;
  InitMenu();
  InitDialog();
  InitDataShiftDlg();
}

void TitleMenuWindow::InitMenu() {
  m_Menu = Need<Animator>("UICanvas/TitleMenu");
  // The size of this list gives each button its order, so entries kept from an earlier run would
  // shift them all.
  MenuButtons.clear();
  for (const char* path : MENU_BUTTONS) {
    // The size is read before the push: Btn_Opening gets 0 + 2 = MENU_OPENING, and Btn_OK, the
    // eighth, gets 7 + 2 = MENU_OK. A new button therefore needs its MainExec value at the same
    // position.
    const auto item = static_cast<MainExec>(static_cast<int>(MenuButtons.size()) + MENU_BUTTON_TOP);
    MenuButtons.push_back(m_Menu->Need<UIOCommonButton>(path));
    MenuButtons.back()->SetOnClick([this, item] { m_MainExec = item; });
  }
  const Ref<Node> account = m_Menu->Need("Btn_AccountDelete");
  account->Need<Caption>("button_036_normal")->SetText(MasterData::Texts().delete_account_button00());
  // Hidden, yet kept in the list, so that Btn_OK after it still comes out as 9.
  account->SetActive(false);
}

void TitleMenuWindow::InitDialog() {
  // With no current scene the camera keeps the depth it already has.
  if (SceneBase::m_CurrentScene) Need<Camera>("Camera/DLGCamera")->SetDepth(Util::LargestCameraDepth());
  BackgroundImg->SetColor(UIHelper::INIT_COLOR);
  BackgroundImg->GetNode()->SetActive(false);
}

Step TitleMenuWindow::FadeIn() {
  return Root::Get()->FadeIn();
}
Step TitleMenuWindow::FadeOut() {
  return Root::Get()->FadeOut();
}

Step TitleMenuWindow::MainStep() {
  Sound* sound = Sound::Get();
  InitMain();
  m_Veil->Play("In", 0);
  sound->PlaySe(Sound::Se::MENU);
  co_await UIHelper::WaitAnimation(m_Menu, "In");
  while (!bReturnToTitle) {
    // Escape counts as the OK button and replaces whatever a tap has stored since the last pass.
    if (Util::IsPressEscape()) m_MainExec = MainExec::MENU_OK;
    if (m_MainExec == MainExec::NONE) {
      co_await NextFrame();
      continue;
    }
    if (m_MainExec == MainExec::CLOSE) {
      co_await UIHelper::WaitAnimation(m_Menu);
      break;
    }
    // Leaves at once; the menu's own way out is played after the loop.
    if (m_MainExec == MainExec::MENU_OK) {
      sound->PlaySe(Sound::Se::CHOICE);
      break;
    }
    const MainExec item = m_MainExec;  // the buttons still take taps while the menu leaves
    sound->PlaySe(Sound::Se::CATEGORY_OK);
    co_await UIHelper::WaitAnimation(m_Menu, "OutLeft");
    co_await ItemStep(item);
    // Drops taps stored since the item was chosen, for example during OutLeft. Otherwise a second
    // tap on the way out would open another item straight after this one.
    m_MainExec = MainExec::NONE;
    // Has to come before the menu is played in again, because an item that sets bReturnToTitle
    // ends the menu without it coming back.
    if (bReturnToTitle) break;
    sound->PlaySe(Sound::Se::MENU);
    // Unlike the first entrance, this one is not waited for, so a tap is answered while the menu
    // is still arriving.
    m_Menu->Play("In", 0);
    co_await NextFrame();
  }
  m_Veil->Play("Out", 0);
  // After bReturnToTitle the menu has already gone out to the left, ahead of the item, and must
  // not do so twice.
  if (!bReturnToTitle) co_await UIHelper::WaitAnimation(m_Menu, "OutLeft");
}

// Hands back the item's step for MainStep to await. NONE, CLOSE and MENU_OK are dealt with there
// beforehand, which leaves MENU_DELETE_ACCOUNT for the default case.
Step TitleMenuWindow::ItemStep(MainExec item) {
  switch (item) {
    case MainExec::MENU_OPENING:
      return StepOpening();
    case MainExec::MENU_DATA_SHIFT:
      return StepDataShift();
    case MainExec::MENU_DATA_REPAIR:
      return StepChacheClear();
    case MainExec::MENU_DOWNLOAD_ALL:
      return StepDownloadAll();
    case MainExec::MENU_RULE:
      return StepRule();
    case MainExec::MENU_QUESTION_DESK:
      return StepQuestionDesk();
    default:
      return StepDeleteUser();
  }
}

// --- Film and downloads ---

Step TitleMenuWindow::StepOpening() {
  // Players whose tutorial has not yet come to the film get an error panel instead of a replay.
  if (UserData::Get()->m_TutorialStep < Tutorial::Step::OP_MOVIE) {
    PlaySe(Se::CANCEL);
    co_await OpeningErrorDlg();
    co_return;
  }
  co_await OpeningDLoffDlg();
  if (LastPressState != PRESS_STATE::DECISION) co_return;
  // Set by the callback while the film step is awaited. If it is still false afterwards, the film
  // did not play and the player is told about missing space.
  bool isPlayed = false;
  co_await MoviePlay::OpeningMovie(true, [&isPlayed] { isPlayed = true; }, false);
  if (isPlayed) {
    co_await FadeIn();
  } else {
    co_await NotEnoughMovieCapacityDialogStep();
  }
}

Step TitleMenuWindow::StepDownloadAll() {
  co_await CheckOldAssetVersion();
  // At most one of the two outcomes is reported. If neither callback has run, the step ends
  // without a dialog and the menu returns.
  bool isDone = false, isNothing = false;
  co_await DownloadAllAsset([&isDone] { isDone = true; }, [&isNothing] { isNothing = true; });
  if (isDone) {
    co_await FadeIn();
    co_await NormalDialogStep(STR_TABLE::SYS_HEADING_SUCCESS(), STR_TABLE::TTLMENU_COMPLETE_DOWNLOAD());
  } else if (isNothing) {
    co_await NormalDialogStep(STR_TABLE::SYS_HEADING_CHECK(), STR_TABLE::TTLMENU_CONTENT_DOWNLOAD());
  }
}

// --- Terms and rights ---

Step TitleMenuWindow::ConventionAndRightDlg() {
  const std::string name = "Convention_and_Right_Dialog";
  // Takes the step by value into the click handler, since bind has long returned when the tap
  // comes. The handler stores the choice first and then closes the panel as OK does, so the loop
  // below finds it set.
  const auto bind = [&](const char* path, RULE_STEP step) {
    Panel(name)->Need<UIOCommonButton>(path)->SetOnClick([this, step] {
      m_RuleStep = step;
      DialogBehavior::OnClickOK();
    });
  };
  bind("Btn_Convention/button_038_normal", RULE_STEP::CONVENTION);
  bind("Btn_Right/button_038_normal", RULE_STEP::RIGHT);
  for (;;) {
    // Needed on each round: closing the panel by other means leaves NONE, which ends the loop.
    // After a tap on Btn_Right the value is RIGHT, the rights are shown, and this panel then opens
    // again.
    m_RuleStep = RULE_STEP::NONE;
    co_await PanelStep(name, PRESS_STATE::DECISION);
    if (m_RuleStep == RULE_STEP::CONVENTION) {
      co_await ShowPage(STR_TABLE::SYS_HEADING_RULE(), STR_TABLE::SYS_URL_LICENSE());
    } else if (m_RuleStep == RULE_STEP::RIGHT) {
      co_await RightsNotationDlg();
    } else {
      co_return;
    }
  }
}

Step TitleMenuWindow::RightsNotationDlg() {
  // The list is built on the first visit and kept; later visits just wind it back.
  if (!m_Rights) {
    co_await CreateRightsScroll();
  } else {
    ResetRightsScrollPosition();
  }
  co_await PanelStep("rights_notation", PRESS_STATE::DECISION);
}

Step TitleMenuWindow::CreateRightsScroll() {
  // The texts must be there before InitNode, which is given their number, and before a row is
  // updated, which reads them by index.
  SetRightsNodeItems();
  const Ref<Node> panel = Panel("rights_notation");
  m_Rights = panel->Need<FlexibleScrollView>("ScrollV/ScrollV");
  const auto OnRightsInitialize = [this](int) { RightsNodes.clear(); };
  // Rows are appended as they are announced and later looked up by id, so they have to arrive in
  // the order of their ids, from 0 on.
  const auto OnRightsNodeInitialize = [this](int, Node& row) { RightsNodes.emplace_back(row); };
  const auto OnRightsNodeUpdate = [this](int id) {
    const auto index = static_cast<std::size_t>(id);
    RightsNodes[index].SetText(RightsItems[index]);
    // Row 0 has its line hidden, rows 1 to 4 show theirs.
    RightsNodes[index].SetLineActive(id > 0);
  };
  m_Rights->Initialize(panel->Need("ScrollV/ScrollV"), LoadTemplate("Prefab/Title/RightsRow"),
                       OnRightsNodeUpdate, OnRightsInitialize, OnRightsNodeInitialize);
  panel->SetActive(true);
  co_await m_Rights->InitNode(static_cast<int>(RightsItems.size()));
}

void TitleMenuWindow::SetRightsNodeItems() {
  RightsItems.clear();
  for (const char* key : RIGHTS) RightsItems.push_back(MasterData::Texts().GetString(key));
}

void TitleMenuWindow::ResetRightsScrollPosition() {
  m_Rights->ScrollSRect->SetVerticalPosition(1);
}

TitleMenuWindow::RightsNode::RightsNode(Node& row)
    : LineObj(row.Need("line")), DetailText(row.Need<Label>("Detail/txt_Detail")) {}

void TitleMenuWindow::RightsNode::SetLineActive(bool isActive) {
  LineObj->SetActive(isActive);
}

void TitleMenuWindow::RightsNode::SetText(const std::string& text) {
  // A bar in the master text stands for a line break: "a|b" is shown on two lines.
  DetailText->SetText(ReplaceAll(text, "|", "\n"));
}

// --- Questions ---

// The title has no header; the desk gets one of its own.
Step TitleMenuWindow::StepQuestionDesk() {
  Common header(Need("HeaderCanvas/SafeArea"));
  header.SetSceneName("", true);
  header.InitSelect();
  header.SetUpdate(false);
  header.GageUpdate(false);
  // Lends out a pointer to a local, so it has to be taken back before the header is disposed of
  // and this step ends.
  SetCommon(&header);
  Ref<QuestionDeskWindow> desk = CreateSubScene<QuestionDeskWindow>();
  desk->bTitleMenu = true;
  // Asked for once the desk exists, so that cameras the desk brings are counted too.
  Need<Camera>("Camera/HeaderCamera")->SetDepth(Util::LargestCameraDepth());
  co_await desk->Drive();
  SetCommon(nullptr);
  header.Dispose();
  ReleaseSubScene(desk);
}

}  // namespace game
