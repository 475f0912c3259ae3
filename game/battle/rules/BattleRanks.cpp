/*
 * Grades a battle. ScoreCalculation turns fever, the share of fans and the finale gauge into ranks
 * and points, and the sum of points into the total rank. RankFans and the missions read that
 * total, so they have to come after it. A battle that is not cleared gets C in total and achieves
 * no mission.
 */
#include "game/battle/rules/BattleState.h"
#include "game/battle/rules/ClearRank.h"
#include "game/master/MUtility.h"
#include "game/master/MasterData.h"
#include "game/quest/data/MMainQuestMission.h"
#include "game/quest/data/MMainQuestScore.h"

namespace game {

namespace {

int PointsOf(int rank) {
  const MUtility& constants = MasterData::Texts();
  switch (rank) {
    case ScoreRank::S:
      return constants.rank_S_score();
    case ScoreRank::A:
      return constants.rank_A_score();
    case ScoreRank::B:
      return constants.rank_B_score();
    default:
      return constants.rank_C_score();
  }
}

bool IsAchieved(const MMainQuestMission::One& mission, const BattleState& battle, int fanPerCent) {
  switch (mission.mission_type) {
    case QuestMissionType::TOTAL_RANK:
      return battle.m_Score.m_TotalRank >= mission.IntValue();
    case QuestMissionType::FAN:
      return battle.m_GetFan >= mission.IntValue();
    case QuestMissionType::FAN_RATE:
      return fanPerCent >= mission.IntValue();
    case QuestMissionType::ALL_BONUSES:
      return battle.m_BonusCount >= battle.m_MaxTurn;
    default:
      return false;
  }
}

}  // namespace

// Hands back the points and writes the rank through the reference. Both limits belong to the
// higher rank: a value equal to max is an A.
int BattleState::CheckScoreRankA(int value, int min, int max, int& rank) {
  rank = value >= max ? ScoreRank::A : value >= min ? ScoreRank::B : ScoreRank::C;
  return PointsOf(rank);
}

int BattleState::CheckScoreRank(int value, int rankB, int rankA, int rankS, int& rank) {
  if (value < rankS) return CheckScoreRankA(value, rankB, rankA, rank);
  rank = ScoreRank::S;
  return PointsOf(rank);
}

// Puts the limit for A halfway and rounds down: 100 and 201 give 150. The sum is made in 64 bits,
// as two large limits could overflow an int.
int BattleState::CheckScoreRank(int value, int rankB, int rankS, int& rank) {
  return CheckScoreRank(value, rankB, ClampToInt((std::int64_t{rankB} + rankS) / 2), rankS, rank);
}

void BattleState::ScoreCalculation() {
  const MUtility& constants = MasterData::Texts();
  QuestScoreStyle &fever = m_Score.m_Fever, &fans = m_Score.m_FanRate, &finale = m_Score.m_FinaleGauge;
  m_Score.m_FanCount = m_GetFan;
  fever.m_Total = m_GetFever;
  // Whole per cent, rounded down: 2 of 3 fans give 66. Without possible fans it is 0, which also
  // avoids dividing by zero.
  fans.m_Total = m_GetFanMax > 0 ? m_GetFan * 100 / m_GetFanMax : 0;
  finale.m_Total = m_FinaleGauge;

  int points = CheckScoreRank(fever.m_Total, m_ClearFever, m_GreatFever, fever.m_Rank);
  points += CheckScoreRank(fans.m_Total, constants.fan_rate_rank_B(), constants.fan_rate_rank_A(),
                           constants.fan_rate_rank_S(), fans.m_Rank);
  // Fever and fans keep the ranks just given; the gauge and the total are C whatever the points.
  if (!IsCleared()) {
    finale.m_Rank = m_Score.m_TotalRank = ScoreRank::C;
    return;
  }
  points += CheckScoreRank(finale.m_Total, constants.finale_gauge_rank_B(), constants.finale_gauge_rank_S(),
                           finale.m_Rank);
  m_Score.m_TotalRank = MasterData::Get()->mMainQuestScore->GetRank(points);
}

int BattleState::RankFans() const {
  switch (m_Score.m_TotalRank) {
    case ScoreRank::SSS:
      return m_MainQuestArea->rank_SSS_add_fan;
    case ScoreRank::SS:
      return m_MainQuestArea->rank_SS_add_fan;
    case ScoreRank::S:
      return m_MainQuestArea->rank_S_add_fan;
    default:
      return 0;
  }
}

int BattleState::AchievedMissions(int fanPerCent) const {
  ClearRank::Stars stars{};
  // IsCleared stands in the condition, so without a clear the loop never starts and all stars stay
  // false. A mission that the tables lack leaves its star false.
  for (int index = 0; index < ClearRank::MAX_INDEX && IsCleared(); ++index) {
    const auto mission = MasterData::Find(&MasterData::mMainQuestMission, m_MainQuestArea->mission[index]);
    stars[index] = mission && IsAchieved(*mission, *this, fanPerCent);
  }
  return ClearRank::BoolArrayToInt(stars);
}

}  // namespace game
