#pragma once

#include "engine/base/Step.h"
#include "engine/ui/ScrollArea.h"

namespace bench {

inline engine::Step KeepScrolling(engine::Ref<engine::ScrollArea> list) {
  constexpr float SPEED = 1500;  // units a second: a quick flick
  for (;; co_await engine::NextFrame()) list->SetVelocity({0, SPEED});
}

}  // namespace bench
