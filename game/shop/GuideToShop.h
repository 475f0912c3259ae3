// Offers the goods that are sold for some hours after a rank is reached. m_CommonStatus says whether the
// player wants to go to the shop.
#pragma once

#include "game/frame/NamePage.h"

namespace game {

struct MPaymentItemOne;

class GuideToShop : public NamePage {
 public:
  void SetShopItem(const MPaymentItemOne& item) {}
  bool IsFullScreen() const override { return false; }
};

}  // namespace game
