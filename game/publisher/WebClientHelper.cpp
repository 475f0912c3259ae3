/*
 * Sends GET and POST requests and turns each reply into one HttpResult and a text for the caller.
 * Get and Post take Singleton's helper as the owner of the request and leave the reply to the
 * closure from AnswerTo, which tells transport errors, status 200 and other statuses apart.
 * Failures are logged after the callback has run.
 */
#include "game/publisher/WebClientHelper.h"

#include "engine/net/Http.h"
#include "game/publisher/Loggers.h"
#include "game/publisher/Singleton.h"

namespace game::publisher {
namespace {

constexpr int SUCCESS = 200;

// What follows the path of an address may name who asks.
std::string_view WithoutQuery(std::string_view address) {
  // "list.json?id=7" becomes "list.json"; without a mark the search gives npos and the whole
  // address stays.
  return address.substr(0, address.find_first_of("?#"));
}

http::Answer AnswerTo(const std::string& address, WebClientHelper::Callback callback) {
  struct Request {
    std::string address;
    WebClientHelper::Callback callback;
  };
  // Copies of the returned closure share this one address and callback.
  const auto request = std::make_shared<const Request>(Request{address, std::move(callback)});
  return [request](http::Reply& reply) {
    const LoggerPtr& logger = ShareLogger::Instance();
    // The transport's error goes first, whatever the status says. The texts handed on belong to
    // the reply, so a callback must copy what it wants to keep.
    if (!reply.error.empty()) {
      request->callback(HttpResult::NetworkError, reply.error);
      logger->Error("Send {0} Network Error {1}.", WithoutQuery(request->address), reply.error);
    } else if (reply.status != SUCCESS) {
      // Only 200 counts as OK. A 204 arrives as NoContent, and a number without an enumerator
      // keeps its value.
      const auto result = static_cast<HttpResult>(reply.status);
      request->callback(result, reply.body);
      // The content stays out of the log: a service may answer with a token.
      logger->Error("[WebClientHelper.SendRequest] Status {0}, URL : {1}, Content {2} bytes", NameOf(result),
                    WithoutQuery(request->address), reply.body.size());
    } else {
      request->callback(HttpResult::OK, reply.body);
    }
  };
}

}  // namespace

// Numbers missing from the table come back as digits, so NotFound gives "404". Names that share a
// number get one answer: Ambiguous gives "MultipleChoices".
std::string NameOf(HttpResult result) {
  static const std::map<int, const char*> NAMES = {
      {-1, "NetworkError"},  // also for each of 400 and above
      {0, "OK"},
      {100, "Continue"},
      {101, "SwitchingProtocols"},
      {201, "Created"},
      {202, "Accepted"},
      {203, "NonAuthoritativeInformation"},
      {204, "NoContent"},
      {205, "ResetContent"},
      {206, "PartialContent"},
      {300, "MultipleChoices"},
      {301, "MovedPermanently"},
      {302, "Found"},
      {303, "SeeOther"},
      {304, "NotModified"},
      {305, "UseProxy"},
      {306, "Unused"},
      {307, "TemporaryRedirect"},
      {600, "Exception"},
  };
  const auto place = NAMES.find(static_cast<int>(result));
  return place == NAMES.end() ? std::to_string(static_cast<int>(result)) : place->second;
}

void WebClientHelper::Get(const std::string& address, Callback callback) {
  const Ref<Singleton::EventHelper> owner = Singleton::Helper();
  // Without an owner nothing is sent and the callback is not called.
  if (!owner) return;
  http::Get(owner, address, {{"Cache-Control", "max-age=0, no-cache, no-store"}, {"Pragma", "no-cache"}},
            AnswerTo(address, std::move(callback)));
}

void WebClientHelper::Post(const std::string& address, std::string body, Callback callback) {
  const Ref<Singleton::EventHelper> owner = Singleton::Helper();
  if (owner) http::Post(owner, address, std::move(body), AnswerTo(address, std::move(callback)));
}

}  // namespace game::publisher
