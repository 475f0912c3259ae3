/*
 * Each request is noted as a line in a text file and answered from the values in Answers(). The
 * answers travel through the worker's HandToMainThread, so the caller has returned before its
 * callback runs. One shared State holds these values, the registered takers and the tokens of
 * those signed in. It has no lock, and the callbacks touch it on the main thread, so the calls
 * here belong there too.
 */
#include "engine/device/Services.h"

#include <filesystem>
#include <fstream>

#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/base/Worker.h"
#include "engine/device/Device.h"
#include "engine/device/Files.h"

namespace engine::services {
namespace {

constexpr char ATTRIBUTION[] = "attribution";
constexpr int ACCEPTED = 200;

struct State {
  LocalAnswers answers;
  TextAnswer tokenTaker;
  Callable<void(const PushMessage&)> messageTaker;
  AttributionAnswers attribution;
  std::map<std::string, std::string> signedIn;
};

State& TheState() {
  // Made with new and not deleted, so it stays usable while other static objects are destroyed at
  // exit.
  static State& state = *new State;
  return state;
}

void Note(std::string_view line) {
  std::error_code error;
  std::filesystem::create_directories(files::Home(), error);
  std::ofstream file(NotesFile(), std::ios::app);
  if (!(file << line << '\n')) LogWarning("cannot write {0}", NotesFile());
}

// The value is copied at the time of the request; a later change in Answers() does not reach an
// answer under way.
template <class Answer, class Value>
void Reply(Answer answer, Value value) {
  worker::HandToMainThread([answer = std::move(answer), value = std::move(value)] { answer(value); });
}

}  // namespace

LocalAnswers& Answers() {
  return TheState().answers;
}

std::string NotesFile() {
  return files::Home() + "services.txt";
}

void CheckPush(Callable<void(int)> answer) {
  Reply(std::move(answer), Answers().pushStatus);
}

void SubscribePush(const std::string& topic, FlagAnswer answer) {
  Note("push topic " + topic);
  Reply(std::move(answer), Answers().pushStatus == 0);
}

void AskPushPermission(FlagAnswer answer) {
  Reply(std::move(answer), Answers().pushPermission);
}

void RequestPushToken(TextAnswer answer) {
  if (Answers().pushStatus == 0 && Answers().pushToken) Reply(std::move(answer), *Answers().pushToken);
}

void TakePushTokens(TextAnswer taker) {
  TheState().tokenTaker = std::move(taker);
}

void AnnouncePushToken(const std::string& token) {
  // The taker is looked up at delivery, so one that is set after the announcement but before the
  // next hand-over still gets the token.
  worker::HandToMainThread([token] { TheState().tokenTaker(token); });
}

void TakePushMessages(Callable<void(const PushMessage&)> taker) {
  TheState().messageTaker = std::move(taker);
}

void SendPushMessage(PushMessage message) {
  worker::HandToMainThread([message = std::move(message)] { TheState().messageTaker(message); });
}

void StartGameService(const std::string& provider) {
  Note("game service " + provider);
}

void SignIn(const std::string& provider, SignInAnswer answer) {
  SignInResult result = Answers().signIn(provider);
  Note(Format("sign-in {0}: {1}", provider, result.token.empty() ? "refused" : "a token"));
  worker::HandToMainThread([provider, result = std::move(result), answer = std::move(answer)] {
    // Stored before the answer runs, so that the callback can already ask SignedIn. A refused
    // attempt leaves an earlier token in place.
    if (!result.token.empty()) TheState().signedIn[provider] = result.token;
    answer(result);
  });
}

void SignOut(const std::string& provider) {
  // Signing out without being signed in leaves no note.
  if (TheState().signedIn.erase(provider) > 0) Note("sign-out " + provider);
}

std::string SignedIn(const std::string& provider) {
  const auto place = TheState().signedIn.find(provider);
  return place == TheState().signedIn.end() ? std::string() : place->second;
}

void RequestReview(FlagAnswer answer) {
  Reply(std::move(answer), Answers().reviewReady);
}

void LaunchReview(FlagAnswer answer) {
  Note("review");
  Reply(std::move(answer), Answers().reviewShown);
}

void CountEvent(const std::string& service, const std::string& name, std::optional<int> count) {
  // A count of 0 is still noted as " count=0"; only a missing one is left out.
  Note(service + " " + name + (count ? Format(" count={0}", *count) : ""));
  if (service == ATTRIBUTION) Reply(TheState().attribution.event, ACCEPTED);
}

std::string StartAttribution(const AttributionSettings& settings, AttributionAnswers answers) {
  Note(Format("{0}{1}{2}", ATTRIBUTION, settings.anonymous ? ", anonymous" : "",
              settings.advertisingIds ? ", with advertising ids" : ""));
  // Has to come before the replies, which copy their callbacks from the state. Replies of an
  // earlier start that are still under way keep the callbacks they were made with.
  TheState().attribution = std::move(answers);
  Reply(TheState().attribution.request, ACCEPTED);
  Reply(TheState().attribution.conversion, Answers().conversion);
  return device::Facts().uniqueId;
}

}  // namespace engine::services
