/*
 * Decides which goods, packs and passes the shop shows. The rows of the master data say what
 * exists and under which limits; UserData says what was bought and what is active. The lists are
 * therefore right only after the shop's replies have been stored there. Nothing is cached: each
 * call filters anew, and most lists are then sorted by priority.
 */
#include "game/shop/Offers.h"

#include "game/player/NowSubscriptionList.h"
#include "game/util/Clocks.h"
#include "game/util/Util.h"

namespace game {
namespace {

using Bought = std::shared_ptr<records::ShopBuyInfo>;

// Without a purchase record nothing is left, even for goods without a limit. A limit below 1 means
// none; with a limit of 3, two counted purchases leave one and three leave nothing.
bool IsLeft(const auto& row, const Bought& bought) {
  return bought && (row.buy_limit < 1 || CountedPurchases(row, bought) < row.buy_limit);
}

bool IsOnSale(const auto& row, const Bought& bought) {
  return IsLeft(row, bought) && bought->isActive;
}

Bought BoughtOf(const MPaymentOne& pack) {
  // The records are kept by number, the pack carries its id as text.
  return UserData::Get()->GetDiaShop(IdOf(pack));
}

template <class One, class Keep>
std::vector<Row<One>> ByPriority(std::vector<Row<One>> rows, Keep keep) {
  // Filtering comes first, so only rows that stay are sorted, the highest priority in front.
  std::erase_if(rows, [&](const Row<One>& one) { return !keep(*one); });
  return SortedBy(std::move(rows), &One::priority, std::greater<>());
}

std::vector<Row<MPaymentOne>> ValidPacks() {
  return MasterData::Get()->mPayment->GetDict(UserData::Get()->Customer());
}

// Goods for those who have just reached a rank.
bool RankTimeCheck(int rank, int hours) {
  // Either 0 means that the offer is not bound to a time.
  if (rank == 0 || hours == 0) return true;
  const std::int64_t reached = UserData::Get()->GetRankUpTime(rank);
  // A rank without a stored time fails. Both sides are on the calendar clock, and the last moment
  // still counts: reached at 12:00 with 24 hours, the offer holds up to 12:00 the next day.
  return reached > 0 && Util::JapaneseDate() <= ShopPlayer::CalendarDate(reached) + hours * Date::HOUR;
}

bool IsInCampaign(const MPaymentOne& pack) {
  if (pack.campaign_id < 1) return true;
  const std::int64_t since = UserData::Get()->CheckCampaign(pack.campaign_id);
  // No start is known for this player, so the campaign's packs stay hidden.
  if (since < 1) return false;
  return pack.campaign_limit_n < 1 ||
         Util::JapaneseDate() <= ShopPlayer::CalendarDate(since) + pack.campaign_limit_n;
}

// Goods must be active as well as left, packs only left. Passes get through without a look at
// ListId, and an unknown type is dropped.
bool IsToBeHad(const MPaymentRecommendedOne& entry) {
  const UserData& user = *UserData::Get();
  if (entry.Type == MPaymentRecommended::MPaymentRecommendedTypeITEM) {
    const auto goods = MasterData::Find(&MasterData::mPaymentItem, entry.ListId);
    return goods && goods->IsValid(user.Customer()) && IsOnSale(*goods, user.GetItemShop(goods->id));
  }
  if (entry.Type == MPaymentRecommended::MPaymentRecommendedTypeDIA) {
    const Row<MPaymentOne> pack = FindPack(entry.ListId);
    return pack && pack->IsValid(user.Customer()) && IsLeft(*pack, BoughtOf(*pack));
  }
  return entry.Type == MPaymentRecommended::MPaymentRecommendedTypeSUBSC;
}

}  // namespace

bool IsPassOnSale() {
  return Root::SUBSC_STATE_ == Root::SUBSC_STATE::START;
}

bool HasPass() {
  const auto& passes = UserData::Get()->nowSubscriptionList;
  // As long as no list of passes is there, the player counts as having none.
  return passes && passes->CheckSubscription(NowSubscriptionList::CheckSubscriptionType::OPEN);
}

int IdOf(const MPaymentOne& pack) {
  return Util::ParseInt(pack.payment_id);
}

Row<MPaymentOne> FindPack(int id) {
  return MasterData::Get()->mPayment->Get(std::to_string(id));
}

std::vector<Row<MPaymentItemOne>> GetShopItemList(int place) {
  const UserData& user = *UserData::Get();
  const MPaymentItem& table = *MasterData::Get()->mPaymentItem;
  std::vector<Row<MPaymentItemOne>> rows;
  for (const int id : table.GetType(place, user.Customer())) rows.push_back(table.Get(id));
  return ByPriority(std::move(rows), [&](const MPaymentItemOne& goods) {
    // The level check is needed besides the time check, which lets goods with a rank but no hours
    // through at once.
    return user.playerLv >= goods.rank && RankTimeCheck(goods.rank, goods.rank_n) &&
           IsOnSale(goods, user.GetItemShop(goods.id));
  });
}

std::vector<Row<MPaymentOne>> GetDiaList() {
  return ByPriority(ValidPacks(), [](const MPaymentOne& pack) {
    return pack.subscription_id < 1 && IsOnSale(pack, BoughtOf(pack));
  });
}

std::vector<Row<MPaymentOne>> GetMonthlyPassOnlyList() {
  return ByPriority(ValidPacks(), [isMember = HasPass()](const MPaymentOne& pack) {
    // Without a pass, every valid pack tied to a subscription is shown, whatever its record says;
    // holders see only those still on sale. The pass is looked up once for the whole list.
    return pack.subscription_id > 0 && (!isMember || IsOnSale(pack, BoughtOf(pack)));
  });
}

std::vector<Row<MPaymentCardOne>> GetCardList() {
  return ByPriority(MasterData::Get()->mPaymentCard->Rows(), [](const MPaymentCardOne& card) {
    // A card without an entry in the player's card shop is not offered.
    return UserData::Get()->GetCardShop(card.payment_id) != nullptr;
  });
}

std::vector<Row<MPaymentRecommendedOne>> GetRecommendList(const std::vector<int>& ids) {
  std::vector<Row<MPaymentRecommendedOne>> entries;
  for (const int id : ids) {
    const auto entry = MasterData::Find(&MasterData::mPaymentRecommended, id);
    // The order of the ids is kept, with no sorting by priority; ids that are unknown or not to be
    // had are skipped.
    if (entry && IsToBeHad(*entry)) entries.push_back(entry);
  }
  return entries;
}

std::vector<Row<MPaymentOne>> GetAllPacks() {
  return ByPriority(ValidPacks(), [](const MPaymentOne& pack) {
    // A negative limit shuts a pack out here, though IsLeft alone would take it for unlimited.
    return pack.buy_limit >= 0 && IsOnSale(pack, BoughtOf(pack)) && IsInCampaign(pack);
  });
}

Row<MPaymentOne> PackForMembers() {
  const std::vector<Row<MPaymentOne>> packs = ValidPacks();
  // The first marked pack in the table's order wins; null if there is none.
  const auto pack =
      std::ranges::find_if(packs, [](const auto& one) { return one->subscription_recommended; });
  return pack == packs.end() ? nullptr : *pack;
}

// A limit by the day is held against all purchases here.
bool IsWorthOffering(const MPaymentOne& pack) {
  const Bought bought = BoughtOf(pack);
  // Only 0 means no limit here; a negative one is never met. With a monthly reset and a limit of
  // 2, one purchase this month still passes, however many came before.
  return bought && (pack.buy_limit == 0 || (pack.reset_month ? bought->m_cnt : bought->cnt) < pack.buy_limit);
}

}  // namespace game
