#include "game/publisher/Foundation.h"

#include <cstdlib>
#include <mutex>

#include "game/publisher/AccurateTimer.h"
#include "game/publisher/LogScheduler.h"
#include "game/publisher/TimeX.h"

namespace game::publisher {

void Foundation::Start() {
  // What is set up here asks for the foundation in its turn.
  thread_local bool hasAsked = false;
  if (std::exchange(hasAsked, true)) return;
  static std::once_flag once;
  std::call_once(once, [] {
    std::atexit(End);
    AccurateTimer::SetUp();
    TimeX::SetUp();
  });
}

void Foundation::End() {
  AccurateTimer::End();
  LogScheduler::End();  // last, since the others log what fails
}

}  // namespace game::publisher
