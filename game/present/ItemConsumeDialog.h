// Asks how many of an item the player wants to spend.
#pragma once

#include <limits>

#include "game/ui/CountStepper.h"
#include "game/ui/DialogScene.h"

namespace game {

class ItemConsumeDialog : public DialogScene {
 public:
  enum class MainExec { NONE = 0, CLOSE = 1, ERROR_MINUS = 2, ERROR_PLUS = 3, ERROR_OK = 4 };

  int m_ItemID = -1;
  int m_MinCount = 0;
  bool m_IsOKDisableAtMin = true;
  int m_Result = 0;  // the count, or 0 when the player has thought better of it

  void SetMaxCount(int count) { m_Bound = count; }
  int m_MaxCount() const;  // never more than the player holds

  Step Drive() override;

 private:
  void SetUp() override;
  void InitMain();
  void ButtonProc(int amount, MainExec refusal);
  int Change(int amount) const;
  void SetItemCount(int count);
  Step ErrorStep();

  MainExec m_MainExec = MainExec::NONE;
  int m_Bound = std::numeric_limits<int>::max();
  int m_ItemCount = 0;
  Ref<engine::Animator> m_Animator;
  Ref<CountStepper> m_Stepper;
  Ref<UIOCommonButton> m_OKButton;
};

}  // namespace game
