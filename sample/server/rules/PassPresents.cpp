// What a pass brings when its holder comes: presents by the day and by the month.
#include "game/shop/data/MPaymentSubscriptionBenefit.h"
#include "game/util/Kinds.h"
#include "sample/server/Calls.h"
#include "sample/server/Protocols.h"
#include "sample/server/rules/Gains.h"
#include "sample/server/rules/Shop.h"

namespace sample {

namespace {

constexpr int LP = 1, JEWELS = 3, ITEM = 4;  // types of benefits
constexpr int MONTHLY = 3;                   // a frequency

const bool PRESENTS = AnswerCall(Prot::CheckSubscriptionLoginBenefit, [](Call& call) {
  const Turn turn = call.MyTurn();
  const int pass = call.Number("gdsid");
  Json given = Json::array();
  Gains gains(turn);
  for (const auto& [id, benefit] : turn.tables.pass_benefits->GetAll()) {
    const bool is_present = benefit->type == JEWELS || benefit->type == ITEM;
    if (!is_present || benefit->goods_id != pass || !turn.me.passes.contains(pass)) continue;
    const Count had = Taken(turn.me.pass_uses, id, turn.now);
    if ((benefit->frequency == MONTHLY ? had.month : had.day) > 0) continue;
    turn.me.pass_uses[id].Add(1, turn.now);
    const int kind = benefit->type == JEWELS ? game::ItemType::DIA : game::ItemType::ITEM;
    gains.AddPresent(kind, benefit->item_id, benefit->item_qty, benefit->info);
    given.push_back({{"id", id}});
  }
  if (!given.empty()) gains.Tell(call.reply);
  call.reply["benefitList"] = given;
  call.reply["items"] = call.reply.value("gifts", Json::array());
});

const bool REFILLS = AnswerCall(Prot::CheckSubscriptionStaminaBenefit, [](Call& call) {
  const Turn turn = call.MyTurn();
  Json& list = call.reply["benefitList"] = Json::array();
  for (const auto& [id, benefit] : turn.tables.pass_benefits->GetAll()) {
    if (benefit->type == LP && turn.me.passes.contains(benefit->goods_id))
      list.push_back({{"id", id}, {"cnt", Taken(turn.me.pass_uses, id, turn.now).day}});
  }
});

// Passes for a number of days cost real money, so nobody in this world holds one.
const bool DAY_PASSES =
    AnswerCall(Prot::CheckCardLoginBenefit, [](Call& call) { call.reply["gifts"] = Json::array(); });

}  // namespace

}  // namespace sample
