// Large banners, once after signing in.
#pragma once

#include "game/frame/NamePage.h"
#include "game/home/data/MypageBanner.h"

namespace game {

class BigBannerDialog : public NamePage {
 public:
  std::vector<Row<MypageBanner::One>> m_BigBannerList;  // to be shown
  int m_JumpIndex = -1;                                 // the one that the player follows
};

}  // namespace game
