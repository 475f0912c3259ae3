/*
 * Carries a sign-in from an outside service, or with a bare account, to the auth center.
 * ThirdPartyLogin gets a token and passes it to LoginWithToken; this and LoginWithAccount fill an
 * AuthInfo and meet in StartLogin, which builds the process and runs its states in a routine.
 * AuthState posts the info, waits for the answer and gives its verdict as a number on exit, and
 * the handler of OnFinish turns the number back into an AuthResult for the completion. Each
 * AuthLogin has one routine, so a new sign-in stops the one before.
 */
#include "game/publisher/AuthLogin.h"

#include "game/publisher/JsonHelper.h"
#include "game/publisher/Loggers.h"
#include "game/publisher/SignInHelpers.h"
#include "game/publisher/Singleton.h"
#include "game/publisher/TulUtility.h"
#include "game/publisher/WebClientHelper.h"

namespace game {

using publisher::HttpResult;
using publisher::ShareLogger;

// --- The question to the auth center ---

struct AuthState::Reply {
  // Stays false until the callback of the request replaces the whole record, which is what
  // OnUpdate waits for.
  bool isFinish = false;
  HttpResult result = HttpResult::NetworkError;
  std::string text;
};

void AuthState::OnEnter(AuthLoginProcess& process) {
  // Every entry gets a Reply of its own, shared with the callback. An answer that comes after the
  // state has gone still has a place to write to, and one to an earlier entry cannot pass for the
  // present one.
  m_Reply = std::make_shared<Reply>();
  // Must come before the body is built. It replaces what the process had, with an empty text if
  // the state was made without an account.
  process.AuthInfo.Account = m_Account;
  publisher::WebClientHelper::Post(
      AuthCenterUtil::GetAuthCenterApiURL("/api/WebApiAuth"), process.AuthInfo.ToJson().dump(),
      [reply = m_Reply](HttpResult result, const std::string& text) { *reply = {true, result, text}; });
}

Step AuthState::OnUpdate(AuthLoginProcess* process) {
  co_await Until([reply = m_Reply] { return reply->isFinish; });
  Read(*m_Reply, *process);
}

void AuthState::Read(const Reply& reply, AuthLoginProcess& process) {
  const auto& logger = ShareLogger::Instance();
  logger->Info("Status : {0}", NameOf(reply.result));
  // Set ahead of the checks, so that both early returns, for a failed request and for an
  // unreadable answer, end as ConnectError.
  m_ErrorCode = AuthResult::ConnectError;
  if (reply.result != HttpResult::OK) {
    logger->Error("Http異常 : {0}", NameOf(reply.result));
    return;
  }
  AuthResponse response;
  try {
    response = publisher::JsonHelper::FromJson<AuthResponse>(reply.text);
  } catch (const std::exception& fault) {
    logger->Error(fault.what());
    return;
  }
  m_ErrorCode = response.AuthResult;
  // AuthResponse starts out as Success, so an answer that names no verdict looks like one. Without
  // a token it becomes AuthFailure here. Continue may come without a token.
  if (m_ErrorCode == AuthResult::Success && response.Token.empty()) m_ErrorCode = AuthResult::AuthFailure;
  if (m_ErrorCode == AuthResult::Success || m_ErrorCode == AuthResult::Continue) {
    // From here on the process holds the auth center's key and token in place of those that were
    // sent. Other verdicts leave them as they were.
    process.AuthInfo.IOKey = response.IOKey;
    process.AuthInfo.Token = response.Token;
    logger->Info("AuthResult : {0}", NameOf(m_ErrorCode));
  } else {
    logger->Warn("AuthResult : {0}", NameOf(m_ErrorCode));
  }
}

// --- The whole way ---

namespace {

struct Provider {
  LoginWay way;
  const char* name;
  void (*login)(const TextFunc& callback);
};

// A way that is not in this table ends in ThirdPartyLogin with IOKeyError. The functions capture
// nothing, so they convert to plain function pointers.
constexpr Provider PROVIDERS[] = {
    {LoginWay::Google, "OnGoogleSignIn",
     [](const TextFunc& callback) {
       GoogleSignInHelper::Logout();
       GoogleSignInHelper::Login(callback);
     }},
    {LoginWay::Line, "OnLineSignIn",
     [](const TextFunc& callback) {
       LineSignInHelper::Logout();
       LineSignInHelper::Login(callback);
     }},
    {LoginWay::Apple, "OnSignInWithApple", &SignInWithAppleHelper::Login},
};

// Keeps the process for as long as its states run.
Step Run(std::shared_ptr<AuthLoginProcess> process, AuthLogin::States states) {
  co_await process->Start(std::move(states));
}

}  // namespace

void AuthLogin::ThirdPartyLogin(LoginWay way, Completion completion) {
  if (way == LoginWay::InstantPlay) {
    ShareLogger::Instance()->Error("銀鈴沒有立即玩");
    return;
  }
  const auto provider = std::find_if(std::begin(PROVIDERS), std::end(PROVIDERS),
                                     [way](const Provider& one) { return one.way == way; });
  if (provider == std::end(PROVIDERS)) {
    // No process exists yet, so the completion must be ready for a null pointer.
    completion(AuthResult::IOKeyError, nullptr);
    return;
  }
  ShareLogger::Instance()->Info("{0} use {1} to login.", NameOf(way), provider->name);
  // The player can take long; who asked may have gone.
  provider->login([self = Ref<AuthLogin>(this), way, completion](const std::string& token) {
    // If the AuthLogin has gone by now, the token is dropped and the completion is not called.
    if (self) self->LoginWithToken(way, token, completion, {std::make_shared<AuthState>()});
  });
}

void AuthLogin::LoginWithToken(LoginWay way, const std::string& token, Completion completion, States states) {
  // An empty token counts as a failure of the outside service, and nothing is sent to the auth
  // center.
  if (token.empty()) {
    completion(AuthResult::ThirdPartyFailure, nullptr);
    return;
  }
  ShareLogger::Instance()->Info(NameOf(way));
  AuthInfo info;
  info.LoginWay = way;
  info.Token = token;
  StartLogin(std::move(info), std::move(completion), std::move(states));
}

void AuthLogin::LoginWithAccount(LoginWay way, const std::string& account, Completion completion) {
  AuthInfo info;
  info.LoginWay = way;
  info.Account = account;
  // The account goes to the state as well, because AuthState::OnEnter writes its own over the one
  // in the info.
  StartLogin(std::move(info), std::move(completion), {std::make_shared<AuthState>(account)});
}

void AuthLogin::StartLogin(AuthInfo info, Completion completion, States states) {
  info.GameId = AuthCenterUtil::GameId;
  info.IOKey.clear();
  // Copied before the info is moved away, as the handler and the log lines below still need it.
  const LoginWay way = info.LoginWay;
  const auto process = std::make_shared<AuthLoginProcess>();
  process->AuthInfo = std::move(info);
  process->WebConfig = publisher::WebConfigSetting::Current();
  // The handler gets the process as an argument and does not capture the shared pointer, which
  // would make the process own itself.
  process->OnFinish.Add([way, completion](int code, AuthLoginProcess& self) {
    const auto result = static_cast<AuthResult>(code);
    if (result != AuthResult::Success) {
      ShareLogger::Instance()->Error("{0} Login {1}", NameOf(way), NameOf(result));
    }
    // The completion comes before Dispose, so it should take what it needs from the process during
    // the call and not keep the pointer.
    completion(result, &self);
    self.Dispose();
  });
  publisher::TulUtility::SetLastLoginWay(NameOf(way));
  ShareLogger::Instance()->Info("Start Login : {0}", NameOf(way));
  // Stops a sign-in that is still under way before its routine is replaced.
  Dispose();
  if (const auto host = publisher::Singleton::Helper()) m_Routine = host->StartRoutine(Run(process, states));
}

}  // namespace game
