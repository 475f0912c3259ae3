// A battle: the active deck plays the selected node. The server has started the quest before.
#pragma once

#include "game/frame/NamePage.h"

namespace game {

class Battle : public NamePage {
 public:
  enum class Result { CONTINUE, WIN, LOSE, RETIRE, EVENT_END };
  enum class EndStatus { NORMAL, RETRY };

  int m_Status = 0;  // above 0: the Common::Status to which the player wants to go
  Result m_Result = Result::CONTINUE;
  EndStatus m_EndStatus = EndStatus::NORMAL;
};

}  // namespace game
