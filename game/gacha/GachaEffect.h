// Reveals cards that the player has gained, one after the other.
#pragma once

#include <vector>

#include "game/frame/NamePage.h"

namespace game {

class GachaEffect : public NamePage {
 public:
  struct GachaEffecList {
    int card_id = 0;
    bool isMovie = false;
    bool isNew = false;
    int prevLimitOver = -1;
    int newLimitOver = 0;
  };

  bool isTutorial = false;
  std::vector<GachaEffecList> gachaEffecLists;

  void InitList() { gachaEffecLists.clear(); }
  void SetSelfWipeSpine() { m_SelfWipe = true; }  // its own animation hides the change

 private:
  bool m_SelfWipe = false;
};

}  // namespace game
