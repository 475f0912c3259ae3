// A member of a deck whose small figure can be seen, and what the figure wears.
//
// Costumes come in layers: the one that a campaign puts on everybody, a lent one, the one that the server
// knows, that of the card. Which lent one was chosen, and where the campaign's is not wanted, UserData keeps
// by deck and card, so that it follows a card to another place.
#pragma once

namespace game {

class DeckMember {
 public:
  int m_DeckID = 0;
  int m_SlotID = 0;             // of the collection; 0 empty, below 0 a friend
  mutable int m_avatar_id = 0;  // the server's; 0 until a reader derives it from the card

  int GetAvatarId() const;  // the one to show
  void SetAvatarId(int avatar_id);
  int GetServerAvatarID() const;
  void SetServerAvatarID(int avatar_id) { m_avatar_id = avatar_id; }
  int GetCharaID() const;
  int GetSDID() const;  // of the figure

  // What a campaign puts on a card in a deck; 0 when none does, or the player does not want it.
  static int ForcedAvatar(int deck_id, int slot_id);

 protected:
  DeckMember(int deck_id, int slot_id) : m_DeckID(deck_id), m_SlotID(slot_id) {}
};

}  // namespace game
