// The quests in which an item is found.
#pragma once

#include "game/frame/NamePage.h"

namespace game {

class ItemQuestList : public NamePage {
 public:
  // The growth screen from which it is opened.
  class Host {
   public:
    virtual ~Host() = default;
    virtual void ShowSeparateBg(bool isShown) = 0;
    virtual void UpdatePanelState() = 0;
  };

  void Set(int, int, bool, SimpleFunc) {}
  void SetCardScene(Ref<Host>) {}
};

}  // namespace game
