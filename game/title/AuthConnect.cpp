/*
 * Turns a sign-in that answers through a callback into a step that can be awaited; the old result
 * and token are dropped first, so a failure leaves no token behind.
 */
#include "game/title/AuthConnect.h"

#include "game/frame/Root.h"
#include "game/publisher/AuthLogin.h"
#include "game/publisher/Loggers.h"
#include "game/server/DBConnect.h"

namespace game {

Step AuthConnect::ThirdPartyLogin(LoginWay way) {
  ResetAuthState();
  AuthLogin login;
  Root::Get()->SetConnectingEffect(true);
  DBConnect::Get()->AuthCenterToken.clear();
  const auto isDone = std::make_shared<bool>(false);
  login.ThirdPartyLogin(way, [isDone](AuthResult result, AuthLoginProcess* process) {
    authResult = result;
    Root::Get()->SetConnectingEffect(false);
    if (result == AuthResult::Success) {
      DBConnect::Get()->AuthCenterToken = process->AuthInfo.Token;
    } else {
      publisher::ShareLogger::Instance()->Warn("Auth失敗  ErrorCode : {0}", NameOf(result));
    }
    *isDone = true;
  });
  // Waiting here also keeps login alive until its callback has run.
  co_await Until([isDone] { return *isDone; });
}

}  // namespace game
