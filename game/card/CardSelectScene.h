// The player's cards, to pick one of them. The pick is left in selectPracticeCardSlot_.
#pragma once

#include <string>

#include "game/frame/NamePage.h"

namespace game {

class CardSelectScene : public NameTab {
 public:
  std::string TitleName;
  int storyType = 0;  // whose stories are marked when they are new
  bool bHideCharaSort = false;
  bool bCommonAction = false;  // it moves the header's title by itself
  bool BackDrawFlag = false;   // over a ground of its own
  int draw_chara_id = 0;       // whose cards; 0 for all

  Step Drive() override;
};

}  // namespace game
