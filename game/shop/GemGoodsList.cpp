#include "game/shop/GemGoodsList.h"

#include "game/server/calls/ShopCalls.h"

namespace game {

Step FetchGemGoodsList() {
  const JSON2Object json = co_await Checked(DBConnect::Get()->GetGemGoodsList());
  const DBConnect::GetGemGoodsListReceive reply(json);
  UserData& user = *UserData::Get();
  user.InitItemShop();
  for (const int goods : reply.gdsids) user.SetItemShop_(goods, 0, 0, 0, false);
  for (const auto& count : reply.gdscnts) user.SetItemShop_(count.id, count.tol, count.mon, count.day, false);
  for (const int goods : reply.gdsids) user.SetItemShopFlag_(goods, true);
  user.LoadRankUpTimeDB(json);
}

}  // namespace game
