/*
 * Carries a request from its protocol number and body to the text of its reply. The rules enter
 * their handlers and named starts in two tables. World::Answer picks the handler, finds the player
 * by the session, lets Run call it, and then saves the player together with the reply. The world's
 * players, sessions, tables and season belong together: when a season turns, the players are
 * brought up to date first, then the tables are loaded anew and the sessions dropped.
 */
#include "sample/server/Calls.h"

#include "engine/base/Clock.h"
#include "engine/base/Digest.h"
#include "engine/base/Log.h"
#include "engine/base/Number.h"
#include "engine/base/Random.h"
#include "sample/server/Protocols.h"
#include "sample/server/rules/Missions.h"
#include "sample/server/rules/NewPlayer.h"
#include "sample/server/rules/Purse.h"
#include "sample/server/rules/Seasons.h"
#include "sample/server/rules/Titles.h"

namespace sample {

using namespace engine;

namespace {

struct Entry {
  CallHandler handler;
  Access access;
};

// The table lives inside the function because AnswerCall runs while other source files set up
// their statics. A global here might not be built yet at that time.
std::map<int, Entry>& Entries() {
  static std::map<int, Entry> entries;
  return entries;
}

std::map<std::string, StartState>& Starts() {
  static std::map<std::string, StartState> starts;
  return starts;
}

// By its name, so that no rule has to remember the gate.
bool IsForTesters(int protocol) {
  static constexpr std::pair<int, std::string_view> NAMES[] = {
#define PROT(entry, number, ...) {number, #entry},
#include "game/server/Protocols.inc"
#undef PROT
  };
  return std::ranges::any_of(NAMES, [&](const auto& one) {
    return one.first == protocol && one.second.find("Debug") != std::string_view::npos;
  });
}

// The client writes some numbers as texts.
int ReadNumber(const Json& value, int missing) {
  // A text that is no number gives `missing`, as do null and true. Numbers are read in 64 bits
  // first, so that a large one reaches ClampToInt whole.
  if (value.is_string()) return ReadInt(value.get_ref<const std::string&>()).value_or(missing);
  return value.is_number() ? ClampToInt(value.get<std::int64_t>()) : missing;
}

// Gives a shared null instead of failing, so lookups can be nested and loops over a missing list
// simply do not run. The reference points into `object` and must not outlive it.
const Json& Find(const Json& object, const char* key) {
  static const Json NONE;
  const auto place = object.is_object() ? object.find(key) : object.end();
  return place == object.end() ? NONE : *place;
}

// Any call may have brought a mission or a title nearer.
void TellProgress(Call& call) {
  if (!call.player) return;
  TellMissions(call.MyTurn(), call.reply);
  AwardTitles(call.MyTurn(), call.reply);
}

}  // namespace

std::string NewSecret() {
  return ToHex(random::SecureBytes(16));
}

// Needs a player: a handler entered with Access::ANYBODY has to check `player` before it asks for
// a turn.
Turn Call::MyTurn() {
  return {world.AllTables(), *player, time};
}
int Call::Number(const char* key, int missing) const {
  return ReadNumber(Find(request, key), missing);
}
int Call::TestersNumber(const char* key) const {
  return world.switches.testers ? Number(key) : 0;
}
std::string Call::Text(const char* key) const {
  const Json& value = Find(request, key);
  return value.is_string() ? value.get<std::string>() : "";
}
std::vector<int> Call::Numbers(const char* key) const {
  std::vector<int> numbers;
  // An entry that is no number becomes 0 instead of being left out, so the places still match
  // those of the request. A lone 5 in place of a list reads as {5}.
  for (const Json& one : Find(request, key)) numbers.push_back(ReadNumber(one, 0));
  return numbers;
}
std::vector<std::string> Call::Texts(const char* key) const {
  std::vector<std::string> texts;
  for (const Json& one : Find(request, key)) texts.push_back(one.is_string() ? one.get<std::string>() : "");
  return texts;
}
std::vector<std::pair<int, int>> Call::Items(const char* key) const {
  std::vector<std::pair<int, int>> items;
  for (const Json& one : Find(request, key)) {
    items.emplace_back(ReadNumber(Find(one, "id"), 0), ReadNumber(Find(one, "qty"), 0));
    // {"id": 7, "qty": "3"} gives the pair 7 and 3, and without "qty" the count is 0, which
    // passes. Only counts below zero are refused, here once for all rules that read items.
    Require(items.back().second >= 0, INVALID_INPUT, "less than no items");
  }
  return items;
}

bool AnswerCall(int protocol, CallHandler handler, Access access) {
  // emplace keeps the first entry, so a second handler for a number would silently never run;
  // hence the exception. True is returned only so that a static constant can make the call.
  if (!Entries().emplace(protocol, Entry{handler, access}).second) {
    throw std::logic_error("two answers to call " + std::to_string(protocol));
  }
  return true;
}
bool IsAnswered(int protocol) {
  return Entries().contains(protocol);
}

bool OfferStart(std::string name, StartState fill) {
  // Unlike AnswerCall, a name offered twice does not throw: the first state stays and the result
  // is false.
  return Starts().emplace(std::move(name), std::move(fill)).second;
}

// Members are built in the order of their declaration: LastSeason reads the players, and the
// tables count from the season it finds.
World::World(std::string players_folder, const std::string& tables, const std::string& texts)
    : m_TableFolder(tables),
      m_TextFolder(texts),
      m_Players(std::move(players_folder)),
      m_Season(LastSeason(m_Players, GameDay(clock::UnixSeconds()))),
      m_Tables(tables, texts, m_Season) {}

void World::KeepSeason() {
  constexpr std::int64_t DAYS = 28;
  const std::int64_t now = clock::UnixSeconds();
  const std::int64_t today = GameDay(now);
  if (!IsClockSet(today)) return;
  // One that lies ahead, or before the game, was begun by a clock that was wrong.
  const bool is_wrong = today < m_Season || !IsClockSet(m_Season);
  // Whole seasons are skipped at once. With a season begun on day 20000 and today 20060, 60 / 28
  // is 2, so the next began on 20056. Up to day 20027 the quotient is 0 and nothing happens.
  const std::int64_t next = is_wrong ? today : m_Season + (today - m_Season) / DAYS * DAYS;
  if (next == m_Season) return;
  for (const auto& [id, player] : m_Players.All()) {
    // Whoever is ahead was saved before the server was ended in the middle of this.
    if (!is_wrong && player->season <= m_Season) EndSeason({m_Tables, *player, now});
    // After a wrong clock nobody's season is ended; the players only get the new first day. Each
    // is saved at once, so that a restart in the middle can tell who is done.
    player->season = next;
    m_Players.Save(*player);
  }
  // Comes last, since EndSeason still works with the tables of the season that ends.
  BeginSeason(next);
}

void World::BeginSeason(std::int64_t first_day) {
  m_Season = first_day;
  m_Tables = Tables(m_TableFolder, m_TextFolder, first_day);
  m_Sessions.clear();
}

bool World::Start(const std::string& name) {
  auto start = Starts().find(name);
  // Checked before anything is removed: an unknown name leaves the players as they are.
  if (name != "new" && start == Starts().end()) return false;
  m_Players.RemoveAll();
  m_Sessions.clear();
  if (name == "new") return true;
  Player& player = CreatePlayer(clock::UnixSeconds());
  start->second(*this, player);
  m_Players.Save(player);
  return true;
}

Player& World::CreatePlayer(std::int64_t time) {
  Player& player = m_Players.Create();
  player.uuid = NewSecret();
  player.key = NewSecret();
  player.season = m_Season;
  BeginPlayer({m_Tables, player, time});
  return player;
}

std::string World::OpenSession(const Player& player) {
  // One session for each player, so signing in again ends the session opened before.
  std::erase_if(m_Sessions, [&](const auto& session) { return session.second == player.id; });
  std::string session = NewSecret();
  m_Sessions[session] = player.id;
  return session;
}

Player* World::PlayerOf(const Json& request) {
  const Json& session = Find(request, "sid");
  if (!session.is_string()) return nullptr;
  auto place = m_Sessions.find(session.get<std::string>());
  return place == m_Sessions.end() ? nullptr : m_Players.Find(place->second);
}

// Runs a handler without the checks of Answer and without the way back of Run: an exception passes
// through and leaves the changes made so far. Nothing is saved here either; Start saves once the
// state is filled.
Json World::Play(Player& player, int protocol, const Json& request) {
  Call call{*this, protocol, request, &player, clock::UnixSeconds()};
  RefreshLp(call.MyTurn());
  Entries().at(protocol).handler(call);
  TellProgress(call);
  return std::move(call.reply);
}

// What goes wrong leaves the player as before.
void World::Run(Call& call, CallHandler handler) {
  // A copy of the whole player, taken before LP are refreshed, so a refusal undoes that as well.
  // It covers the player only: what a handler changes elsewhere in the world stays, so it should
  // refuse before doing that.
  const std::optional<Player> before = call.player ? std::optional(call.Me()) : std::nullopt;
  const auto refuse = [&](int code, const char* why) {
    if (before) call.Me() = *before;
    call.code = code;
    call.message = why;
    // Drops what the handler had already written, so that no half reply goes out with the error.
    call.reply = Json::object();
  };
  try {
    if (call.player) RefreshLp(call.MyTurn());
    handler(call);
    TellProgress(call);
  } catch (const Refusal& refusal) {
    refuse(refusal.code, refusal.what());
  } catch (const Json::exception& fault) {
    refuse(INVALID_INPUT, fault.what());
  } catch (...) {
    // Neither a refusal nor bad JSON. The player is put back, and the exception leaves Answer
    // before anything is saved.
    refuse(INVALID_INPUT, "");
    throw;
  }
}

std::string World::Answer(int protocol, std::string_view body) {
  // A performance or a story that outlasts its season still counts.
  constexpr int ENDS[] = {Prot::Quest_FinishQuest, Prot::Tutorial_FinishQuest, Prot::ReadStory,
                          Prot::TutorialReadStory};
  // Must precede PlayerOf: a turn of the season clears the sessions, so the request that causes it
  // is already answered with INVALID_SESSION if it needs a player.
  if (std::ranges::count(ENDS, protocol) == 0) KeepSeason();
  const Json request = ReadUntrusted(body);
  Call call{*this, protocol, request};
  const std::int64_t now = call.time = clock::UnixSeconds();
  // Asked again after the handler, which may have changed the clock or the player.
  const auto has_own_clock = [&] { return switches.testers && call.player && call.Me().has_own_clock; };
  auto entry = Entries().find(protocol);
  std::string digest;
  int asker = 0;
  if (!request.is_object()) {
    call.code = INVALID_INPUT;
    call.message = "the request cannot be read";
  } else if (!switches.testers && IsForTesters(protocol)) {
    call.code = NOT_IMPLEMENTED;
    call.message = "this server does not run for testers";
  } else if (entry == Entries().end()) {
    LogWarning("The server has no call {0}", protocol);
    call.code = NOT_IMPLEMENTED;
  } else if (switches.maintenance && protocol != Prot::Login_GetServiceInfo) {
    call.code = MAINTENANCE;
  } else if (call.player = PlayerOf(request); !call.player && entry->second.access == Access::PLAYER) {
    call.code = INVALID_SESSION;
  } else {
    if (call.player) {
      // The protocol is part of the digest because two different calls can have the same body.
      digest = ToHex(Md5(std::to_string(protocol) + ":" + std::string(body)));
      // The stored text goes out unchanged, with its old "tid" and "svrtm". Only the latest answer
      // is kept: after A and B, a second A runs again.
      if (call.Me().answered.request == digest) return call.Me().answered.reply;
      asker = call.Me().id;
      // Only the rules see the shifted time. With 86,400 seconds ahead they work a day later,
      // while "svrtm" keeps the server's time and "lctm" tells the tester's.
      if (has_own_clock()) call.time += call.Me().clock_ahead;
    }
    Run(call, entry->second.handler);
  }

  Json reply = {{"code", call.code}, {"message", call.message}, {"tid", NewSecret()}, {"svrtm", now}};
  if (has_own_clock()) reply["lctm"] = now + call.Me().clock_ahead;
  if (call.player) reply.update(PurseOf(call.Me()));
  // update overwrites equal keys, so what the handler wrote wins over the purse and the fields
  // above.
  reply.update(call.reply);
  // By default dump throws on text that is not valid UTF-8; this way the bad bytes are replaced
  // and the reply still goes out.
  std::string text = reply.dump(-1, ' ', false, Json::error_handler_t::replace);
  // A call can end with another player than the one who asked: an account that has moved, or none.
  if (Player* player = m_Players.Find(asker)) {
    // Refusals are kept too, so a repeated request gets the same refusal.
    player->answered = {digest, text};
    m_Players.Save(*player);
  }
  if (call.player && call.player->id != asker) m_Players.Save(*call.player);
  return text;
}

}  // namespace sample
