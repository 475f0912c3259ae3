// Passes that are paid for month by month.
#include "sample/server/Calls.h"

namespace sample {

namespace {

const bool STATUS = AnswerCall(Prot::GetSubscriptionStatus, [](Call& call) {
  Json& list = call.reply["sbscstatList"] = Json::array();
  for (const auto& [goods, renews] : call.Me().passes)
    list.push_back({{"gdsid", goods}, {"expire", renews ? 0 : 1}, {"renew", renews ? 1 : 0}});
});

}  // namespace

}  // namespace sample
