// Asks for the year and month of birth, and again whether they are right. The caller keeps them.
#pragma once

#include <string>

#include "game/ui/DialogScene.h"

namespace game {

class NumberScroll;

class AgeCheckDialog : public DialogScene {
 public:
  int ResultYear = 0, ResultMon = 0;  // 0 when the player has not answered

  Step Drive() override;

 protected:
  void SetUp() override;

 private:
  Step Ask(std::string panel, PRESS_STATE EscapeState);
  void Show(const std::string& panel, int year, int month);

  Ref<NumberScroll> YearScroll, DayScroll;  // the second one turns months
};

}  // namespace game
