#include "game/title/TitleMenuWindow.h"

#include "game/assets/MoviePlay.h"
#include "game/assets/Sound.h"
#include "game/frame/Common.h"
#include "game/frame/Root.h"
#include "game/master/MasterData.h"
#include "game/master/StrTable.h"
#include "game/menu/QuestionDeskWindow.h"
#include "game/player/Tutorial.h"
#include "game/player/UserData.h"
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
constexpr int MENU_BUTTON_TOP = 2;

constexpr const char* RIGHTS[] = {"copyright_typefaces", "copyright_spine1", "copyright_spine2",
                                  "copyright_pictures", "copyright_etc"};

}  // namespace

void TitleMenuWindow::SetUp() {
  AccountScreen::SetUp();
  m_Veil = Need<Animator>("Camera");
  m_Menu = Need<Animator>("UICanvas/TitleMenu");
  for (std::size_t i = 0; i < std::size(MENU_BUTTONS); ++i) {
    const auto item = static_cast<MainExec>(i + MENU_BUTTON_TOP);
    m_Menu->GetNode()->Need<UIOCommonButton>(MENU_BUTTONS[i])->SetOnClick([this, item] {
      m_MainExec = item;
    });
  }
  InitDataShiftDlg();
}

Step TitleMenuWindow::Drive() {
  Sound* sound = Sound::Get();
  m_Veil->Play("In", 0);
  sound->PlaySe(Sound::Se::MENU);
  co_await UIHelper::WaitAnimation(m_Menu, "In");
  while (!bReturnToTitle) {
    if (Util::IsPressEscape()) m_MainExec = MainExec::MENU_OK;
    if (m_MainExec == MainExec::NONE) {
      co_await NextFrame();
      continue;
    }
    if (m_MainExec == MainExec::MENU_OK || m_MainExec == MainExec::CLOSE) {
      sound->PlaySe(Sound::Se::CHOICE);
      break;
    }
    sound->PlaySe(Sound::Se::CATEGORY_OK);
    co_await UIHelper::WaitAnimation(m_Menu, "OutLeft");
    co_await ItemStep(m_MainExec);
    m_MainExec = MainExec::NONE;
    if (bReturnToTitle) break;
    sound->PlaySe(Sound::Se::MENU);
    m_Menu->Play("In", 0);
    co_await NextFrame();
  }
  m_Veil->Play("Out", 0);
  if (!bReturnToTitle) co_await UIHelper::WaitAnimation(m_Menu, "OutLeft");
}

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

Step TitleMenuWindow::StepOpening() {
  if (UserData::Get()->m_TutorialStep < Tutorial::Step::OP_MOVIE) {
    Sound::Get()->PlaySe(Sound::Se::CANCEL);
    co_await PanelStep("Opening_error", PRESS_STATE::DECISION);
    co_return;
  }
  co_await PanelStep("Opening_DLoff", PRESS_STATE::CANCEL);
  if (LastPressState != PRESS_STATE::DECISION) co_return;
  bool isPlayed = false;
  co_await MoviePlay::OpeningMovie(
      true, [&isPlayed] { isPlayed = true; }, false);
  if (isPlayed) {
    co_await Root::Get()->FadeIn();
  } else {
    co_await NotEnoughMovieCapacityDialogStep();
  }
}

Step TitleMenuWindow::StepDownloadAll() {
  co_await CheckOldAssetVersion();
  bool isDone = false, isNothing = false;
  co_await DownloadAllAsset([&isDone] { isDone = true; }, [&isNothing] { isNothing = true; });
  if (isDone) {
    co_await Root::Get()->FadeIn();
    co_await NormalDialogStep(STR_TABLE::SYS_HEADING_SUCCESS(), STR_TABLE::TTLMENU_COMPLETE_DOWNLOAD());
  } else if (isNothing) {
    co_await NormalDialogStep(STR_TABLE::SYS_HEADING_CHECK(), STR_TABLE::TTLMENU_CONTENT_DOWNLOAD());
  }
}

Step TitleMenuWindow::StepRule() {
  const std::string name = "Convention_and_Right_Dialog";
  const auto bind = [&](const char* path, RULE_STEP step) {
    Panel(name)->Need<UIOCommonButton>(path)->SetOnClick([this, step] {
      m_RuleStep = step;
      DialogBehavior::OnClickOK();
    });
  };
  bind("Btn_Convention/button_038_normal", RULE_STEP::CONVENTION);
  bind("Btn_Right/button_038_normal", RULE_STEP::RIGHT);
  for (;;) {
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
  const Ref<Node> panel = Panel("rights_notation");
  if (!m_Rights) {
    m_Rights = panel->Need<FlexibleScrollView>("ScrollV/ScrollV");
    m_Rights->Initialize(panel->Need("ScrollV/ScrollV"), LoadTemplate("Prefab/Title/RightsRow"),
                         [this](int id) {
                           const Ref<Node> row = m_Rights->Nodes[static_cast<std::size_t>(id)].rectTransform;
                           const std::string text = MasterData::Texts().GetString(RIGHTS[id]);
                           row->Need("line")->SetActive(id > 0);
                           row->Need<Label>("Detail/txt_Detail")->SetText(ReplaceAll(text, "|", "\n"));
                         });
    panel->SetActive(true);
    co_await m_Rights->InitNode(static_cast<int>(std::size(RIGHTS)));
  } else {
    m_Rights->ScrollSRect->SetVerticalPosition(1);
  }
  co_await PanelStep("rights_notation", PRESS_STATE::DECISION);
}

Step TitleMenuWindow::StepQuestionDesk() {
  Ref<QuestionDeskWindow> desk = CreateSubScene<QuestionDeskWindow>();
  desk->bTitleMenu = true;
  co_await desk->Drive();
  ReleaseSubScene(desk);
}

}  // namespace game
