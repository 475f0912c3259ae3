// The screens that only show their name.
#include "game/event/EventPointRewardDialog.h"
#include "game/event/RewardCardDialog.h"
#include "game/event/ranking/EventRanking.h"
#include "game/event/ranking/RankingEventTop.h"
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
#include "game/util/Fades.h"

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
ENGINE_COMPONENT(RankingEventTop);
ENGINE_COMPONENT(RewardCardDialog);
ENGINE_COMPONENT(EventRanking);
ENGINE_COMPONENT(EventPointRewardDialog);

// Nobody is drawn: the page has no street to stand on.
Step EventNamePage::Drive() {
  m_FadeComplete();
  return NamePage::Drive();
}

Step EventNamePage::CanvasGroupFadeOut() {
  constexpr float TIME = 0.3f;
  return Util::UIFadeOutAlpha(Need<CanvasGroup>("Page/Canvas"), {}, TIME);
}

}  // namespace game
