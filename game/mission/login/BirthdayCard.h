// A cake and its greeting, with the date of a character's birthday or the player's. Its three layers lie in
// canvases of the screen that shows it.
#pragma once

#include <vector>

#include "engine/base/Step.h"
#include "engine/skeleton/SkeletonFigure.h"
#include "engine/ui/Image.h"
#include "game/util/Callbacks.h"

namespace game {

class BirthdayCard {
 public:
  template <class T>
  using Ref = engine::Ref<T>;

  static constexpr float BEFORE_DATE = 1;  // seconds into the greeting

  BirthdayCard() = default;
  BirthdayCard(engine::Node* pattern, engine::Node* flags, engine::Node* card);

  void SetActive(bool isActive) const;
  void SetDateImage(int birthday) const;  // month × 100 + day; it cannot be seen yet

  void Rewind() const;  // and hold
  void Play() const;
  bool HasEnded() const;
  engine::Step FadeInDate(BoolFunc isSkipped);  // the day, then the month

 private:
  std::vector<Ref<engine::Node>> m_Layers;
  Ref<engine::Image> m_MonthImage, m_DayImage;
  Ref<engine::SkeletonGraphic> m_Happy;
};

}  // namespace game
