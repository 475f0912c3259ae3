// What the panels just opened have brought: the card's values before and after, a list of the rest, or both.
#pragma once

#include <array>
#include <vector>

#include "game/card/data/SkillRoadRules.h"
#include "game/ui/DialogScene.h"

namespace game {

class SkillRoadResultDialog : public DialogScene {
 public:
  // `before` is melody, rhythm and harmony.
  void Set(int slot_id, const std::vector<Row<road::Panel>>& data_list, std::array<int, 3> before);
  Step Drive() override;

 protected:
  void SetUp() override;

 private:
  void AddPanelNode(const road::Panel& panel, int chara_id, bool showsNumber);

  Ref<engine::Animator> dialogAnim_;
  bool m_IsClosed = false;
};

}  // namespace game
