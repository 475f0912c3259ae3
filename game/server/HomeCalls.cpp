#include "game/server/DBConnect.h"

namespace game {

Step DBConnect::GetHomeInfo() {
  return Call(Prot::Get_HomeInfo);
}

}  // namespace game
