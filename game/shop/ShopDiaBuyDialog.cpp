/*
 * Runs the window that lists all packs of jewels. The buttons only record a step and, on a shelf,
 * the chosen pack; the loop in Drive carries the step out and then clears it, so one action ends
 * before the next begins. CreateList makes the tags and shelves anew and runs again after whatever
 * may have changed the player's offers.
 */
#include "game/shop/ShopDiaBuyDialog.h"

#include "game/shop/GemGoodsList.h"
#include "game/shop/Payment.h"
#include "game/shop/ShopSubscDialog.h"
#include "game/shop/buy/ShopDialog.h"
#include "game/util/ScreenPoints.h"

namespace game {

ENGINE_COMPONENT(ShopDiaBuyDialog);

namespace {

// Has to equal the number of places in the shelf prefab, because Shelf::Show reckons the first tag
// of a row from its places. Nine packs give (9 + 3) / 4 = 3 shelves, the last with one pack.
constexpr std::size_t NodeListNum = 4;  // packs on a shelf

}  // namespace

void ShopDiaBuyDialog::SetUp() {
  DialogScene::SetUp();
  m_Window = Need<Animator>("UICanvas/DiaDialog");
  BindButton(m_Window->GetNode(), "Btn_Cancel/button_038_normal", m_Step, STEP::END);
  BindButton(m_Window->GetNode(), "Btn_MonthlyPass/button_036_normal", m_Step, STEP::SUBSC);
  m_Window->Need("Btn_MonthlyPass")->SetActive(IsPassOnSale());
}

Step ShopDiaBuyDialog::Drive() {
  if (!UserData::Get()->isGetDiaShopRead) co_await FetchGemLineUp();
  co_await FetchPostersOnce();
  m_Window->GetNode()->SetActive(true);
  CreateList();
  co_await OpenWindow();
  for (; m_Step != STEP::END && !Util::IsPressEscape(); co_await NextFrame()) {
    if (m_Step == STEP::NONE) continue;
    co_await ExecStep(m_Step);
    // Cleared only after the step is done, so a button pressed in the meantime is dropped.
    m_Step = STEP::NONE;
  }
  PlaySe(Se::CANCEL);
  co_await Close(m_Window);
}

Step ShopDiaBuyDialog::OpenWindow() {
  PlaySe(Se::MENU);
  return Open(m_Window);
}

void ShopDiaBuyDialog::CreateList() {
  UserData& user = *UserData::Get();
  Dialist.clear();
  // Every listed pack has its flag added here, and one save after the loop covers them all.
  for (const Row<MPaymentOne>& pack : GetAllPacks())
    user.AddShopCheckFlag(Dialist.emplace_back(PriceTag::OfPackInWindow(*pack)).Flag());
  user.SaveShopCheckFlag();
  ScrollV.Show(m_Window->Need("ScrollV/ScrollV"), nodeDiaLists,
               (Dialist.size() + NodeListNum - 1) / NodeListNum, [this](const Shelf& shelf, int row) {
                 shelf.Show(Dialist, row,
                            [this](const ShelfPlace& place, const PriceTag& tag) { BindPlace(place, tag); });
               });
  m_Window->Need("txt_noItem")->SetActive(Dialist.empty());
  ShowPurse(*m_Window->Need("Purse"), true);
}

void ShopDiaBuyDialog::BindPlace(const ShelfPlace& place, const PriceTag& tag) {
  // The id is captured by value, since the tag belongs to Dialist, which the next CreateList
  // clears.
  const auto order = [this, id = tag.id](STEP step) {
    return [=, this] {
      m_ChosenPack = id;
      m_Step = step;
    };
  };
  place.BuyButton->SetOnClick(order(STEP::BUYDIA));
  place.InfoButton->SetOnClick(order(STEP::INFO));
  LoadAddressableTexture(Root::Get()->m_ShopIconSvrAssetMgr, place.icon, tag.icon);
}

Step ShopDiaBuyDialog::ExecStep(STEP step) {
  PlaySe(Se::CHOICE);
  if (step == STEP::BUYDIA) {
    // The list is rebuilt only if the purchase changed the player's state; the window stays open
    // meanwhile.
    if (co_await Payment::Buy(FindPack(m_ChosenPack)->product_id)) CreateList();
    co_return;
  }
  // The other dialogs take the place of this window, which therefore goes first and comes back
  // after them.
  co_await Close(m_Window);
  co_await (step == STEP::SUBSC ? SubscDialog() : InfoDialog());
  co_await OpenWindow();
}

Step ShopDiaBuyDialog::SubscDialog() {
  co_await DriveSubScene<ShopSubscDialog>();
  // Without a pass nothing is fetched again. With one, the line-up is fetched before the list is
  // built from it.
  if (!HasPass()) co_return;
  co_await FetchGemLineUp();
  CreateList();
}

Step ShopDiaBuyDialog::InfoDialog() {
  const Ref<ShopDialog> dialog = CreateSubScene<ShopDialog>();
  dialog->type = ShopDialog::Type::DIAINFO;
  dialog->dialogParam.Param1 = m_ChosenPack;
  co_await DriveSubScene(dialog);
}

}  // namespace game
