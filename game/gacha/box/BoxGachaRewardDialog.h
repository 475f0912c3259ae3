// The prizes of all boxes of an event, a box a page.
#pragma once

#include <vector>

#include "game/event/data/MEventSchedule.h"
#include "game/gacha/data/MBoxGachaDrop.h"
#include "game/ui/DialogScene.h"
#include "game/ui/UIOScrollViewWrapper.h"

namespace game {

class BoxGachaRewardDialog : public DialogScene {
 public:
  void SetEvent(const Row<MEventSchedule::One>& eventSchedule);
  Step Drive() override;

 private:
  struct RewardNode {
    explicit RewardNode(engine::Node& row) : parts(row.Need("window_005_a")) {}
    Ref<engine::Node> parts;
  };

  void SetUp() override;
  void UpdateListContents();
  void UpdatePager();
  void OnNodeUpdate(const engine::Node& row, const Row<MBoxGachaDropOne>& drop);
  std::string RemainText(const MBoxGachaDropOne& drop) const;

  int m_EventId = 0;
  int m_SheetNum = 1;    // the player's box
  int m_SheetMax = 1;    // all later ones hold the same
  int m_CurrentNum = 1;  // the one that is shown
  std::vector<Row<MBoxGachaDropOne>> m_BoxGachaDrops;
  Ref<engine::Animator> m_WindowAnim;
  std::vector<RewardNode> Nodes;
  UIOScrollViewWrapper ScrollView;
};

}  // namespace game
