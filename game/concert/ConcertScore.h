// How a concert is rated.
#pragma once

#include "game/player/QuestScore.h"

namespace game {

struct ConcertScore {
  QuestScoreStyle m_Total;    // the strength of all who play
  QuestScoreStyle m_Music;    // per cent to which the piece is learnt
  QuestScoreStyle m_FanRate;  // per cent of the chapter's fans
  int m_TotalRank = ScoreRank::C;
};

}  // namespace game
