// The standings of events among the islanders, and what the whole island gathers.
#include "game/event/data/EventPrize.h"
#include "game/event/data/MEventSchedule.h"
#include "game/event/data/MEventSumpointReward.h"
#include "sample/server/Calls.h"
#include "sample/server/Protocols.h"
#include "sample/server/rules/EventPoints.h"
#include "sample/server/rules/Gains.h"
#include "sample/server/rules/Islanders.h"

namespace sample {
namespace {

using game::Date;
using Run = game::MEventSchedule::One;

constexpr int AROUND_ME = 20;
// A page is cut around a place: for place 12 it runs from 7 to 22.
constexpr int ROWS_ABOVE = 5, ROWS_BELOW = 10;

Date Now(const Turn& turn) {
  return Date(turn.now + CALENDAR_SECONDS);
}

const Run& RunOf(Call& call) {
  const auto run = call.world.AllTables().event_runs->Get(call.Number("openid"));
  Require(run != nullptr, INVALID_INPUT, "no table knows the event");
  return *run;
}

// The ranking of a whole run (season 0) or of one of its seasons, as it stands now.
class Ranking {
 public:
  Ranking(const Turn& turn, const Run& run, int season) : m_Turn(turn), m_Run(run), m_Season(season) {
    // Returning here leaves the list empty and the points at 0, so a ranking that does not exist
    // or has not begun shows no rows and no place and can pay nothing.
    if (!run.exist_ranking || season < 0 || season > SeasonsOf(run) || Now(turn) < Start(season)) return;
    if (const auto mine = turn.me.events.find(run.event_id);
        mine != turn.me.events.end() && mine->second.has_played) {
      const auto& seasons = mine->second.season_points;
      m_MyPoints = season == 0                ? EventPointsOf(turn, run.event_id)
                   : seasons.contains(season) ? seasons.at(season)
                                              : 0;
    }
    for (const Islander& islander : Islanders()) m_Rows.push_back({&islander, PointsOf(islander, season)});
    // The player joins behind all islanders and the sort is stable, so on equal points she stands
    // after them. Rows without points are dropped first, which is why someone who has not scored
    // has no place.
    m_Rows.push_back({nullptr, m_MyPoints});
    std::erase_if(m_Rows, [](const Entry& entry) { return entry.points < 1; });
    std::ranges::stable_sort(m_Rows, std::greater(), &Entry::points);
  }

  bool IsOver() const { return End(m_Season) <= Now(m_Turn); }
  int MyPoints() const { return m_MyPoints; }
  int MyPlace() const {  // 0 for none
    // The row without an islander is the player's. Places count from 1, which leaves 0 free for
    // none.
    const auto mine = std::ranges::find(m_Rows, nullptr, &Entry::islander);
    return mine == m_Rows.end() ? 0 : static_cast<int>(mine - m_Rows.begin()) + 1;
  }

  int LastPlace() const { return static_cast<int>(m_Rows.size()); }

  Json Head() const { return {{"fix", IsOver() ? 1 : 0}, {"dt", m_Rows.empty() ? 0 : m_Turn.now}}; }
  Json Around(int place) const {
    Json list = Json::array();
    for (int index = 0; index < std::ssize(m_Rows); ++index) {
      if (index + 1 + ROWS_ABOVE >= place && index + 1 - ROWS_BELOW <= place)
        list.push_back(Tell(m_Rows[index], index + 1));
    }
    return list;
  }

 private:
  struct Entry {
    const Islander* islander;  // none for the player
    int points;
  };

  Date Start(int season) const {
    // The season before ends where this one starts. For seasons 0 and 1 there is none before, and
    // the start of the event steps in; End falls back to the end of the event likewise.
    return EndOfSeason(m_Turn.tables, m_Run.event_id, season - 1).value_or(m_Run.event_start);
  }
  Date End(int season) const {
    return EndOfSeason(m_Turn.tables, m_Run.event_id, season).value_or(m_Run.event_end);
  }

  // Islanders gather by the hour, those of a high rank faster, and each has good seasons and bad ones.
  int PointsOf(const Islander& islander, int season) const {
    // The whole run is the sum of its seasons, so an islander's points in the seasons always add
    // up to those in the total ranking. Without seasons, season 0 is worked out directly below.
    if (season == 0 && SeasonsOf(m_Run) > 0) {
      int sum = 0;
      for (int each = 1; each <= SeasonsOf(m_Run); ++each) sum += PointsOf(islander, each);
      return sum;
    }
    // Time stops at the end of the season, so a finished ranking no longer moves, and before its
    // start it counts as 0 hours.
    const int hours = std::max(0, std::min(Now(m_Turn), End(season)).SubSecond(Start(season)) / Date::HOUR);
    // Nothing is random, so every request sees the same standings. For rank 20, id 3 and season 1
    // it is 200 + 10 + 63 % 30 = 213 a day, and 36 hours make 213 * 36 / 24 = 319.
    const int a_day = islander.rank * islander.rank / 2 + 10 + islander.id * (season + 2) * 7 % 30;
    return a_day * hours / 24;
  }

  Json Tell(const Entry& entry, int place) const {
    const Player& me = m_Turn.me;
    Json row = {{"plc", place}, {"pt", entry.points}, {"self", entry.islander ? 0 : 1}};
    if (const Islander* other = entry.islander) {
      row.update(
          {{"name", other->name}, {"rnk", other->rank}, {"cdid", other->card}, {"cdthmnum", other->picture}});
    } else {
      // The profile card may no longer be among the player's cards; an empty Card then stands in,
      // where at() would throw.
      const Card card = me.cards.contains(me.profile_card) ? me.cards.at(me.profile_card) : Card();
      row.update({{"name", me.name}, {"rnk", me.rank}, {"cdid", card.id}, {"cdthmnum", card.picture}});
    }
    return row;
  }

  // Held by value, since the handlers pass the result of MyTurn straight in and the ranking is
  // used after that expression has ended. The run is only referred to and has to outlive the
  // ranking.
  Turn m_Turn;
  const Run& m_Run;
  int m_Season;
  int m_MyPoints = 0;
  std::vector<Entry> m_Rows;
};

// Who has no place yet sees the end of the list, where she would come in.
const bool LIST = AnswerCall(Prot::Event_GetEventRankingList, [](Call& call) {
  const Ranking ranking(call.MyTurn(), RunOf(call), call.Number("ssn"));
  // Both are 0 when the list is empty, and the reply then carries an empty list.
  const int mine = ranking.MyPlace() > 0 ? ranking.MyPlace() : ranking.LastPlace();
  const int place = call.Number("pivot") == AROUND_ME ? mine : call.Number("plc");
  call.reply = ranking.Head();
  call.reply["rankingList"] = place > 0 ? ranking.Around(place) : Json::array();
  call.reply["exist"] = call.reply["rankingList"].empty() ? 0 : 1;
});

const bool MY_PLACES = AnswerCall(Prot::Event_GetEventMyRanking, [](Call& call) {
  const Run& run = RunOf(call);
  // Builds a new ranking for each season, as one object knows only one. Season 0 fills the reply
  // itself and the others go into a list inside it, so it must come first: its assignment replaces
  // the whole reply.
  const auto tell = [&](int season) {
    const Ranking ranking(call.MyTurn(), run, season);
    Json told = ranking.Head();
    told.update({{"ssn", season}, {"exist", ranking.MyPlace() > 0 ? 1 : 0}, {"plc", ranking.MyPlace()}});
    return told;
  };
  call.reply = tell(0);
  Json& seasons = call.reply["ssnRanks"] = Json::array();
  for (int season = 1; season <= SeasonsOf(run); ++season) seasons.push_back(tell(season));
});

const bool MY_POINTS = AnswerCall(Prot::Event_GetEventMySeasonPoint, [](Call& call) {
  const Run& run = RunOf(call);
  Json& seasons = call.reply["ssnPts"] = Json::array();
  for (int season = 1; season <= SeasonsOf(run); ++season)
    seasons.push_back({{"ssn", season}, {"pt", Ranking(call.MyTurn(), run, season).MyPoints()}});
});

// Also when the event has left the list. The dialog shows what each ranking has brought by itself.
const bool PAY_PLACES = AnswerCall(Prot::Event_CheckEventRankingReward, [](Call& call) {
  const Turn turn = call.MyTurn();
  Json& paid = call.reply["rwds"] = Json::array();
  for (const auto& [id, run] : turn.tables.event_runs->GetAll()) {
    for (int season = 0; season <= SeasonsOf(*run); ++season) {
      // A new Gains for each ranking, so that the gifts told below belong to this one alone.
      Gains gains(turn);
      Json place = PayPlace(turn, gains, *run, season);
      if (place.is_null()) continue;
      Json told;
      gains.Tell(told);
      place.update({{"openid", run->schedule_id}, {"gifts", told.value("gifts", Json::array())}});
      paid.push_back(std::move(place));
    }
  }
});

std::int64_t HoursOf(const Run& run) {
  // At least 1, because TotalOf divides by it.
  return std::max(1, run.event_end.SubSecond(run.event_start) / Date::HOUR);
}
std::int64_t PastHours(const Turn& turn, const Run& run) {
  // Kept between 0 and the length of the run, so the island gathers nothing before the start and
  // stops at the end. TOTAL relies on reaching exactly the full length to call the sum final.
  return std::clamp<std::int64_t>(Now(turn).SubSecond(run.event_start) / Date::HOUR, 0, HoursOf(run));
}
// The rest of the island reaches the goal after two thirds of the time.
std::int64_t TotalOf(const Turn& turn, const Run& run) {
  // Of 240 hours, 160 give target * 480 / 480, the goal itself; at the end it is one and a half
  // times the goal. The player's own points come on top. The division stands last, so that little
  // is lost to rounding.
  return run.specialsite_target * 3 * PastHours(turn, run) / (2 * HoursOf(run)) +
         EventPointsOf(turn, run.event_id);
}

const bool TOTAL = AnswerCall(Prot::Event_GetEventTotalPoint, [](Call& call) {
  const Turn turn = call.MyTurn();
  const Run& run = RunOf(call);
  call.reply = {{"exist", run.specialsite_target > 0 ? 1 : 0},
                {"fix", PastHours(turn, run) == HoursOf(run) ? 1 : 0},
                {"pt", TotalOf(turn, run)},
                {"dt", turn.now}};
  Gains gains(turn);
  PayShareOfTotal(turn, gains, run);
  gains.Tell(call.reply);
});

}  // namespace

Json PayPlace(const Turn& turn, Gains& gains, const Run& run, int season) {
  const Ranking ranking(turn, run, season);
  const int place = ranking.MyPlace();
  // The order matters: the insert marks the season as paid, so it may only run once the player has
  // a place and the ranking is over. Asked too early, it would use up the reward. Null also tells
  // the caller that this one has been paid before.
  if (place < 1 || !ranking.IsOver() || !turn.me.events[run.event_id].rankings.insert(season).second)
    return nullptr;
  const std::string name = season > 0 ? engine::Format("{0}第{1}場", run.name, season) : run.name;
  for (const auto& tier : turn.tables.ranking_rewards->GetGroup(run.event_id, season)) {
    // The upper bound is the better place, so place 7 fits a tier from 4 to 10. A lower bound of 0
    // leaves the tier open to the end of the list.
    if (place < tier.ranking_upper || (tier.ranking_lower > 0 && place > tier.ranking_lower)) continue;
    for (const auto& reward : tier.m_List)
      PresentReward(turn, gains, *reward, reward->fp, engine::Format("{0}第{1}名的獎勵", name, place));
  }
  return {{"plc", place}, {"pt", ranking.MyPoints()}};
}

int SeasonsOf(const Run& run) {
  // A single season would be the whole run over again, so 1 counts as none and only the ranking of
  // season 0 remains.
  return run.season_ranking > 1 ? run.season_ranking : 0;
}

void PayShareOfTotal(const Turn& turn, Gains& gains, const Run& run) {
  EventRecord& record = turn.me.events[run.event_id];
  if (!record.has_played) return;
  for (const auto& reward : turn.tables.total_rewards->GetList(run.schedule_id)) {
    const std::int64_t share = game::ShareOfGoal(run.specialsite_target, reward->percentage);
    // The percentage is the mark of a paid reward. It is inserted only after the share has been
    // reached, so one still out of reach stays open for a later call.
    if (TotalOf(turn, run) >= share && record.total_rewards.insert(reward->percentage).second)
      PresentReward(turn, gains, *reward, 0,
                    engine::Format("{0}全島達成{1}%的獎勵", run.name, reward->percentage));
  }
}

}  // namespace sample
