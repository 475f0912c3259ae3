// What keeps a player out of the game: a notice while the service is closed, or an application that is too
// old.
#pragma once

#include "game/server/calls/AccountCalls.h"
#include "game/ui/DialogScene.h"

namespace game {

class Maintenance : public DialogScene {
 public:
  enum class Mode { NONE = 0, MAINTENANCE_INFO = 1, APP_UPDATE = 2 };
  enum class MaintenanceInfoExec { NONE = 0, CLOSE = 1, OFFICIAL_SITE = 2, OFFICIAL_TWITTER = 3 };
  enum class AppUpdateExec { NONE = 0, UPDATE = 1 };
  using ServiceInfo = DBConnect::Result_GetServiceInfo;

  void MaintenanceInfo(const ServiceInfo& info);
  void AppUpdate(const ServiceInfo& info);
  Step Drive() override;

 protected:
  void SetUp() override;

 private:
  Step MaintenanceInfoStep();
  void ShowNotice();
  Step AppUpdateStep();  // never ends: only the store leads on

  Ref<engine::Animator> m_MaintenanceAnim, m_VersionUpAnim;
  Ref<engine::CanvasGroup> m_MaintenanceCanvasGroup, m_VersionUpCanvasGroup;
  Mode m_Mode = Mode::NONE;
  ServiceInfo m_ServiceInfo{nullptr};
  MaintenanceInfoExec m_MaintenanceInfoExec = MaintenanceInfoExec::NONE;
  AppUpdateExec m_AppUpdateExec = AppUpdateExec::NONE;
};

}  // namespace game
