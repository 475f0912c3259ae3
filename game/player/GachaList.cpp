/*
 * Fills the player's gacha state from a server reply and decides whether goods are within their
 * sale period. Loading resets the old state first and then applies the parts of the reply in turn.
 * The time check reads the campaign and the player's start time from UserData.
 */
#include "game/player/GachaList.h"

#include "game/master/MasterData.h"
#include "game/player/NowSubscriptionList.h"
#include "game/player/UserData.h"
#include "game/player/data/GachaInfo.h"
#include "game/server/ReplyLists.h"
#include "game/server/calls/GachaCalls.h"
#include "game/util/ConstData.h"

namespace game {

void LoadGachaListDB(const JSON2Object& reply) {
  UserData* user = UserData::Get();
  user->ResetGacha();
  if (const JSON2Array goods = reply.getJSON2Array("gchgdsids")) {
    user->enableGachaGoods_.Clear();
    // Goods start at 0 draws and the counts below overwrite that, so this part has to run first.
    for (int i = 0; i < goods.size(); ++i) user->enableGachaGoods_[goods.getInt(i)] = 0;
  }
  for (const JSON2Object& count : ReadObjects(reply, "cnts")) {
    const int id = count.getInt("gchgdsid"), draws = count.getInt("cnt");
    const Row<MGachaGoods::One> goods = MasterData::Get()->mGachaGoods->Get(id);
    if (!goods) continue;  // the server is ahead of the tables
    user->gachaInfo[id] = std::make_shared<GachaInfo>(id, goods->gacha_id, Date(), draws);
    user->enableGachaGoods_[id] = draws;
  }
  for (const JSON2Object& step : ReadObjects(reply, "omksteps")) {
    user->AddGachaOmakeStepItem(step.getInt("gchgdsid"), step.getInt("laststep"));
  }
  const DBConnect::Ceilpts points(reply);
  // The two lists belong together by index.
  for (std::size_t i = 0; i < points.gchid.size(); ++i) user->SetInfoCeilpts(points.pt[i], points.gchid[i]);
  user->SetGachaConvs(reply);
  if (!user->nowSubscriptionList) user->nowSubscriptionList = std::make_shared<NowSubscriptionList>();
  user->nowSubscriptionList->SetSubscript(reply);
}

Date CampaignEnd(const MGachaGoods::One& goods) {
  const std::int64_t start = UserData::Get()->CheckCampaign(goods.campaign_id);
  return Date(start + goods.campaign_limit_hour + ConstData::JAPANESE_TIMEZONE);
}

bool IsGachaInTime(const MGachaGoods::One& goods, const Date& now) {
  const UserData& user = *UserData::Get();
  // Both ends are inclusive, and a missing date leaves its side open.
  if (goods.start_date && now < *goods.start_date) return false;
  if (goods.end_date && *goods.end_date < now) return false;
  const bool hasJoined = user.CheckCampaign(goods.campaign_id) > 0;
  // Once the campaign has begun, only a positive hour limit can close the goods; before that,
  // goods tied to a campaign are refused.
  if (hasJoined ? goods.campaign_limit_hour > 0 && CampaignEnd(goods) < now : goods.campaign_id > 0)
    return false;
  const Date closing(user.game_start_time + std::int64_t{goods.time_limit_hour} * Date::HOUR +
                     ConstData::JAPANESE_TIMEZONE);
  // A limit of 0 or less means no closing time, whatever was computed above.
  return goods.time_limit_hour <= 0 || !(closing < now);
}

}  // namespace game
