// Gives goods for items.
#pragma once

#include "game/frame/NamePage.h"

namespace game {

class TradeShop : public NamePage {
 public:
  void Shortcut(int group_id) { m_ShortcutGroup = group_id; }  // begins at this counter, if it is open

 private:
  int m_ShortcutGroup = 0;
};

}  // namespace game
