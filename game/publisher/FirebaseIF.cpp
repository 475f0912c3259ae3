#include "game/publisher/FirebaseIF.h"

#include "engine/base/Clock.h"
#include "engine/device/Services.h"
#include "game/util/Util.h"

namespace game {
namespace {

void TakeToken(const std::string& token) {
  if (!token.empty()) FirebaseIF::registrationToken = token;
}

}  // namespace

void FirebaseIF::OnBootInit() {
  services::CheckPush([](int status) {
    dependencyStatus = status;
    if (status == AVAILABLE) InitializeMessaging();
  });
}

void FirebaseIF::InitializeMessaging() {
  services::TakePushTokens(&TakeToken);
  // The system shows a message by itself; the running game has no use for it.
  services::TakePushMessages([](const services::PushMessage&) {});
  // Nor does it mind a refusal of either.
  services::SubscribePush(topic, {});
  services::AskPushPermission({});
  isInitialized = true;
}

void FirebaseIF::OnDestroy() {
  services::TakePushTokens(nullptr);
  services::TakePushMessages(nullptr);
}

// A token that comes too late is not taken.
Step FirebaseIF::GetTokenAsync() {
  const auto answer = std::make_shared<std::optional<std::string>>();
  services::RequestPushToken([answer](const std::string& token) { *answer = token; });
  for (double passed = 0; !*answer; passed += clock::FrameSeconds()) {
    if (passed > TIMEOUT_SEC) {
      Util::Err("the push service has given no token in time");
      co_return;
    }
    co_await EndOfFrame();
  }
  TakeToken(**answer);
}

}  // namespace game
