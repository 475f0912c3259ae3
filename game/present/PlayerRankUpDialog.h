// Congratulates the player on a higher rank, and tells what comes with it.
#pragma once

#include "game/ui/DialogScene.h"

namespace game {

class PlayerRankUpDialog : public DialogScene {
 public:
  void SetPlayerRank(int beforePlayerRank, int afterPlayerRank);
  Step Drive() override;

 protected:
  void SetUp() override;

 private:
  void ShowRank(int rank, std::string_view column);
  Step EffectStep();

  int m_BeforePlayerRank = 1, m_AfterPlayerRank = 2;
  Ref<engine::Animator> m_AnimCtrl;
};

}  // namespace game
