// The screens around a draw that only show their name.
#include "game/gacha/bag/RouletteAutoResult.h"
#include "game/gacha/bag/RouletteDialog.h"
#include "game/gacha/box/BoxGachaTop.h"
#include "game/gacha/effect/BloomingDialog.h"
#include "game/gacha/effect/DrawGachaEffect.h"
#include "game/gacha/effect/GachaMovie.h"
#include "game/gacha/effect/GachaResultDialog.h"

namespace game {
ENGINE_COMPONENT(DrawGachaEffect);
ENGINE_COMPONENT(GachaMovie);
ENGINE_COMPONENT(GachaResultDialog);
ENGINE_COMPONENT(BloomingDialog);
ENGINE_COMPONENT(BoxGachaTop);
ENGINE_COMPONENT(RouletteDialog);
ENGINE_COMPONENT(RouletteAutoResult);
}  // namespace game
