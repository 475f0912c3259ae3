/*
 * Sends the requests for draws, ceiling points and draw history, and turns replies into records. A
 * draw goes out through Call with its ids and, for draws by goods id, a 64-bit time. The history
 * JSON goes to ReceiveGachaHistory, which replaces the list that DBConnect holds.
 */
#include "game/server/calls/GachaCalls.h"

#include "game/server/ReplyLists.h"
#include "game/server/RequestBodies.h"

namespace game {

Step DBConnect::GetGachaGoodsList(int conv) {
  return Call(Prot::Get_GachaGoodsList, Numbers{{"conv", conv}});
}
Step DBConnect::RunGacha(int gachaGoodsID, std::int64_t SvrUnixTime, int sbscgdsid, int bnfid, int cnt) {
  return Call(Prot::Run_Gacha, [=](JSON2Object& body) {
    Numbers{{"gachaGoodsID", gachaGoodsID}, {"sbscgdsid", sbscgdsid}, {"bnfid", bnfid}}(body);
    body.putLong("date", SvrUnixTime);
    body.putInt("cnt", cnt);
  });
}
Step DBConnect::UseCeilingPoint(int gachaID, int gachaDropID) {
  return Call(Prot::Use_CeilingPoint, Numbers{{"gachaID", gachaID}, {"gachaDropID", gachaDropID}});
}
Step DBConnect::RunSelectGacha(int gachaGoodsID, int gachaDropIDs, std::int64_t SvrUnixTime) {
  return Call(Prot::Run_SelectGacha, [=](JSON2Object& body) {
    Numbers{{"gachaGoodsID", gachaGoodsID}, {"gachaDropID", gachaDropIDs}}(body);
    body.putLong("date", SvrUnixTime);
  });
}
Step DBConnect::RunItemGacha(int id, int cnt) {
  return Call(Prot::Run_ItemGacha, Numbers{{"gachaGroupID", id}, {"cnt", cnt}});
}

Step DBConnect::GetGachaHistorys() {
  return Call(Prot::Get_GachaHistoties);
}
// A new list is built on each call and nothing is appended. Whoever still shares the old pointer
// keeps the old entries.
void DBConnect::ReceiveGachaHistory(const JSON2Object& json) {
  gachaHistorys = std::make_shared<List<GachaHistorys>>(ReadList<GachaHistorys>(json, "executedList"));
}

// date is made from the member dt, so dt must be declared before date in the class: members are
// initialised in the order of declaration, not in the order written here.
DBConnect::GachaHistorys::GachaHistorys(const JSON2Object& one)
    : gchgdsid(one.getInt("gchgdsid")),
      dt(one.getLong("dt")),
      drops(ReadList(one, "drops",
                     [](const JSON2Object& drop) {
                       // The values are matched to Drops by position, so this order has to follow
                       // its fields; a swap of two numbers would still compile.
                       return Drops{drop.getInt("cdid"), drop.getInt("itid"), drop.getInt("itqty"),
                                    drop.getInt("mny")};
                     })),
      date(std::int64_t{dt}) {}

DBConnect::Ceilpts::Ceilpts(const JSON2Object& json)
    : gchid(ReadColumn(json, "ceilpts", "gchid")), pt(ReadColumn(json, "ceilpts", "pt")) {}

// mny occurs at two levels: once inside each conversion and once at the top of the reply, where it
// becomes after_mny.
GachaConvs::GachaConvs(const JSON2Object& json)
    : list(ReadList(json, "convs",
                    [](const JSON2Object& one) {
                      return One{one.getInt("gchid"), one.getInt("pt"), one.getInt("mny")};
                    })),
      after_mny(json.getInt("mny")) {}

}  // namespace game
