/*
 * Asks the server for lists and tutorial progress, and hands the replies to UserData,
 * FreePracticeData or the gacha list. A fetch waits in Checked for its DBConnect call and loads
 * the reply only after that, so a failed call leaves the player's data as it was. The tutorial
 * steps follow the same order: first the server, then the local state. The last two methods tell
 * whether a gacha has goods to draw and offer to open the lucky bags that belong to a payment.
 */
#include "game/frame/Common.h"
#include "game/frame/Root.h"
#include "game/frame/ScreenParts.h"
#include "game/frame/SubScene.h"
#include "game/gacha/data/MItemGachaGroup.h"
#include "game/master/ConstText.h"
#include "game/master/MUtility.h"
#include "game/master/MasterData.h"
#include "game/master/data/MItem.h"
#include "game/player/FreePracticeData.h"
#include "game/player/GachaList.h"
#include "game/player/JumpData.h"
#include "game/player/Tutorial.h"
#include "game/player/UserData.h"
#include "game/publisher/ThirdPartyEventHandler.h"
#include "game/server/DBConnect.h"
#include "game/shop/data/MPaymentItemSet.h"
#include "game/shop/data/MPaymentOmake.h"
#include "game/util/Clocks.h"

namespace game {

// --- Lists. A call that fails ends in the title ---

Step SubScene::GetItemList() {
  UserData::Get()->LoadItemListDB(co_await Checked(Connecting(DBConnect::Get()->GetItemList())));
}

Step SubScene::GetGeneralCampaignList() {
  UserData::Get()->LoadGeneralCampaignListDB(co_await Checked(DBConnect::Get()->GetGeneralCampaignList()));
}

Step SubScene::GetFreePracticeCampaignList() {
  const JSON2Object reply = co_await Checked(DBConnect::Get()->GetPracticeCampaignList());
  FreePracticeData::Get()->LoadFreePracticeCampaignDB(reply);
}

// UpdateCampaignAvatars comes second, so that it runs when the new avatar list is already in
// UserData.
Step SubScene::GetAvatarList() {
  UserData::Get()->LoadAvatarDB(co_await Checked(DBConnect::Get()->GetAvatarList()));
  FreePracticeData::Get()->UpdateCampaignAvatars();
}

Step SubScene::GetStoryList() {
  UserData::Get()->LoadStoryDB(co_await Checked(DBConnect::Get()->GetStoryList()));
}

Step SubScene::CheckTradeShop() {
  UserData::Get()->LoadTradeItemDB(co_await Checked(Connecting(DBConnect::Get()->GetTradeGoodsList())));
}

Step SubScene::SetTutorialStep(int tutchn, int tutstep, bool isTutorialComp) {
  co_await Checked(DBConnect::Get()->SetTutorialStep(tutchn, tutstep));
  if (isTutorialComp) ThirdPartyEventHandler::FinishTutorial();
}

// Sends the step that CheckTutorialNext gives and advances UserData only once the server has taken
// it, so the local step does not run ahead of the recorded one.
Step SubScene::Tutorial_RecordNext(bool isComplete) {
  co_await SetTutorialStep(Tutorial::CHANNEL_MAIN, UserData::Get()->CheckTutorialNext(), isComplete);
  UserData::Get()->TutorialNext();
}

// --- Draws ---

Step SubScene::GetGachaList(SimpleFunc OkFunc, int conv) {
  // OkFunc runs when the new list is already loaded; the caller goes on a frame later.
  LoadGachaListDB(co_await Checked(DBConnect::Get()->GetGachaGoodsList(conv)));
  OkFunc();
  co_await NextFrame();
}

// True when at least one of the group's goods is enabled, within its time and passed by
// checkGachaInfo. Goods 900001 do not count, and a group without goods gives false.
bool SubScene::CehckGachaLot(int gacha_id) const {
  constexpr int FIRST_RUN_GOODS = 900001;
  const UserData& user = *UserData::Get();
  const Date now = Util::JapaneseDate();
  return std::ranges::any_of(MasterData::Get()->mGachaGoods->GetList(gacha_id), [&](const auto& goods) {
    const int id = goods->goods_id;
    return id != FIRST_RUN_GOODS && user.enableGachaGoods_.Contains(id) && IsGachaInTime(*goods, now) &&
           user.checkGachaInfo(id);
  });
}

Step SubScene::OpenBagCheckStep(int payment_id, bool isDiaGoods) {
  if (Tutorial::SealItemGacha()) co_return;
  const MasterData& master = *MasterData::Get();
  // The two tables differ in their keys: the one for dia goods is looked up by the id as text, the
  // other by the number.
  std::vector<int> items;
  if (isDiaGoods) {
    for (const auto& one : master.mPaymentOmake->Get(std::to_string(payment_id)))
      items.push_back(one->item_id);
  } else {
    for (const auto& one : master.mPaymentItemSet->Get(payment_id)) items.push_back(one->item_id);
  }
  const MUtility& texts = MasterData::Texts();
  for (const int id : items) {
    const Row<MItem::One> item = master.mItem->Get(id);
    if (!item || item->item_type != UseItemType::LUCKY_BAG) continue;
    if (!master.mItemGachaGroup->GetItemGachaByLotItem(id)) continue;
    const DialogText question(texts.common_confirmation(), Lines{Format(texts.lucky_bag_now(), item->name)});
    // Accepting only records the jump and the bag's item id; the loop then goes on to the next
    // item.
    const auto open = [this, id] {
      m_CommonStatus = Common::Status::JUMP_MENU;
      JumpData::Get()->banner_jump_param = JumpData::LUCKY_BAG;
      JumpData::Get()->banner_jump_param_str = std::to_string(id);
    };
    co_await YesNoDialogStep(question, open, texts.lucky_bag_yes(), texts.lucky_bag_no());
  }
}

}  // namespace game
