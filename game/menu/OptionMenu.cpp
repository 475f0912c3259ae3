/*
 * Runs the option screen. SetUp builds four pages over one shared m_Settings, which they edit in
 * place, and MainStep then loads the values, loops once a frame and finally saves and plays the
 * screen out. Buttons do no work of their own: a tab writes m_MainExec, the system page raises
 * flags, and the loop picks both up. Changing the page goes through ShowPage, which settles the
 * selected tab before anything asks for the page that belongs to it.
 */
#include "game/menu/OptionMenu.h"

#include "engine/scene/Description.h"
#include "game/assets/Sound.h"
#include "game/frame/Common.h"
#include "game/frame/ScreenParts.h"
#include "game/master/StrTable.h"
#include "game/menu/OptionPages.h"
#include "game/player/UserData.h"
#include "game/ui/DialogBehavior.h"
#include "game/ui/UIHelper.h"

namespace game {

ENGINE_COMPONENT(OptionMenu);

OptionMenu::OptionMenu() = default;
OptionMenu::~OptionMenu() = default;

void OptionMenu::Describe(Description& description) {
  description.Method("onSeGaugePointerUp", &OptionMenu::onSeGaugePointerUp);
  description.Method("onVoiceGaugePointerUp", &OptionMenu::onVoiceGaugePointerUp);
}

void OptionMenu::SetUp() {
  RaiseCameras();
  BlurCamera_DLG = Need<Camera>("DLGCanvas/Camera/BlurCamera");
  BlurCamera_DLG->SetEnabled(false);
  BackgroundImg = Need<Image>("DLGCanvas/Background");
  DataRepairDlg = Need("DLGCanvas/DataRepair");
  DataRepairDlg->Need<UIOCommonButton>("Btn_OK/button_036_normal")->SetOnClick(&DialogBehavior::OnClickOK);
  DataRepairDlg->Need<UIOCommonButton>("Btn_Cancel/button_038_normal")
      ->SetOnClick(&DialogBehavior::OnClickCancel);

  // Must come before the pages are built: the sliders take their volumes in the constructor of
  // OptionSound, and InitState does not set them again after LoadOption.
  m_Settings.pages = UserData::Get()->config;
  m_OptionSystem = std::make_unique<OptionSystem>(Need("UICanvas/Option_System"), m_Settings);
  m_OptionSound = std::make_unique<OptionSound>(Need("UICanvas/Option_Sound"), m_Settings);
  m_OptionQuest = std::make_unique<OptionQuest>(Need("UICanvas/Option_Quest"), m_Settings);
  m_OptionNotification =
      std::make_unique<OptionNotification>(Need("UICanvas/Option_notification"), m_Settings);
  // The order must be that of Tab, since GetSelectPage uses the tab's number as index.
  m_OptionPageList = {m_OptionSystem.get(), m_OptionSound.get(), m_OptionQuest.get(),
                      m_OptionNotification.get()};
}

void OptionMenu::InitMain() {
  for (OptionPage* page : m_OptionPageList) page->BindTabs(m_MainExec);
  m_Common->InitSelect();
  m_Common->SetSceneName(STR_TABLE::OPT_TXT_NAME(), true);
  m_Common->HeaderLeftAnimDefaultOUT();
  ShowPage(Tab::SYSTEM);
}

Step OptionMenu::MainStep() {
  // Awaited before InitMain, because ShowPage lights the buttons by the loaded values.
  co_await m_Settings.LoadOption();
  InitMain();
  m_Common->HeaderLeftAnimIN();
  PlaySe(Se::MENU);
  co_await UIHelper::WaitAnimation(GetSelectPage().m_Anim, "In");
  // The wait for the next frame stands in the loop header, so that continue passes through it too.
  for (;; co_await NextFrame()) {
    // Closing overrides a tab tapped in the same frame, but requests of the system page are still
    // served before the loop ends.
    if (ProcCommon()) {
      m_Common->InitPushState();
      m_MainExec = MainExec::CLOSE;
    }
    co_await MaintenanceStep();
    if (m_isTitleBack || m_MainExec == MainExec::CLOSE) break;
    if (m_MainExec == MainExec::NONE) continue;
    // MainExec counts one ahead of Tab: QUEST is 3, less SYSTEM, which is 1, gives 2, Tab::QUEST.
    ShowPage(static_cast<Tab>(static_cast<int>(m_MainExec) - static_cast<int>(MainExec::SYSTEM)));
    m_MainExec = MainExec::NONE;
  }
  // What is touched from here on would be heard or seen, but never saved.
  co_await SaveStep();
  // SaveStep has switched input on again at its end, so it is switched off once more for the way
  // out.
  Need<CanvasGroup>("UICanvas")->SetTakesInput(false);
  Sound::Get()->StopVoice();
  m_Common->HeaderLeftAnimOUT();
  Need<Animator>("Camera")->Play("Out", 0);
  co_await UIHelper::WaitAnimation(GetSelectPage().m_Anim, "Out");
}

void OptionMenu::ShowPage(Tab tab) {
  SetTabID(tab);
  OptionPage& page = GetSelectPage();
  page.InitState();
  page.Apper();
  page.SetSelectedTabDisable(tab);
}

void OptionMenu::SetTabID(Tab tab) {
  Sound::Get()->StopVoice();
  m_SelectedTab = tab;
  // Compared by address, so one page stays active and the other three are hidden.
  for (OptionPage* page : m_OptionPageList) page->SetActive(page == &GetSelectPage());
}

// BindVolume has passed the new volume to Sound while the slider changed, so this sound lets the
// player hear it.
void OptionMenu::onSeGaugePointerUp() {
  PlaySe(Se::CURSOR);
}

// The sample is loaded by OptionSound::InitState, so the sound page must have been shown before.
void OptionMenu::onVoiceGaugePointerUp() {
  m_OptionSound->PlaySample();
}

}  // namespace game
