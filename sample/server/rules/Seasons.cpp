/*
 * Finds the season in which the players were left, and closes a season for one player. LastSeason
 * looks across all players and replaces season numbers that cannot be right; EndSeason works on
 * the player of a single turn. There the order matters: what the events owe is paid first, then
 * the event records are cleared, and last the points, missions and trades are cut back.
 */
#include "sample/server/rules/Seasons.h"

#include "game/event/data/MEventList.h"
#include "game/event/data/MEventSchedule.h"
#include "game/mission/data/MMission.h"
#include "game/shop/data/MTradeGoods.h"
#include "game/shop/data/MTradeGroup.h"
#include "game/util/Kinds.h"
#include "sample/server/rules/EventPoints.h"
#include "sample/server/rules/Gains.h"
#include "sample/server/rules/News.h"

namespace sample {

std::int64_t LastSeason(const Players& players, std::int64_t today) {
  // One that lies ahead, or before the game, was begun by a clock that was wrong.
  const auto has_season = [&](const Player& player) {
    // While today's clock is itself unset it cannot tell what lies ahead, so the upper bound is
    // dropped.
    return IsClockSet(player.season) && (player.season <= today || !IsClockSet(today));
  };
  // The earliest believable season wins, and players without one are moved to it; if nobody has
  // one, all get today.
  std::optional<std::int64_t> first;
  for (const auto& [id, player] : players.All()) {
    if (has_season(*player)) first = std::min(first.value_or(player->season), player->season);
  }
  for (const auto& [id, player] : players.All()) {
    if (!has_season(*player)) player->season = first.value_or(today);
  }
  return first.value_or(today);
}

void EndSeason(const Turn& turn) {
  Player& me = turn.me;
  Gains gains(turn);
  for (const auto& [id, event] : turn.tables.events->GetAll()) PayWaitingCards(turn, gains, id);
  for (const auto& [id, run] : turn.tables.event_runs->GetAll()) {
    for (int season = 0; season <= SeasonsOf(*run); ++season) PayPlace(turn, gains, *run, season);
    PayShareOfTotal(turn, gains, *run);
  }
  Json nobody;
  gains.Tell(nobody);

  me.events.clear();
  me.bingo.clear();
  me.boxes.clear();
  ForgetEventNews(me);  // which come out again
  // With more points the next season's counters could be bought out on their first day.
  constexpr int KEPT = 9'999, COINS = 5;  // as at the counter
  for (const auto& [id, event] : turn.tables.events->GetAll()) {
    const auto points = me.items.find(event->happiness_id);
    if (points == me.items.end()) continue;
    // Stands before the check on the surplus, so that it restarts for small holdings too.
    points->second.ever = 0;
    // With 12,000 points the rest is 2,001: 9,999 stay and 10,005 coins come as a present.
    const int rest = points->second.count - KEPT;
    if (rest < 1) continue;
    points->second.count = KEPT;
    gains.AddPresent(game::ItemType::MONEY, 0, rest * COINS, "超過9,999的活動點數換來的金幣。");
  }
  // Missions without a start date, or unknown to the table, keep their progress.
  std::erase_if(me.missions, [&](const auto& one) {
    const auto mission = turn.tables.missions->Get(one.first);
    return mission && mission->start_date;
  });
  // Only trades whose group belongs to an event are forgotten; goods or groups missing from the
  // tables stay counted.
  std::erase_if(me.purchases.trades, [&](const auto& one) {
    const auto goods = turn.tables.trades->Get(one.first);
    const auto group = goods ? turn.tables.trade_groups->Get(goods->group_id) : nullptr;
    return group && group->event_id > 0;
  });
}

}  // namespace sample
