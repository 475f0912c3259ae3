// Columns that everything which holds several things at once shares. 0 means that there is none of a kind.
#pragma once

#include "game/util/TableParts.h"

namespace game {

struct ShopContents : RewardBase {
  int fp = 0;
  int avatar_id = 0;
  int gallerybgm_id = 0;
  int poster_id = 0;

  static void Columns(auto& columns) {
    RewardBase::Columns(columns);
    columns("fp", &ShopContents::fp)("avatar_id", &ShopContents::avatar_id);
    columns("gallerybgm_id", &ShopContents::gallerybgm_id)("poster_id", &ShopContents::poster_id);
  }
};

}  // namespace game
