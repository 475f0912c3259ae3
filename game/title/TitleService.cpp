/*
 * Asks the server how the service stands and shows what is in the way: a failed connection, an app
 * that needs updating, or maintenance. After the maintenance notice GetServiceInfo asks again
 * through GetServiceInfo2, which accepts the maintenance code as well as OK.
 */
#include "game/frame/Common.h"
#include "game/frame/ScreenParts.h"
#include "game/title/Maintenance.h"
#include "game/title/Title.h"

namespace game {

using Code = DBConnect::ResultCode;

Step Title::GetServiceInfo() {
  DBConnect* connect = DBConnect::Get();
  co_await Connecting(connect->GetServiceInfo());
  if (connect->m_Status != DBConnect::Status::SUCCESSED) co_await ConnectErrorDialogStep(connect);

  const ServiceInfo info(connect->m_ResponseJson);
  // Comes before the result code is looked at, so the update screen goes first even during
  // maintenance.
  if (!info.VersionValidate()) co_await AppUpdate(info);
  if (connect->m_ResultCode == Code::Maintenance) {
    co_await MaintenanceInfo(info);
    co_await GetServiceInfo2();
  } else if (connect->m_ResultCode != Code::OK) {
    co_await ConnectErrorDialogStep(connect);
  }
}

// Who has read the notice may try: testers get in while the service is closed, others hear it from the
// sign-in.
Step Title::GetServiceInfo2() {
  DBConnect* connect = DBConnect::Get();
  co_await Connecting(connect->GetServiceInfo());
  if (connect->m_Status != DBConnect::Status::SUCCESSED) co_await ConnectErrorDialogStep(connect);
  const ServiceInfo info(connect->m_ResponseJson);
  if (!info.VersionValidate()) co_await AppUpdate(info);
  const int code = connect->m_ResultCode;
  if (code != Code::OK && code != Code::Maintenance) co_await ConnectErrorDialogStep(connect);
}

Step Title::MaintenanceInfo(ServiceInfo info) {
  Ref<Maintenance> screen = CreateSubScene<Maintenance>();
  // The screen is given its content before it is driven; AppUpdate keeps the same order.
  screen->MaintenanceInfo(info);
  co_await DriveSubScene(screen);
}

Step Title::AppUpdate(ServiceInfo info) {
  Ref<Maintenance> screen = CreateSubScene<Maintenance>();
  screen->AppUpdate(info);
  co_await DriveSubScene(screen);
}

}  // namespace game
