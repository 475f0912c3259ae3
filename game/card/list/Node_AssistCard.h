// An assist card in a list, and a row of five (Prefab/Card/Node_AssistCard).
#pragma once

#include <vector>

#include "engine/animation/Animator.h"
#include "engine/ui/Label.h"
#include "game/card/list/CardCell.h"

namespace game {

class HaveAssistCard;

enum class AssistOrganizedLabel { ORGANIZED = 0, SET = 1 };  // the mark of a card that is in a deck

class NodeAssistCardOne : public CardCell {
 public:
  NodeAssistCardOne(Node& node, AssistOrganizedLabel label);

  void SetLabel(AssistOrganizedLabel label);
  void SetInstrumentIcon(int index) { InstrumentIcon->Change(index); }  // from 0
  void SetLvNum(int NowLv, int MaxLv);
  void SetHenseiDraw(bool isShown) { Show(Hensei, isShown); }
  void SetOrganize(const std::vector<int>* slots, const HaveAssistCard* card = nullptr);
  void SetRemoveDraw(bool isRemove);
  void Play_CampaignAnim() { SetCampaignSpeed(1); }
  void Pause_CampaignAnim() { SetCampaignSpeed(0); }

 private:
  void SetCampaignSpeed(float speed);

  Ref<ImageControl> InstrumentIcon;
  Ref<engine::Animator> CampaignAnim;
  Ref<Node> Hensei, Hangen, LvObject;
  Ref<engine::Label> Lv;
};

struct Node_AssistCard {
  using OrganizedLabel = AssistOrganizedLabel;
  using NodeAssistCardOne = game::NodeAssistCardOne;
  explicit Node_AssistCard(engine::Node& row, OrganizedLabel label = OrganizedLabel::ORGANIZED);

  std::vector<NodeAssistCardOne> nodes;
};

}  // namespace game
