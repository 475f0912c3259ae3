/*
 * Offers guests for a performance, seats the chosen one and settles up afterwards. The steps are
 * separate calls joined by the guest's `showID`: seating stores just the card and its blooms, so
 * thanking looks the guest up again. Friendship decides who is offered, how many points are paid
 * and whether a request is possible.
 */
#include "sample/server/rules/Guests.h"

#include "game/master/MUtility.h"
#include "sample/server/Protocols.h"
#include "sample/server/rules/Chance.h"
#include "sample/server/rules/Friendships.h"
#include "sample/server/rules/Purse.h"

namespace sample {
namespace {

constexpr std::size_t STRANGERS = 10;  // offered at once
constexpr int RANKS_AHEAD = 12;        // stronger strangers would play the battle alone

Json GuestOf(const Turn& turn, const Islander& islander) {
  const int tie = TieWith(turn.me, islander);
  Json guest = NameCardOf(turn, islander);
  guest.update({{"isFriend", tie == Friendship::FRIENDS ? 1 : 0},
                {"isOrderingFriend", tie == Friendship::ASKED || tie == Friendship::ASKING ? 1 : 0},
                {"cdid", islander.card},
                {"lv", islander.level},
                {"lmov", islander.blooms},
                {"thmnum", islander.picture}});
  guest.update(TrainingOf(turn, islander));
  return guest;
}

// All friends, and some others by chance.
const bool SUPPORTERS = AnswerCall(Prot::Quest_GetQuestSupporters, [](Call& call) {
  const Turn turn = call.MyTurn();
  // Comes before any tie is read, so that friendships settled meanwhile already count in this
  // list.
  SettleFriendships(call);
  Json& guests = call.reply["supporters"] = Json::array();
  std::vector<const Islander*> strangers;
  // Has to live until the end of the function, since `strangers` points into it.
  const std::vector<Islander> everybody = Passengers(call);
  for (const Islander& islander : everybody) {
    if (TieWith(turn.me, islander) == Friendship::FRIENDS) {
      guests.push_back(GuestOf(turn, islander));
    } else if (!islander.player && islander.rank <= turn.me.rank + RANKS_AHEAD) {
      strangers.push_back(&islander);
    }
  }
  while (strangers.size() > STRANGERS)
    strangers.erase(strangers.begin() + Chance(static_cast<int>(strangers.size())));
  for (const Islander* islander : strangers) guests.push_back(GuestOf(turn, *islander));
});

}  // namespace

// Without a guest both fields become 0, so nobody from an earlier performance stays seated.
void SeatGuest(Call& call) {
  const std::optional<Islander> guest = FindPassenger(call, call.Text("showID"));
  Performance& performance = call.Me().performance;
  performance.guest = guest ? guest->card : 0;
  performance.guest_blooms = guest ? guest->blooms : 0;
}

void ThankGuest(Call& call, int battles) {
  const Turn turn = call.MyTurn();
  const game::MUtility& constants = *turn.tables.constants;
  const std::optional<Islander> guest = FindPassenger(call, call.Text("showID"));
  // An unknown guest counts as a stranger: the lower branch of the points still applies, and no
  // request is offered.
  const int tie = guest ? TieWith(turn.me, *guest) : 0;
  AddFriendPoints(turn, battles * (tie == Friendship::FRIENDS ? constants.friend_support_fp()
                                                              : constants.no_friend_support_fp()));
  // Friends who are players have the battles noted in their own record, which is not the caller's
  // and is therefore saved here.
  if (tie == Friendship::FRIENDS && guest->player) {
    guest->player->friends.lent += battles;
    call.world.AllPlayers().Save(*guest->player);
  }
  call.reply["frcnt"] = CountTies(turn.me, Friendship::FRIENDS);
  call.reply["frmxcnt"] = FriendLimit(turn);
  call.reply["isOrderableFriend"] = guest && tie == 0 && HasRoom(turn, *guest) ? 1 : 0;
}

}  // namespace sample
