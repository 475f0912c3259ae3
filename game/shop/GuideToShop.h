// Offers the goods that are sold for some hours after a rank is reached. m_CommonStatus says whether the
// player wants to go to the shop.
#pragma once

#include "game/ui/DialogScene.h"

namespace game {

struct MPaymentItemOne;

class GuideToShop : public DialogScene {
 public:
  void SetShopItem(const MPaymentItemOne& item);
  Step Drive() override;

 protected:
  void SetUp() override;

 private:
  enum class MainExec { NONE, CANCEL, TO_SHOP };

  MainExec m_MainExec = MainExec::NONE;
  Ref<engine::Animator> m_WindowAnim;
};

}  // namespace game
