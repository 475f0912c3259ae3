// The fare of one node on the map. Below the node lie "Lp/LpText", and for fares that a campaign lowers
// "Lp_First" (with "FirstText" and "LpText"), "Lp_Limit_1" and "Lp_Limit_2" (with "LimitText" and "LpText").
#pragma once

#include <string>

#include "engine/scene/Node.h"
#include "game/quest/data/MMainQuestArea.h"

namespace engine {
class Label;
}

namespace game {

class QuestPointCampaign {
 public:
  QuestPointCampaign(engine::Node* point, Row<MMainQuestArea::One> questArea);

  void Update();

 private:
  // A lowered fare and why it is lower.
  struct Offer {
    Offer(const engine::Node& point, const char* name, const char* reason);
    void Show(const std::string& why, int fare) const;

    engine::Ref<engine::Node> obj;
    engine::Ref<engine::Label> reasonText, lpText;
  };

  engine::Ref<engine::Label> LP_Text;
  Offer m_First, m_LimitSmall, m_LimitLarge;
  Row<MMainQuestArea::One> QuestArea;
};

}  // namespace game
