#include "sample/server/Calls.h"

#include "engine/base/Clock.h"
#include "engine/base/Digest.h"
#include "engine/base/Log.h"
#include "engine/base/Number.h"
#include "engine/base/Random.h"

namespace sample {

using namespace engine;

namespace {

struct Entry {
  CallHandler handler;
  Access access;
};

std::map<int, Entry>& Entries() {
  static std::map<int, Entry> entries;
  return entries;
}

std::map<std::string, StartState>& Starts() {
  static std::map<std::string, StartState> starts;
  return starts;
}

std::string NewSecret() {
  return ToHex(random::SecureBytes(16));
}

// Where a player's file keeps the last request, known by its digest, and what it was answered.
constexpr char ANSWERED[] = "answered";

}  // namespace

int Call::Number(const char* key, int missing) const {
  auto place = request.find(key);
  if (place == request.end()) return missing;
  // The client writes some numbers as texts.
  if (place->is_string()) return ReadInt(place->get_ref<const std::string&>()).value_or(missing);
  return place->is_number() ? ClampToInt(place->get<std::int64_t>()) : missing;
}

std::string Call::Text(const char* key) const {
  auto place = request.find(key);
  return place != request.end() && place->is_string() ? place->get<std::string>() : "";
}

bool AnswerCall(int protocol, CallHandler handler, Access access) {
  return Entries().emplace(protocol, Entry{handler, access}).second;
}

bool OfferStart(std::string name, StartState fill) {
  return Starts().emplace(std::move(name), fill).second;
}

bool World::Start(const std::string& name) {
  auto start = Starts().find(name);
  if (name != "new" && start == Starts().end()) return false;
  m_Players.RemoveAll();
  m_Sessions.clear();
  if (name == "new") return true;
  Player& player = m_Players.Create();
  start->second(*this, player);
  m_Players.Save(player);
  return true;
}

std::string World::OpenSession(const Player& player) {
  std::erase_if(m_Sessions, [&](const auto& session) { return session.second == player.id; });
  std::string session = NewSecret();
  m_Sessions[session] = player.id;
  return session;
}

Player* World::PlayerOf(const Json& request) {
  auto session = request.find("sid");
  if (session == request.end() || !session->is_string()) return nullptr;
  auto place = m_Sessions.find(session->get<std::string>());
  return place == m_Sessions.end() ? nullptr : m_Players.Find(place->second);
}

std::string World::Answer(int protocol, std::string_view body) {
  const Json request = Json::parse(body, nullptr, false);
  Call call{*this, protocol, request};
  call.time = clock::UnixSeconds();
  auto entry = Entries().find(protocol);
  std::string digest;
  if (!request.is_object()) {
    call.code = INVALID_INPUT;
    call.message = "the request cannot be read";
  } else if (entry == Entries().end()) {
    LogWarning("The server has no call {0}", protocol);
    call.code = NOT_IMPLEMENTED;
  } else if (call.player = PlayerOf(request); !call.player && entry->second.access == Access::PLAYER) {
    call.code = INVALID_SESSION;
  } else {
    if (call.player) {
      digest = ToHex(Md5(std::to_string(protocol) + ":" + std::string(body)));
      const Json& answered = call.Me()[ANSWERED];
      if (answered.is_object() && answered.value("request", "") == digest) return answered.value("reply", "");
    }
    entry->second.handler(call);
  }

  Json reply = {{"code", call.code}, {"message", call.message}, {"tid", NewSecret()}, {"svrtm", call.time}};
  reply.update(call.reply);
  std::string text = reply.dump(-1, ' ', false, Json::error_handler_t::replace);
  if (!digest.empty()) {
    call.Me()[ANSWERED] = {{"request", digest}, {"reply", text}};
    m_Players.Save(*call.player);
  }
  return text;
}

}  // namespace sample
