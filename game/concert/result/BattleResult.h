// The three pages that tell what a battle has brought.
#pragma once

#include <memory>

#include "game/frame/NamePage.h"
#include "game/player/QuestReward.h"
#include "game/player/QuestScore.h"

namespace game {

class BattleResult : public NamePage {
 public:
  enum class Result { NORMAL, RETRY };

  // Before the server's reply is applied. Both records are read later and must outlive the screen's Drive.
  void SetInit(int questID, QuestScore& score, QuestReward& reward) {}
  void SetMVP(std::shared_ptr<HaveCard> MVPCard) {}  // after the reply
  void LoadWU() {}
  void SetLoseMode() {}
  void SetForceNext() {}
  bool IsFullScreen() const override { return false; }

  Result m_Result = Result::NORMAL;
};

}  // namespace game
