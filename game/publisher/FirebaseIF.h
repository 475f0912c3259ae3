// Push messages: the root object starts them, and the title tells the game server under which token this
// device is reached.
#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "engine/base/Step.h"

namespace game {

struct FirebaseIF {
  static constexpr char topic[] = "VeldTopic";
  static constexpr double TIMEOUT_SEC = 10.0;
  static constexpr int AVAILABLE = 0, UNAVAILABLE_OTHER = 5;

  static inline int dependencyStatus = UNAVAILABLE_OTHER;
  static inline bool isInitialized = false;                    // messages can come
  static inline std::optional<std::string> registrationToken;  // a secret

  static void OnBootInit();
  static void OnDestroy();
  // Afterwards registrationToken is there, unless the service stays silent for ten seconds.
  static engine::Step GetTokenAsync();

 private:
  static void InitializeMessaging();
};

}  // namespace game
