#include "sample/server/rules/Seasons.h"

#include "game/event/data/MEventList.h"
#include "game/event/data/MEventSchedule.h"
#include "game/mission/data/MMission.h"
#include "game/shop/data/MTradeGoods.h"
#include "game/shop/data/MTradeGroup.h"
#include "sample/server/rules/EventPoints.h"
#include "sample/server/rules/Gains.h"

namespace sample {

std::int64_t LastSeason(const Players& players, std::int64_t today) {
  std::int64_t season = today;
  for (const auto& [id, player] : players.All()) {
    if (player->season > 0) season = std::min(season, player->season);
  }
  for (const auto& [id, player] : players.All()) {
    const bool has_none = player->season < 1 || player->season > today;  // the device's clock was wrong
    if (has_none) player->season = season;
  }
  return season;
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
  me.news.clear();  // which come out again
  for (const auto& [id, event] : turn.tables.events->GetAll()) {
    if (const auto points = me.items.find(event->happiness_id); points != me.items.end())
      points->second.ever = 0;
  }
  std::erase_if(me.missions, [&](const auto& one) {
    const auto mission = turn.tables.missions->Get(one.first);
    return mission && mission->start_date;
  });
  std::erase_if(me.purchases.trades, [&](const auto& one) {
    const auto goods = turn.tables.trades->Get(one.first);
    const auto group = goods ? turn.tables.trade_groups->Get(goods->group_id) : nullptr;
    return group && group->event_id > 0;
  });
}

}  // namespace sample
