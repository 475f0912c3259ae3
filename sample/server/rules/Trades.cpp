// Goods for items.
#include "engine/base/Number.h"
#include "game/shop/data/ShopPlayer.h"
#include "game/shop/data/TradeRules.h"
#include "game/util/Kinds.h"
#include "sample/server/Calls.h"
#include "sample/server/Protocols.h"
#include "sample/server/rules/Collections.h"
#include "sample/server/rules/Gains.h"
#include "sample/server/rules/Missions.h"
#include "sample/server/rules/Shop.h"
#include "sample/server/rules/Stories.h"

namespace sample {

namespace {

namespace trade = game::trade;
namespace Kind = game::ItemType;

constexpr int MOST_CARDS = 8;  // at once: a card and its blooms

// The counter's kind of reset decides which count is held against a limit: this week's, this
// month's or the count of all time.
int Traded(const Turn& turn, const game::MTradeGroupOne& group, int goods_id) {
  const Count count = Taken(turn.me.purchases.trades, goods_id, turn.now);
  if (group.limit_reset_type == game::TradeResetType::WEEK) return count.week;
  return group.limit_reset_type == game::TradeResetType::MONTH ? count.month : count.ever;
}

// Cards go to the present box, each by itself; a story is opened by the caller.
void Give(Gains& gains, const game::MTradeGoodsOne& goods, const game::MTradeGroupOne& group, int count) {
  switch (trade::DestinationOf(goods)) {
    case trade::Destination::ITEM:
      return GiveWhole(gains, Kind::ITEM, goods.dst_item_id, goods.dst_item_qty, count);
    case trade::Destination::MONEY:
      return GiveWhole(gains, Kind::MONEY, 0, goods.dst_money, count);
    case trade::Destination::CARD:
      Require(count <= MOST_CARDS, MAX_ITEM, "more copies than can bloom");
      for (int copy = 0; copy < count; ++copy) gains.AddPresent(Kind::CARD, goods.dst_card_id, 1, group.name);
      return;
    case trade::Destination::AVATAR:
      return gains.Give(Kind::AVATAR, goods.dst_avatar_id, 1);
    case trade::Destination::ACHIEVEMENT:
      return gains.Give(Kind::ACHIEVEMENT, goods.dst_achievement_id, 1);
    case trade::Destination::BACKGROUND:
      return gains.Give(Kind::BACKGROUND, goods.dst_bg_id, 1);
    case trade::Destination::POSTER:
      return gains.Give(Kind::POSTER, goods.dst_poster_id, 1);
    case trade::Destination::STORY:
    case trade::Destination::NONE:
      return;
  }
}

bool HasForGood(const Player& me, const game::MTradeGoodsOne& goods) {
  switch (trade::DestinationOf(goods)) {
    case trade::Destination::AVATAR:
      return HasForGood(me, Kind::AVATAR, goods.dst_avatar_id);
    case trade::Destination::BACKGROUND:
      return HasForGood(me, Kind::BACKGROUND, goods.dst_bg_id);
    case trade::Destination::POSTER:
      return HasForGood(me, Kind::POSTER, goods.dst_poster_id);
    case trade::Destination::ACHIEVEMENT:
      return HasForGood(me, Kind::ACHIEVEMENT, goods.dst_achievement_id);
    case trade::Destination::STORY:
      return me.stories.contains(goods.dst_story_id);
    default:
      // Items, money and cards can be had repeatedly, so owning them does not stop a trade.
      return false;
  }
}

const bool COUNTS = AnswerCall(Prot::Trade_GetTradeGoodsList, [](Call& call) {
  Json& list = call.reply["gdscnts"] = Json::array();
  for (const auto& [id, count] : call.Me().purchases.trades) {
    const Count traded = count.At(call.time);
    list.push_back({{"id", id}, {"tol", traded.ever}, {"mon", traded.month}, {"wek", traded.week}});
  }
  // The client does not know which titles she has: they are sold out.
  for (const auto& [id, goods] : call.world.AllTables().trades->GetAll()) {
    // Goods with a recorded trade are already in the list, and a second entry for the same id is
    // avoided. All three counts carry the limit, so the goods look sold out whichever count the
    // client reads.
    if (call.Me().titles.owned.contains(goods->dst_achievement_id) &&
        !call.Me().purchases.trades.contains(id))
      list.push_back({{"id", id}, {"tol", goods->limit}, {"mon", goods->limit}, {"wek", goods->limit}});
  }
});

const bool TRADE = AnswerCall(Prot::Trade_TradeGoods, [](Call& call) {
  const Turn turn = call.MyTurn();
  const int count = call.Number("cnt");
  const auto goods = turn.tables.trades->Get(call.Number("gdsid"));
  // The group is looked up only for goods that exist, so checking the group below covers both.
  const auto group = goods ? turn.tables.trade_groups->Get(goods->group_id) : nullptr;
  Require(group && count > 0, INVALID_INPUT, "no counter has these goods");
  const game::Date now = game::ShopPlayer::CalendarDate(turn.now);
  Require(trade::IsOpen(*group, now) && trade::IsOpen(*goods, *group, now), TRADE_CLOSED, "not at this time");
  // The rule for unlocking asks for the counts of other goods by their id. They are counted by the
  // reset of this group.
  const auto traded = [&](int goods_id) { return Traded(turn, *group, goods_id); };
  Require(trade::IsUnlocked(*goods, traded), INVALID_INPUT, "other goods come first");
  // A limit below 1 means no limit. With a limit of 5 and 3 traded, 2 more pass and 3 are refused.
  // Subtracting from the limit, instead of adding to the count, keeps a huge count from
  // overflowing.
  Require(goods->limit < 1 || count <= goods->limit - traded(goods->goods_id), INVALID_INPUT,
          "more than the limit");
  Require(!HasForGood(turn.me, *goods), INVALID_INPUT, "she has it already");

  Gains gains(turn);
  // A price of 50000 times a count of 100000 is beyond an int, so the product is made in 64 bits
  // and then clamped instead of wrapping to a wrong price.
  gains.TakeItem(group->src_item_id, engine::ClampToInt(std::int64_t{goods->src_item_qty} * count));
  Give(gains, *goods, *group, count);
  // Counted only after the checks, as they read the same record. The first trade of these goods
  // creates the entry.
  turn.me.purchases.trades[goods->goods_id].Add(count, turn.now);
  CountForMissions(turn, Task::Trade_cnt, count);
  gains.Tell(call.reply);
  const std::int64_t story = goods->dst_story_id;
  // Other goods are finished here, so anything that concerns every trade belongs above this line.
  if (trade::DestinationOf(*goods) != trade::Destination::STORY) return;
  // A story that already has a record would keep it, as try_emplace does not overwrite.
  turn.me.stories.try_emplace(story);
  // One number holds both kind and id. Were STORY_KIND 1000, story 2034 would be told as type 2
  // and id 34.
  call.reply["unlockedStories"].push_back({{"type", story / STORY_KIND}, {"id", story % STORY_KIND}});
});

// This reopens limits, but what she has for good is still refused, because that check does not
// read these counts.
const bool FORGET =
    AnswerCall(Prot::Debug_ResetTradedGoodsCount, [](Call& call) { call.Me().purchases.trades.clear(); });

}  // namespace

}  // namespace sample
