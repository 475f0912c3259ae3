/*
 * Wires the step and maximum buttons to functions from the screen and shows the count it is given.
 * The number itself stays with the screen: a press only reports, and what is shown changes with
 * the next call of Show.
 */
#include "game/ui/CountStepper.h"

#include "engine/scene/Description.h"

namespace game {

ENGINE_COMPONENT(CountStepper);

namespace {
constexpr float FIRST_REPEAT = 0.5f;
}

void CountStepper::Describe(engine::Description& description) {
  description.Field("minus", &CountStepper::m_Minus);
  description.Field("plus", &CountStepper::m_Plus);
  description.Field("max", &CountStepper::m_Max);
  description.Field("count", &CountStepper::m_Count);
}

void CountStepper::Bind(std::function<void(int)> onStep, SimpleFunc onMax, SimpleFunc onMaxRefused,
                        float repeatSeconds) {
  m_OnStep = std::move(onStep);
  StopRepeating();
  for (const int way : {-1, 1}) {
    // Goes through m_OnStep, so both buttons share one stored function.
    const auto step = [this, way] { m_OnStep(way); };
    (way > 0 ? m_Plus : m_Minus)->SetOnKeepHold(step, FIRST_REPEAT, repeatSeconds);
  }
  m_Max->SetOnClick(std::move(onMax)).SetOnDisableClick(std::move(onMaxRefused));
}

// The maximum button follows canAdd, like plus: at 1 of 5, with canTake false and canAdd true,
// only minus is disabled.
void CountStepper::Show(int count, bool canTake, bool canAdd) {
  m_Count->SetText(std::to_string(count));
  m_Minus->SetDisable(!canTake);
  m_Plus->SetDisable(!canAdd);
  m_Max->SetDisable(!canAdd);
}

void CountStepper::StopRepeating() {
  for (const auto& button : {m_Minus, m_Plus, m_Max}) button->OnReset();
}

void CountStepper::HideButtons() {
  for (const auto& button : {m_Minus, m_Plus, m_Max}) button->GetNode()->SetActive(false);
}

}  // namespace game
