// The game services of phones, to which an account can be linked. Login gives who the player is there, a link
// call hands that to the game server; m_Result tells how the last one ended. Only Google Play's exist here.
#pragma once

#include <string>

#include "engine/base/Step.h"
#include "engine/scene/Component.h"

namespace game {

enum class GameServiceResult {
  SUCCEEDED = 0,
  TRANSACTION_ERROR = 1,
  AUTHENTICATE_FAILED = 2,
  CONNECTION_ERROR = 3,
  UNKNOWN_ERROR = 4
};

struct GooglePlayGameIF {
  using Result = GameServiceResult;
  static constexpr int LINK_TYPE_GOOGLE_PLAY_GAME = 30;
  static inline int transactionKey = 0;  // from the game server, for one link
  static inline Result m_Result = Result::UNKNOWN_ERROR;
  static inline std::string m_userID, m_validation;

  static void OnBoot();
  static engine::Step Login();
  static engine::Step GooglePlayGameLink(bool overwrite);  // takes the place of another account's link
  static engine::Step SignOut();
};

struct GameCenterIF {
  using Result = GameServiceResult;
  static constexpr int LINK_TYPE_GAME_CENTER = 40;
  static inline int transactionKey = 0;
  static inline Result m_Result = Result::UNKNOWN_ERROR;
  static inline std::string m_userID, m_userName;

  static engine::Step Login();
  static engine::Step GameCenterLink(bool overwrite);
  static engine::Step SignOut();
};

// A part of the root object, which switches it off: nothing happens in its frames.
class SignInWithAppleIF : public engine::Component {
 public:
  using Result = GameServiceResult;
  static constexpr int LINK_TYPE_SIGN_IN_WITH_APPLE = 50;
  static inline engine::Ref<SignInWithAppleIF> m_Instance;
  static inline int transactionKey = 0;
  static inline Result m_Result = Result::UNKNOWN_ERROR;
  static inline std::string m_userID, userId;

  static void AwakeInit(const engine::Node& root);
  void Init() { SetEnabled(false); }
  static engine::Step Login();
  static engine::Step SignInWithAppleLink(bool overwrite);
  static void GetCredentialState() {}
};

}  // namespace game
