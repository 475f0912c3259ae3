// A count between a minus and a plus button, which repeat while they are held, and a button for the most
// (Widget/CountStepper). What a step does is the screen's affair.
//
//   m_Stepper->Bind([this](int way) { Add(way); }, [this] { TakeAll(); }, [this] { m_Exec = Exec::TOO_MANY; });
//   m_Stepper->Show(m_Count, m_Count > 1, m_Count < m_Held);
#pragma once

#include <functional>

#include "engine/ui/Label.h"
#include "game/ui/UIOCommonButton.h"

namespace game {

class CountStepper : public engine::Component {
 public:
  static void Describe(engine::Description& description);

  // `onStep` gets 1 or -1, also from a button that looks unusable, so that the screen can tell why.
  void Bind(std::function<void(int way)> onStep, SimpleFunc onMax, SimpleFunc onMaxRefused,
            float repeatSeconds = 0.1f);
  void Show(int count, bool canTake, bool canAdd);
  void StopRepeating();  // before a dialog opens under a finger that still holds
  void HideButtons();

 private:
  engine::Ref<UIOCommonButton> m_Minus, m_Plus, m_Max;
  engine::Ref<engine::Label> m_Count;
  std::function<void(int)> m_OnStep;
};

}  // namespace game
