// The monthly pass: what it gives and what it costs.
#pragma once

#include "game/ui/DialogScene.h"

namespace game {

class MonthlyPassBenefit;
class UIOCommonButton;

class ShopSubscDialog : public DialogScene {
 public:
  static constexpr int GOODS_ID = 1;

  Step Drive() override;

 protected:
  void SetUp() override;

 private:
  enum class STEP { NONE = 0, END = 1, BUY = 2, INFO = 3, ERROR_BUY = 6 };

  void initWindow();
  Step ExecStep(STEP step);

  STEP m_Step = STEP::NONE;
  Ref<engine::Animator> m_Window;
  Ref<UIOCommonButton> MonthlyPassBuy;
  Ref<MonthlyPassBenefit> m_Benefits;
};

}  // namespace game
