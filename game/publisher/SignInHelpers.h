// The services at which a player can have an account. Each gives a token, once, or an empty text when there
// is none: the player closed its window, it failed, or it is not there on this device.
#pragma once

#include <functional>
#include <string>

#include "game/publisher/Config.h"

namespace game {

using TextFunc = std::function<void(const std::string&)>;

class GoogleSignInConfig : public publisher::Config<GoogleSignInConfig> {
 public:
  std::string WebClientId;
  void Read(const nlohmann::json& json);
};

struct GoogleSignInHelper {
  static void Login(const TextFunc& callback);
  static void Logout();
};

struct LineSignInHelper {
  static void Login(const TextFunc& callback);
  static void Logout();
};

struct SignInWithAppleHelper {
  static inline bool IsSupported = false;  // by this platform
  static void Login(const TextFunc& callback);
};

}  // namespace game
