/*
 * Tells the client which items a player holds and turns jewels, drinks or a pass into LP.
 * HeldItems decides what still counts, and both ItemList and TellItem go through it, so an item
 * whose time is over vanishes from replies while its record stays. RECOVER takes the payment
 * before it adds the LP, and reports both through Gains.
 */
#include "sample/server/rules/Items.h"

#include "engine/base/Number.h"
#include "game/master/MUtility.h"
#include "game/master/data/MItem.h"
#include "game/util/Kinds.h"
#include "sample/server/Calls.h"
#include "sample/server/Protocols.h"
#include "sample/server/rules/Cards.h"
#include "sample/server/rules/Gains.h"
#include "sample/server/rules/Passes.h"
#include "sample/server/rules/Purse.h"

namespace sample {

using namespace engine;
using game::Row;

namespace {

// The ways to get LP back at once.
enum Recovery { BY_JEWELS = 1, BY_ITEM = 2, BY_PASS = 3 };

const bool ITEMS = AnswerCall(Prot::Item_GetItemList, [](Call& call) {
  call.reply["itemList"] = ItemList(call.MyTurn());
  call.reply["itemaddups"] = ItemTotals(call.Me());
});

const bool SKILL_ITEMS = AnswerCall(Prot::SkillItem_GetSkillItemList, [](Call& call) {
  Json& list = call.reply["skillItemList"] = Json::array();
  // The quantity is what FreeSkillItems leaves, not the stored count, and an item with none free
  // is still listed.
  for (const auto& [id, count] : call.Me().skill_items)
    list.push_back({{"id", id}, {"qty", FreeSkillItems(call.Me(), id)}});
});

int LpOf(const Turn& turn, const game::MItem::One& drink) {
  // A fixed amount goes before a rate. A drink with neither brings 0.
  if (drink.stamina_heal > 0) return drink.stamina_heal;
  return drink.stamina_heal_rate > 0 ? MaxLp(turn) * 100 / drink.stamina_heal_rate : 0;
}

const bool RECOVER = AnswerCall(Prot::Quest_RecoverStamina, [](Call& call) {
  const Turn turn = call.MyTurn();
  const game::MUtility& constants = *turn.tables.constants;
  // A missing, zero or negative quantity counts as one.
  const int times = std::max(1, call.Number("itemQty"));
  Gains gains(turn);
  std::int64_t lp = 0;
  if (call.Number("type") == BY_JEWELS) {
    // Multiplied in 64 bits and then clamped, so that a huge quantity cannot wrap round to a small
    // or negative price.
    PayJewels(turn, ClampToInt(std::int64_t{times} * constants.stamina_heal_dia_cost()));
    lp = std::int64_t{times} * constants.stamina_heal_dia_value();
  } else if (call.Number("type") == BY_PASS) {
    // A pass benefit is one use and brings one portion, whatever quantity the request names.
    UseLpBenefit(turn, call.Number("gdsid"), call.Number("bnfid"));
    lp = constants.stamina_heal_dia_value();
  } else {
    const Row<game::MItem::One> drink = turn.tables.items->Get(call.Number("itemID"));
    // Unknown types end up in this branch too, and the test for BY_ITEM refuses them.
    Require(call.Number("type") == BY_ITEM && drink && drink->item_type == game::UseItemType::STAMINA_HEAL,
            INVALID_INPUT, "nothing that brings LP back");
    gains.TakeItem(drink->item_id, times);
    lp = std::int64_t{times} * LpOf(turn, *drink);
  }
  AddLp(turn, ClampToInt(lp));
  gains.Tell(call.reply);
});

}  // namespace

int HeldItems(const Turn& turn, int item_id) {
  const auto place = turn.me.items.find(item_id);
  if (place == turn.me.items.end()) return 0;
  // An "until" of 0 means no end. Otherwise the item still counts in the very second that it
  // names.
  return place->second.until == 0 || place->second.until >= turn.now ? place->second.count : 0;
}

// Without what has spoilt: new ones would be taken for as old.
Json ItemList(const Turn& turn) {
  Json list = Json::array();
  for (const auto& [id, item] : turn.me.items) {
    if (const int count = HeldItems(turn, id); count > 0)
      list.push_back({{"id", id}, {"qty", count}, {"lmdt", item.until ? item.until : FOR_GOOD}});
  }
  return list;
}

Json ItemTotals(const Player& me) {
  Json list = Json::array();
  for (const auto& [id, item] : me.items) {
    // Counts what was ever received, so items that are used up or spoilt appear here although
    // ItemList leaves them out.
    if (item.ever > 0) list.push_back({{"id", id}, {"addup", item.ever}});
  }
  return list;
}

void TellItem(Json& reply, const Turn& turn, int item_id) {
  // An "items" that is already there stays as it is, even if it does not name this item.
  if (!reply.contains("items"))
    reply["items"].push_back({{"id", item_id}, {"qty", HeldItems(turn, item_id)}});
}

}  // namespace sample
