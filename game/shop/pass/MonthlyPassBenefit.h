// The six benefits of the pass, each with a button that explains it. The strip lies inside the template of
// another screen, and runs by itself while it is shown.
#pragma once

#include "game/frame/SubScene.h"

namespace game {

class MonthlyPassBenefit : public SubScene {
 public:
  static constexpr int BENEFIT_COUNT = 6;

  Step Drive() override;
  bool IsFullScreen() const override { return false; }
  bool IsExplaining() const { return selectIndex >= 0; }

  void OnActivated() override;
  void OnDestroyed() override;

 private:
  Step InfoStep();

  int selectIndex = -1;
};

}  // namespace game
