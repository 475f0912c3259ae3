// The bus that brings the cards of a draw.
#pragma once

#include <vector>

#include "engine/skeleton/SkeletonFigure.h"
#include "game/frame/NamePage.h"

namespace game {

class DrawGachaEffect : public NamePage {
 public:
  enum class GACHAS { GACHA10 = 10, GACHA30 = 30 };
  bool isMoiveFlag = false;
  void InitGachaCards() {}
  void SetWipeSpine(engine::SkeletonFigure* gachaWipeSpine) {}
  void SetGachaType(GACHAS seats) {}
  void AddGachaCards(int CardId, int DummyRarity) {}
};

}  // namespace game
