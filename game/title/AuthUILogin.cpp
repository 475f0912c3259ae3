/*
 * Ties each button to a sign-in through the one m_Login: four pass their way to ThirdPartyLogin,
 * and TestAccount uses the name typed into the field. The result comes back in OnLogin, which
 * writes a line only on failure.
 */
#include "game/title/AuthUILogin.h"

#include "engine/ui/InputField.h"
#include "game/publisher/Loggers.h"
#include "game/ui/UIOCommonButton.h"

namespace game {

using publisher::ShareLogger;

ENGINE_COMPONENT(AuthUILogin);

static void OnLogin(AuthResult result, AuthLoginProcess*) {
  if (result != AuthResult::Success)
    ShareLogger::Instance()->Warn("Auth失敗  ErrorCode : {0}", NameOf(result));
}

void AuthUILogin::OnStart() {
  const std::pair<const char*, LoginWay> ways[] = {{"Google", LoginWay::Google},
                                                   {"Apple", LoginWay::Apple},
                                                   {"Facebook", LoginWay::Facebook},
                                                   {"InstantPlay", LoginWay::InstantPlay}};
  for (const auto& [name, way] : ways) {
    // The way is copied into the handler, because the table is gone once OnStart returns.
    Need<UIOCommonButton>(name)->SetOnClick([this, way = way] { m_Login.ThirdPartyLogin(way, &OnLogin); });
  }
  Need<UIOCommonButton>("TestAccount")->SetOnClick([this] { LoginWithTestAccount(); });
}

void AuthUILogin::LoginWithTestAccount() {
  const std::string account = Need<InputField>("Account")->Text();
  // An empty name ends in a warning and starts no sign-in.
  if (account.empty()) {
    ShareLogger::Instance()->Warn("測試帳號不可為空");
  } else {
    m_Login.LoginWithAccount(LoginWay::TestAccount, account, &OnLogin);
  }
}

}  // namespace game
