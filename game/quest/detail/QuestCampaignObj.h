// The badges of running campaigns on a panel of a map. The panel holds "LpCamp", "DropCamp",
// "DropPracticeCamp", "DropSkillRoadCamp", "DropPlusCamp", "CoinCamp" and "ExpCamp", each with a "Text".
#pragma once

#include <vector>

#include "engine/base/Callable.h"
#include "engine/scene/Node.h"

namespace engine {
class Label;
}

namespace game {

class QuestCampaignObj {
 public:
  // Whether the badge shows: a GENERALCAMPAIGN_TYPE, a DROPITEM_TYPE and an EXP_TYPE.
  using CheckUpdate = engine::Callable<bool(int type, int dropItemType, int expType)>;

  explicit QuestCampaignObj(engine::Node* panel);

  void Update(int questType, int stageID);
  void Update(const CheckUpdate& checkUpdate);  // without one all badges hide

  static bool IsLive(int questType, int stageID, int type, int dropItemType, int expType);

 private:
  struct Badge {
    engine::Ref<engine::Node> rect;
    engine::Ref<engine::Label> text;
  };

  std::vector<Badge> m_Badges;
};

}  // namespace game
