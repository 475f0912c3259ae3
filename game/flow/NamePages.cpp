// The screens that only show their name.
#include "game/frame/Root.h"
#include "game/menu/GalleryScene.h"
#include "game/menu/HelpWindow.h"
#include "game/menu/MusicFilterDialog.h"
#include "game/menu/OptionMenu.h"
#include "game/player/JumpData.h"
#include "game/player/UserData.h"
#include "game/shop/RecommendDialog.h"
#include "game/shop/ShopDiaBuyDialog.h"
#include "game/shop/ShopSubscDialog.h"
#include "game/shop/ShopTop.h"
#include "game/shop/TradeShop.h"

namespace game {

ENGINE_COMPONENT(ShopTop);
ENGINE_COMPONENT(TradeShop);
ENGINE_COMPONENT(ShopDiaBuyDialog);
ENGINE_COMPONENT(GalleryScene);
ENGINE_COMPONENT(MusicFilterDialog);
ENGINE_COMPONENT(HelpWindow);
ENGINE_COMPONENT(OptionMenu);
ENGINE_COMPONENT(RecommendDialog);
ENGINE_COMPONENT(ShopSubscDialog);

}  // namespace game
