/*
 * Runs the settings window as one loop. A tab tap only leaves a command in m_MainExec; MainStep
 * serves it through ExecStep and sets the field back to NONE, which lets the next one in. InitMain
 * has to bind the panes before UpdateState can show and fill one of them. The choices stay in the
 * window's members until the loop ends; then SaveData copies them to UserData, sends them to the
 * server and writes the local save.
 */
#include "game/home/MyPageSettingWindow.h"

#include "game/frame/Common.h"
#include "game/frame/Root.h"
#include "game/frame/ScreenParts.h"
#include "game/master/ConstText.h"
#include "game/master/MUtility.h"
#include "game/master/MasterData.h"
#include "game/player/HomeDecks.h"
#include "game/player/UserData.h"
#include "game/server/DBConnect.h"
#include "game/ui/UIHelper.h"
#include "game/util/Objects.h"

namespace game {

ENGINE_COMPONENT(MyPageSettingWindow);

namespace {

constexpr char SCENE_NAME[] = "選擇最喜愛的";

}  // namespace

void MyPageSettingWindow::SetUp() {
  BlurCamera = Need<Camera>("Camera/BlurCamera");
  UICamera = Need<Camera>("Camera/UICamera");
  Util::RaiseCameras({BlurCamera, UICamera});
  SvrAssetMgr = Root::Get()->m_HomeSvrAssetMgr;
}

void MyPageSettingWindow::Request(MainExec exec) {
  if (IsWaiting()) m_MainExec = exec;
}

void MyPageSettingWindow::InitMain() {
  m_MainExec = MainExec::NONE;
  m_Common->HeaderLeftAnimDefaultOUT();
  m_Common->InitSelect();
  FadeAnimator = Need<Animator>("UICanvas/Window");
  Node& window = *FadeAnimator->GetNode();
  InitTab(window);
  InitCard(window);
  InitBackground(window);
  InitMusic(window);
}

Step MyPageSettingWindow::MainStep() {
  InitMain();
  UpdateState(TabID::CARD);
  PlaySe(Se::MENU);
  co_await NextFrame();
  m_Common->SetSceneNameAndAnimIn(SCENE_NAME);
  co_await UIHelper::WaitAnimation(FadeAnimator, "In");
  // ProcCommon runs in each pass, even when CLOSE is already waiting.
  while (!ProcCommon() && m_MainExec != MainExec::CLOSE) {
    if (!IsWaiting()) {
      co_await ExecStep(m_MainExec);
      // Reset after the step has finished, so that what is tapped during a dialog is dropped
      // instead of served later.
      m_MainExec = MainExec::NONE;
    }
    co_await NextFrame();
  }
  m_Common->HeaderLeftAnimOUT();
  co_await UIHelper::WaitAnimation(FadeAnimator, "Out");
  co_await SaveData();
}

// Steps that take several frames are handed to the caller to await; the others are done on return
// and give an empty Step.
Step MyPageSettingWindow::ExecStep(MainExec exec) {
  switch (exec) {
    case MainExec::SELECT_CARD:
      return StepSelectCard();
    case MainExec::SELECT_BG:
      StepSelectBG();
      break;
    case MainExec::SELECT_MUSIC:
      StepSelectMusic();
      break;
    case MainExec::INIT_MUSIC:
      StepInitMusic();
      break;
    case MainExec::FILTER_MUSIC:
      return StepFilterMusic();
    case MainExec::SORT_MUSIC:
      StepSortMusic();
      break;
    case MainExec::CARD_TAB:
    case MainExec::BG_TAB:
    case MainExec::MUSIC_TAB:
      return StepChangeList(exec);
    case MainExec::ERROR_BG:
      return StepErrorBG();
    case MainExec::ERROR_MUSIC:
      return StepErrorMusic();
    case MainExec::NONE:
    case MainExec::CLOSE:
      break;
  }
  return {};
}

// --- Tabs ---

void MyPageSettingWindow::InitTab(Node& window) {
  static constexpr const char* BUTTONS[] = {"mypage_tab_1/Btn_Card/tab_002_inactive",
                                            "mypage_tab_1/Btn_BG/tab_003_inactive",
                                            "mypage_tab_1/Btn_Music/tab_004_inactive"};
  for (int tab = 0; tab < TabID::NUM; ++tab) {
    Ref<UIOCommonButton>& button = TabButtons[static_cast<std::size_t>(tab)];
    button = window.Need<UIOCommonButton>(BUTTONS[tab]);
    button->SetOnClick([this, tab] {
      if (!IsWaiting()) return;
      // RefuseTab goes back to this tab when the new one has nothing to choose from.
      m_OldTab = m_NowTab;
      m_NowTab = tab;
      // BACKGROUND is 1 and TAB_TOP 8, which gives 9, BG_TAB.
      Request(static_cast<MainExec>(tab + static_cast<int>(MainExec::TAB_TOP)));
      DisableTab(tab);
      // The old pane goes at once; the new one appears when the loop serves the command.
      HidePanes();
    });
  }
  DisableTab(TabID::INIT);
}

void MyPageSettingWindow::DisableTab(int tab) {
  for (int i = 0; i < TabID::NUM; ++i) TabButtons[static_cast<std::size_t>(i)]->SetActive(i != tab);
}

void MyPageSettingWindow::SetTab(int tab) {
  DisableTab(tab);
  m_OldTab = m_NowTab;
  m_NowTab = tab;
}

void MyPageSettingWindow::HidePanes() {
  for (const Ref<Node>& pane : {CardWin.WindowObj, BackgroundWin.WindowObj, MusicWin.WindowObj}) {
    pane->SetActive(false);
  }
}

void MyPageSettingWindow::UpdateState(int tab) {
  // Hiding all first leaves one pane on show, whichever tab was open before. The tab buttons and
  // m_NowTab are left to the callers.
  HidePanes();
  switch (tab) {
    case TabID::CARD:
      CardWin.WindowObj->SetActive(true);
      return UpdateCard();
    case TabID::BACKGROUND:
      BackgroundWin.WindowObj->SetActive(true);
      return UpdateBackground();
    case TabID::MUSIC:
      MusicWin.WindowObj->SetActive(true);
      UpdateMusic();
  }
}

Step MyPageSettingWindow::StepChangeList(MainExec exec) {
  PlaySe(Se::TAB);
  // The way back from command to tab: BG_TAB, 9, less 8 is 1. A command below TAB_TOP would end at
  // 0, the cards.
  const int tab = std::max(0, static_cast<int>(exec) - static_cast<int>(MainExec::TAB_TOP));
  const MUtility& texts = MasterData::Texts();
  if (tab == TabID::BACKGROUND && !IsExistAnyBG()) return RefuseTab(texts.impossible_select_bg());
  if (tab == TabID::MUSIC && !IsExistAnyMusic()) return RefuseTab(texts.impossible_select_bgm());
  UpdateState(tab);
  return {};
}

Step MyPageSettingWindow::RefuseTab(std::string reason) {
  co_await SimpleDialogStep(DialogText(MasterData::Texts().common_confirmation(), reason));
  UpdateState(m_OldTab);
  // The argument is passed as a copy, so SetTab can overwrite m_OldTab and still reach the tab it
  // held.
  SetTab(m_OldTab);
}

// --- Leaving ---

Step MyPageSettingWindow::SaveData() {
  UserData& user = *UserData::Get();
  user.m_HomeDeck->m_CardSlot = CardWin.Items;
  // Empty places close up and the order stays: 12, -1, 7 is saved as 12, 7.
  std::erase(user.m_HomeDeck->m_CardSlot, INVALID_SLOT);
  user.mypageBackImageIdx = SelectBackgroundID;
  user.mypageBgmIdx = SelectMusicID;
  co_await Checked(
      DBConnect::Get()->UpdateDecks_Home(user.m_HomeDeck, user.m_SDDeck, SelectBackgroundID, SelectMusicID));
  user.SaveLocalUserData();
}

}  // namespace game
