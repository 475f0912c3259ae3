// Buying draws, and what comes with them: limits, bonus steps, draw points and the history.
#include "engine/base/Number.h"
#include "game/card/data/CardRarity.h"
#include "game/card/data/MCard.h"
#include "game/gacha/data/MGachaCase.h"
#include "game/gacha/data/MGachaOmake.h"
#include "game/util/Kinds.h"
#include "sample/server/Calls.h"
#include "sample/server/Protocols.h"
#include "sample/server/rules/Campaigns.h"
#include "sample/server/rules/DrawOdds.h"
#include "sample/server/rules/Gains.h"
#include "sample/server/rules/Items.h"
#include "sample/server/rules/Missions.h"
#include "sample/server/rules/Passes.h"
#include "sample/server/rules/Purse.h"

namespace sample {

namespace Kind = game::ItemType;
using Goods = game::MGachaGoods::One;

namespace {

constexpr int MOST_TICKETS = 10;
// Counted in purchases, not prizes: one request fills one entry, however many prizes it brought.
constexpr std::size_t KEPT_DRAWS = 50;
constexpr char LEFT_COMMENT[] = "招募時裝不下的東西。";

// --- What is on offer ---

// Some goods are only for a player's first hours, in the game or in a campaign.
bool IsInPlayersTime(const Turn& turn, const Goods& goods) {
  // A limit of 0 means no such window. The product is made in 64 bits, so that many hours cannot
  // overflow before they are added to the time of creation.
  const std::int64_t first_hours = std::int64_t{goods.time_limit_hour} * game::Date::HOUR;
  if (first_hours > 0 && turn.now > turn.me.created + first_hours) return false;
  if (goods.campaign_id < 1) return true;
  const auto since = JoinedAt(turn, goods.campaign_id);
  return since && (goods.campaign_limit_hour < 1 || turn.now <= *since + goods.campaign_limit_hour);
}

// A missing date leaves its side open, and both dates belong to the sale. Tutorial goods are
// refused whatever their dates say. The tables' dates are compared with the time moved by
// CALENDAR_SECONDS, while the player's own window uses the plain time.
bool IsOnSale(const Turn& turn, const Goods& goods) {
  const game::Date now(turn.now + CALENDAR_SECONDS);
  return !goods.tutorial && (!goods.start_date || *goods.start_date <= now) &&
         (!goods.end_date || now <= *goods.end_date) && IsInPlayersTime(turn, goods);
}

bool IsOpen(const Turn& turn, int gacha_id) {
  return std::ranges::any_of(turn.tables.draws->GetList(gacha_id),
                             [&](const auto& one) { return IsOnSale(turn, *one); });
}

// Looks up with find, since operator[] would leave an empty entry for goods that were merely
// listed.
Count Purchases(const Turn& turn, int goods_id) {
  const auto count = turn.me.draws.find(goods_id);
  return count == turn.me.draws.end() ? Count() : count->second.At(turn.now);
}

// What counts against its limit.
int Bought(const Turn& turn, const Goods& goods) {
  const Count count = Purchases(turn, goods.goods_id);
  return goods.is_daily_reset ? count.day : count.ever;
}

// Goods of one group climb together, and the last step comes again and again.
int BonusStep(const Turn& turn, const Goods& goods) {
  // Two goods of one group, bought twice and once, stand at step 3 together. If the last step is
  // 5, the fifth purchase and all later ones give 5. The goods' own id is tested apart from the
  // group, because goods without a group would otherwise count nothing.
  int purchases = 0;
  for (const auto& [id, one] : turn.tables.draws->GetAll()) {
    if (id == goods.goods_id || (goods.omake_group_id > 0 && one->omake_group_id == goods.omake_group_id))
      purchases += Purchases(turn, id).ever;
  }
  return std::min(purchases, turn.tables.draw_bonuses->GetLastStep(goods.goods_id, *turn.tables.draws));
}

Json PointList(const Player& me) {
  Json list = Json::array();
  for (const auto& [id, held] : me.draw_points) list.push_back({{"gchid", id}, {"pt", held}});
  return list;
}

// A clock that has not been set may show a day before the case's first.
bool IsOver(const Turn& turn, int gacha_id) {
  const game::Date now(turn.now + CALENDAR_SECONDS);
  // One sale still to come is enough to keep the points: a case whose first goods ended yesterday
  // and whose next start tomorrow is not over.
  const auto is_to_come = [&](const auto& one) { return one->start_date && now < *one->start_date; };
  return !IsOpen(turn, gacha_id) && std::ranges::none_of(turn.tables.draws->GetList(gacha_id), is_to_come);
}

// The points of cases that have ended become money.
Json ConvertPoints(const Turn& turn) {
  Gains gains(turn);
  Json list = Json::array();
  // Bound by reference, because the exchange below empties the balance in the player's record. A
  // second request then finds less than 1 and skips the case, so no points are paid for twice.
  for (auto& [id, held] : turn.me.draw_points) {
    const auto row = turn.tables.draw_cases->Get(id);
    if (!row || held < 1 || !IsOver(turn, id)) continue;
    // 120 points at a change_mny of 50 make 6000. The product is made in 64 bits and only then cut
    // to what an int holds.
    const int money = engine::ClampToInt(std::int64_t{held} * row->change_mny);
    gains.GiveOrKeep(Kind::MONEY, 0, money, LEFT_COMMENT);
    list.push_back({{"gchid", id}, {"pt", std::exchange(held, 0)}, {"mny", money}});
  }
  return list;
}

const bool LIST = AnswerCall(Prot::Get_GachaGoodsList, [](Call& call) {
  const Turn turn = call.MyTurn();
  Json offer = Json::array(), counts = Json::array(), steps = Json::array();
  for (const auto& [id, goods] : turn.tables.draws->GetAll()) {
    if (!IsOnSale(turn, *goods)) continue;
    offer.push_back(id);
    // Goods that stand at 0 get no entry, neither here nor among the steps.
    if (const int bought = Bought(turn, *goods)) counts.push_back({{"gchgdsid", id}, {"cnt", bought}});
    if (const int step = BonusStep(turn, *goods)) steps.push_back({{"gchgdsid", id}, {"laststep", step}});
  }
  call.reply = {
      {"gchgdsids", offer}, {"cnts", counts}, {"omksteps", steps}, {"subscriptionList", PassList(turn)}};
  // Must come before the points are listed, so that converted cases already show 0, and after the
  // reply is assigned as a whole, which would wipe out "convs".
  if (call.Number("conv") > 0) call.reply["convs"] = ConvertPoints(turn);
  call.reply["ceilpts"] = PointList(turn.me);
});

// --- Buying ---

const Goods& GoodsToBuy(Call& call, int times) {
  // Only checks: nothing is paid or counted here, so a refusal leaves the player as she was. The
  // reference returned is to the table's own row, not to a copy.
  const Turn turn = call.MyTurn();
  const auto goods = turn.tables.draws->Get(call.Number("gachaGoodsID"));
  Require(goods && IsOnSale(turn, *goods), NOT_ON_SALE, "the goods are not on sale");
  // With a limit of 3 and 1 bought, up to 2 more pass. A limit below 1 means none.
  Require(goods->buy_limit < 1 || Bought(turn, *goods) + times <= goods->buy_limit, DRAWS_OUT_OF_DATE,
          "the goods are sold out");
  const auto required = turn.tables.draws->Get(goods->require_gacha_goods_id);
  // Required goods with a limit must be bought out, those without one bought once: a limit of 3
  // asks for 3, a limit of 0 for 1. If they reset daily, only the day's purchases count.
  Require(!required || Bought(turn, *required) >= std::max(1, required->buy_limit), OTHER_DRAW_FIRST,
          "other goods must be bought first");
  return *goods;
}

// The first sum is paid jewels alone, the second free and paid ones together. The lambda holds a
// reference to the turn, so the purse must not outlive it.
game::GachaPurse PurseFor(const Turn& turn) {
  const Player& me = turn.me;
  return {me.paid_jewels, me.jewels + me.paid_jewels, me.friend_points,
          [&turn](int item_id) { return HeldItems(turn, item_id); }};
}

// Only the ticket branch multiplies by times. The others charge for one purchase, which holds
// because Run_Gacha lets more than one through for tickets only and Run_SelectGacha passes 1. The
// first means that fits is charged, and jewels are what remains.
void Pay(const Turn& turn, Gains& gains, const Goods& goods, int times) {
  const game::GachaPurse purse = PurseFor(turn);
  if (goods.IsTicket(purse)) return gains.TakeItem(goods.TicketItemID(), goods.TicketItemQty(purse) * times);
  if (goods.IsFP(purse)) return PayFriendPoints(turn, goods.PriceFP(purse));
  if (goods.IsRM(purse)) return PayPaidJewels(turn, goods.PriceRM(purse));
  PayJewels(turn, goods.PriceMC(purse));
}

void SendBonus(const Turn& turn, Gains& gains, const Goods& goods) {
  // Sell has already counted the purchase, so the first one is step 1. Called before the count,
  // this would send the bonus of the step before.
  const int step = BonusStep(turn, goods);
  for (const auto& bonus : turn.tables.draw_bonuses->Get(goods.goods_id, *turn.tables.draws)) {
    if (bonus->step_order != step) continue;
    const auto send = [&](int kind, int thing, int count) {
      if (count > 0) gains.AddPresent(kind, thing, count, goods.name + "的加送。");
    };
    send(Kind::MONEY, 0, bonus->money);
    send(Kind::DIA, 0, bonus->dia);
    send(Kind::FRIEND_POINT, 0, bonus->fp);
    send(Kind::ITEM, bonus->item_id, bonus->item_num);
    // The comparison serves as the count: 1 if the bonus names a card, 0 if not, and send drops a
    // 0. Avatars and achievements work the same way.
    send(Kind::CARD, bonus->card_id, bonus->card_id > 0);
    send(Kind::AVATAR, bonus->avatar_id, bonus->avatar_id > 0);
    send(Kind::ACHIEVEMENT, bonus->achievement_id, bonus->achievement_id > 0);
  }
}

void Deliver(Call& call, Gains& gains, int goods_id, const std::vector<Prize>& prizes) {
  Player& me = call.Me();
  PastDraw past{goods_id, call.time};
  Json drops = Json::array();
  for (const Prize& prize : prizes) {
    // Read before the card is given: a card is told as new only if the player's cards have grown
    // by it.
    const std::size_t cards = me.cards.size();
    if (prize->card_id > 0) gains.GiveCard(prize->card_id);
    gains.GiveOrKeep(Kind::ITEM, prize->item_id, prize->item_num, LEFT_COMMENT);
    drops.push_back({{"cdid", prize->card_id},
                     {"newcd", me.cards.size() > cards ? 1 : 0},
                     {"itid", prize->item_id},
                     {"itqty", prize->item_num}});
    past.prizes.push_back({prize->card_id, prize->item_id, prize->item_num});
  }
  // The newest goes in front, so the one dropped from the back is the oldest, and the history can
  // be told in stored order.
  me.draw_history.insert(me.draw_history.begin(), std::move(past));
  if (me.draw_history.size() > KEPT_DRAWS) me.draw_history.pop_back();
  // This assignment replaces the whole reply, so Gains must tell its part afterwards. The points
  // listed are the final ones, as both callers change the balance before they come here.
  call.reply = {{"dropList", drops}, {"ceilpts", PointList(me)}};
  gains.Tell(call.reply);
}

// Expects the price to be settled and the prizes to be drawn. What is done here is the same for
// tickets, jewels and passes, so a draw paid by a pass also counts against the limit and climbs
// the bonus steps.
void Sell(Call& call, Gains& gains, const Goods& goods, int times, const std::vector<Prize>& prizes) {
  const Turn turn = call.MyTurn();
  const int draws = static_cast<int>(prizes.size());
  // One at a time, because each purchase has a step of its own: three tickets used at step 2 send
  // the bonuses of steps 3, 4 and 5, if there are that many.
  for (int time = 0; time < times; ++time) {
    turn.me.draws[goods.goods_id].Add(1, turn.now);
    gains.GiveOrKeep(Kind::ITEM, goods.bd_item_id, goods.bd_item_qty, LEFT_COMMENT);
    SendBonus(turn, gains, goods);
  }
  // Points go by prizes, not purchases: two tickets of ten draws each, at an n_point of 1, bring
  // 20.
  if (goods.n_point > 0) turn.me.draw_points[goods.gacha_id] += goods.n_point * draws;
  CountForMissions(turn, Task::Gacha_lot, draws, goods.gacha_id);
  Deliver(call, gains, goods.goods_id, prizes);
}

const bool DRAW = AnswerCall(Prot::Run_Gacha, [](Call& call) {
  const Turn turn = call.MyTurn();
  const int times = call.Number("cnt", 1);
  // Checked before all else, since the price and the number of draws are both multiplied by it.
  Require(times >= 1 && times <= MOST_TICKETS, INVALID_INPUT, "not so many at once");
  const Goods& goods = GoodsToBuy(call, times);
  Require(goods.select_gacha < 1, INVALID_INPUT, "a card must be chosen");
  Require(times == 1 || goods.IsTicket(PurseFor(turn)), INVALID_INPUT,
          "only tickets are used several at once");
  const int draws = goods.LotCount(PurseFor(turn)) * times;  // may depend on the purse, so before paying
  Gains gains(turn);
  if (call.Number("bnfid") > 0) {
    // A pass takes the place of the payment, and for a single purchase only. The goods are checked
    // first, so that no benefit is used up on goods that do not allow it.
    Require(goods.can_use_benefit && times == 1, NO_DRAW_BENEFIT, "no pass pays for these goods");
    UseDrawBenefit(turn, call.Number("sbscgdsid"), call.Number("bnfid"));
  } else {
    Pay(turn, gains, goods, times);
  }
  Sell(call, gains, goods, times, DrawPrizes(turn.tables, goods, draws));
});

// --- Cards of the player's choice ---

Prize ChosenPrize(Call& call, int gacha_id) {
  const Tables& tables = call.world.AllTables();
  const Prize prize = tables.draw_prizes->Get(call.Number("gachaDropID"));
  // The client names the prize by its id alone, so it must be shown to belong to this case and to
  // be a released card. The test for null has to stand first.
  Require(prize && prize->gacha_id == gacha_id && tables.released_cards->Get(prize->card_id), INVALID_INPUT,
          "not a card of this case");
  return prize;
}

const bool CHOICE = AnswerCall(Prot::Run_SelectGacha, [](Call& call) {
  const Turn turn = call.MyTurn();
  const Goods& goods = GoodsToBuy(call, 1);
  const Prize prize = ChosenPrize(call, goods.gacha_id);
  // Goods with select_gacha are refused by Run_Gacha and demanded here, so each goods can be
  // bought through just one of the two calls. Featured cards are not to be had this way, whatever
  // their rarity.
  Require(goods.select_gacha > 0 && prize->rarity >= game::CardRarity::SSR && prize->pick_up < 1,
          INVALID_INPUT, "the ticket is not good for this card");
  Gains gains(turn);
  Pay(turn, gains, goods, 1);
  Sell(call, gains, goods, 1, {prize});
});

const bool EXCHANGE = AnswerCall(Prot::Use_CeilingPoint, [](Call& call) {
  const Turn turn = call.MyTurn();
  const auto row = turn.tables.draw_cases->Get(call.Number("gachaID"));
  Require(row && IsOpen(turn, row->id), NOT_ON_SALE, "the case is not open");
  const Prize prize = ChosenPrize(call, row->id);
  const int price = row->GetPointGage(prize->rarity);
  // A price of 0 means that points do not buy this rarity. Without that test an empty balance
  // would be enough in the next check.
  Require(price > 0 && prize->rarity >= row->trade_rarity && (prize->pick_up > 0 || prize->scout_trade > 0),
          INVALID_INPUT, "points do not buy this card");
  Require(turn.me.draw_points[row->id] >= price, NOT_ENOUGH_MONEY, "too few points");
  // Taken before Deliver, which lists the balances in the reply. No purchase is counted and no
  // bonus sent, as the exchange does not pass through Sell.
  turn.me.draw_points[row->id] -= price;
  CountForMissions(turn, Task::Trade_cnt);
  Gains gains(turn);
  // Filed under the goods that name the case, so that the history can name it too.
  const auto first = turn.tables.draws->GetOne(row->id);
  Deliver(call, gains, first ? first->goods_id : 0, {prize});
});

const bool HISTORY = AnswerCall(Prot::Get_GachaHistoties, [](Call& call) {
  Json list = Json::array();
  for (const PastDraw& draw : call.Me().draw_history) {
    Json drops = Json::array();
    for (const PastPrize& prize : draw.prizes)
      drops.push_back({{"cdid", prize.card}, {"itid", prize.item}, {"itqty", prize.count}});
    list.push_back({{"gchgdsid", draw.goods}, {"dt", draw.time}, {"drops", drops}});
  }
  call.reply["executedList"] = std::move(list);
});

}  // namespace

}  // namespace sample
