/*
 * Shows the window for lacking jewels with the two amounts that SetVal stored beforehand, then
 * opens BuyDialog if the player asks for the shop.
 */
#include "game/gacha/GachaLackJewelScene.h"

#include "game/gacha/parts/GachaDialogs.h"

namespace game {

ENGINE_COMPONENT(GachaLackJewelScene);

void GachaLackJewelScene::SetVal(int val1, int val2, bool isBlur) {
  beforeVal = val1;
  afterVal = val2;
}

Step GachaLackJewelScene::Drive() {
  recruit::GachaLackJewel window(*Need("UICanvas/GachaLackJewel"));
  m_Veil->Play("In", 0);
  const bool wantsShop = co_await window.OfferShop(beforeVal, afterVal);
  m_Veil->Play("Out", 0);
  if (wantsShop) co_await BuyDialog();
}

}  // namespace game
