// Starts the service that tells which advertisement a player came from.
#pragma once

#include <string>

#include "engine/scene/Component.h"

namespace game {

class AppsFlyerManager : public engine::Component {
 public:
  enum class TrackingAuthorizationStatus {
    NOT_SUPPORTED = -1,
    NOT_DETERMINED = 0,
    RESTRICTED = 1,
    DENIED = 2,
    AUTHORIZED = 3
  };

  static inline bool isStarted = false;  // once in the life of the process
  static bool isStartedSDK() { return isStarted; }
  // Whether the system still has to ask the player about tracking. This one never does.
  static bool isATTDialogSupport() { return false; }
  static bool isATTNotDetermined() { return false; }

  std::string dev_Key_;  // the publisher's at the service
  bool AnonymizeUser = true;

  static void Describe(engine::Description& description);
  void OnStart() override;
};

}  // namespace game
