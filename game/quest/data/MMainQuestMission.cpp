#include "game/quest/data/MMainQuestMission.h"

#include "game/quest/data/ScoreRank.h"

namespace game {

void MMainQuestMissionOne::Finish() {
  switch (mission_type) {
    case QuestMissionType::TOTAL_RANK:
      info = Format(info, ScoreRank::RankToString(IntValue()));
      break;
    case QuestMissionType::FAN:
    case QuestMissionType::FAN_RATE:
    case QuestMissionType::CONCERT_MUSIC:
    case QuestMissionType::CONCERT_FAN_RATE:
      info = Format(info, value);
      break;
    default:
      break;
  }
}

}  // namespace game
