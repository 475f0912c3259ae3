// The game's calls, by protocol number. Each family of calls has a source file of its own (rules/), which
// enters them here:
//
//   static const bool READ = AnswerCall(Prot::News_ReadNews, [](Call& call) {
//     for (const int id : call.Numbers("newsids")) call.Me().news.insert(id);
//   });
//
// A call that changed its player is saved afterwards; one that throws has changed nothing. The same request
// sent twice gets the first answer and changes nothing: the client repeats one whose answer was lost.
//
// Every reply tells all amounts of the purse, since the client takes a missing one for 0.
#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "sample/server/AuthCenter.h"
#include "sample/server/Json.h"
#include "sample/server/Players.h"
#include "sample/server/Turn.h"

namespace sample {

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

  Player& Me() { return *player; }
  Turn MyTurn();

  // What the request says, or a default when that is missing or of another kind.
  int Number(const char* key, int missing = 0) const;
  int TestersNumber(const char* key) const;  // 0 unless the server runs for testers
  std::string Text(const char* key) const;
  std::vector<int> Numbers(const char* key) const;
  std::vector<std::string> Texts(const char* key) const;
  std::vector<std::pair<int, int>> Items(const char* key) const;  // ids and how many of each
};

using CallHandler = void (*)(Call& call);

// Calls that work without a player (creating an account, signing in) say so.
enum class Access { PLAYER, ANYBODY };
bool AnswerCall(int protocol, CallHandler handler, Access access = Access::PLAYER);
bool IsAnswered(int protocol);

// A named state to begin with ("rich"): it fills a new player, who has what every new account has.
using StartState = std::function<void(World& world, Player& player)>;
bool OfferStart(std::string name, StartState fill);

// What a tester can change while the server runs.
struct Switches {
  int data_version = 12600;  // features of the client open by it
  bool testers = false;      // opens the calls with "Debug" in their names, which are refused otherwise
  bool maintenance = false;
  std::string notice = "公車進廠保養中。|馬達芬說很快，|她說了三個字。";  // about the maintenance
  int suspicion = 0;                     // 2 and 3 ask the player for a code, 4 locks the account
  int sign_in = 0;                       // the code with which every sign-in is refused
  std::string oldest_version = "1.0.0";  // of the applications that may play
};

// Everything that the calls work on. Not for several threads at once.
class World {
 public:
  explicit World(std::string players_folder, const std::string& tables = "sample/tables",
                 const std::string& texts = "content/text");

  Players& AllPlayers() { return m_Players; }
  const Tables& AllTables() const { return m_Tables; }

  // The first day of the season that runs, from which the tables count theirs. The first one begins on the
  // day on which the world is made.
  std::int64_t Season() const { return m_Season; }
  // Begins the next season once its day has come. Sessions end with the old one, since their clients know
  // only its dates.
  void KeepSeason();
  void BeginSeason(std::int64_t first_day);

  Switches switches;
  std::string address;  // of the server, for pages that replies name
  AuthCenter auth;

  // Forgets all players. "new" leaves it at that, every other start makes one, whom a device becomes with the
  // player's uuid and key in its account file. False for an unknown name.
  bool Start(const std::string& name);

  Player& CreatePlayer(std::int64_t time);

  // The text under which the player's further requests come ("sid"). An older session of the same player
  // ends.
  std::string OpenSession(const Player& player);

  // From the body of a request to that of its reply.
  std::string Answer(int protocol, std::string_view body);

  // A call of the player's outside any session, for states to begin with. A refusal is thrown.
  Json Play(Player& player, int protocol, const Json& request);
  Player* PlayerOf(const Json& request);  // by its session; null for none

 private:
  static void Run(Call& call, CallHandler handler);

  std::string m_TableFolder, m_TextFolder;
  Players m_Players;
  std::int64_t m_Season;  // before the tables, which need it
  Tables m_Tables;
  std::map<std::string, int> m_Sessions;
};

std::string NewSecret();

}  // namespace sample
