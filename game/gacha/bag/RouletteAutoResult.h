// What many turns of a wheel have brought.
#pragma once

#include <vector>

#include "game/frame/NamePage.h"
#include "game/gacha/data/MItemGachaDrop.h"

namespace game {

class RouletteAutoResult : public NamePage {
 public:
  struct Spin {
    int m_GetPrize = 0;                     // 1 to 8
    int m_BeforeLine = 0, m_AfterLine = 0;  // complete lines of the sheet
  };
  void SetReward(int sheetNum, std::vector<Spin> rouletteResult, int chara_id, int sd_id) {}
  void SetReward(std::vector<Row<MItemGachaDrop::One>> drops, int chara_id, int sd_id) {}
  void SetItemGachaId(int id) {}
};

}  // namespace game
