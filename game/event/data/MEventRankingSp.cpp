/*
 * Works out when the ranking seasons of an event begin and end. The table holds ends alone, so
 * GetStartDate asks GetEndDate for the season before, and IsInSeason puts both together.
 */
#include "game/event/data/MEventRankingSp.h"

#include "game/event/data/MEventSchedule.h"

namespace game {

std::optional<Date> MEventRankingSp::GetEndDate(int event_id, int season_id,
                                                const MEventSchedule& runs) const {
  const Row<One> seasons = Get(event_id);
  // The event id is used as a schedule_id, so a revival's own dates and season count play no part.
  const Row<MEventSchedule::One> run = runs.Get(event_id);
  if (!seasons || !run || !run->IsExistSeasonRanking()) return std::nullopt;
  switch (season_id) {
    case 1:
      return seasons->ranking1_end;
    case 2:
      return seasons->ranking2_end;
    case 3:
      return seasons->ranking3_end;
    default:
      // Season 0, the whole run, ends up here.
      return std::nullopt;
  }
}

std::optional<Date> MEventRankingSp::GetStartDate(int event_id, int season_id,
                                                  const MEventSchedule& runs) const {
  if (season_id == 1) {
    const Row<MEventSchedule::One> run = runs.Get(event_id);
    return Get(event_id) && run && run->IsExistSeasonRanking() ? std::optional(run->event_start)
                                                               : std::nullopt;
  }
  if (season_id != 2 && season_id != 3) return std::nullopt;
  // Season 3 begins right after ranking2_end; if that date is missing, season 3 has no start
  // either.
  const std::optional<Date> before = GetEndDate(event_id, season_id - 1, runs);
  return before ? std::optional(*before + 1) : std::nullopt;
}

bool MEventRankingSp::IsInSeason(int event_id, int season_id, const std::optional<Date>& date,
                                 const MEventSchedule& runs) const {
  return Date::BetweenDate(date, GetStartDate(event_id, season_id, runs),
                           GetEndDate(event_id, season_id, runs));
}

}  // namespace game
