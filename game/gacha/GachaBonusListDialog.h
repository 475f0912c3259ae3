// The bonuses that the draws of a case bring step by step, and which of them the player has had.
#pragma once

#include <string>
#include <utility>
#include <vector>

#include "game/gacha/data/MGachaGoods.h"
#include "game/gacha/data/MGachaOmake.h"
#include "game/ui/DialogScene.h"
#include "game/ui/UIOScrollViewWrapper.h"

namespace engine {
class Label;
}

namespace game {

class ImageControl;

class GachaBonusListDialog : public DialogScene {
 public:
  int SetGachaCase(int gachaCaseId);  // gives the number of rows
  Step Drive() override;

 protected:
  void SetUp() override;

 private:
  struct Bonus {
    bool IsLast() const;  // which comes again and again
    bool IsReached() const;

    int goods_id;
    Row<MGachaOmake::One> row;
  };
  struct BonusNode {
    explicit BonusNode(engine::Node& row);
    Ref<engine::RawImage> m_Icon;
    Ref<ImageControl> m_Rarity;
    Ref<engine::Node> m_Get;
    Ref<engine::Label> m_NumText, m_DetailText, m_NameText;
  };
  struct Words {
    std::string name, number;
  };

  Step CreateScroll();
  void SetNode(BonusNode& node, const Bonus& bonus);
  Words ShowReward(BonusNode& node, const MGachaOmake::One& reward);

  Ref<engine::Animator> m_WindowAnim;
  std::vector<Bonus> m_GachaOmakeList;
  UIOScrollViewWrapper m_RewardScrollView;
  std::vector<BonusNode> m_Nodes;
};

}  // namespace game
