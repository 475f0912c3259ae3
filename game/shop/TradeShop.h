// Gives goods for items.
#pragma once

#include "game/frame/NamePage.h"

namespace game {

class TradeShop : public NamePage {
 public:
  void Shortcut(int group_id) { m_ShortcutGroup = group_id; }  // begins at this counter, if it is open
  void ShortcutEvent(int schedule_id) { m_ShortcutSchedule = schedule_id; }  // or at that of this event

 private:
  int m_ShortcutGroup = 0, m_ShortcutSchedule = 0;
};

}  // namespace game
