/*
 * Runs a window that offers one article and waits for the player's choice. The buttons write the
 * choice to m_MainExec, and Drive looks at it once a frame. SetShopItem needs the window that
 * SetUp finds, so it has to come after it.
 */
#include "game/shop/GuideToShop.h"

#include "game/player/data/JumpStatus.h"
#include "game/shop/GemGoodsList.h"
#include "game/shop/data/MPaymentItem.h"
#include "game/util/ScreenPoints.h"

namespace game {

ENGINE_COMPONENT(GuideToShop);

void GuideToShop::SetUp() {
  DialogScene::SetUp();
  m_WindowAnim = Need<Animator>("UICanvas/RankUpResult_Shop");
  BindButton(m_WindowAnim->GetNode(), "Btn_Cancel/button_038_normal", m_MainExec, MainExec::CANCEL);
  BindButton(m_WindowAnim->GetNode(), "Btn_OK/button_036_normal", m_MainExec, MainExec::TO_SHOP);
}

void GuideToShop::SetShopItem(const MPaymentItemOne& item) {
  m_WindowAnim->Need<Label>("txt_Title2")->SetText(Format("{0}小時限定", item.rank_n));
  m_WindowAnim->Need<Label>("Item/txt_ItemName")->SetText(ReplaceAll(item.name, "|", ""));
  m_WindowAnim->Need<Label>("Item/txt_Limit")->SetText(Format("{0}小時後結束", item.rank_n));
}

Step GuideToShop::Drive() {
  co_await FetchGemGoodsList();  // the shop lists the offer only when it knows since when the rank is held
  m_WindowAnim->GetNode()->SetActive(true);
  co_await Open(m_WindowAnim);
  while (m_MainExec == MainExec::NONE) {
    // Read only while no choice has been made, so it counts as the cancel button.
    if (Util::IsPressEscape()) m_MainExec = MainExec::CANCEL;
    co_await NextFrame();
  }
  if (m_MainExec == MainExec::TO_SHOP) {
    PlaySe(Se::CATEGORY_OK);
    // Set on this path only; after a cancel the caller finds the status unchanged. The window is
    // not closed here, the screen fades out over it.
    m_CommonStatus = JumpStatus::JUMP_SHOPTOP;
    co_return co_await Root::Get()->FadeOut();
  }
  PlaySe(Se::CANCEL);
  co_await Close(m_WindowAnim);
}

}  // namespace game
