// The badge with a card's bonuses. When there are several, they take turns, on all badges of a screen in
// step.
#pragma once

#include <array>

#include "engine/ui/Canvas.h"
#include "engine/ui/Label.h"

namespace game {

class IconBonusValue : public engine::Component {
 public:
  enum class BonusType { SpecialAttack = 0, DropPlus = 1, CoinUp = 2, Count = 3 };
  static constexpr float CROSS_FADE_SPEED = 2;   // alpha a second
  static constexpr float CROSS_FADE_PERIOD = 2;  // seconds for each

  void SetValue(BonusType type, int value);
  void ResetBonus();

  void OnCreated() override { Prepare(); }
  void OnActivated() override { Fade(); }
  void OnUpdate() override { Fade(); }

 private:
  static constexpr int COUNT = static_cast<int>(BonusType::Count);
  // The five labels lie on one another and show the same.
  struct Bonus {
    engine::Ref<engine::CanvasGroup> m_CanvasGroup;
    std::array<engine::Ref<engine::Label>, 5> m_TextList;
    const char* m_Format = "{0}";
    int m_Value = 0;
    void SetValue(int value);
  };

  void Prepare();
  int FindPositiveIndexAt(int number) const;
  void Fade();

  std::array<Bonus, COUNT> m_BonusDict;
  bool m_IsPrepared = false;
};

}  // namespace game
