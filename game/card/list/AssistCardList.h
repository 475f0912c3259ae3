// The player's assist cards, or some assist card ids, to choose one.
#pragma once

#include "game/card/list/CardListScene.h"

namespace game {

enum class AssistOrganizedLabel { ORGANIZED = 0, SET = 1 };  // the mark of a card that is in a deck

class AssistCardList : public CardListScene<AssistCardList> {
 public:
  bool isSelectCardFlag = false;  // the card to be replaced stands first
  bool isSelectListFlag = false;  // shows the ids of SetCardIdList, and hands one of them back
  AssistOrganizedLabel OrganizedLabel = AssistOrganizedLabel::ORGANIZED;

  AssistCardList& AddDeckRangeAllDecks();
  void SetSelectCardFlag(bool flag) { isSelectCardFlag = flag; }
  void SetSelectListFlag(bool flag) { isSelectListFlag = flag; }
  void SetOrganizedLabel(AssistOrganizedLabel label) { OrganizedLabel = label; }
};

}  // namespace game
