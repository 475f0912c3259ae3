#include "game/server/DBConnect.h"

namespace game {

Step DBConnect::GetGachaGoodsList(int conv) {
  return Call(Prot::Get_GachaGoodsList, [=](JSON2Object& body) { body.putInt("conv", conv); });
}

Step DBConnect::RunItemGacha(int id, int cnt) {
  return Call(Prot::Run_ItemGacha, [=](JSON2Object& body) {
    body.putInt("gachaGroupID", id);
    body.putInt("cnt", cnt);
  });
}

}  // namespace game
