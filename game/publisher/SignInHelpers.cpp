/*
 * Asks the device's sign-in services for a token and hands what comes back to the caller's
 * callback, or an empty text where a local check already rules the sign-in out. The Google path
 * needs a configured client id and the Apple path a platform flag, while the Line path goes
 * straight to the service. Each Login captures its callback by value, so the answer may arrive
 * after Login has returned.
 */
#include "game/publisher/SignInHelpers.h"

#include <nlohmann/json.hpp>

#include "engine/device/Services.h"
#include "game/publisher/Loggers.h"

namespace game {

using publisher::ShareLogger;
using services::SignInResult;

void GoogleSignInConfig::Read(const nlohmann::json& json) {
  // A missing key leaves the id as it was. An entry that is not a string makes value() throw.
  WebClientId = json.value("WebClientId", WebClientId);
}

// Without its client id the service knows nobody for whom to make a token.
void GoogleSignInHelper::Login(const TextFunc& callback) {
  ShareLogger::Instance()->Info("Google sign-in");
  const GoogleSignInConfig* config = GoogleSignInConfig::Instance();
  if (!config || config->WebClientId.empty()) {
    ShareLogger::Instance()->Warn("Google sign-in has no client id");
    // This call happens before Login returns, so a caller must be ready for its answer at once.
    callback("");
    return;
  }
  services::SignIn("Google", [callback](const SignInResult& result) {
    if (result.code != 0) {
      ShareLogger::Instance()->Warn("Google sign-in failed {0} {1}", result.code, result.message);
    } else {
      // Logs only true or false for whether a token came, not its text.
      ShareLogger::Instance()->Info("Success : {0}", !result.token.empty());
    }
    callback(result.token);
  });
}

void GoogleSignInHelper::Logout() {
  ShareLogger::Instance()->Info("Google sign-out");
  services::SignOut("Google");
}

void LineSignInHelper::Login(const TextFunc& callback) {
  services::SignIn("Line", [callback](const SignInResult& result) {
    if (result.token.empty()) {
      ShareLogger::Instance()->Warn("Line login fail error code : {0} error message : {1}", result.code,
                                    result.message);
    }
    callback(result.token);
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
  services::SignIn("Apple", [callback](const SignInResult& result) {
    if (result.token.empty()) {
      ShareLogger::Instance()->Warn("Sign in with Apple failed {0} {1}", result.code, result.message);
    } else {
      ShareLogger::Instance()->Info("Result : {0}", true);  // the token itself is nobody's business
    }
    callback(result.token);
  });
}

}  // namespace game
