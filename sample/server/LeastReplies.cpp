// Calls without rules of their own: each gives the least that its reader accepts. A screen that needs more
// takes its calls out of this table and gives them rules.
#include "sample/server/Calls.h"

namespace sample {

namespace {

constexpr struct {
  int protocol;
  const char* reply;
} LEAST_REPLIES[] = {
};

void GiveLeast(Call& call) {
  const auto place =
      std::ranges::find_if(LEAST_REPLIES, [&](const auto& least) { return least.protocol == call.protocol; });
  call.reply = Json::parse(place->reply);
}

const bool ALL = [] {
  for (const auto& least : LEAST_REPLIES) AnswerCall(least.protocol, GiveLeast);
  return true;
}();

}  // namespace

}  // namespace sample
