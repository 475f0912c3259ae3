// The cards that have bloomed in a draw, and the items that came in place of those that could not.
#pragma once

#include <memory>
#include <vector>

namespace game {

class HaveCard;

struct BloomingDialogList {
  std::vector<std::shared_ptr<HaveCard>> cards;  // one for each card id
  std::vector<int> BloomingUp, card_index;       // of each card: how far it had bloomed; the caller's number
  std::vector<int> item_ids, item_cnts;

  void Clear() { *this = {}; }
  void copy(const BloomingDialogList& bloomingDialogList) { *this = bloomingDialogList; }
  void addCard(std::shared_ptr<HaveCard> card, int BloomingCnt, int index);  // a card counts once
  void addItem(int item_id, int item_cnt, int index);                        // adds up by item
  int CardPreBlooming(int index) const;                                      // 0 when it is not there
};

}  // namespace game
