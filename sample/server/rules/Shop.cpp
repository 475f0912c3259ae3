// Goods for jewels and coins. What costs real money is listed, but no store stands behind this world.
#include "sample/server/rules/Shop.h"

#include "engine/base/Number.h"
#include "game/shop/data/MPayment.h"
#include "game/shop/data/MPaymentCard.h"
#include "game/shop/data/MPaymentItem.h"
#include "game/shop/data/MPaymentItemSet.h"
#include "game/shop/data/MPaymentRecommended.h"
#include "game/util/Kinds.h"
#include "sample/server/Calls.h"
#include "sample/server/Protocols.h"
#include "sample/server/rules/Gains.h"
#include "sample/server/rules/Purse.h"

namespace sample {

namespace {

using engine::ClampToInt;
using game::ShopPlayer;
namespace Kind = game::ItemType;

constexpr std::size_t RECOMMENDED_PLACES = 2;  // on the first shelf

// The shop tables work out end dates from this. The two functions hold a reference to the player,
// so the customer must not outlive her. Whatever campaign is asked for, the answer is the time her
// account was created.
ShopPlayer Customer(const Player& me) {
  ShopPlayer customer;
  customer.game_start_time = me.created;
  customer.CheckCampaign = [&me](int) { return me.created; };
  customer.GetRankUpTime = [&me](int rank) {
    // Zero stands for a rank with no recorded time.
    return me.rank_times.contains(rank) ? me.rank_times.at(rank) : 0;
  };
  return customer;
}

// Both ends count.
bool IsBetween(const Turn& turn, const std::optional<game::Date>& start,
               const std::optional<game::Date>& end) {
  // A missing date leaves that end open, so goods with neither date are on sale at all times.
  const game::Date now = ShopPlayer::CalendarDate(turn.now);
  return (!start || *start <= now) && (!end || now <= *end);
}

// The client decides for itself, in IsValid (game/shop/data/MPaymentItem.cpp).
bool IsOnSale(const Turn& turn, const game::MPaymentItemOne& goods) {
  return turn.me.rank >= goods.rank && IsBetween(turn, goods.start_date, goods.EndDate(Customer(turn.me)));
}

// A pack tied to a subscription is offered only to a player who has an entry for that pass.
bool IsOnSale(const Turn& turn, const game::MPaymentOne& pack) {
  return (pack.subscription_id < 1 || turn.me.passes.contains(pack.subscription_id)) &&
         IsBetween(turn, pack.start_date, pack.EndDate(Customer(turn.me)));
}

// A daily limit goes before a monthly one, and without either the limit holds for good. A limit
// below 1 means none. With a limit of 5 and 3 already bought, 2 more pass and 3 do not. The count
// comes from the client and may be huge, so it is compared with what is left and not added to what
// was bought, which could overflow.
bool IsLeft(const Turn& turn, const game::MPaymentItemOne& goods, int count) {
  const Count bought = Taken(turn.me.purchases.goods, goods.id, turn.now);
  const int counted = goods.reset_day ? bought.day : goods.reset_month ? bought.month : bought.ever;
  return goods.buy_limit < 1 || count <= goods.buy_limit - counted;
}

// The type decides which table the entry's number points into: a pass is worth showing until she
// has it, a pack while it is on sale, and anything else while it is on sale and at least one may
// still be bought.
bool IsWorthRecommending(const Turn& turn, const game::MPaymentRecommendedOne& entry) {
  using Kinds = game::MPaymentRecommended;
  if (entry.Type == Kinds::MPaymentRecommendedTypeSUBSC) return !turn.me.passes.contains(entry.ListId);
  if (entry.Type == Kinds::MPaymentRecommendedTypeDIA) {
    // Packs are keyed by text, while the entry holds a number.
    const auto pack = turn.tables.packs->Get(std::to_string(entry.ListId));
    return pack && IsOnSale(turn, *pack);
  }
  const auto goods = turn.tables.goods->Get(entry.ListId);
  return goods && IsOnSale(turn, *goods) && IsLeft(turn, *goods, 1);
}

// Money, jewels, friend points and items are multiplied by the number bought and refused if they
// do not fit. Cards go out as presents, in that number too. Avatars, music and posters are given
// once, however many were bought.
void GiveContents(Gains& gains, const game::ShopContents& contents, int times) {
  if (contents.money > 0) GiveWhole(gains, Kind::MONEY, 0, contents.money, times);
  if (contents.dia > 0) GiveWhole(gains, Kind::DIA, 0, contents.dia, times);
  if (contents.fp > 0) GiveWhole(gains, Kind::FRIEND_POINT, 0, contents.fp, times);
  if (contents.item_id > 0) GiveWhole(gains, Kind::ITEM, contents.item_id, contents.item_num, times);
  if (contents.card_id > 0) gains.AddPresent(Kind::CARD, contents.card_id, times, "商店");
  if (contents.avatar_id > 0) gains.Give(Kind::AVATAR, contents.avatar_id, 1);
  if (contents.gallerybgm_id > 0) gains.Give(Kind::MUSIC, contents.gallerybgm_id, 1);
  if (contents.poster_id > 0) gains.Give(Kind::POSTER, contents.poster_id, 1);
}

const bool GOODS = AnswerCall(Prot::GetGemGoodsList, [](Call& call) {
  const Turn turn = call.MyTurn();
  Json on_sale = Json::array(), counts = Json::array(), recommended = Json::array(), ranks = Json::array();
  for (const auto& [id, goods] : turn.tables.goods->GetAll()) {
    if (IsOnSale(turn, *goods)) on_sale.push_back(id);
  }
  for (const auto& [id, count] : turn.me.purchases.goods) {
    // Read as of now and not as stored, so the client sees the same day and month counts that
    // IsLeft checks against.
    const Count bought = count.At(turn.now);
    counts.push_back({{"id", id}, {"tol", bought.ever}, {"mon", bought.month}, {"day", bought.day}});
  }
  for (const auto& [id, entry] : turn.tables.recommended->GetAll()) {
    // Takes the first entries in table order that pass, and looks no further once the places are
    // full.
    if (recommended.size() < RECOMMENDED_PLACES && IsWorthRecommending(turn, *entry))
      recommended.push_back(id);
  }
  for (const auto& [rank, time] : turn.me.rank_times) ranks.push_back({{"rnk", rank}, {"rchdt", time}});
  call.reply = {{"gdsids", on_sale}, {"gdscnts", counts}, {"rcmdids", recommended}, {"rchrnks", ranks}};
});

// Every check on the goods, the price and the limit comes before the payment, so a request refused
// by them has cost nothing.
const bool BUY = AnswerCall(Prot::BuyGemGoods, [](Call& call) {
  const Turn turn = call.MyTurn();
  const auto goods = turn.tables.goods->Get(call.Number("gdsid"));
  const int count = call.Number("cnt");
  Require(goods && count > 0, INVALID_INPUT, "no such goods");
  Require(IsOnSale(turn, *goods), NOT_ON_SALE, "the goods are not on sale");
  Require(goods->price > 0 || goods->gold > 0, INVALID_INPUT, "the goods have no price");
  Require(IsLeft(turn, *goods, count), INVALID_INPUT, "more than the limit");
  Gains gains(turn);
  // Goods with both prices cost jewels only.
  if (goods->price > 0) {
    // Multiplied in 64 bits: 3,000 jewels × 1,000,000 is 3,000,000,000, which an int cannot hold.
    PayJewels(turn, ClampToInt(std::int64_t{goods->price} * count));
  } else {
    PayMoney(turn, ClampToInt(std::int64_t{goods->gold} * count));
  }
  for (const auto& contents : turn.tables.goods_contents->Get(goods->id))
    GiveContents(gains, *contents, count);
  // Adds the number bought, not one per purchase, since IsLeft measures the limit in pieces.
  turn.me.purchases.goods[goods->id].Add(count, turn.now);
  gains.Tell(call.reply);
});

const bool LINE_UP = AnswerCall(Prot::GetGemLineUp, [](Call& call) {
  const Turn turn = call.MyTurn();
  Json packs = Json::array(), cards = Json::array();
  for (const auto& [id, pack] : turn.tables.packs->GetAll()) {
    // The table's text key goes out as a number, the reverse of the lookup in IsWorthRecommending.
    if (IsOnSale(turn, *pack)) packs.push_back({{"goodsID", std::atoi(id.c_str())}});
  }
  for (const auto& [id, card] : turn.tables.day_passes->GetAll()) {
    if (IsBetween(turn, card->start_date, card->end_date)) cards.push_back({{"id", id}, {"days", -1}});
  }
  call.reply = {{"lineUps", packs}, {"gdscnts", Json::array()}, {"cards", cards}};
});

const bool FORGET =
    AnswerCall(Prot::Debug_ResetShopGoodsCount, [](Call& call) { call.Me().purchases.goods.clear(); });

}  // namespace

// Something never taken has no entry and yields an empty count. Looking it up does not create one.
Count Taken(const std::map<int, Count>& counts, int id, std::int64_t now) {
  const auto count = counts.find(id);
  return count == counts.end() ? Count{} : count->second.At(now);
}

void GiveWhole(Gains& gains, int kind, int thing, int amount, int times) {
  // The product is formed in 64 bits, so that it cannot wrap before it is clamped.
  const int count = ClampToInt(std::int64_t{amount} * times);
  // Asked for the whole sum before anything is given, so there is no partial gift; the error tells
  // the client whether money or another thing was too much.
  Require(gains.Fits(kind, thing, count), kind == Kind::MONEY ? MAX_MONEY : MAX_ITEM, "no room for it");
  gains.Give(kind, thing, count);
}

}  // namespace sample
