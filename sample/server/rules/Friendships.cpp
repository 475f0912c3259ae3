#include "sample/server/rules/Friendships.h"

#include "game/card/data/MExp.h"
#include "sample/server/Calls.h"

namespace sample {
namespace {

constexpr int TIME_TO_ANSWER = 3600;

void AskForFriendship(const Turn& turn, const std::string& show_id) {
  Require(show_id != turn.me.show_id, FRIEND_IS_ONESELF, "one cannot ask oneself");
  const Islander* islander = FindIslander(show_id);
  Require(islander != nullptr, USER_IS_NOT_FOUND, "nobody has this code");
  const int tie = TieWith(turn.me, *islander);
  Require(tie != Friendship::FRIENDS, ALREADY_FRIENDS, "they are friends");
  Require(tie == 0, ALREADY_ASKED, "one of them has asked");
  Require(CountTies(turn.me, Friendship::FRIENDS) < FriendLimit(turn), OWN_FRIENDS_FULL,
          "no room for a friend");
  Require(islander->has_room, OTHERS_FRIENDS_FULL, "the other has no room");
  turn.me.friends.ties[islander->id] = {Friendship::ASKED, turn.now};
}

const bool ORDER = AnswerCall(Prot::Friend_OrderFriends, [](Call& call) {
  const Turn turn = call.MyTurn();
  SettleFriendships(turn);
  for (const std::string& show_id : call.Texts("showIDs")) AskForFriendship(turn, show_id);
});

}  // namespace

void SettleFriendships(const Turn& turn) {
  int room = FriendLimit(turn) - CountTies(turn.me, Friendship::FRIENDS);
  for (auto& [id, tie] : turn.me.friends.ties) {
    if (tie.state != Friendship::ASKED || turn.now < tie.since + TIME_TO_ANSWER || room-- < 1) continue;
    tie = {Friendship::FRIENDS, tie.since + TIME_TO_ANSWER, true};
  }
}

int TieWith(const Player& me, const Islander& islander) {
  const auto tie = me.friends.ties.find(islander.id);
  return tie == me.friends.ties.end() ? 0 : tie->second.state;
}

int CountTies(const Player& me, int state) {
  return static_cast<int>(
      std::ranges::count_if(me.friends.ties, [=](const auto& tie) { return tie.second.state == state; }));
}

int FriendLimit(const Turn& turn) {
  const auto rank = turn.tables.ranks->Get(turn.me.rank);
  return rank ? rank->friend_ : 0;
}

}  // namespace sample
