// Signs the player in with an outside account:
//
//   co_await AuthConnect::ThirdPartyLogin(LoginWay::Google);
//   if (AuthConnect::IsAuthStateSuccess()) co_await DBConnect::Get()->GetBindInfo();
//
// The auth center's token is then with the game server's client. One sign-in at a time.
#pragma once

#include "engine/base/Step.h"
#include "game/publisher/AuthRecords.h"

namespace game {

struct AuthConnect {
  static inline AuthResult authResult = AuthResult::Unknown;
  static bool IsAuthStateSuccess() { return authResult == AuthResult::Success; }
  static void ResetAuthState() { authResult = AuthResult::Unknown; }

  static engine::Step ThirdPartyLogin(LoginWay way);
};

}  // namespace game
