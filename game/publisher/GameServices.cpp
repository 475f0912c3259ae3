/*
 * Links a player to an account of a game service, with the outcome left in m_Result. For Google
 * Play, Login gets a link key from the game server, signs the player in and derives a validation
 * from both; GooglePlayGameLink then sends all three, so Login must have succeeded first. The Game
 * Center and Apple versions offer the same calls but sign nobody in.
 */
#include "game/publisher/GameServices.h"

#include "engine/device/Services.h"
#include "game/server/DBConnect.h"
#include "game/server/LinkChecks.h"
#include "game/server/calls/LinkCalls.h"

namespace game {

static constexpr char PLAY_GAMES[] = "PlayGames";

ENGINE_COMPONENT(SignInWithAppleIF);

void GooglePlayGameIF::OnBoot() {
  services::StartGameService(PLAY_GAMES);
}

Step GooglePlayGameIF::Login() {
  m_Result = Result::UNKNOWN_ERROR;
  transactionKey = 0;
  m_userID.clear();
  m_validation.clear();
  DBConnect* connect = DBConnect::Get();
  co_await connect->GenerateLinkKey({LINK_TYPE_GOOGLE_PLAY_GAME});
  if (!connect->IsCompleted()) {
    m_Result = Result::TRANSACTION_ERROR;
    co_return;
  }
  // A refusal by the server leaves the UNKNOWN_ERROR set at the start.
  if (connect->m_ResponseJson.getInt("result") != 0) co_return;
  transactionKey = DBConnect::GenerateLinkKeyReceive(connect->m_ResponseJson).key;

  // A player who is signed in already is not asked again.
  std::string id = services::SignedIn(PLAY_GAMES);
  if (id.empty()) {
    // Shared with the callback, which may run after this step is gone. No value means no answer
    // yet, while an empty token means that signing in failed.
    const auto answer = std::make_shared<std::optional<std::string>>();
    services::SignIn(PLAY_GAMES, [answer](const services::SignInResult& player) { *answer = player.token; });
    co_await Until([answer] { return answer->has_value(); });
    id = **answer;
  }
  if (id.empty()) {
    m_Result = Result::AUTHENTICATE_FAILED;
    co_return;
  }
  m_userID = id;
  m_validation = LinkChecks::OfLink(m_userID, transactionKey);
  m_Result = Result::SUCCEEDED;
}

Step GooglePlayGameIF::GooglePlayGameLink(bool overwrite) {
  // Without a login nothing is sent, and m_Result keeps what Login left there.
  if (m_userID.empty()) co_return;
  m_Result = Result::UNKNOWN_ERROR;
  DBConnect* connect = DBConnect::Get();
  co_await connect->SetLinkPlayGame({transactionKey, m_userID, m_validation, overwrite ? 1 : 0});
  if (!connect->IsCompleted()) {
    m_Result = Result::CONNECTION_ERROR;
  } else if (connect->m_ResponseJson.getInt("result") == 0) {
    m_Result = Result::SUCCEEDED;
  }
}

Step GooglePlayGameIF::SignOut() {
  services::SignOut(PLAY_GAMES);
  co_return;
}

// Clears the state and ends a frame later with UNKNOWN_ERROR and no user ID.
Step GameCenterIF::Login() {
  m_Result = Result::UNKNOWN_ERROR;
  transactionKey = 0;
  m_userID.clear();
  m_userName.clear();
  co_await NextFrame();
}

Step GameCenterIF::GameCenterLink(bool overwrite) {
  if (!m_userID.empty()) m_Result = Result::UNKNOWN_ERROR;
  co_return;
}

Step GameCenterIF::SignOut() {
  co_return;
}

void SignInWithAppleIF::AwakeInit(const engine::Node& root) {
  // The first component found stays; while none has been found, a later call looks again.
  if (m_Instance) return;
  m_Instance = root.Get<SignInWithAppleIF>();
  if (m_Instance) m_Instance->Init();
}

Step SignInWithAppleIF::Login() {
  m_Result = Result::UNKNOWN_ERROR;
  transactionKey = 0;
  m_userID.clear();
  co_await NextFrame();
}

Step SignInWithAppleIF::SignInWithAppleLink(bool overwrite) {
  if (!m_userID.empty()) m_Result = Result::UNKNOWN_ERROR;
  co_return;
}

}  // namespace game
