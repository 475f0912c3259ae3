/*
 * Keeps the ties between a player and the others, and answers the requests to ask, accept, cancel,
 * reject and remove. Each side holds its own record, and a request is ASKED on one and ASKING on
 * the other; having no record counts as state 0. No timer runs: SettleFriendships catches up on
 * what fell due, and the requests call it before they judge any tie. They make all their checks
 * before they write the first one, because the other player's side is saved at once.
 */
#include "sample/server/rules/Friendships.h"

#include "game/card/data/MExp.h"
#include "sample/server/Protocols.h"
#include "sample/server/rules/Missions.h"

namespace sample {
namespace {

constexpr int MINUTE = 60, HOUR = 3600, DAY = 86400;
constexpr int TIME_TO_ANSWER = HOUR;

// Who asks a new player, and how long after her first day began.
constexpr struct {
  int islander, after;
} INVITATIONS[] = {{3, 30 * MINUTE}, {10, 3 * HOUR}, {7, DAY}, {20, 3 * DAY}};

// Open requests take up no room; friends alone count against the limit.
bool HasRoom(const Turn& turn) {
  return CountTies(turn.me, Friendship::FRIENDS) < FriendLimit(turn);
}

// Missions are told the total number of friends, not the increase, and nothing while there are
// none.
void CountFriends(const Turn& turn) {
  if (const int friends = CountTies(turn.me, Friendship::FRIENDS))
    CountForMissions(turn, Task::Friend_friend, friends);
}

// State 0 erases the record instead of storing it, so whatever is in the map is a real tie.
void Put(Player& player, int other, const Friendship& tie) {
  if (tie.state == 0) {
    player.friends.ties.erase(other);
  } else {
    player.friends.ties[other] = tie;
  }
}

// On both sides. A refusal would undo only the caller's, so nothing may be refused after this.
void Tie(Call& call, const Islander& other, int state) {
  // The caller's own request is no news to her, but a new friend is. The other side is marked
  // fresh in either case.
  Put(call.Me(), other.id, {state, call.time, state == Friendship::FRIENDS});
  if (!other.player) return;
  // Just a request looks different from the other side; friendship and 0 are the same on both.
  const int theirs = state == Friendship::ASKED ? Friendship::ASKING : state;
  Put(*other.player, PassengerId(call.Me()), {theirs, call.time, true});
  call.world.AllPlayers().Save(*other.player);
}

// Those of the request with whom the player stands so.
std::vector<Islander> Named(Call& call, int state) {
  // Settling may turn a request into a friendship, so it has to come before the states are
  // compared.
  SettleFriendships(call);
  std::vector<Islander> named;
  for (const std::string& show_id : call.Texts("showIDs")) {
    const std::optional<Islander> other = FindPassenger(call, show_id);
    // Unknown codes, ties in another state and repeated codes drop out silently; callers decide
    // whether that matters.
    if (other && TieWith(call.Me(), *other) == state &&
        std::ranges::count(named, other->id, &Islander::id) == 0)
      named.push_back(*other);
  }
  return named;
}

void Untie(Call& call, int state, ResultCode missing) {
  const std::vector<Islander> named = Named(call, state);
  // Those that still stand so are ended even if others of the request do not. It is refused when
  // none is left.
  Require(!named.empty(), missing, "the other has ended it already");
  for (const Islander& other : named) Tie(call, other, 0);
}

const bool ORDER = AnswerCall(Prot::Friend_OrderFriends, [](Call& call) {
  const Turn turn = call.MyTurn();
  // Taken first because this settles the ties that the loop checks. Once every code has passed, it
  // holds each person asked, once.
  const std::vector<Islander> strangers = Named(call, 0);
  // One bad code refuses the whole request, before anybody has been asked.
  for (const std::string& show_id : call.Texts("showIDs")) {
    Require(show_id != turn.me.show_id, FRIEND_IS_ONESELF, "one cannot ask oneself");
    const std::optional<Islander> other = FindPassenger(call, show_id);
    Require(other.has_value(), USER_IS_NOT_FOUND, "nobody has this code");
    const int tie = TieWith(turn.me, *other);
    Require(tie != Friendship::FRIENDS, ALREADY_FRIENDS, "they are friends");
    Require(tie == 0, ALREADY_ASKED, "one of them has asked");
    Require(HasRoom(turn), OWN_FRIENDS_FULL, "no room for a friend");
    Require(HasRoom(turn, *other), OTHERS_FRIENDS_FULL, "the other has no room");
  }
  for (const Islander& other : strangers) Tie(call, other, Friendship::ASKED);
  CountForMissions(turn, Task::Friend_order, static_cast<int>(strangers.size()));
});

// The oldest requests first, as many as there is room for. The others stay.
const bool ACCEPT = AnswerCall(Prot::Friend_AcceptFriends, [](Call& call) {
  const Turn turn = call.MyTurn();
  std::vector<Islander> asking = Named(call, Friendship::ASKING);
  Require(!asking.empty(), NOT_ASKING, "nobody of them asks");
  Require(HasRoom(turn), OWN_FRIENDS_FULL, "no room for a friend");
  std::erase_if(asking, [&](const Islander& other) { return !HasRoom(turn, other); });
  Require(!asking.empty(), OTHERS_FRIENDS_FULL, "the other has no room");
  // Sorted by the time of asking; requests of the same second keep the order in which they were
  // named.
  std::ranges::stable_sort(asking, {},
                           [&](const Islander& other) { return turn.me.friends.ties[other.id].since; });
  for (const Islander& other : asking) {
    // Counted anew each round, since every acceptance fills a place. With room for two and three
    // asking, the two oldest become friends and their codes alone are told.
    if (!HasRoom(turn)) break;
    Tie(call, other, Friendship::FRIENDS);
    call.reply["showIDs"].push_back(other.ShowId());
  }
  CountFriends(turn);
});

const bool CANCEL = AnswerCall(Prot::Friend_CancelOrderFriends,
                               [](Call& call) { Untie(call, Friendship::ASKED, NOT_ASKED); });
const bool REJECT =
    AnswerCall(Prot::Friend_RejectFriends, [](Call& call) { Untie(call, Friendship::ASKING, NOT_ASKING); });
const bool REMOVE =
    AnswerCall(Prot::Friend_RemoveFriends, [](Call& call) { Untie(call, Friendship::FRIENDS, NOT_FRIENDS); });

}  // namespace

void SettleFriendships(Call& call) {
  const Turn turn = call.MyTurn();
  Friends& friends = turn.me.friends;
  const std::vector<Islander> everybody = Passengers(call);
  // This must come first, so that ties to deleted accounts take up no room in the counts below.
  std::erase_if(friends.ties, [&](const auto& tie) {  // an account may have been deleted
    return std::ranges::count(everybody, tie.first, &Islander::id) == 0;
  });
  // A time in the future would put off an islander's answer until the clock had caught up with it.
  for (auto& [id, tie] : friends.ties)
    tie.since = std::min(tie.since, turn.now);  // a clock may have been wrong
  for (const Islander& islander : Islanders()) {
    if (TieWith(turn.me, islander) != Friendship::ASKED || !islander.RidesDaily()) continue;
    Friendship& tie = friends.ties[islander.id];
    const std::int64_t answered = tie.since + TIME_TO_ANSWER;
    // The friendship dates from the hour after asking, not from this call: asked at 12:00 and
    // settled at 15:00, it began at 13:00. Without room the request stays and is tried again next
    // time.
    if (answered <= turn.now && HasRoom(turn)) tie = {Friendship::FRIENDS, answered, true};
  }
  for (const auto& [islander, after] : INVITATIONS) {
    const std::int64_t sent = turn.me.created + after;
    // The time is tested first, so an islander is noted as having invited only once it is due. The
    // note outlives a rejection, so she does not ask twice, and an existing tie to her is left
    // alone.
    if (sent <= turn.now && friends.invited.insert(islander).second)
      friends.ties.try_emplace(islander, Friendship{Friendship::ASKING, sent, true});
  }
  CountFriends(turn);
}

int TieWith(const Player& me, const Islander& islander) {
  const auto tie = me.friends.ties.find(islander.id);
  return tie == me.friends.ties.end() ? 0 : tie->second.state;
}

int CountTies(const Player& me, int state) {
  return static_cast<int>(
      std::ranges::count_if(me.friends.ties, [=](const auto& tie) { return tie.second.state == state; }));
}

// A rank missing from the table gives 0, which means no room for anybody.
int FriendLimit(const Turn& turn) {
  const auto rank = turn.tables.ranks->Get(turn.me.rank);
  return rank ? rank->friend_ : 0;
}

bool HasRoom(const Turn& turn, const Islander& other) {
  // A player is judged from her own side, by her rank and her friends; an islander just carries a
  // flag.
  return other.player ? HasRoom(Turn{turn.tables, *other.player, turn.now}) : other.has_room;
}

// Counts the fresh ties without clearing them, so asking again gives the same marks until the
// lists are opened.
Json FriendMarks(Call& call) {
  SettleFriendships(call);
  const auto fresh = [&](int state) {
    return std::ranges::count_if(call.Me().friends.ties, [=](const auto& tie) {
      return tie.second.state == state && tie.second.fresh;
    });
  };
  return {{"newfr", fresh(Friendship::FRIENDS)}, {"newfrorder", fresh(Friendship::ASKING)}};
}

}  // namespace sample
