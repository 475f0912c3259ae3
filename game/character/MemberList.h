// The members, to pick one of them.
#pragma once

#include "game/frame/NamePage.h"

namespace game {

class MemberList : public NamePage {
 public:
  int StoryType_ = 0;        // whose stories are marked when they are new
  bool IsStoryMode = false;  // also those of whom only a card is known
  int StatusValue = 0;       // a Common::Status: where the player wants to go
  int selectedCharaID = 0;   // 0 for nobody

  Step Drive() override;
};

}  // namespace game
