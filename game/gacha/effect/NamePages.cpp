// The screens around a draw that only show their name.
#include "game/gacha/bag/RouletteAutoResult.h"
#include "game/gacha/bag/RouletteDialog.h"
#include "game/gacha/box/BoxGachaTop.h"

namespace game {
ENGINE_COMPONENT(BoxGachaTop);
ENGINE_COMPONENT(RouletteDialog);
ENGINE_COMPONENT(RouletteAutoResult);
}  // namespace game
