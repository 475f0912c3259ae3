// How much a character trusts the player: a bar and two numbers. The five labels of a number lie on one
// another and show the same.
#pragma once

#include <array>

#include "engine/ui/Image.h"
#include "engine/ui/Label.h"

namespace game {

class Gauge_BondHeart {
 public:
  explicit Gauge_BondHeart(engine::Node* transform);
  void SetTrustText(int now, int max);
  void SetTrustGauge(int now, int max);
  void SetActive(bool isActive);

 private:
  using Texts = std::array<engine::Ref<engine::Label>, 5>;
  engine::Ref<engine::Node> obj;
  engine::Ref<engine::Image> gauge_003_bar_01;
  Texts txt_MaxBond_1, txt_Bond_1;
};

}  // namespace game
