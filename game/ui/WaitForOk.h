#pragma once

#include "engine/base/Step.h"
#include "game/ui/UIOCommonButton.h"
#include "game/util/ScreenPoints.h"

namespace game {

// Until the button is tapped or the back key is pressed.
inline engine::Step WaitForOk(engine::Ref<UIOCommonButton> button) {
  const auto isTapped = std::make_shared<bool>(false);
  button->SetOnClick([isTapped] { *isTapped = true; });
  co_await engine::Until([isTapped] { return *isTapped || Util::IsPressEscape(); });
}

}  // namespace game
