#include "game/frame/Common.h"
#include "game/frame/Root.h"
#include "game/frame/ScreenParts.h"
#include "game/frame/SubScene.h"
#include "game/gacha/data/MGachaGoods.h"
#include "game/gacha/data/MItemGachaGroup.h"
#include "game/master/ConstText.h"
#include "game/master/MUtility.h"
#include "game/master/MasterData.h"
#include "game/master/data/MItem.h"
#include "game/player/FreePracticeData.h"
#include "game/player/JumpData.h"
#include "game/player/NowSubscriptionList.h"
#include "game/player/Tutorial.h"
#include "game/player/UserData.h"
#include "game/player/data/GachaInfo.h"
#include "game/publisher/ThirdPartyEventHandler.h"
#include "game/server/calls/GachaCalls.h"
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

// --- Draws ---

Step SubScene::GetGachaList(SimpleFunc OkFunc, int conv) {
  UserData* user = UserData::Get();
  user->ResetGacha();
  const JSON2Object reply = co_await Checked(DBConnect::Get()->GetGachaGoodsList(conv));

  if (const JSON2Array goods = reply.getJSON2Array("gchgdsids")) {
    user->enableGachaGoods_.Clear();
    for (int i = 0; i < goods.size(); ++i) user->enableGachaGoods_[goods.getInt(i)] = 0;
  }
  const JSON2Array counts = reply.getJSON2Array("cnts");
  for (int i = 0; i < counts.size(); ++i) {
    const JSON2Object count = counts.getJSON2Object(i);
    const int id = count.getInt("gchgdsid"), draws = count.getInt("cnt");
    const Row<MGachaGoods::One> goods = MasterData::Get()->mGachaGoods->Get(id);
    if (!goods) continue;  // the server is ahead of the tables
    user->gachaInfo[id] = std::make_shared<GachaInfo>(id, goods->gacha_id, Date(), draws);
    user->enableGachaGoods_[id] = draws;
  }
  const JSON2Array steps = reply.getJSON2Array("omksteps");
  for (int i = 0; i < steps.size(); ++i) {
    const JSON2Object step = steps.getJSON2Object(i);
    user->AddGachaOmakeStepItem(step.getInt("gchgdsid"), step.getInt("laststep"));
  }
  const DBConnect::Ceilpts points(reply);
  for (std::size_t i = 0; i < points.gchid.size(); ++i) user->SetInfoCeilpts(points.pt[i], points.gchid[i]);
  user->SetGachaConvs(reply);
  if (!user->nowSubscriptionList) user->nowSubscriptionList = std::make_shared<NowSubscriptionList>();
  user->nowSubscriptionList->SetSubscript(reply);
  OkFunc();
  co_await NextFrame();
}

bool SubScene::CehckGachaLot(int gacha_id) const {
  constexpr int FIRST_RUN_GOODS = 900001;
  constexpr int HOUR = 3600;
  const UserData& user = *UserData::Get();
  const Date now = Util::JapaneseDate();
  // Limits that count from a moment of the player's are in server time.
  const auto isOver = [&](std::int64_t begin, int seconds) { return Date(begin + seconds) < now; };
  const auto canBeDrawn = [&](const MGachaGoods::One& goods) {
    if (goods.start_date && now < *goods.start_date) return false;
    if (goods.end_date && *goods.end_date < now) return false;
    if (goods.time_limit_hour > 0 && isOver(user.game_start_time, goods.time_limit_hour * HOUR)) return false;
    if (goods.goods_id == FIRST_RUN_GOODS || !user.enableGachaGoods_.Contains(goods.goods_id)) return false;
    const int campaign = user.CheckCampaign(goods.campaign_id);
    if (campaign <= 0 && goods.campaign_id > 0) return false;
    if (campaign > 0 && goods.campaign_limit_hour > 0 && isOver(campaign, goods.campaign_limit_hour))
      return false;
    return user.checkGachaInfo(goods.goods_id);
  };
  return std::ranges::any_of(MasterData::Get()->mGachaGoods->GetList(gacha_id),
                             [&](const auto& goods) { return canBeDrawn(*goods); });
}

Step SubScene::OpenBagCheckStep(int payment_id, bool isDiaGoods) {
  if (Tutorial::SealItemGacha()) co_return;
  const MasterData& master = *MasterData::Get();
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
    const auto open = [this, id] {
      m_CommonStatus = Common::Status::JUMP_MENU;
      JumpData::Get()->banner_jump_param = JumpData::LUCKY_BAG;
      JumpData::Get()->banner_jump_param_str = std::to_string(id);
    };
    co_await YesNoDialogStep(question, open, texts.lucky_bag_yes(), texts.lucky_bag_no());
  }
}

}  // namespace game
