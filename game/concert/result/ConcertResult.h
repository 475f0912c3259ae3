// The one page that closes a rated concert.
#pragma once

#include "game/concert/ConcertScore.h"
#include "game/concert/result/ResultScreen.h"

namespace game {

class ConcertResult : public ResultScreen {
 public:
  // The reward is read later, when the server's reply has filled it, and must outlive Drive.
  void SetInit(int questID, const ConcertScore& score, QuestReward& reward,
               std::shared_ptr<HaveCard> MVPCard);
  Step Drive() override;

 protected:
  void SetUp() override;

 private:
  void InitPage1();
  Step Page1Step();
  Step RevealStep();
  Step FirstRewardStep();
  Step EventStep();
  Step RankupStep();

  ConcertScore m_Score;
  int m_PlayerLv = 0;  // before the concert was reported
  bool m_IsNext = false;
};

}  // namespace game
