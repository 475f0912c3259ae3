// A card before and after it has bloomed.
#pragma once

#include "game/ui/DialogScene.h"

namespace game {

class BloomingResult : public DialogScene {
 public:
  struct ResultStatus {
    int LimitOverCnt = 0, MaxLv = 0;
    int Harmony = 0, Rhythm = 0, Melody = 0;
    int SpecialAttack = 0;  // per cent, in a running event
  };

  void SetResultStatus(const ResultStatus& before, const ResultStatus& after);
  Step Drive() override;

 protected:
  void SetUp() override;

 private:
  Ref<engine::Node> Star(int index) const;

  Ref<engine::Animator> m_Window;
  int m_Before = 0, m_After = 0;  // stars
  bool m_IsClosed = false;
};

}  // namespace game
