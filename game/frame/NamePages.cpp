// The screens that only show their name.
#include "game/character/CharaListTest.h"
#include "game/deck/CardDeckMenu.h"
#include "game/frame/Root.h"
#include "game/friend/FriendWindow.h"
#include "game/friend/MyProfileWindow.h"
#include "game/gacha/Gacha3.h"
#include "game/gacha/GachaEffect.h"
#include "game/gacha/GachaLackJewelScene.h"
#include "game/home/MyPageSettingWindow.h"
#include "game/home/Mypage.h"
#include "game/menu/GalleryScene.h"
#include "game/menu/HelpWindow.h"
#include "game/menu/HowToPlay2.h"
#include "game/menu/OptionMenu.h"
#include "game/player/JumpData.h"
#include "game/present/Gift.h"
#include "game/present/ItemListWindow.h"
#include "game/present/LPRecoveryWindow.h"
#include "game/quest/QuestSelect.h"
#include "game/shop/ShopDiaBuyDialog.h"
#include "game/shop/ShopTop.h"
#include "game/story/StoryRewardDialog.h"
#include "game/story/StorySelect.h"
#include "game/story/StoryUnlock.h"

namespace game {

// The macro takes the class itself, so a further name screen needs its header among the includes
// as well as a line here.
ENGINE_COMPONENT(Mypage);
ENGINE_COMPONENT(MyPageSettingWindow);
ENGINE_COMPONENT(QuestSelect);
ENGINE_COMPONENT(CardDeckMenu);
ENGINE_COMPONENT(CharaListTest);
ENGINE_COMPONENT(Gacha3);
ENGINE_COMPONENT(GachaEffect);
ENGINE_COMPONENT(GachaLackJewelScene);
ENGINE_COMPONENT(StorySelect);
ENGINE_COMPONENT(StoryRewardDialog);
ENGINE_COMPONENT(StoryUnlock);
ENGINE_COMPONENT(ShopTop);
ENGINE_COMPONENT(ShopDiaBuyDialog);
ENGINE_COMPONENT(MyProfileWindow);
ENGINE_COMPONENT(FriendWindow);
ENGINE_COMPONENT(GalleryScene);
ENGINE_COMPONENT(ItemListWindow);
ENGINE_COMPONENT(HelpWindow);
ENGINE_COMPONENT(OptionMenu);
ENGINE_COMPONENT(HowToPlay2);
ENGINE_COMPONENT(Gift);
ENGINE_COMPONENT(LPRecoveryWindow);

// Who comes for a lucky bag has arrived.
Step ItemListWindow::Drive() {
  // Drive is a plain function here, not a coroutine: this line runs as soon as Drive is called,
  // whenever the step it returns is first resumed.
  JumpData::bannerParamInit();
  // Nothing is awaited here; the caller gets the base's own step, which ends on a tap, through
  // ProcCommon or by the escape key.
  return NamePage::Drive();
}

void GachaLackJewelScene::SetVal(int before, int after, bool isBlur) {
  // The values are kept as given: neither their order nor their range is checked, and nothing is
  // redrawn.
  m_Before = before;
  m_After = after;
  m_IsBlur = isBlur;
}

}  // namespace game
