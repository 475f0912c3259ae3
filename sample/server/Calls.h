// The game's calls, by protocol number. Each family of calls has a source file of its own, which enters them
// here:
//
//   static const bool READ = AnswerCall(20300, [](Call& call) { call.reply["friends"] = FriendsOf(call.Me());
//   });
//
// A call that changed its player is saved afterwards. The same request sent twice gets the first answer and
// changes nothing: the client repeats one whose answer was lost.
#pragma once

#include <cstdint>
#include <map>
#include <string>
#include <string_view>

#include "sample/server/Json.h"
#include "sample/server/Players.h"

namespace sample {

// Results that the client knows.
enum ResultCode {
  OK = 0,
  INVALID_SESSION = 1,
  MAINTENANCE = 2,
  INVALID_INPUT = 30000,
  NOT_IMPLEMENTED = 30003,
};

class World;

struct Call {
  World& world;
  int protocol = 0;
  const Json& request;
  Player* player = nullptr;  // null before the sign-in
  std::int64_t time = 0;     // seconds since 1970
  int code = OK;
  std::string message;
  Json reply = Json::object();

  Json& Me() { return player->state; }
  // What the request says, or a default when that is missing or of another kind.
  int Number(const char* key, int missing = 0) const;
  std::string Text(const char* key) const;
};

using CallHandler = void (*)(Call& call);

// Calls that work without a player (creating an account, signing in) say so.
enum class Access { PLAYER, ANYBODY };
bool AnswerCall(int protocol, CallHandler handler, Access access = Access::PLAYER);

// A named state to begin with ("rich"): it fills a new player.
using StartState = void (*)(World& world, Player& player);
bool OfferStart(std::string name, StartState fill);

// Everything that the calls work on. Not for several threads at once.
class World {
 public:
  explicit World(std::string players_folder) : m_Players(std::move(players_folder)) {}

  Players& AllPlayers() { return m_Players; }

  // Forgets all players. "new" leaves it at that, every other start makes one. False for an unknown name.
  bool Start(const std::string& name);

  // The text under which the player's further requests come ("sid"). An older session of the same player
  // ends.
  std::string OpenSession(const Player& player);

  // From the body of a request to that of its reply.
  std::string Answer(int protocol, std::string_view body);

 private:
  Player* PlayerOf(const Json& request);

  Players m_Players;
  std::map<std::string, int> m_Sessions;
};

}  // namespace sample
