// The decks of one kind as they were when the editor opened: to go back to, and to tell what the server has
// to hear. An editor may end without a request; what it has changed is then marked and goes with the next.
#pragma once

#include <memory>
#include <vector>

#include "game/player/BattleDeck.h"
#include "game/player/ConcertDeck.h"

namespace game {

// The server has taken all that was changed.
template <class List>
void MarkDecksSent(List& decks) {
  for (const auto& deck : decks.m_Deck) deck->m_IsUnsent = false;
  decks.m_IsActiveUnsent = false;
}

template <class List>
class DeckBackup {
 public:
  using Decks = decltype(List::m_Deck);
  using Deck = typename Decks::value_type::element_type;

  void Take(const List& decks) {
    m_Copy = decks;
    for (auto& deck : m_Copy.m_Deck) deck = std::make_shared<Deck>(*deck);
  }
  // The server hears of it again: one who buys a lent costume tells it of the decks as they are.
  void RollBack(List& decks) const {
    const Decks changed = Changed(decks);
    decks = m_Copy;
    for (const auto& deck : changed) decks.m_Deck[deck->m_DeckIndex]->m_IsUnsent = true;
  }

  Decks Changed(const List& decks) const {
    Decks changed;
    for (std::size_t i = 0; i < std::min(decks.m_Deck.size(), m_Copy.m_Deck.size()); ++i) {
      const auto& deck = decks.m_Deck[i];
      if (deck->m_IsUnsent || deck->Duplicate() != m_Copy.m_Deck[i]->Duplicate()) changed.push_back(deck);
    }
    return changed;
  }
  // Its id, or 0 when the server knows which deck is in use.
  int ActiveDeck(const List& decks) const {
    const bool isKnown = !decks.m_IsActiveUnsent && decks.m_ActiveIndex == m_Copy.m_ActiveIndex;
    return isKnown ? 0 : decks.m_Deck[decks.m_ActiveIndex]->m_DeckID();
  }

  void Sent(List& decks) {
    MarkDecksSent(decks);
    Take(decks);
  }
  void MarkUnsent(List& decks) const {
    for (const auto& deck : Changed(decks)) deck->m_IsUnsent = true;
    decks.m_IsActiveUnsent = ActiveDeck(decks) != 0;
  }

 private:
  List m_Copy;
};

}  // namespace game
