// Reveals cards that the player has gained, one after the other.
#pragma once

#include <vector>

#include "engine/skeleton/SkeletonFigure.h"
#include "game/frame/NamePage.h"

namespace game {

class GachaEffect : public NamePage {
 public:
  struct GachaEffecList {
    GachaEffecList(int cardId, bool movie, bool gainedFirst, int before, int after)
        : isMovie(movie),
          isNew(gainedFirst || after == 0),
          CardId(cardId),
          PreBloomingCnt(before),
          AfterBloomingCnt(after) {}
    bool isMovie, isNew;
    int CardId, PreBloomingCnt, AfterBloomingCnt;
  };
  bool isTutorial = false, isFromBlooming = false, isChangeImageFlag = false, isNormalWipe = false,
       BackMode = false;
  std::vector<GachaEffecList> gachaEffecLists;

  void InitList() { gachaEffecLists.clear(); }
  void SetWipeSpine(engine::SkeletonFigure* gachaWipeSpine) {}
  void SetSelfWipeSpine() {}
};

}  // namespace game
