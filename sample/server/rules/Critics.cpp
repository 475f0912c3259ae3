/*
 * Decides when a critic turns up, in two separate ways that share the player's Critics record. For
 * battles, MeetCritic notes him in present and present_level at the beginning, and PartFromCritic
 * reads and clears both at the end, giving a row just for a level not won before. For event
 * concerts, InviteCritic stores a timed visit under the stage, PointsFromCritic turns it into
 * extra points and ends it, and the remaining functions report it.
 */
#include "sample/server/rules/Critics.h"

#include "game/battle/data/MBossEnemyEncount.h"
#include "game/event/data/MEventSchedule.h"
#include "game/player/Tutorial.h"
#include "game/quest/data/MMainQuestArea.h"
#include "sample/server/rules/Chance.h"

namespace sample {

using Visit = game::MBossEnemyEncount::One;

namespace {

// He keeps away from the lessons, and from those who have nothing left to prove.
bool ComesByHimself(const Turn& turn, const Visit& visit) {
  Critics& critics = turn.me.critics;
  if (turn.me.guides[game::Tutorial::CHANNEL_MAIN] < game::Tutorial::Step::END) return false;
  if (critics.levels[visit.boss_enemy_id] >= visit.max_lv) return false;
  // The count from before this battle picks the chance, and the last entry serves from there on:
  // with 10, 30 and 100 in prob, the third battle is certain to bring him after two without. prob
  // must not be empty.
  const int battles = critics.away[visit.stage_id]++;
  return Chance(100) < visit.prob[std::min<std::size_t>(battles, visit.prob.size() - 1)];
}

}  // namespace

void MeetCritic(const Turn& turn, const game::MMainQuestAreaOne& quest, bool is_called, Json& reply) {
  Critics& critics = turn.me.critics;
  const game::MBossEnemyEncount& visits = *turn.tables.critic_visits;
  game::Row<Visit> visit = visits.GetEventBoss(quest.stage_id);
  if (!visit && is_called) visit = visits.First([](const Visit&) { return true; });

  constexpr int LONGEST_CONCERT = 5 * 60;  // he hears it to its end
  const auto seat = critics.concerts.find(quest.stage_id);
  // A visit with 2 minutes left is stretched to 5; one with 20 left stays as it is.
  if (quest.area_type == game::AreaType::CONCERT && seat != critics.concerts.end() &&
      turn.now < seat->second.ends)
    seat->second.ends = std::max(seat->second.ends, turn.now + LONGEST_CONCERT);

  // Cleared first, so that a critic from a performance that was not finished does not stay on.
  critics.present = critics.present_level = 0;
  // is_called is tested first: a called visit neither counts as a battle without him nor draws a
  // number.
  if (visit && quest.area_type != game::AreaType::CONCERT && (is_called || ComesByHimself(turn, *visit))) {
    critics.present = visit->boss_enemy_id;
    critics.present_level = std::min(critics.levels[critics.present] + 1, visit->max_lv);
    critics.away[quest.stage_id] = 0;
  }
  reply["bossid"] = critics.present;
  reply["bosslv"] = critics.present_level;
}

game::Row<game::MBossEnemy::One> PartFromCritic(const Turn& turn, bool is_won_over) {
  Critics& critics = turn.me.critics;
  // Reading clears both, so a second report of the same end finds no critic.
  const int critic = std::exchange(critics.present, 0), level = std::exchange(critics.present_level, 0);
  if (!is_won_over) return nullptr;
  Require(critic > 0, INVALID_INPUT, "no critic was there");
  if (level <= critics.levels[critic]) return nullptr;
  critics.levels[critic] = level;
  return turn.tables.critics->Get(critic, level);
}

Json CriticLevels(const Player& me) {
  Json list = Json::array();
  for (const auto& [critic, level] : me.critics.levels) list.push_back({{"bossid", critic}, {"lv", level}});
  return list;
}

// --- The concerts of events ---

namespace {

constexpr int MORE_POINTS = 50;  // per cent
constexpr std::int64_t STAYS = 30 * 60, STAYS_AWAY = 60 * 60;

bool IsThere(const Turn& turn, const ConcertVisit& visit) {
  return turn.now < visit.ends && visit.ends <= turn.now + STAYS;  // further ahead a wrong clock has put it
}
// Covers the half hour of his visit and the hour after it, in which InviteCritic draws no new one.
bool IsAwaited(const Turn& turn, const ConcertVisit& visit) {
  return turn.now < visit.returns && visit.returns <= turn.now + STAYS + STAYS_AWAY;
}

Json Told(int stage_id, const ConcertVisit& visit) {
  return {{"evid", visit.run},
          {"stageid", stage_id},
          {"rate", MORE_POINTS},
          {"servicedt", visit.ends},
          {"cooldt", visit.returns}};
}

}  // namespace

void InviteCritic(const Turn& turn, int event_id, int stage_id) {
  constexpr int BATTLES_A_VISIT = 4;
  auto& visits = turn.me.critics.concerts;
  if (visits.contains(stage_id) && IsAwaited(turn, visits.at(stage_id))) return;
  // A chance of 1 in 4: of the answers 0 to 3, only 0 goes on.
  if (Chance(BATTLES_A_VISIT) > 0) return;
  for (const auto& run : turn.tables.event_runs->GetList(event_id)) {
    if (!run->IsOpen(game::Date(turn.now + CALENDAR_SECONDS))) continue;
    visits[stage_id] = {run->schedule_id, turn.now + STAYS, turn.now + STAYS + STAYS_AWAY};
  }
}

int PointsFromCritic(const Turn& turn, int stage_id, int points) {
  const auto visit = turn.me.critics.concerts.find(stage_id);
  if (visit == turn.me.critics.concerts.end() || !IsThere(turn, visit->second)) return 0;
  // He is gone at once, as IsThere wants now to be before ends. returns stays, so TellCriticVisit
  // still reports him and he is not invited again until then.
  visit->second.ends = turn.now;
  return points * MORE_POINTS / 100;
}

void TellCriticVisit(const Turn& turn, int stage_id, Json& reply) {
  const auto visit = turn.me.critics.concerts.find(stage_id);
  if (visit != turn.me.critics.concerts.end() && IsAwaited(turn, visit->second))
    reply["evtboss"] = Told(stage_id, visit->second);
}

Json CriticVisits(const Turn& turn) {
  Json list = Json::array();
  for (const auto& [stage, visit] : turn.me.critics.concerts) {
    if (IsThere(turn, visit)) list.push_back(Told(stage, visit));
  }
  return list;
}

}  // namespace sample
