// A sign-in at the publisher's auth center with an account kept elsewhere: the outside service gives a token,
// for which the auth center gives one of its own.
#pragma once

#include <functional>
#include <memory>
#include <string>

#include "game/publisher/AuthRecords.h"
#include "game/publisher/StateProcess.h"
#include "game/publisher/WebConfig.h"

namespace game {

class AuthLoginProcess : public publisher::StateProcess<AuthLoginProcess> {
 public:
  game::AuthInfo AuthInfo;
  publisher::WebConfig WebConfig;  // in force when it began
  std::string WebConfigIndexFileUrl;
};

// Asks the auth center.
class AuthState : public AuthLoginProcess::IState {
 public:
  explicit AuthState(std::string account = {}) : m_Account(std::move(account)) {}
  void OnEnter(AuthLoginProcess& process) override;
  engine::Step OnUpdate(AuthLoginProcess* process) override;
  int OnExit(AuthLoginProcess& process) override { return static_cast<int>(m_ErrorCode); }

 private:
  struct Reply;
  void Read(const Reply& reply, AuthLoginProcess& process);

  std::string m_Account;
  std::shared_ptr<Reply> m_Reply;
  AuthResult m_ErrorCode = AuthResult::Unknown;
};

class AuthLogin : public engine::Living {
 public:
  using States = AuthLoginProcess::StateList;
  // The process is there when one was started.
  using Completion = std::function<void(AuthResult, AuthLoginProcess*)>;

  ~AuthLogin() override { Dispose(); }

  void ThirdPartyLogin(LoginWay way, Completion completion);  // never completes for InstantPlay
  void LoginWithToken(LoginWay way, const std::string& token, Completion completion, States states);
  void LoginWithAccount(LoginWay way, const std::string& account, Completion completion);
  void StartLogin(AuthInfo info, Completion completion, States states);
  void Dispose() { m_Routine.Stop(); }

 private:
  engine::Routine m_Routine;
};

}  // namespace game
