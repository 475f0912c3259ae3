/*
 * Combines the master tables with the player's data to decide what the draw screen offers.
 * ListOffer filters and sorts the goods into cases, FirstCase picks a case by priority, and
 * PlaceOnButtons reduces a list of goods to one per button. The remaining functions answer
 * questions about limits, tickets and draw points, with CardsForPoints as the common base of the
 * exchange list and the price check. Nothing is cached here: each call reads UserData anew, so
 * answers change as soon as that does.
 */
#include "game/gacha/rules/GachaOffer.h"

#include <algorithm>
#include <tuple>

#include "game/card/data/CardRarity.h"
#include "game/card/data/MCard.h"
#include "game/gacha/data/MGachaDrop.h"
#include "game/master/MasterData.h"
#include "game/player/GachaList.h"
#include "game/player/NowSubscriptionList.h"
#include "game/player/Tutorial.h"
#include "game/player/UserData.h"
#include "game/player/data/GachaInfo.h"
#include "game/util/Clocks.h"
#include "game/util/ConstData.h"

namespace game::recruit {

namespace {

using Goods = MGachaGoods::One;

Row<MCard::One> FindCard(int card_id) {
  return MasterData::Find(&MasterData::mCard, card_id);
}

// An absent date counts as the earliest.
std::int64_t SecondsOf(const std::optional<Date>& date) {
  return date ? date->GetUnixTime() : 0;
}

// The player's map of enabled goods must contain the id. Tutorial goods are kept out, as are those
// of the max-lot-count type while the tutorial seals them.
bool IsEnabled(const Goods& goods) {
  return UserData::Get()->enableGachaGoods_.Contains(goods.goods_id) && !goods.tutorial &&
         !(Tutorial::SealGachaMax() && goods.IsGachaMaxLotCountType());
}

// A case whose goods are all bought stays while it holds points to spend.
bool IsWorthListing(const Goods& goods) {
  if (goods.goods_id == DailyScout::NORMALSCOUT || UserData::Get()->checkGachaInfo(goods.goods_id))
    return true;
  // Points are held per case, not per goods, so the lookup goes by gacha_id.
  return goods.n_point >= 1 && goods.buy_limit >= 1 && !goods.is_daily_reset &&
         HeldPoints(goods.gacha_id) >= 1;
}

// The order of the tests decides: a ticket goods with a buy_limit of 1 goes to the ticket button,
// and a ten-draw with a buy_limit of 1 goes to ONCE, not TEN. Goods of the max-lot-count type
// share the ticket button, or get none when nothing can be drawn. The results index ButtonGoods.
std::optional<int> ButtonOf(const Goods& goods, const GachaPurse& purse) {
  constexpr int TICKET = 0, TEN = 1, OTHER = 2, ONCE = 3;
  if (goods.IsTicket(purse)) return TICKET;
  if (goods.IsGachaMaxLotCountType())
    return goods.LotCount(purse) > 0 && goods.IsRunnable(purse) ? std::optional(TICKET) : std::nullopt;
  if (goods.buy_limit == 1) return ONCE;
  return goods.LotCount(purse) == LOT_COUNT_10 ? TEN : OTHER;
}

// Takes cards that are picked up or marked for trade, from the given rarity upwards. Prizes
// without a card row are passed over.
std::vector<Row<MCard::One>> CardsForPoints(int gacha_id, int lowestRarity) {
  std::vector<Row<MCard::One>> cards;
  for (const auto& prize : MasterData::Get()->mGachaDrop->GetList(gacha_id)) {
    const Row<MCard::One> card = FindCard(prize->card_id);
    if (card && card->rarity >= lowestRarity && (prize->pick_up > 0 || prize->scout_trade > 0))
      cards.push_back(card);
  }
  return cards;
}

int TradeRarity(int gacha_id) {
  const Row<MGachaCase::One> row = FindCase(gacha_id);
  // Without a case row the floor is 0, which shuts out no rarity from 0 up.
  return row ? row->trade_rarity : 0;
}

}  // namespace

Row<Goods> FindGoods(int goods_id) {
  return MasterData::Find(&MasterData::mGachaGoods, goods_id);
}

Row<MGachaCase::One> FindCase(int gacha_id) {
  return MasterData::Find(&MasterData::mGachaCase, gacha_id);
}

Offer ListOffer(const Date& now) {
  auto listed = MasterData::Get()->mGachaGoods->Where([&](const Goods& goods) {
    return IsGachaInTime(goods, now) && IsEnabled(goods) && IsWorthListing(goods);
  });
  std::ranges::stable_sort(listed, {}, [](const Row<Goods>& goods) {
    // Seconds are negated so that the later start comes first among equal `sort` values: starts at
    // 100 and 200 give -100 and -200, and -200 leads. Goods without a start date give 0 and follow
    // the dated ones.
    return std::pair(goods->sort, -SecondsOf(goods->start_date));
  });
  Offer offer;
  for (const Row<Goods>& goods : listed) {
    if (goods->campaign_id == COMEBACK_CAMPAIGN) offer.comebackEnd = CampaignEnd(*goods);
    offer.goods[goods->gacha_id].push_back(goods->goods_id);
  }
  return offer;
}

std::optional<int> FirstCase(const std::vector<int>& cases) {
  int best = 0xFFFFFF;
  std::optional<int> first;
  for (const int gacha_id : cases) {
    const Row<MGachaCase::One> row = FindCase(gacha_id);
    // The lowest positive priority wins and a tie keeps the earlier case: priorities 0, 5, 3, 3
    // choose the third.
    if (!row || row->index_priority <= 0 || row->index_priority >= best) continue;
    best = row->index_priority;
    first = gacha_id;
  }
  return first;
}

ButtonGoods PlaceOnButtons(const std::vector<int>& goods) {
  const UserData& user = *UserData::Get();
  const GachaPurse purse = user.Purse();
  ButtonGoods buttons{};
  for (const int goods_id : goods) {
    if (!user.CheckLimitGachaInfo(goods_id)) continue;  // others come first
    const std::optional<int> button = ButtonOf(*FindGoods(goods_id), purse);
    // A later goods takes the button if it passes checkGachaInfo or the present holder does not.
    // So the last passing goods stays, and one that fails never displaces one that passes. The
    // order of the input therefore matters.
    if (button && (user.checkGachaInfo(goods_id) || !user.checkGachaInfo(buttons[*button])))
      buttons[*button] = goods_id;
  }
  return buttons;
}

bool IsBelowLimit(const Goods& goods) {
  // A buy_limit below 1 means no limit. With a limit of 3, counts of 0 to 2 pass.
  return goods.buy_limit < 1 || UserData::Get()->enableGachaGoods_.Get(goods.goods_id) < goods.buy_limit;
}

bool IsSoldOut(int gacha_id) {
  // A single goods that is unlimited, resets daily or has no purchase record keeps the case open.
  // An empty list counts as sold out, as all_of is true for it.
  return std::ranges::all_of(MasterData::Get()->mGachaGoods->GetList(gacha_id), [](const Row<Goods>& goods) {
    const std::shared_ptr<GachaInfo> bought = UserData::Get()->GetGachaInfo(goods->goods_id);
    return goods->buy_limit >= 1 && !goods->is_daily_reset && bought && bought->LimitCnt >= goods->buy_limit;
  });
}

bool PassPaysFor(const Goods& goods) {
  const auto& passes = UserData::Get()->nowSubscriptionList;
  return goods.can_use_benefit && passes && passes->Checkgacha();
}

// --- Tickets ---

bool TicketExpires(int item_id) {
  const Row<MItem::One> item = MasterData::Find(&MasterData::mItem, item_id);
  const std::shared_ptr<HaveItem> held = UserData::Get()->GetHaveItem(item_id);
  // At least one must be held. Either the item's own flag or an end date on the player's holding
  // is enough to make it expiring.
  return item && held && held->num >= 1 && (item->expire || !Util::IsPermanentMeanDate(held->limit));
}

bool HoldsExpiringTicket(int gacha_id) {
  const GachaPurse purse = UserData::Get()->Purse();
  return std::ranges::any_of(MasterData::Get()->mGachaGoods->GetList(gacha_id), [&](const Row<Goods>& goods) {
    return goods->IsTicket(purse) && TicketExpires(goods->TicketItemID());
  });
}

// Unlike the cards for points, these are the ones not picked up, of SSR or above and already
// implemented at `now`.
std::vector<int> SelectTicketCards(int gacha_id, const Date& now) {
  std::vector<int> cards;
  for (const auto& prize : MasterData::Get()->mGachaDrop->GetList(gacha_id)) {
    const Row<MCard::One> card = FindCard(prize->card_id);
    if (card && card->IsGachaImplementationDate(now) && card->rarity >= CardRarity::SSR && prize->pick_up < 1)
      cards.push_back(card->card_id);
  }
  return cards;
}

// --- Draw points ---

int HeldPoints(int gacha_id) {
  const std::shared_ptr<GachaCaseInfo> info = UserData::Get()->GetInfoCeilpts(gacha_id);
  return info ? info->ceilpts : 0;
}

int RarityOf(int card_id) {
  const Row<MCard::One> card = FindCard(card_id);
  return card ? card->rarity : 0;
}

std::vector<int> ExchangeCards(int gacha_id) {
  constexpr int TRADES_LOWER_RARITIES = ConstData::Version_1_12_00;
  // Servers before 1.12.00 trade SSR and above only; from then on the case's own trade_rarity sets
  // the floor.
  auto cards = CardsForPoints(
      gacha_id, ConstData::ServerVersion < TRADES_LOWER_RARITIES ? CardRarity::SSR : TradeRarity(gacha_id));
  std::ranges::stable_sort(cards, {}, [](const Row<MCard::One>& card) {
    // Newest first, then the higher rarity, both by negation; character and card id settle the
    // rest. A card without an implementation date comes last.
    return std::tuple(-SecondsOf(card->implementation), -card->rarity, card->chara_id, card->card_id);
  });
  std::vector<int> ids;
  for (const Row<MCard::One>& card : cards) ids.push_back(card->card_id);
  return ids;
}

int TopRarity(int gacha_id) {
  int top = 0;
  for (const Row<MCard::One>& card : CardsForPoints(gacha_id, TradeRarity(gacha_id)))
    top = std::max(top, card->rarity);
  return top;
}

// Tells whether the points have just crossed a price: with a price of 200, going from 190 to 210
// is true, from 200 to 210 false. The caller must note pointsBefore before the player's data takes
// in the new points.
bool HasReachedPrice(int gacha_id, int pointsBefore) {
  const MGachaCase& cases = *MasterData::Get()->mGachaCase;
  if (!cases.CheckPointGage(gacha_id)) return false;
  // Goes down from the best card on offer to the trade floor, since each rarity has its own price;
  // the max keeps a negative floor from leading below 0. A price of 0 or less is ignored.
  for (int rarity = TopRarity(gacha_id); rarity >= std::max(0, TradeRarity(gacha_id)); --rarity) {
    const int price = cases.GetPointGage(gacha_id, rarity);
    if (price > 0 && pointsBefore < price && HeldPoints(gacha_id) >= price) return true;
  }
  return false;
}

}  // namespace game::recruit
