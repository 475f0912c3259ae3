/*
 * Fills the home screen's card list and its row of figures from replies. Cards chosen through
 * SetCardSlot are checked against what UserData holds, while those in a reply are taken as they
 * come.
 */
#include "game/player/HomeDecks.h"

#include "game/player/HaveCard.h"
#include "game/player/UserData.h"
#include "game/server/ReplyLists.h"

namespace game {

void HomeDeck::LoadDB(const JSON2Object& json) {
  m_CardSlot = ReadNumbers(json, "cdslids");
}

void HomeDeck::SetCardSlot(const std::vector<int>& slots) {
  std::vector<int> owned;
  for (const int slot : slots) {
    if (UserData::Get()->GetHave(slot)) owned.push_back(slot);
  }
  m_CardSlot = std::move(owned);
}

SDDeck::One::One(int slot_id, int avatar_id, int server_avatar_id) : DeckMember(DECK_ID, slot_id) {
  SetServerAvatarID(server_avatar_id);
  SetAvatarId(avatar_id);
}

bool SDDeck::One::operator==(const One& other) const {
  return m_SlotID == other.m_SlotID && GetAvatarId() == other.GetAvatarId();
}

// Starting from five blank slots keeps entries of an earlier reply from surviving a shorter one;
// cards past the fifth are ignored. A temporary avatar is set after the server's, which the slot
// keeps beside it.
void SDDeck::LoadDB(const JSON2Object& json) {
  m_CardSlot.assign(SLOT_MAX, One(0, 0, 0));
  const JSON2Array cards = json.getJSON2Array("cdslids"), avatars = json.getJSON2Array("avids");
  for (int position = 0; position < std::min(cards.size(), SLOT_MAX); ++position) {
    One& slot = m_CardSlot[position];
    slot.m_SlotID = cards.getInt(position);
    if (avatars) slot.SetServerAvatarID(avatars.getInt(position));
    const int lent = UserData::Get()->GetTempAvatarInDeck(DECK_ID, slot.m_SlotID, false);
    if (lent > 0) slot.SetAvatarId(lent);
  }
}

}  // namespace game
