// What a phone's makers and other companies do for an application: push messages, signing in, the store,
// the counting of events. A desktop has none of them. Here the answers come from Answers(), where a test
// writes its own, and a file in the home notes what would have been sent, without tokens.
//
// Answers arrive on the main thread in a later frame, never inside the call.
#pragma once

#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <utility>

#include "engine/base/Callable.h"

namespace engine::services {

using TextAnswer = Callable<void(const std::string&)>;
using FlagAnswer = Callable<void(bool)>;  // whether it succeeded

// --- Push messages ---

void CheckPush(Callable<void(int)> answer);  // 0 when they work here
void SubscribePush(const std::string& topic, FlagAnswer answer);
void AskPushPermission(FlagAnswer answer);
void RequestPushToken(TextAnswer answer);  // without a working service there is never an answer
void TakePushTokens(TextAnswer taker);     // those that the service announces by itself; null for none

struct PushMessage {
  std::string title, body;  // of the notification
  std::string sender, link;
  std::map<std::string, std::string> data;
};
void TakePushMessages(Callable<void(const PushMessage&)> taker);  // those that come while the game runs

// --- Signing in with an account kept elsewhere ---

// Without a token the player closed the window, or, with a code and a message, the service failed.
struct SignInResult {
  SignInResult(std::string token = {}) : token(std::move(token)) {}
  SignInResult(int code, std::string message) : code(code), message(std::move(message)) {}
  std::string token;
  int code = 0;
  std::string message;
};
using SignInAnswer = Callable<void(const SignInResult&)>;

void StartGameService(const std::string& provider);             // once, when the application starts
void SignIn(const std::string& provider, SignInAnswer answer);  // exactly one answer
void SignOut(const std::string& provider);
std::string SignedIn(const std::string& provider);  // what SignIn gave, until the player signs out

// --- The store ---

void RequestReview(FlagAnswer answer);  // prepares the store's own window
void LaunchReview(FlagAnswer answer);   // nobody learns whether the player wrote one

// --- Counting events; nothing comes back ---

void CountEvent(const std::string& service, const std::string& name, std::optional<int> count = {});

// --- Which advertisement a player came from ---

struct AttributionSettings {
  std::string key;  // the publisher's, which stays out of the notes
  bool anonymous = true;
  bool advertisingIds = true;
};
// Each may come at any time after the start. The texts are JSON, or say what failed.
struct AttributionAnswers {
  Callable<void(int status)> request, event;  // how the service's server took what was sent
  TextAnswer conversion, conversionFailure;   // where the installation came from
  TextAnswer appOpen, appOpenFailure;         // the link that opened the game
};
// Gives the service's id for this device.
std::string StartAttribution(const AttributionSettings& settings, AttributionAnswers answers);

// --- The desktop's answers ---

struct LocalAnswers {
  int pushStatus = 0;
  bool pushPermission = true;
  std::optional<std::string> pushToken = "desktop";
  Callable<SignInResult(const std::string& provider)> signIn = [](const std::string& provider) {
    return "desktop-" + provider;
  };
  bool reviewReady = true, reviewShown = true;
  std::string conversion = R"({"source": "organic"})";  // nobody advertises on a desktop
};
LocalAnswers& Answers();
void AnnouncePushToken(const std::string& token);
void SendPushMessage(PushMessage message);
std::string NotesFile();

}  // namespace engine::services
