#include "game/publisher/SignInHelpers.h"

#include <nlohmann/json.hpp>

#include "engine/device/Services.h"
#include "game/publisher/Loggers.h"

namespace game {

using publisher::ShareLogger;

void GoogleSignInConfig::Read(const nlohmann::json& json) {
  WebClientId = json.value("WebClientId", WebClientId);
}

// Without its client id the service knows nobody for whom to make a token.
void GoogleSignInHelper::Login(const TextFunc& callback) {
  ShareLogger::Instance()->Info("Google sign-in");
  const GoogleSignInConfig* config = GoogleSignInConfig::Instance();
  if (!config || config->WebClientId.empty()) {
    ShareLogger::Instance()->Warn("Google sign-in has no client id");
    callback("");
    return;
  }
  services::SignIn("Google", [callback](const std::string& token) {
    ShareLogger::Instance()->Info("Success : {0}", !token.empty());
    callback(token);
  });
}

void GoogleSignInHelper::Logout() {
  ShareLogger::Instance()->Info("Google sign-out");
  services::SignOut("Google");
}

void LineSignInHelper::Login(const TextFunc& callback) {
  services::SignIn("Line", [callback](const std::string& token) {
    if (token.empty()) ShareLogger::Instance()->Warn("Line login fail");
    callback(token);
  });
}

void LineSignInHelper::Logout() {
  services::SignOut("Line");
  ShareLogger::Instance()->Info("Line logout success");
}

void SignInWithAppleHelper::Login(const TextFunc& callback) {
  ShareLogger::Instance()->Info("Sign in with Apple");
  if (!IsSupported) {
    ShareLogger::Instance()->Error("Sign in with Apple is not supported here");
    callback("");
    return;
  }
  services::SignIn("Apple", [callback](const std::string& token) {
    ShareLogger::Instance()->Info("Result : {0}", !token.empty());
    callback(token);
  });
}

}  // namespace game
