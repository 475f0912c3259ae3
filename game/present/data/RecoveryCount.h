// How much the player may spend on LP at once. It counts what is paid: drinks, or jewels in steps of their
// price.
#pragma once

#include <algorithm>
#include <cstdint>

#include "engine/base/Number.h"

namespace game {

inline constexpr int DISABLE_HEAL_LP = 900;  // from here on nothing is offered

struct RecoveryCount {
  enum class Answer { DONE, TOO_MANY, TOO_FEW, TOO_MUCH_LP, NOTHING };

  int UseMax = 1;     // what is held
  int StepNum = 1;    // the price of one use
  int HealValue = 1;  // LP of one use
  int LpCap = 0;
  int UseNum = Step();

  int Step() const { return std::max(1, StepNum); }
  int Uses() const { return UseNum / Step(); }
  int HealNum() const { return engine::ClampToInt(std::int64_t{Uses()} * HealValue); }
  bool CanTake() const { return Uses() > 1; }
  bool CanAdd(int lp) const { return HoldsMore() && FitsMore(lp); }

  // One use more (1) or less (-1).
  Answer Sum(int way, int lp) {
    if (way < 0 && !CanTake()) return Answer::TOO_FEW;
    if (way > 0 && !HoldsMore()) return Answer::TOO_MANY;
    if (way > 0 && !FitsMore(lp)) return Answer::TOO_MUCH_LP;
    UseNum += way * Step();
    return Answer::DONE;
  }

  // The fewest uses that reach DISABLE_HEAL_LP, as far as what is held goes.
  Answer Max(int lp) {
    const int room = DISABLE_HEAL_LP - lp;
    if (room <= 0) return Answer::NOTHING;
    if (HealValue < 1) return Answer::TOO_MANY;
    const int uses = std::min(UseMax / Step(), (room - 1) / HealValue + 1);
    if (uses == Uses()) return Answer::TOO_MANY;
    UseNum = uses * Step();
    return Answer::DONE;
  }

 private:
  bool HoldsMore() const { return UseNum <= UseMax - Step(); }
  bool FitsMore(int lp) const { return lp + (Uses() + std::int64_t{1}) * HealValue <= LpCap; }
};

}  // namespace game
