// The trust levels that a tester is editing, of all cards of all characters, until they are sent.
#pragma once

#include <vector>

#include "engine/base/OrderedMap.h"

namespace game {

class TrustSheet {
 public:
  struct Card {
    int chara_id = 0;
    bool isOwned = false;
    int before = 0, after = 0, max = 0;  // all 0 for a card that the player lacks

    bool IsChanged() const { return after != before; }
  };
  static constexpr int EVERYBODY = -1;  // in place of a character

  // Enters a card, or tells what the server has made of it. An edit stays as far as it can.
  void Set(int card_id, int chara_id, bool isOwned, int level, int max);
  Card Get(int card_id) const { return m_Cards.Get(card_id); }
  std::vector<int> ChangedCards() const;
  int Sum(int chara_id, int Card::* level) const;

  // --- Raising: between the level before and the highest, wrapping at both ends ---
  void Add(int card_id, int step);
  void RaiseToMax(int chara_id);

  // --- Resetting: a card is marked when it stands at 0 and did not before ---
  void ToggleReset(int card_id);
  void ToggleAllResets(int chara_id);  // marks all, unless all are marked

 private:
  template <class Visit>
  void ForCardsOf(int chara_id, Visit visit);

  engine::OrderedMap<int, Card> m_Cards;
};

}  // namespace game
