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

// The game does without the topic and without permission as well.
void FirebaseIF::InitializeMessaging() {
  services::TakePushTokens(&TakeToken);
  services::SubscribePush(topic, {});
  services::AskPushPermission({});
}

void FirebaseIF::OnDestroy() {
  services::TakePushTokens(nullptr);
}

Step FirebaseIF::GetTokenAsync() {
  const auto isAnswered = std::make_shared<bool>(false);
  services::RequestPushToken([isAnswered](const std::string& token) {
    TakeToken(token);
    *isAnswered = true;
  });
  for (double passed = 0; !*isAnswered; passed += clock::FrameSeconds()) {
    if (passed > TIMEOUT_SEC) {
      Util::Err("the push service has given no token in time");
      co_return;
    }
    co_await EndOfFrame();
  }
}

}  // namespace game
