/*
 * Keeps the player's gacha purchases and answers whether a goods id may be bought. Each purchase
 * is counted in a GachaInfo record with its day, and checkGachaInfo compares that count with the
 * limit in the MGachaGoods table. CheckLimitGachaInfo works from a second tally,
 * enableGachaGoods_.
 */
#include "game/gacha/data/MGachaGoods.h"
#include "game/master/MasterData.h"
#include "game/player/UserData.h"
#include "game/player/data/GachaInfo.h"
#include "game/server/calls/GachaCalls.h"

namespace game {
namespace {

Row<MGachaGoods::One> Goods(int id) {
  return MasterData::Find(&MasterData::mGachaGoods, id);
}

}  // namespace

void UserData::UpdateEnableGachaGoods(int select_id) {
  ++enableGachaGoods_[select_id];
}

void UserData::AddGachaInfo(int id) {
  if (const std::shared_ptr<GachaInfo> info = GetGachaInfo(id)) {
    ++info->LimitCnt;
    // The new stamp hides an old day from GachaResetCnt, so on a new day the reset has to run
    // before this.
    info->GetDay = Date();
  } else if (const Row<MGachaGoods::One> goods = Goods(id)) {
    gachaInfo.Set(id, std::make_shared<GachaInfo>(id, goods->gacha_id, Date(), 1));
  }
}
std::shared_ptr<GachaInfo> UserData::GetGachaInfo(int id) const {
  return gachaInfo.Get(id);
}

void UserData::GachaResetCnt() {
  const Date today;
  for (const auto& [id, info] : gachaInfo) {
    const Row<MGachaGoods::One> goods = Goods(id);
    // Zeroes the count but keeps the record, so goods that require this id stay unlocked in
    // checkGachaInfo.
    if (goods && goods->is_daily_reset && !info->GetDay.IsSameDay(today)) info->LimitCnt = 0;
  }
}

bool UserData::checkGachaInfo(int id) const {
  const Row<MGachaGoods::One> goods = Goods(id);
  if (!goods) return false;
  if (goods->require_gacha_goods_id > 0 && !GetGachaInfo(goods->require_gacha_goods_id)) return false;
  const std::shared_ptr<GachaInfo> info = GetGachaInfo(id);
  // A buy_limit below 1 means no limit. With a limit of 3, a count of 2 passes and 3 does not.
  return goods->buy_limit < 1 || (info ? info->LimitCnt : 0) < goods->buy_limit;
}

bool UserData::CheckLimitGachaInfo(int id) const {
  const Row<MGachaGoods::One> goods = Goods(id);
  if (!goods || goods->require_gacha_goods_id < 1) return true;
  const int* count = enableGachaGoods_.Find(goods->require_gacha_goods_id);
  const Row<MGachaGoods::One> required = Goods(goods->require_gacha_goods_id);
  // The required goods must be used up: a buy_limit of 3 needs a tally of 3, while 0 still needs
  // 1.
  return count && required && *count >= std::max(required->buy_limit, 1);
}

void UserData::SetInfoCeilpts(int ceilpts, int gacha_id) {
  std::shared_ptr<GachaCaseInfo>& info = gachaCaseInfo[gacha_id];
  if (!info) info = std::make_shared<GachaCaseInfo>(gacha_id, 0);
  info->ceilpts = ceilpts;
}
std::shared_ptr<GachaCaseInfo> UserData::GetInfoCeilpts(int gacha_id) const {
  return gachaCaseInfo.Get(gacha_id);
}
void UserData::SetGachaConvs(const JSON2Object& json) {
  gachaConvs = std::make_shared<DBConnect::Convs>(json);
}

void UserData::AddGachaOmakeStepItem(int id, int step) {
  gachaOmakeSteps.PutIfAbsent(id, step);
}
int UserData::GetGachaOmakeStep(int gachaGoodsId) const {
  return gachaOmakeSteps.Get(gachaGoodsId);
}
void UserData::InitGachaInfo() {
  ResetGacha();
}

GachaPurse UserData::Purse() const {
  // The lambda holds this, so the purse must not outlive the UserData.
  return {payment, coin(), friendPoint, [this](int item_id) { return HaveItemNum(item_id); }};
}

}  // namespace game
