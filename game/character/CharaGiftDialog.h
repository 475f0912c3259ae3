// Gives a character a present. In a duet event that may open stories.
#pragma once

#include <vector>

#include "engine/base/OrderedMap.h"
#include "game/frame/NamePage.h"

namespace game {

class CharaGiftDialog : public NamePage {
 public:
  enum class DialogType { ITEM_SELECT = 0 };
  enum class Mode { DUET = 2 };

  void SetDuetChara(int chara_id, int state) {
    m_CharaId = chara_id;
    m_State = state;
  }
  void SetMode(Mode mode) { m_Mode = mode; }
  bool IsFullScreen() const override { return false; }

  DialogType m_DialogType = DialogType::ITEM_SELECT;
  // What the present has brought: stories by kind, and what is left of the items.
  engine::OrderedMap<int, std::vector<int>> unlock_stories;
  engine::OrderedMap<int, int> use_items;

 private:
  int m_CharaId = 0, m_State = 0;
  Mode m_Mode = Mode::DUET;
};

}  // namespace game
