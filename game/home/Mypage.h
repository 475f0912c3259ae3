// The home screen: the chosen card, its words, banners and news.
#pragma once

#include "game/frame/NamePage.h"

namespace game {

class Mypage : public NameTab {
 public:
  bool IsCommonTitleActive() const override { return false; }
};

}  // namespace game
