/*
 * Keeps the cards and the items of a draw in parallel lists, where one position means the same
 * card or item in each, so additions have to extend them together.
 */
#include "game/gacha/effect/BloomingDialogList.h"

#include <algorithm>

#include "game/player/HaveCard.h"

namespace game {

void BloomingDialogList::addCard(std::shared_ptr<HaveCard> card, int BloomingCnt, int index) {
  const auto isSame = [&](const auto& listed) { return listed->card_id == card->card_id; };
  // The null test comes first, since isSame reads card->card_id.
  if (!card || std::ranges::any_of(cards, isSame)) return;
  cards.push_back(std::move(card));
  BloomingUp.push_back(BloomingCnt);
  card_index.push_back(index);
}

void BloomingDialogList::addItem(int item_id, int item_cnt, int) {
  // 3 of an item followed by 2 more stay one entry of 5.
  if (const auto place = std::ranges::find(item_ids, item_id); place != item_ids.end()) {
    item_cnts[place - item_ids.begin()] += item_cnt;
    return;
  }
  item_ids.push_back(item_id);
  item_cnts.push_back(item_cnt);
}

int BloomingDialogList::CardPreBlooming(int index) const {
  const auto place = std::ranges::find(card_index, index);
  return place == card_index.end() ? 0 : BloomingUp[place - card_index.begin()];
}

}  // namespace game
