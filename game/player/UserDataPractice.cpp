#include "game/master/MasterData.h"
#include "game/player/FreePracticeData.h"
#include "game/player/UserData.h"
#include "game/practice/data/MFreePracticeMenu.h"

namespace game {

void UserData::LoadStartFreePracticeResponse(const JSON2Object& json) {
  UpdateStamina(json);
}

void UserData::LoadFinishFreePracticeResponse(const JSON2Object& json) {
  playerLv = json.getInt("rnk");
  playerExp = json.getInt("exp");
  UpdateStamina(json);
  if (const auto menu = MasterData::Find(&MasterData::mFreePracticeMenu, FreePracticeData::Get()->MenuID))
    m_HaveBattleBgm.Update(menu->BgmID, json.getInt("afbgmexp"));
  SetMoney(json.getInt("mny"));
  SetMc(json.getInt("fgem"));
  SetItems(json);
}

void UserData::LoadReduceTimeFreePracticeResponse(const JSON2Object& json) {
  SetItems(json);
}

}  // namespace game
