// A tester's own clock. Every rule of the account goes by it, and every reply tells it.
#include "engine/base/Clock.h"
#include "sample/server/Calls.h"
#include "sample/server/Protocols.h"

namespace sample {

namespace {

constexpr std::int64_t LATEST = 4'102'444'800;  // the year 2100, long before any sum of dates overflows

const bool SET = AnswerCall(Prot::Debug_DebugSetLocalTime, [](Call& call) {
  const auto time = call.request.value("dt", std::int64_t{-1});
  Require(time >= 0 && time <= LATEST, INVALID_INPUT, "not a time");
  call.Me().has_own_clock = true;
  call.Me().clock_ahead = time - engine::clock::UnixSeconds();
});

const bool RESET =
    AnswerCall(Prot::Debug_DebugResetLocalTime, [](Call& call) { call.Me().has_own_clock = false; });

}  // namespace

}  // namespace sample
