/*
 * Builds a row of digits from a template and turns button presses into changes of one number.
 * Press either hands a signed place value to the step callback, whose owner then calls Show, or
 * lets Turn rotate the single digit. Show stores m_Value and rewrites the labels; it calls Prepare
 * first, so a value can be set before OnCreated.
 */
#include "game/debug/kit/DigitPicker.h"

#include "engine/scene/Description.h"
#include "engine/scene/Template.h"
#include "game/util/Objects.h"

namespace game {

ENGINE_COMPONENT(DigitPicker);

namespace {
constexpr int BASE = 10;
}

void DigitPicker::Describe(Description& description) {
  description.Field("digits", &DigitPicker::m_DigitCount);
  description.Field("zeros", &DigitPicker::m_ShowsZeros);
  description.Field("repeats", &DigitPicker::m_Repeats);
}

void DigitPicker::Prepare() {
  // Lets later calls return at once, including the one that Show makes below. The clamp to at
  // least one digit makes this test reliable.
  if (!m_Digits.empty()) return;
  m_DigitCount = std::clamp(m_DigitCount, 1, MOST_DIGITS);
  std::int64_t place = 1;
  for (int i = 0; i < m_DigitCount; ++i, place *= BASE) {
    const Ref<Node> node = Instantiate(LoadTemplate("Prefab/Debug/Digit"), GetNode());
    Util::TakeLayer(*node);
    node->SetName(Format("Digit{0}", place));
    // Centres the row with the ones at the right: four digits 40 wide lie at 60, 20, -20 and -60.
    node->SetAnchoredX(node->Width() * (static_cast<float>(m_DigitCount - 1) / 2 - static_cast<float>(i)));
    for (const auto& [name, way] : {std::pair("PlusButton", 1), std::pair("MinusButton", -1)}) {
      const Ref<UIOCommonButton> button = node->Need<UIOCommonButton>(name);
      const SimpleFunc press = [this, digit = m_Digits.size(), way] { Press(digit, way); };
      m_Repeats ? button->SetOnKeepHold(press) : button->SetOnClick(press);
    }
    m_Digits.push_back({place, node->Need<Label>("Text")});
  }
  Show(m_Value);
}

void DigitPicker::SetOnStep(Callable<void(int)> step) {
  m_OnStep = std::move(step);
}

void DigitPicker::SetWheels(std::int64_t value, Callable<void(std::int64_t)> changed,
                            std::vector<int> ranges) {
  // An empty step callback is what sends Press to Turn.
  m_OnStep = nullptr;
  m_OnTurned = std::move(changed);
  m_Ranges = std::move(ranges);
  m_ShowsZeros = true;
  Show(value);
}

void DigitPicker::Show(std::int64_t value) {
  Prepare();
  m_Value = value;
  for (const Digit& digit : m_Digits) {
    // With four digits and no zeros shown, 45 gives two blanks, then 4 and 5; 0 still shows its
    // ones.
    const bool isShown = m_ShowsZeros || digit.place == 1 || value >= digit.place;
    digit.text->SetText(isShown ? std::to_string(value / digit.place % BASE) : "");
  }
}

void DigitPicker::Press(std::size_t digit, int way) {
  if (!m_OnStep) return Turn(digit, way);
  const Callable<void(int)> step = m_OnStep;  // it may set another
  step(way * static_cast<int>(m_Digits[digit].place));
}

void DigitPicker::Turn(std::size_t digit, int way) {
  const std::int64_t place = m_Digits[digit].place;
  const int range = digit < m_Ranges.size() ? std::clamp(m_Ranges[digit], 1, BASE) : BASE;
  const std::int64_t before = m_Value / place % BASE;
  // Other digits keep their values: one up on the tens of 195 gives (9 + 1 + 10) % 10 = 0, so 195
  // - 90 = 105. With a range of 6 on the tens, 59 becomes 9.
  Show(m_Value + ((before + way + range) % range - before) * place);
  m_OnTurned(m_Value);
}

}  // namespace game
