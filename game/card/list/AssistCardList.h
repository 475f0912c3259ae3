// The player's assist cards, or some assist card ids, to choose one.
#pragma once

#include "game/card/list/CardListScene.h"
#include "game/card/list/Node_AssistCard.h"

namespace game {

class AssistCardList : public CardListScene<AssistCardList> {
 public:
  bool isSelectCardFlag = false;  // the card to be replaced stands first
  bool isSelectListFlag = false;  // shows the ids of SetCardIdList, and hands one of them back
  AssistOrganizedLabel OrganizedLabel = AssistOrganizedLabel::ORGANIZED;

  AssistCardList& AddDeckRangeAllDecks();
  void SetSelectCardFlag(bool flag) { isSelectCardFlag = flag; }
  void SetSelectListFlag(bool flag) { isSelectListFlag = flag; }
  void SetOrganizedLabel(AssistOrganizedLabel label) { OrganizedLabel = label; }

 private:
  bool IsIdList() const override { return isSelectListFlag; }
  int FirstSlot() const override { return isSelectCardFlag && !isSelectListFlag ? m_ExchangeSlot : 0; }
  void InitCardStep() override;
  void UpdateCardList() override;
  void ShowRows() override;
  void DrawEntry(NodeAssistCardOne& node, const CardTypeSlot& entry);
  const char* SortSound() const override;
  void FlipOrder() override;
  Step SortStep() override;
  Step CardDetailStep() override;
  Step DecidedStep() override { return Leave(); }

  std::vector<Node_AssistCard> node_AssistCard;
};

}  // namespace game
