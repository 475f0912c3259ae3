// The places of a list of cards, in the order in which they are shown.
#pragma once

#include <algorithm>
#include <vector>

namespace game {

struct CardTypeSlot {
  static constexpr int CARD = 1, PLAYER = 2;

  int slot = 0;  // of an owned card
  int type = CARD;
  int card_id = 0;          // in a list of ids
  bool RemoveFlag = false;  // the entry that leaves the caller's place empty
};

class CardEntries : public std::vector<CardTypeSlot> {
 public:
  // From slots as the sorts give them, the lowest first.
  static CardEntries Of(const std::vector<int>& slots, bool isAscending) {
    CardEntries entries;
    for (const int slot : slots) entries.push_back({slot});
    if (!isAscending) std::ranges::reverse(entries);
    return entries;
  }

  // Also a card that was not listed; nothing for a slot below 1.
  void PutFirst(int slot) {
    if (slot < 1) return;
    std::erase_if(*this, [=](const CardTypeSlot& entry) { return entry.slot == slot; });
    insert(begin(), {slot});
  }
  void OfferRemove() { insert(begin(), {0, 0, 0, true}); }

  // The remove entry and `firstSlot` stay in front.
  void Reverse(int firstSlot) {
    const bool offersRemove =
        std::erase_if(*this, [](const CardTypeSlot& entry) { return entry.RemoveFlag; }) > 0;
    std::ranges::reverse(*this);
    PutFirst(firstSlot);
    if (offersRemove) OfferRemove();
  }

  bool OffersRemove() const { return std::ranges::any_of(*this, &CardTypeSlot::RemoveFlag); }
  int CardCount() const { return static_cast<int>(size()) - OffersRemove(); }
};

}  // namespace game
