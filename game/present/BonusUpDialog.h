// Whose cards have become stronger through free practice, and by how much.
#pragma once

#include "game/ui/DialogScene.h"

namespace game {

class BonusUpDialog : public DialogScene {
 public:
  void AddChara(int charaID, int beforeBonus, int afterBonus);  // in thousandths; there is room for five
  Step Drive() override;

 private:
  void SetUp() override;

  Ref<engine::Animator> _animator;
  std::vector<Ref<engine::Node>> _unitList;
  std::size_t _charaCount = 0;
};

}  // namespace game
