// A concert: the active concert deck plays the selected node, or a concert is played again by its id.
#pragma once

#include "game/frame/NamePage.h"

namespace game {

class Concert : public NamePage {
 public:
  enum class Result { CONTINUE, WIN, LOSE, EVENT_END };

  void SetTargetConcert(int concert_id, bool resultSkipCancel, bool isDebugMode) {}

  Result m_Result = Result::CONTINUE;
};

}  // namespace game
