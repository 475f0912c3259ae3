// The player's settings on four pages, and the care of downloaded files.
#pragma once

#include <array>
#include <memory>

#include "engine/render/Camera.h"
#include "game/frame/SubScene.h"
#include "game/menu/OptionSettings.h"

namespace game {

class OptionMenu : public SubScene {
 public:
  enum class Tab { SYSTEM = 0, SOUND = 1, QUEST = 2, NOTIFICATION = 3, COUNT = 4 };

  static void Describe(engine::Description& description);
  OptionMenu();
  ~OptionMenu() override;

  bool m_isTitleBack = false;  // downloaded files have changed, so the title follows

  bool IsCommonHeaderActive() const override { return false; }
  Step Drive() override { return MainStep(); }
  void OnQuit() override { m_Settings.KeepOnDevice(); }  // the game is closed from here

 protected:
  void SetUp() override;

 private:
  enum class MainExec { NONE = 0, SYSTEM = 1, SOUND = 2, QUEST = 3, NOTIFICATION = 4, CLOSE = 5 };

  // --- OptionPages.h ---
  class OptionPage;
  class OptionSystem;
  class OptionSound;
  class OptionQuest;
  class OptionNotification;

  // --- OptionMenu.cpp ---
  void InitMain();
  Step MainStep();
  void ShowPage(Tab tab);
  void SetTabID(Tab tab);
  OptionPage& GetSelectPage() const { return *m_OptionPageList[static_cast<std::size_t>(m_SelectedTab)]; }
  void onSeGaugePointerUp();
  void onVoiceGaugePointerUp();

  // --- OptionMenuData.cpp: what is kept on the device ---
  Step MaintenanceStep();  // whatever the system page has asked for
  Step SaveStep();         // takes no touches meanwhile
  Step LocalCleanUpResource();
  Step DownloadAllResource();
  Step ChacheClearDlg();
  Step StartChacheClear();
  void GoBackToTitle();

  OptionSettings m_Settings;
  std::unique_ptr<OptionSystem> m_OptionSystem;
  std::unique_ptr<OptionSound> m_OptionSound;
  std::unique_ptr<OptionQuest> m_OptionQuest;
  std::unique_ptr<OptionNotification> m_OptionNotification;
  std::array<OptionPage*, static_cast<std::size_t>(Tab::COUNT)> m_OptionPageList{};
  Tab m_SelectedTab = Tab::SYSTEM;
  MainExec m_MainExec = MainExec::NONE;

  Ref<engine::Camera> BlurCamera_DLG;
  Ref<engine::Image> BackgroundImg;
  Ref<engine::Node> DataRepairDlg;
};

}  // namespace game
