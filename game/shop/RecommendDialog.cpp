/*
 * Shows a recommendation in one of two windows of the same scene and reports whether the player
 * wants to go to the shop. The type, and for a pack its name and icon, must be set before Drive
 * runs, since InitMain reads them once while it prepares the window. The buttons only write
 * m_MainExec, which Drive waits for.
 */
#include "game/shop/RecommendDialog.h"

#include "game/assets/data/Address.h"
#include "game/master/MUtility.h"
#include "game/shop/MonthlyPassUtils.h"
#include "game/shop/data/MPayment.h"
#include "game/ui/Caption.h"
#include "game/util/ScreenPoints.h"

namespace game {

ENGINE_COMPONENT(RecommendDialog);

// Copies what the window needs, so the pack is not used after this call. Null leaves the name
// empty and the icon unset.
void RecommendDialog::SetShopItem(const MPaymentOne* pack) {
  if (!pack) return;
  m_PaymentName = ReplaceAll(pack->name, "|", "\n");
  m_IconNum = pack->icon;
}

Ref<Animator> RecommendDialog::InitMain() {
  const bool isPass = m_type == TYPE::MONTHLY_PASS;
  const Ref<Node> window =
      Need(isPass ? "UICanvas/RecommendDialog_MonthlyPass" : "UICanvas/RecommendDialog_LimitedPack");
  BindButton(window, "Btn_Cancel/button_038_normal", m_MainExec, MainExec::CANCEL);
  const auto toShop = BindButton(window, "Btn_toShop/button_036_normal", m_MainExec, MainExec::TO_SHOP);
  if (isPass) {
    toShop->Need<Caption>("")->SetText(MasterData::Texts().monthly_pass());
    if (const auto picture = MonthlyPassUtils::GetMonthlyPassImageRecommendAddress())
      window->Need<Image>("shop_item_icon_3200")->SetPicture(LoadPicture(*picture));
  } else {
    window->Need<Label>("txt_ItemName")->SetText(m_PaymentName);
    if (m_IconNum > 0)
      LoadAddressableSprite(Root::Get()->m_ShopIconSvrAssetMgr, window->Need<Image>("icon"),
                            Address::DiaIcon(m_IconNum));
  }
  window->SetActive(true);
  return window->Need<Animator>("");
}

Step RecommendDialog::Drive() {
  const Ref<Animator> window = InitMain();
  PlaySe(Se::OPEN);
  co_await Open(window);
  // Escape leaves m_MainExec at NONE, which counts below as a refusal, just like CANCEL.
  co_await Until([this] { return m_MainExec != MainExec::NONE || Util::IsPressEscape(); });
  const bool isYes = m_MainExec == MainExec::TO_SHOP;
  PlaySe(isYes ? Se::CATEGORY_OK : Se::CANCEL);
  m_Result = isYes ? SimpleDialogKinds::Result::OK : SimpleDialogKinds::Result::NG;
  co_await Close(window);
}

}  // namespace game
