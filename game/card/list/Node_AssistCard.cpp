/*
 * Binds the parts of assist card nodes and switches them to match a card or the remove button. One
 * of two marks is picked as Hensei by the label, and SetOrganize shows it when the card's slot is
 * in the given list.
 */
#include "game/card/list/Node_AssistCard.h"

#include "game/card/list/UiCardList.h"
#include "game/player/HaveAssistCard.h"

namespace game {

Node_AssistCard::Node_AssistCard(Node& row, OrganizedLabel label) {
  for (int n = 1; n <= UiAssistCardList::NODE_NUM; ++n)
    nodes.emplace_back(*row.Need(Format("Node_AssistCard_{0}", n)), label);
}

NodeAssistCardOne::NodeAssistCardOne(Node& node, AssistOrganizedLabel label)
    : CardCell(node, "card", "imgctl_frame"),
      InstrumentIcon(node.Need<ImageControl>("Attr")),
      CampaignAnim(node.Need<Animator>("TopStatus")),
      Hangen(node.Need("TopStatus/hangen")),
      LvObject(node.Need("level")),
      Lv(node.Need<Label>("level/txt_level_1")) {
  SetLabel(label);
}

void NodeAssistCardOne::SetLabel(AssistOrganizedLabel label) {
  const Ref<Node> mark =
      tf->Need(label == AssistOrganizedLabel::SET ? "TopStatus/settei" : "TopStatus/hensei");
  // Hides the old mark when the label changes. The new one keeps its state until SetHenseiDraw or
  // SetOrganize sets it.
  if (mark != Hensei) Show(std::exchange(Hensei, mark), false);
}

void NodeAssistCardOne::SetLvNum(int NowLv, int MaxLv) {
  Lv->SetText(Format("Lv<size=7> </size>{0}/{1}", NowLv, MaxLv));
}

void NodeAssistCardOne::SetOrganize(const std::vector<int>* slots, const HaveAssistCard* card) {
  // The animator is stopped before the scale is reset, since a running animation could overwrite
  // it.
  CampaignAnim->SetEnabled(false);
  Hensei->SetLocalScale(1);
  SetHenseiDraw(slots && card && std::ranges::count(*slots, card->slot_) > 0);
  Show(Hangen, false);
}

void NodeAssistCardOne::SetRemoveDraw(bool isRemove) {
  ShowRemove(isRemove);
  Show(InstrumentIcon, !isRemove);
  Show(LvObject, !isRemove);
  if (isRemove) SetOrganize(nullptr);
}

void NodeAssistCardOne::SetCampaignSpeed(float speed) {
  if (CampaignAnim->Enabled()) CampaignAnim->SetSpeed(speed);
}

}  // namespace game
