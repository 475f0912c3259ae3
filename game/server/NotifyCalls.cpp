/*
 * Sends the notification token and the four notification settings to the server, and reads the
 * settings out of a reply. Each request method only hands Call its Prot value and, where needed, a
 * body writer; GetNotifySetting gives no record until the call has completed.
 */
#include "game/server/calls/NotifyCalls.h"

#include "game/server/ReplyLists.h"
#include "game/server/RequestBodies.h"

namespace game {

Step DBConnect::SetNotifyToken(SetNotifyTokenSend send) {
  return Call(Prot::Notify_SetNotifyToken, Texts{{"token", send.token}});
}

Step DBConnect::ChangeNotifySetting(int stamina, int gacha, int practice, int night) {
  return Call(Prot::Notify_ChangeNotifySetting,
              Numbers{{"stamina", stamina}, {"gacha", gacha}, {"practice", practice}, {"night", night}});
}

// This asks for the settings and sends none: the request has no body.
Step DBConnect::SendNotifyStatus() {
  return Call(Prot::Notify_GetNotifySetting);
}

DBConnect::NotifyData::NotifyData(const JSON2Object& json)
    : stamina(json.getInt("stamina")),
      gacha(json.getInt("gacha")),
      practice(json.getInt("practice")),
      night(json.getInt("night")) {}

auto DBConnect::GetNotifySetting(const JSON2Object& json) -> std::optional<NotifyData> {
  return ReadCompleted<NotifyData>(json);
}

}  // namespace game
