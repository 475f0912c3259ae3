// A number that is entered digit by digit, each with a plus above it and a minus below.
//
//   <use template="Prefab/Debug/DigitPicker" name="Picker" digits="4"/>
//
// Its parts are named by their place value: "Digit100/PlusButton", "Digit100/MinusButton", "Digit100/Text".
#pragma once

#include <cstdint>
#include <vector>

#include "engine/scene/Component.h"
#include "engine/ui/Label.h"
#include "game/ui/UIOCommonButton.h"

namespace game {

class DigitPicker : public engine::Component {
 public:
  template <class T>
  using Ref = engine::Ref<T>;

  static constexpr int MOST_DIGITS = 10;
  static void Describe(engine::Description& description);

  // A button stands for its place value: `step` gets ±1, ±10, ±100 ..., adds that within its own bounds and
  // calls Show.
  void SetOnStep(engine::Callable<void(int step)> step);
  // Each digit turns by itself, without a carry. `ranges` tells how many values each has, the ones first; ten
  // where it does not say.
  void SetWheels(std::int64_t value, engine::Callable<void(std::int64_t value)> changed = {},
                 std::vector<int> ranges = {});

  void Show(std::int64_t value);
  std::int64_t Value() const { return m_Value; }
  int DigitCount() const { return m_DigitCount; }

  void OnCreated() override { Prepare(); }

 private:
  struct Digit {
    std::int64_t place;
    Ref<engine::Label> text;
  };

  void Prepare();  // makes the digits; a picker may be set up before it has ever been shown
  void Press(std::size_t digit, int way);
  void Turn(std::size_t digit, int way);

  int m_DigitCount = 4;
  bool m_ShowsZeros = false;  // before the first digit that counts
  bool m_Repeats = false;     // while a button is held

  std::vector<Digit> m_Digits;  // the ones first
  std::int64_t m_Value = 0;
  engine::Callable<void(int)> m_OnStep;
  engine::Callable<void(std::int64_t)> m_OnTurned;
  std::vector<int> m_Ranges;
};

}  // namespace game
