/*
 * Builds the requests of the gem shop, the subscriptions and the trades, and turns shop and
 * subscription replies into records. Requests carry at most a goods ID and a count. The reply
 * constructors walk named lists with the ReadList family, and a missing list gives an empty
 * vector. Some of them also fill in values that the server left at 0 or did not send.
 */
#include "game/server/calls/ShopCalls.h"

#include "game/server/ReplyLists.h"
#include "game/server/RequestBodies.h"

namespace game {

// --- Goods ---

namespace {

// The values fill Gdscnts by position, so this order must match its fields. Both the goods list
// and the line-up read their gdscnts through here.
DBConnect::Gdscnts ReadCounts(const JSON2Object& one) {
  return {one.getInt("id"), one.getInt("tol"), one.getInt("mon"), one.getInt("day")};
}

}  // namespace

Step DBConnect::GetGemGoodsList() {
  return Call(Prot::GetGemGoodsList);
}
Step DBConnect::GetGemLineUp() {
  return Call(Prot::GetGemLineUp);
}
Step DBConnect::BuyGemGoods(int gdsid, int cnt) {
  return Call(Prot::BuyGemGoods, Numbers{{"gdsid", gdsid}, {"cnt", cnt}});
}

DBConnect::GetGemGoodsListReceive::GetGemGoodsListReceive(const JSON2Object& json)
    : gdsids(ReadNumbers(json, "gdsids")),
      gdscnts(ReadList(json, "gdscnts", ReadCounts)),
      rcmdids(ReadNumbers(json, "rcmdids")) {
  // The first entry of a rank counts here: with rnk 3 sent twice, the first rchdt stays. ReadMap
  // would keep the last, and it reads only ints, while these times are longs.
  for (const JSON2Object& one : ReadObjects(json, "rchrnks")) {
    ranktime.PutIfAbsent(one.getInt("rnk"), one.getLong("rchdt"));
  }
}

DBConnect::GetGemLineUpReceive::GetGemLineUpReceive(const JSON2Object& json)
    : lineUps(ReadList(json, "lineUps", [](const JSON2Object& one) { return one.getInt("goodsID"); })),
      gdscnts(ReadList(json, "gdscnts", ReadCounts)),
      cards(ReadList(json, "cards", [](const JSON2Object& one) {
        // A card without days gets -1, which keeps it apart from one that has 0 days.
        return Card{one.getInt("id"), one.getInt("days", -1), one.getLong("resetdt")};
      })) {}

DBConnect::BuyGemGoodsRecevie::BuyGemGoodsRecevie(const JSON2Object& json)
    : pgem(json.getInt("pgem")),
      fgem(json.getInt("fgem")),
      mny(json.getInt("mny")),
      frpt(json.getInt("frpt")),
      items(ReadPairs<Items>(json, "items", "id", "qty")),
      itemaddups(ReadPairs<Itemaddups>(json, "itemaddups", "id", "addup")),
      avatarIDs(ReadNumbers(json, "avatarIDs")),
      musicIDs(ReadNumbers(json, "musicIDs")),
      posterIDs(ReadNumbers(json, "posterIDs")) {}

// --- Passes and what comes with them ---

Step DBConnect::GetSubscriptionList() {
  return Call(Prot::GetSubscriptionList);
}
// The argument goes out under the key gdsid, as in the other goods calls.
Step DBConnect::CheckSubscriptionLoginBenefit(int goodsID) {
  return Call(Prot::CheckSubscriptionLoginBenefit, Numbers{{"gdsid", goodsID}});
}
Step DBConnect::CheckSubscriptionStaminaBenefit() {
  return Call(Prot::CheckSubscriptionStaminaBenefit);
}
Step DBConnect::CheckCardLoginBenefit() {
  return Call(Prot::CheckCardLoginBenefit);
}
Step DBConnect::GetSubscriptionStatus() {
  return Call(Prot::GetSubscriptionStatus);
}

// Each bnfs entry becomes a pair of its id and cnt.
DBConnect::SubscriptionList::SubscriptionList(const JSON2Object& one)
    : gdsid(one.getInt("gdsid")),
      opndt(one.getLong("opndt")),
      lmdt(one.getLong("lmdt")),
      usinglmdt(one.getLong("usinglmdt")),
      nextmonbnfdt(one.getLong("nextmonbnfdt")),
      bnfs(ReadPairs<bnf>(one, "bnfs", "id", "cnt")) {
  // A time of 0 counts as not given, and lmdt takes its place. With lmdt 900, usinglmdt 0 and
  // nextmonbnfdt 500, the record ends with 900 and 500. This has to run after lmdt has been read.
  if (usinglmdt == 0) usinglmdt = lmdt;
  if (nextmonbnfdt == 0) nextmonbnfdt = lmdt;
}

// The benefits and the gifts come in two separate lists, benefitList and items, so an index in one
// says nothing about the other.
DBConnect::CheckSubscriptionLoginBenefitList::CheckSubscriptionLoginBenefitList(const JSON2Object& json)
    : benefitLists(ReadList(json, "benefitList",
                            [](const JSON2Object& one) { return benefitList{one.getInt("id")}; })),
      itemList(ReadList<gifts>(json, "items")) {}

DBConnect::CheckSubscriptionStaminaBenefitList::CheckSubscriptionStaminaBenefitList(const JSON2Object& json)
    : benefitLists(ReadPairs<benefitList>(json, "benefitList", "id", "cnt")) {}

DBConnect::SubscriptionStatusList::SubscriptionStatusList(const JSON2Object& json)
    : sbscstatList(ReadList(json, "sbscstatList", [](const JSON2Object& one) {
        // The server sends both flags as numbers. Only those above 0 are true, so 0 and negative
        // numbers are false.
        return SubscriptionStatus{one.getInt("gdsid"), one.getInt("expire") > 0, one.getInt("renew") > 0};
      })) {}

// --- Trades ---

Step DBConnect::GetTradeGoodsList() {
  return Call(Prot::Trade_GetTradeGoodsList);
}
Step DBConnect::TradeGoods(int goods_id, int count) {
  return Call(Prot::Trade_TradeGoods, Numbers{{"gdsid", goods_id}, {"cnt", count}});
}

}  // namespace game
