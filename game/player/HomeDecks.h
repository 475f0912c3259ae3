// Who shows on the home screen, as cards and as small figures.
#pragma once

#include <vector>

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

  // Costumes as in battle decks.
  class One {
   public:
    int m_SlotID = 0;
    mutable int m_avatar_id = 0;

    One(int slot_id, int avatar_id, int server_avatar_id);
    bool operator==(const One& other) const;

    int GetAvatarId() const;
    void SetAvatarId(int avatar_id);
    int GetServerAvatarID() const;
    void SetServerAvatarID(int avatar_id) { m_avatar_id = avatar_id; }
    int GetSDID() const;
  };

  std::vector<One> m_CardSlot;  // five, once a reply has come

  void LoadDB(const JSON2Object& json);
};

}  // namespace game
