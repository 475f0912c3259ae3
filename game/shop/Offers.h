// What the shop offers this player now, each list in the order in which it is shown.
#pragma once

#include <memory>
#include <vector>

#include "game/player/data/Shops.h"
#include "game/shop/data/MPayment.h"
#include "game/shop/data/MPaymentCard.h"
#include "game/shop/data/MPaymentItem.h"
#include "game/shop/data/MPaymentRecommended.h"

namespace game {

bool IsPassOnSale();
bool HasPass();

int IdOf(const MPaymentOne& pack);
Row<MPaymentOne> FindPack(int id);

// The purchases that the limit of goods or of a pack counts.
int CountedPurchases(const auto& row, const std::shared_ptr<records::ShopBuyInfo>& bought) {
  if (!bought) return 0;
  return row.reset_day ? bought->d_cnt : row.reset_month ? bought->m_cnt : bought->cnt;
}

struct ShopPlace {
  static constexpr int SPECIAL = 1, ITEM = 2;
};

// The tabs of the shop
std::vector<Row<MPaymentItemOne>> GetShopItemList(int place);
std::vector<Row<MPaymentOne>> GetDiaList();
std::vector<Row<MPaymentOne>> GetMonthlyPassOnlyList();  // whoever has no pass sees all that it would bring
std::vector<Row<MPaymentCardOne>> GetCardList();
std::vector<Row<MPaymentRecommendedOne>> GetRecommendList(const std::vector<int>& ids);  // those to be had

// The window behind the header's jewels lists the members' packs among the others.
std::vector<Row<MPaymentOne>> GetAllPacks();

// What the home screen recommends to members once a month.
Row<MPaymentOne> PackForMembers();
bool IsWorthOffering(const MPaymentOne& pack);

}  // namespace game
