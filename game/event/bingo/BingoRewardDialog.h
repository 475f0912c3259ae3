// What the lines of each bingo sheet bring. It opens on the player's sheet of the chosen event.
#pragma once

#include "game/event/bingo/BingoParts.h"
#include "game/ui/DialogScene.h"
#include "game/ui/RewardIcon.h"
#include "game/ui/UIOScrollViewWrapper.h"

namespace game {

class BingoRewardDialog : public DialogScene, private bingo::LoadedSheet {
 public:
  Step Drive() override;

 private:
  struct RewardNode {
    explicit RewardNode(engine::Node& node);

    Ref<RewardIcon> IconImage;
    Ref<engine::Label> LineText, NameText, NumText, BodyText;
  };

  void InitEventData();
  void UpdateListContents();
  void UpdatePager();
  void OnNodeUpdate(const RewardNode& node, const MBingoDrop::One& reward);

  int m_EventID = 0;
  int m_SheetMax = 1;  // from this sheet on all are alike
  int m_CurrentNum = 1;
  Ref<engine::Animator> m_WindowAnim;
  UIOScrollViewWrapper m_ScrollView;
  std::vector<RewardNode> m_Nodes;
};

}  // namespace game
