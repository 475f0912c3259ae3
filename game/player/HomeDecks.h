// Who shows on the home screen, as cards and as small figures.
#pragma once

#include <vector>

#include "game/player/DeckMember.h"
#include "game/util/JSON2.h"

namespace game {

class HomeDeck {
 public:
  static constexpr int DECK_ID = 101;

  std::vector<int> m_CardSlot;

  void LoadDB(const JSON2Object& json);
  void SetCardSlot(const std::vector<int>& slots);  // keeps those that are owned
  std::vector<int> GetCardSlot() const { return m_CardSlot; }
};

class SDDeck {
 public:
  static constexpr int DECK_ID = 102, SLOT_MAX = 5;

  class One : public DeckMember {
   public:
    One(int slot_id, int avatar_id, int server_avatar_id);
    bool operator==(const One& other) const;  // the same card and costume shown
  };

  std::vector<One> m_CardSlot;  // five, once a reply has come

  void LoadDB(const JSON2Object& json);
};

}  // namespace game
