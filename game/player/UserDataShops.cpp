#include <algorithm>

#include "game/master/MasterData.h"
#include "game/player/LocalSave.h"
#include "game/player/UserData.h"
#include "game/player/data/TradeItemList.h"
#include "game/server/ReplyLists.h"
#include "game/shop/data/MPaymentItem.h"
#include "game/shop/data/MTradeGoods.h"
#include "game/shop/data/MTradeGroup.h"
#include "game/util/Clocks.h"

namespace game {

// --- The item shop ---

bool UserData::IsShopOpened() const {
  return true;
}

ShopPlayer UserData::Customer() const {
  return {.game_start_time = game_start_time,
          .CheckCampaign = [this](int campaign_id) { return CheckCampaign(campaign_id); },
          .GetRankUpTime = [this](int rank) { return GetRankUpTime(rank); },
          .GetItemShop = [this](int goods_id) -> ShopPurchases {
            const std::shared_ptr<ShopBuyInfo> bought = GetItemShop(goods_id);
            if (!bought) return {};
            return {bought->cnt, bought->m_cnt, bought->d_cnt};
          }};
}

void UserData::InitItemShop() {
  for (const auto& [id, bought] : ItemShop_) bought->isActive = false;
}
void UserData::SetItemShop_(int id, int cnt, int m_cnt, int d_cnt, bool isActive) {
  std::shared_ptr<ShopBuyInfo>& bought = ItemShop_[id];
  if (!bought) bought = std::make_shared<ShopBuyInfo>();
  *bought = {id, cnt, m_cnt, d_cnt, isActive, Util::JapaneseDate()};
}
void UserData::SetItemShopFlag_(int id, bool isActive) {
  if (const std::shared_ptr<ShopBuyInfo> bought = GetItemShop(id)) bought->isActive = isActive;
}
std::shared_ptr<records::ShopBuyInfo> UserData::GetItemShop(int id) const {
  return ItemShop_.Get(id);
}
int UserData::GetItemShopLimit(int id, bool isMon, bool isDay) const {
  const std::shared_ptr<ShopBuyInfo> bought = GetItemShop(id);
  if (!bought) return 0;
  if (isDay) return bought->d_cnt;
  return isMon ? bought->m_cnt : bought->cnt;
}

void UserData::AddItemShop(int id, int add) {
  const std::shared_ptr<ShopBuyInfo> bought = GetItemShop(id);
  if (!bought) return SetItemShop_(id, add, add, add, true);
  const Date now = Util::JapaneseDate();
  const Date last = bought->FirstTime.value_or(now);
  if (last.Month() != now.Month()) {
    bought->m_cnt = bought->d_cnt = 0;
  } else if (last.Day() != now.Day()) {
    bought->d_cnt = 0;
  }
  bought->FirstTime = now;
  bought->cnt += add;
  bought->m_cnt += add;
  bought->d_cnt += add;
}

// --- Packs of jewels, and passes for a number of days ---

void UserData::InitDiaShop() {
  for (const auto& [id, bought] : DiaShop_) bought->isActive = false;
}
void UserData::SetDiaShop_(int id, int cnt, int m_cnt, int d_cnt, bool isActive) {
  DiaShop_[id] = std::make_shared<ShopBuyInfo>(ShopBuyInfo{id, cnt, m_cnt, d_cnt, isActive, {}});
}
void UserData::SetDiaShopFlag_(int id, bool isActive) {
  if (const std::shared_ptr<ShopBuyInfo> bought = GetDiaShop(id)) bought->isActive = isActive;
}
std::shared_ptr<records::ShopBuyInfo> UserData::GetDiaShop(int id) const {
  return DiaShop_.Get(id);
}
std::shared_ptr<records::ShopCardInfo> UserData::GetCardShop(int id) const {
  return CardShop_.Get(id);
}

// --- Marks of goods that the player has seen ---

void UserData::LoadShopCheckFlag() {
  m_ShopCheckFlagSet = LocalSave::LoadShopCheckFlag();
}
void UserData::SaveShopCheckFlag() const {
  LocalSave::SaveShopCheckFlag(m_ShopCheckFlagSet);
}
std::set<records::ShopCheckFlag> UserData::GetShopCheckFlagSet() const {
  return m_ShopCheckFlagSet;
}
void UserData::AddShopCheckFlag(const ShopCheckFlag& flag) {
  m_ShopCheckFlagSet.insert(flag);
}
void UserData::AddShopCheckFlag(const std::vector<ShopCheckFlag>& flags) {
  m_ShopCheckFlagSet.insert(flags.begin(), flags.end());
}
bool UserData::AnyNewShopGoods(const ShopCheckFlag& flag) const {
  return !m_ShopCheckFlagSet.contains(flag);
}
bool UserData::AnyNewShopGoods(const std::vector<ShopCheckFlag>& flags) const {
  return std::ranges::any_of(flags, [this](const ShopCheckFlag& flag) { return AnyNewShopGoods(flag); });
}
bool UserData::AnyNewShopGoods() const {
  const std::shared_ptr<MPaymentItem> shop = MasterData::Get()->mPaymentItem;
  return shop && AnyNewShopGoods(shop->Rows());
}

// Goods with a limit are new only when the server has counted them.
bool UserData::AnyNewShopGoods(const std::vector<Row<MPaymentItemOne>>& goods) const {
  const ShopPlayer customer = Customer();
  return std::ranges::any_of(goods, [&](const Row<MPaymentItemOne>& one) {
    if (!one->IsValid(customer)) return false;
    const bool isLeft =
        one->buy_limit < 1 || (GetItemShop(one->id) &&
                               GetItemShopLimit(one->id, one->reset_month, one->reset_day) < one->buy_limit);
    return isLeft && AnyNewShopGoods(ShopCheckFlag{PaymentType::ITEM, one->id});
  });
}

// --- Trades ---

void UserData::LoadTradeItemDB(const JSON2Object& json) {
  m_TradeItemList->LoadDB(json);
  m_LastUpdateTradeDate = Util::JapaneseDate();
}

// The server's counts begin anew at midnight, on Mondays at five and whenever something opens or closes.
bool UserData::m_IsLoadTradeItem() const {
  constexpr int MONDAY = 1, BEGIN_OF_DAY = 5;
  if (!m_LastUpdateTradeDate) return false;
  const Date& last = *m_LastUpdateTradeDate;
  const Date now = Util::JapaneseDate();
  if (now < last || !now.IsSameDay(last)) return false;
  if (now.Week() == MONDAY && last.Hour() < BEGIN_OF_DAY && now.Hour() >= BEGIN_OF_DAY) return false;
  const auto isPassed = [&](const Date& date) { return last < date && date <= now; };
  const auto hasChanged = [&](const TradeDates* dates) {
    return dates && (std::ranges::any_of(dates->m_StartDateList, isPassed) ||
                     std::ranges::any_of(dates->m_EndDateList, isPassed));
  };
  const MasterData* tables = MasterData::Get();
  return !hasChanged(tables->mTradeGroup.get()) && !hasChanged(tables->mTradeGoods.get());
}

int UserData::TradeCount(int goods_id, int reset_type) const {
  return m_TradeItemList->TradeCount(goods_id, reset_type);
}
void UserData::AddTradeCount(int goods_id, int count, int reset_type) {
  m_TradeItemList->AddCount(goods_id, count, reset_type);
}

engine::Step UserData::UpdateTradeDB(JSON2Object json) {
  SetItems(json);
  LoadAddGiftsDB(json);
  for (const JSON2Object& story : ReadObjects(json, "unlockedStories")) {
    OpenStory(story.getInt("type"), story.getInt("id"), false);
  }
  for (const int id : ReadNumbers(json, "avatarIDs")) co_await AddAvatarWithConnectCheck(id);
  for (const int id : ReadNumbers(json, "bgIDs")) AddMypageBg(id);
  AddPosters(ReadNumbers(json, "posterIDs"));
  if (json.has("mny")) SetMoney(json.getInt("mny"));
}

}  // namespace game
