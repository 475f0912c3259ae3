/*
 * Lets the player exchange scout points for a card and handles the other dialogs about points. On
 * the main path, PointStep, the player picks from a card list and confirms the price, the server
 * makes the exchange, and the shared show and result steps present it. The pick travels in
 * point_select_card, which CardPointSelectStep resets and the list's callback fills; the ticket
 * flow uses the same step. BirthdayPointStep opens the trade shop instead, and GachaConvDialog
 * reports points turned into money.
 */
#include "game/card/CardIcon.h"
#include "game/card/list/CardList.h"
#include "game/frame/ScreenParts.h"
#include "game/gacha/Gacha3.h"
#include "game/gacha/data/MGachaDrop.h"
#include "game/master/MUtility.h"
#include "game/master/MasterData.h"
#include "game/master/StrTable.h"
#include "game/player/JumpData.h"
#include "game/player/UserData.h"
#include "game/shop/data/MTradeGroup.h"
#include "game/shop/trade/TradeShop.h"

namespace game {

using namespace recruit;

namespace {

int PriceOf(int gacha_id, int rarity) {
  return MasterData::Get()->mGachaCase->GetPointGage(gacha_id, rarity);
}

// A case that is sold out leaves the list with its last points.
bool IsSpent(int gacha_id, const std::vector<int>& cards) {
  // min needs a list that is not empty. The caller gets here only after a card has been picked
  // from it.
  const int lowest = RarityOf(std::ranges::min(cards, {}, RarityOf));
  return IsSoldOut(gacha_id) && PriceOf(gacha_id, lowest) >= HeldPoints(gacha_id);
}

}  // namespace

Step Gacha3::PointStep() {
  TakeSelection();
  selectGachaGoodsID_ = 0;  // an exchange earns no bonus, whatever was drawn last
  const std::vector<int> cards = ExchangeCards(selectGachaID_);
  co_await CardPointSelectStep(cards, false);
  if (point_select_card >= 1 && co_await ConfirmExchange()) {
    const auto prizes = MasterData::Get()->mGachaDrop->GetList(selectGachaID_);
    // The chosen card may have several rows in the drop table; only one with pick_up or
    // scout_trade set can be exchanged. Without such a row no call is made.
    const auto prize = std::ranges::find_if(prizes, [this](const auto& one) {
      return one->card_id == point_select_card && (one->pick_up > 0 || one->scout_trade > 0);
    });
    if (prize != prizes.end() && (*prize)->prize_id >= 1 && co_await PointChangeConnect((*prize)->prize_id)) {
      co_await GachaOutEffect(true);
      co_await ResultPointStep();
    }
    if (IsSpent(selectGachaID_, cards)) UpdateGachaIDAndGoods();
  }
  DialogActive(false);
  UpdateGachaGoodsButtonGachaGoodsIDs();
}

StepOf<bool> Gacha3::ConfirmExchange() {
  const int price = PriceOf(selectGachaID_, RarityOf(point_select_card));
  DialogActive(true);
  gachaPointSelectCheck->icon->Get<CardIcon>()->Show(m_GachaSvrAssetMgr, point_select_card);
  gachaPointSelectCheck->SetPoint(price);
  // At a price of 300, holding 300 is enough and 299 is not. A price of 0 also disables the
  // button, and Ask then explains the refusal and keeps the window open.
  gachaPointSelectCheck->SetOkActive(price > 0 && HeldPoints(selectGachaID_) >= price);
  return Ask(&*gachaPointSelectCheck, Se::CANCEL, STR_TABLE::GACHA_HEADING_ERROR0(),
             STR_TABLE::GACHA_CONTENT_ERROR0());
}

Step Gacha3::CardPointSelectStep(std::vector<int> Card_ids, bool isSelectTicket) {
  const Row<Goods> first = MasterData::Get()->mGachaGoods->GetOne(selectGachaID_);
  point_select_card = 0;
  blurCamera_->SetActive(true);
  const Ref<CardList> list = CreateSubScene<CardList>();
  list->IsListSelectMode = true;
  list->SetCardIdList(Card_ids);
  list->SetInfoText(first ? first->name : "");
  // Negative ids become 0, so that "nothing chosen" has a single value and callers need only test
  // for at least 1.
  list->SetSelectFunc([this](int card_id) { point_select_card = std::max(card_id, 0); });
  list->SetTitle(isSelectTicket ? STR_TABLE::GACHA_HEADING_SELECT_TICKET()
                                : STR_TABLE::GACHA_HEADING_CARD_LIST());
  list->SetTicketExchangeFlag(isSelectTicket);
  list->SetPointExchangeFlag(!isSelectTicket);
  co_await DriveSubScene(list);
  blurCamera_->SetActive(false);
}

StepOf<bool> Gacha3::PointChangeConnect(int prize_id) {
  // On false the error dialogs have been shown and the screen opened anew, so there is no reply to
  // read.
  if (!co_await IsStillOffered(DBConnect::Get()->UseCeilingPoint(selectGachaID_, prize_id), false))
    co_return false;
  const JSON2Object reply = DBConnect::Get()->m_ResponseJson;
  TakeReply(reply);
  SetGachaResult(reply);
  co_return true;
}

Step Gacha3::CheckCeilScoutPt(int selectedGachaID, int beforeScoutPt) {
  if (HasReachedPrice(selectedGachaID, beforeScoutPt))
    co_await NoticeStep(MasterData::Texts().scout_point_max());
}

Step Gacha3::BirthdayPointStep() {
  TakeSelection();
  const Row<MGachaCase::One> row = FindCase(selectGachaID_);
  const auto group = MasterData::Get()->mTradeGroup->GetItemGroup(row ? row->bd_item_id : 0);
  if (!group) co_return;
  if (!UserData::Get()->m_IsLoadTradeItem()) co_await CheckTradeShop();
  const Ref<TradeShop> shop = CreateSubScene<TradeShop>();
  shop->Shortcut(group->group_id);
  // A pending jump is set aside while the shop runs. It is restored only on status 0, when the
  // player comes back here; any other status leaves for another screen.
  const JumpData::Mission jump = JumpData::PutAside();
  co_await shop->Drive();
  m_CommonStatus = shop->m_CommonStatus;
  if (m_CommonStatus == 0) {
    JumpData::TakeUp(jump);
    ReleaseSubScene(shop);
    CreateCommon();  // the shop has a header of its own
  }
  UpdateGachaGoodsButtonGachaGoodsIDs();
}

Step Gacha3::GachaConvDialog() {
  UserData* user = UserData::Get();
  // This copy of the pointer keeps the list alive while the dialogs are awaited. Clearing
  // gachaConvs at the end prevents the same conversions from being shown again.
  const std::shared_ptr<const DBConnect::Convs> conversions = user->gachaConvs;
  if (!conversions || conversions->list.empty()) co_return;
  DialogActive(true);
  for (const DBConnect::Convs::One& one : conversions->list)
    co_await m_GachaPointExchangeDialog->Update(one.pt, one.mny);
  DialogActive(false);
  user->SetMoney(conversions->after_mny);
  user->gachaConvs = nullptr;
}

}  // namespace game
