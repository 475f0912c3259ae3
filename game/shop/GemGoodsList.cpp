/*
 * Copies replies of the server into UserData, from which the lists of offers are later built. Each
 * step waits for its reply before it resets a list, so the old list stays while the call is under
 * way. Rows come first, then counts, then the marks for what is on sale.
 */
#include "game/shop/GemGoodsList.h"

#include "game/frame/SceneBase.h"
#include "game/player/Tutorial.h"
#include "game/server/calls/ShopCalls.h"
#include "game/shop/data/ShopPlayer.h"

namespace game {

Step FetchGemGoodsList(std::vector<int>* recommended) {
  const JSON2Object json = co_await Checked(DBConnect::Get()->GetGemGoodsList());
  const DBConnect::GetGemGoodsListReceive reply(json);
  UserData& user = *UserData::Get();
  user.InitItemShop();
  // Goods never bought have no count in the reply, so each one on sale first gets a row of zeros.
  for (const int goods : reply.gdsids) user.SetItemShop_(goods, 0, 0, 0, false);
  for (const auto& count : reply.gdscnts) user.SetItemShop_(count.id, count.tol, count.mon, count.day, false);
  // With 5 on sale and counts for 5 and 7, both get a row but only 5 is flagged.
  for (const int goods : reply.gdsids) user.SetItemShopFlag_(goods, true);
  user.LoadRankUpTimeDB(json);
  if (recommended) *recommended = reply.rcmdids;
}

Step FetchGemLineUp() {
  const DBConnect::GetGemLineUpReceive reply(co_await Checked(DBConnect::Get()->GetGemLineUp()));
  UserData& user = *UserData::Get();
  user.InitDiaShop();
  for (const int pack : reply.lineUps) user.SetDiaShop_(pack, 0, 0, 0, false);
  for (const auto& count : reply.gdscnts) user.SetDiaShop_(count.id, count.tol, count.mon, count.day, false);
  for (const int pack : reply.lineUps) user.SetDiaShopFlag_(pack, true);
  user.CardShop_ = {};
  for (const auto& card : reply.cards) {
    UserData::ShopCardInfo info{card.id, card.days, {}};
    // Without a reset time ResetTime stays empty.
    if (card.resetdt > 0) info.ResetTime = ShopPlayer::CalendarDate(card.resetdt);
    user.CardShop_[card.id] = std::make_shared<UserData::ShopCardInfo>(info);
  }
}

Step FetchPostersOnce() {
  UserData& user = *UserData::Get();
  // While the tutorial seals the posters nothing is asked, so a later call can still load them.
  if (user.m_IsLoadOpenPosterList || Tutorial::SealPoster()) co_return;
  user.LoadOpenPosterDB(co_await Checked(Connecting(DBConnect::Get()->GetPosterList())));
}

}  // namespace game
