// Once a day the player is thanked for the battles in which friends have played her card since the last time.
#include "game/friend/data/MFriendIncentive.h"
#include "game/friend/data/MFriendIncentiveRate.h"
#include "game/master/MUtility.h"
#include "game/util/Kinds.h"
#include "sample/server/Protocols.h"
#include "sample/server/rules/Friendships.h"
#include "sample/server/rules/Gains.h"
#include "sample/server/rules/Purse.h"

namespace sample {
namespace {

constexpr int STEPS[] = {1, 5, 15, 30, 50};  // battles
constexpr int BATTLES_A_DAY = 3, DAYS_REMEMBERED = 7;

int BattlesOfIslanders(const Turn& turn) {
  const Friends& friends = turn.me.friends;
  int battles = 0;
  for (const Islander& islander : Islanders()) {
    if (TieWith(turn.me, islander) != Friendship::FRIENDS || !islander.RidesDaily()) continue;
    const std::int64_t since = std::max(friends.thanked, friends.ties.at(islander.id).since);
    battles += BATTLES_A_DAY * static_cast<int>(std::clamp<std::int64_t>(GameDay(turn.now) - GameDay(since),
                                                                         0, DAYS_REMEMBERED));
  }
  return battles;
}

// For testers: the next thanks are for exactly so many battles of friends. Strangers bring no bonus in this
// world, only their points, at once.
const bool PRETEND = AnswerCall(Prot::Debug_ChangePrevSupportInfo, [](Call& call) {
  constexpr int MOST_BATTLES = 99;
  const Turn turn = call.MyTurn();
  const auto battles = [&](const char* key) { return std::clamp(call.Number(key), 0, MOST_BATTLES); };
  SettleFriendships(call);
  turn.me.friends.thanked = std::min<std::int64_t>(call.Number("lastrcv"), turn.now - game::Date::DAY);
  turn.me.friends.lent = battles("frsupcnt") - BattlesOfIslanders(turn);
  AddFriendPoints(turn, battles("nonfrsupcnt") * turn.tables.constants->no_friend_support_fp());
});

const bool BONUS = AnswerCall(Prot::FriendIncentive_CheckFriendIncentive, [](Call& call) {
  const Turn turn = call.MyTurn();
  Friends& friends = turn.me.friends;
  call.reply = {{"result", 0}, {"first", 0}, {"rnk", 0}};
  // The sign-in looks when she was here last. A later day comes from a clock that was wrong.
  if (GameDay(friends.thanked) == GameDay(turn.now)) {
    friends.thanked = std::max(friends.thanked, turn.now);
    return;
  }
  SettleFriendships(call);
  const int battles = BattlesOfIslanders(turn) + std::exchange(friends.lent, 0);
  friends.thanked = turn.now;
  const int step = static_cast<int>(std::ranges::upper_bound(STEPS, battles) - std::begin(STEPS));
  const auto rate =
      turn.tables.friend_bonus_rates->First([=](const auto& one) { return one.bonus_rank == step; });
  if (!rate) return;

  const int points = battles * rate->rate * turn.tables.constants->no_friend_support_fp();
  Gains gains(turn);
  gains.Give(game::ItemType::FRIEND_POINT, 0, points);
  for (const auto& gift : turn.tables.friend_bonus_gifts->Rows()) {
    if (gift->bonus_rank <= step)
      gains.AddPresent(game::ItemType::ITEM, gift->item_id, gift->item_qty, gift->comment, gift->limit_day);
  }
  gains.Tell(call.reply);
  // Here "frpt" is what was won, not what the player has.
  call.reply.update({{"first", 1},
                     {"supcnt", battles},
                     {"rnk", step},
                     {"frpt", points},
                     {"affrpt", turn.me.friend_points}});
});

}  // namespace
}  // namespace sample
