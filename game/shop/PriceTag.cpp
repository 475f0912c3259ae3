/*
 * Turns rows of the shop's master data into finished tags, so that a shelf has only to show them.
 * Some makers fill a blank tag; others take the tag of another maker and overwrite what their list
 * words differently, so the order of the assignments matters. Counts of purchases are read from
 * the player's data at that moment, so a list has to make its tags anew after a purchase.
 */
#include "game/shop/PriceTag.h"

#include "game/assets/data/Address.h"
#include "game/shop/data/MPaymentOmake.h"
#include "game/shop/data/MPaymentSubscription.h"
#include "game/util/Clocks.h"
#include "game/util/Texts.h"

namespace game {
namespace {

using Kinds = MPaymentRecommended;
using records::PaymentType;

constexpr std::size_t LINE_LENGTH = 10;
constexpr int UNKNOWN_ICON = 30001;

struct Periods {
  const char *day, *month;
};
// The same daily limit reads 本日 on a tab of goods and 今日 on a pack, so each caller picks its set.
constexpr Periods USUAL{"本日", "本月"}, OF_PACKS{"今日", "今月"}, OF_RECOMMENDED{"今日", "本月"};

// A limit below 1 means no limit and gives no text. The daily reset goes before the monthly one,
// as in CountedPurchases, so that word and number fit together. A daily limit of 5 with 2 bought
// gives 今日剩餘3次 under OF_PACKS. The subtraction runs in 64 bits, so it cannot overflow before the
// clamp.
std::string Remaining(const auto& row, const std::shared_ptr<records::ShopBuyInfo>& bought, Periods periods) {
  if (row.buy_limit < 1) return {};
  const char* period = row.reset_day ? periods.day : row.reset_month ? periods.month : "";
  return Format("{0}剩餘{1}次", period,
                ClampToInt(std::int64_t{row.buy_limit} - CountedPurchases(row, bought)));
}

std::string Remaining(const MPaymentOne& pack, Periods periods) {
  return Remaining(pack, UserData::Get()->GetDiaShop(IdOf(pack)), periods);
}

std::string ShortDeadline(const std::optional<Date>& end) {
  return end ? end->ToMDhmString() + "止" : "";
}

void SetDeadline(PriceTag& tag, const std::optional<Date>& end) {
  tag.deadline = GetEndDateLabel(end);
  tag.endsToday = end && end->IsSameDay(Util::JapaneseDate());
}

// A bar sets the breaks and makes the name long whatever its length. Without one, 10 units still
// fit on one line and 11 do not.
void SetGoodsName(PriceTag& tag, const std::string& name) {
  const bool isBroken = name.find('|') != std::string::npos;
  tag.isLongName = isBroken || ToUnits(name).size() > LINE_LENGTH;
  tag.name =
      Join(isBroken ? Util::StringSplitWard(name, "|") : Util::StringSplitLength(name, LINE_LENGTH, 0), "\n");
}

// Unlike with goods, a bar alone does not make the name long; it turns into a line break, which
// counts towards the length.
void SetPackName(PriceTag& tag, const std::string& name) {
  tag.name = ReplaceAll(name, "|", "\n");
  tag.isLongName = ToUnits(tag.name).size() > LINE_LENGTH;
}

// Kinds 1 to 3 take fixed words, 4 puts the value into the pattern, so 20 reads 20％優惠, and any
// other kind leaves the ribbon as it was.
void SetRibbon(PriceTag& tag, int kind, int value, const char* bargain = "{0}％優惠") {
  constexpr const char* WORDS[] = {"初次限定", "推薦", "期間限定"};
  constexpr int BARGAIN = 4;
  tag.isBargain = kind == BARGAIN;
  if (tag.isBargain) tag.ribbon = Format(bargain, value);
  if (kind > 0 && kind < BARGAIN) tag.ribbon = WORDS[kind - 1];
}

PriceTag RecommendedGoods(const MPaymentItemOne& goods) {
  PriceTag tag = PriceTag::OfGoods(goods);
  // Replaces the ribbon from OfGoods, because this list uses the wide per cent sign.
  SetRibbon(tag, goods.tab_name, goods.tab_value);
  tag.remaining = Remaining(goods, UserData::Get()->GetItemShop(goods.id), OF_RECOMMENDED);
  return tag;
}

PriceTag RecommendedPack(const MPaymentOne& pack) {
  PriceTag tag = PriceTag::OfPack(pack);
  SetGoodsName(tag, pack.name);
  SetRibbon(tag, pack.tab_name, 0);
  tag.remaining = Remaining(pack, OF_RECOMMENDED);
  // OfPack always fills in the jewels, so they can be read here without a check.
  if (tag.jewels->paid == 0 && tag.jewels->free == 0) tag.jewels.reset();
  return tag;
}

PriceTag RecommendedPass(const MPaymentSubscriptionOne& pass) {
  PriceTag tag;
  SetGoodsName(tag, pass.name);
  SetRibbon(tag, pass.tab_name, 0);
  tag.icon = Address::ShopIcon(pass.icon);
  tag.price = pass.money;
  tag.currency = PriceTag::Currency::REAL_MONEY;
  return tag;
}

PriceTag Recommended(int type, int id) {
  if (type == Kinds::MPaymentRecommendedTypeITEM) {
    if (const auto goods = MasterData::Find(&MasterData::mPaymentItem, id)) return RecommendedGoods(*goods);
  } else if (type == Kinds::MPaymentRecommendedTypeDIA) {
    if (const auto pack = FindPack(id)) return RecommendedPack(*pack);
  } else if (type == Kinds::MPaymentRecommendedTypeSUBSC) {
    if (const auto pass = MasterData::Find(&MasterData::mPaymentSubscription, id))
      return RecommendedPass(*pass);
  }
  // Reached for an unknown type and also when the row is not found, so that the entry still has a
  // tag to show.
  PriceTag blank;
  blank.icon = Address::ShopIcon(UNKNOWN_ICON);
  return blank;
}

}  // namespace

std::string GetEndDateLabel(const std::optional<Date>& end) {
  if (!end) return {};
  if (end->IsSameDay(Util::JapaneseDate()))
    return Format("本日結束！ {0}:{1:00}止", end->Hour(), end->Minute());
  return end->ToYMDhmString() + "止";
}

PriceTag PriceTag::OfGoods(const MPaymentItemOne& goods) {
  const UserData& user = *UserData::Get();
  PriceTag tag;
  tag.id = goods.id;
  tag.seenAs = PaymentType::ITEM;
  SetGoodsName(tag, goods.name);
  SetRibbon(tag, goods.tab_name, goods.tab_value, "{0}%優惠");
  SetDeadline(tag, goods.EndDate(user.Customer()));
  tag.icon = Address::ShopIcon(goods.icon);
  tag.remaining = Remaining(goods, user.GetItemShop(goods.id), USUAL);
  // Coins count only where no price in jewels is set: price 0 with gold 500 costs 500 coins, price
  // 30 with gold 500 costs 30 jewels.
  const bool isForCoins = goods.price < 1 && goods.gold > 0;
  tag.price = isForCoins ? goods.gold : std::max(goods.price, 0);
  tag.currency = isForCoins ? Currency::COINS : Currency::JEWELS;
  return tag;
}

PriceTag PriceTag::OfPack(const MPaymentOne& pack) {
  const MPaymentOmake& bonus = *MasterData::Get()->mPaymentOmake;
  PriceTag tag;
  tag.type = Kinds::MPaymentRecommendedTypeDIA;
  tag.id = IdOf(pack);
  tag.seenAs = PaymentType::DIA;
  SetPackName(tag, pack.name);
  SetDeadline(tag, pack.EndDate(UserData::Get()->Customer()));
  tag.icon = Address::DiaIcon(pack.icon);
  tag.remaining = Remaining(pack, OF_PACKS);
  tag.price = pack.price;
  tag.currency = Currency::REAL_MONEY;
  tag.jewels = Jewels{pack.dia, bonus.GetDia(pack.payment_id)};
  tag.hasInfo = !bonus.CheckFreeDiaOnly(pack.payment_id);
  return tag;
}

PriceTag PriceTag::OfMembersPack(const MPaymentOne& pack) {
  PriceTag tag = OfPack(pack);
  tag.remaining = Remaining(pack, USUAL);
  tag.isLocked = !HasPass();
  return tag;
}

PriceTag PriceTag::OfPackInWindow(const MPaymentOne& pack) {
  PriceTag tag = OfPack(pack);
  tag.remaining = Remaining(pack, USUAL);
  tag.deadline = ShortDeadline(pack.EndDate(UserData::Get()->Customer()));
  return tag;
}

PriceTag PriceTag::OfCard(const MPaymentCardOne& card) {
  const UserData& user = *UserData::Get();
  PriceTag tag;
  tag.type = Kinds::MPaymentRecommendedTypeDIA;
  tag.id = card.payment_id;
  tag.seenAs = PaymentType::DIA;
  SetPackName(tag, card.name);
  tag.icon = Address::DiaIcon(card.icon);
  tag.price = card.price;
  tag.currency = Currency::REAL_MONEY;
  tag.hasInfo = true;
  const std::shared_ptr<records::ShopCardInfo> held = user.GetCardShop(card.payment_id);
  // Zero days left still counts as held. Only a card that is not held shows until when it can be
  // bought, and there a fixed end date goes before the one reckoned from the player's start.
  if (held && held->DaysCount >= 0) {
    tag.remaining = Format("還可領{0}天", held->DaysCount);
    if (held->ResetTime) tag.deadline = "下次購買時間 " + held->ResetTime->ToMDhmString();
  } else if (card.end_date || card.n > 0) {
    tag.deadline = ShortDeadline(card.end_date.value_or(user.GetStartTimePlus_N_Day(card.n)));
  }
  return tag;
}

PriceTag PriceTag::OfRecommended(const MPaymentRecommendedOne& entry, bool isToBeHad) {
  PriceTag tag = Recommended(entry.Type, entry.ListId);
  // Set for the blank tag too, so type and id match the entry even when its row was not found.
  tag.type = entry.Type;
  tag.id = entry.ListId;
  if (!isToBeHad) tag.remaining.clear();
  return tag;
}

}  // namespace game
