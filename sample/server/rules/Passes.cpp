// Passes that are paid for month by month.
#include "sample/server/rules/Passes.h"

#include "game/shop/data/MPaymentSubscriptionBenefit.h"
#include "sample/server/Calls.h"
#include "sample/server/Protocols.h"

namespace sample {

namespace {

constexpr int LP_BENEFIT = 1, DRAW_BENEFIT = 2;
constexpr std::int64_t MONTH = 30 * 24 * 60 * 60;

// Uses find, so that asking leaves no entry behind for a benefit never used.
int UsesToday(const Turn& turn, int benefit_id) {
  const auto uses = turn.me.pass_uses.find(benefit_id);
  return uses == turn.me.pass_uses.end() ? 0 : uses->second.At(turn.now).day;
}

// Checks first and counts last, so a refused use costs nothing. The type must match too, or the id
// of one kind of benefit could be spent as another. With a count of 1, the first use of the day
// passes as 0 < 1 and the second is refused.
void UseBenefit(const Turn& turn, int goods_id, int benefit_id, int type, ResultCode refusal) {
  const auto benefit = turn.tables.pass_benefits->Get(benefit_id);
  Require(
      benefit && benefit->type == type && benefit->goods_id == goods_id && turn.me.passes.contains(goods_id),
      refusal, "no pass gives that");
  Require(UsesToday(turn, benefit_id) < benefit->count, refusal, "no more today");
  turn.me.pass_uses[benefit_id].Add(1, turn.now);
}

const bool LIST = AnswerCall(Prot::GetSubscriptionList,
                             [](Call& call) { call.reply["subscriptionList"] = PassList(call.MyTurn()); });

const bool STATUS = AnswerCall(Prot::GetSubscriptionStatus, [](Call& call) {
  Json& list = call.reply["sbscstatList"] = Json::array();
  // The two flags are opposites drawn from one value: a pass that is held but does not renew is
  // told as expiring.
  for (const auto& [goods, renews] : call.Me().passes)
    list.push_back({{"gdsid", goods}, {"expire", renews ? 0 : 1}, {"renew", renews ? 1 : 0}});
});

}  // namespace

// No store stands behind this world, so a pass that is held is always in the middle of its month.
Json PassList(const Turn& turn) {
  Json list = Json::array();
  for (const auto& [goods, renews] : turn.me.passes) {
    Json benefits = Json::array();
    for (const auto& benefit : turn.tables.pass_benefits->GetList()) {
      if (benefit->goods_id == goods)
        benefits.push_back({{"id", benefit->id}, {"cnt", UsesToday(turn, benefit->id)}});
    }
    // Both dates are worked out from the current time on each call, 15 days (1,296,000 seconds) to
    // either side, so they move along and the end never comes nearer.
    list.push_back({{"gdsid", goods},
                    {"opndt", turn.now - MONTH / 2},
                    {"lmdt", turn.now + MONTH / 2},
                    {"bnfs", benefits}});
  }
  return list;
}

// Checks and counts the use but hands out no LP; that is left to the caller.
void UseLpBenefit(const Turn& turn, int goods_id, int benefit_id) {
  UseBenefit(turn, goods_id, benefit_id, LP_BENEFIT, NO_LP_BENEFIT);
}

void UseDrawBenefit(const Turn& turn, int goods_id, int benefit_id) {
  UseBenefit(turn, goods_id, benefit_id, DRAW_BENEFIT, NO_DRAW_BENEFIT);
}

}  // namespace sample
