// Columns that the rewards of events share. 0 means that there is none of a kind.
#pragma once

#include "game/util/TableParts.h"

namespace game {

struct EventReward : RewardBase {
  int avatar_id = 0;
  int achievement_id = 0;

  static void Columns(auto& columns) {
    RewardBase::Columns(columns);
    columns("avatar_id", &EventReward::avatar_id)("achievement_id", &EventReward::achievement_id);
  }
};

}  // namespace game
