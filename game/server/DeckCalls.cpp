/*
 * Turns battle, concert, home and figure decks into JSON and sends them. The four deck updates
 * share one protocol and differ in the decks and extra keys they put in the body, while renaming
 * has a protocol of its own. Each deck type has its own test for an empty slot. The update lambdas
 * hold shared pointers and not copies of the decks, so a deck is read as it stands when the body
 * is written.
 */
#include "game/player/BattleDeck.h"
#include "game/player/ConcertDeck.h"
#include "game/player/HomeDecks.h"
#include "game/player/Tutorial.h"
#include "game/server/RequestBodies.h"
#include "game/server/RequestDecks.h"

namespace game {
namespace {

// Index i in all three lists belongs to the same member, which Add keeps true by pushing to each
// of them.
struct Members {
  std::vector<int> cards, assist_cards, avatars;

  void Add(int card, int assist_card, int avatar) {
    cards.push_back(card);
    assist_cards.push_back(assist_card);
    avatars.push_back(avatar);
  }
  void Write(JSON2Object& deck, int id) const {
    deck.putInt("deckID", id);
    deck.putJSON2Array("cardSlotIDs", WriteNumbers(cards));
    deck.putJSON2Array("ascardSlotIDs", WriteNumbers(assist_cards));
    deck.putJSON2Array("avatarIDs", WriteNumbers(avatars));
  }
};

// An empty list of decks is sent as one deck with ID 0 and no cards, [{"deckID": 0, "cardSlotIDs":
// []}], and not as an empty array.
JSON2Array WriteNoDecks() {
  JSON2Object none;
  none.putInt("deckID", 0);
  none.putJSON2Array("cardSlotIDs", JSON2Array());
  JSON2Array decks;
  decks.putJSON2Object(none);
  return decks;
}

JSON2Object WriteFigures(const SDDeck& deck, bool keeps_all_places) {
  Members members;
  for (const SDDeck::One& slot : deck.m_CardSlot) {
    // Slots 12, -1, 7 go out unchanged when places are kept, and as 12, 7 otherwise, so later
    // figures move up. Slot ID 0 counts as filled here, unlike in concert decks.
    if (keeps_all_places || slot.m_SlotID >= 0) members.Add(slot.m_SlotID, 0, slot.GetServerAvatarID());
  }
  JSON2Object figures;
  members.Write(figures, SDDeck::DECK_ID);
  return figures;
}

}  // namespace

JSON2Array WriteBattleDecks(const DBConnect::BattleDecks& decks) {
  if (decks.empty()) return WriteNoDecks();
  return WriteList(decks, [](JSON2Object& one, const std::shared_ptr<BattleDeck>& deck) {
    Members members;
    for (const BattleDeck::One& slot : deck->m_CardSlot) {
      if (!slot.IsEmpty()) members.Add(slot.m_SlotID, slot.m_AssistSlotID, slot.GetServerAvatarID());
    }
    members.Write(one, deck->m_DeckID());
  });
}

JSON2Array WriteConcertDecks(const DBConnect::ConcertDecks& decks, bool is_start) {
  if (decks.empty()) return WriteNoDecks();
  return WriteList(decks, [=](JSON2Object& one, const std::shared_ptr<ConcertDeck>& deck) {
    Members members;
    for (const ConcertDeck::One& slot : deck->m_Slots) {
      if (slot.m_SlotID != 0) members.Add(slot.m_SlotID, slot.m_AssistSlotID, 0);
    }
    // At a start the avatar list goes out empty; an update sends one 0 per member, so two members
    // give [0, 0].
    if (is_start) members.avatars.clear();
    members.Write(one, deck->m_DeckID());
  });
}

Step DBConnect::UpdateDecks_Battle(BattleDecks battleDecks, int activeDeck) {
  return Call(Prot::Card_UpdateDecks, [=](JSON2Object& body) {
    body.putJSON2Array("decks", WriteBattleDecks(battleDecks));
    body.putInt("acdkid", activeDeck);
  });
}

Step DBConnect::UpdateDecks_Concert(ConcertDecks concertDecks, int activeDeck) {
  return Call(Prot::Card_UpdateDecks, [=](JSON2Object& body) {
    body.putJSON2Array("decks", WriteConcertDecks(concertDecks, false));
    body.putInt("acdkid", activeDeck);
  });
}

Step DBConnect::UpdateDecksMemberTop(std::shared_ptr<SDDeck> SD_deck, int poster_id) {
  return Call(Prot::Card_UpdateDecks, [=](JSON2Object& body) {
    JSON2Array decks;
    decks.putJSON2Object(WriteFigures(*SD_deck, false));
    body.putJSON2Array("decks", decks);
    body.putInt("acdkid", 0);
    // While SealPoster returns true the key is left out altogether, whatever poster_id holds.
    if (!Tutorial::SealPoster()) body.putInt("posterid", poster_id);
  });
}

Step DBConnect::UpdateDecks_Home(std::shared_ptr<HomeDeck> home_deck, std::shared_ptr<SDDeck> SD_deck,
                                 int hmbgid, int hmmscid) {
  return Call(Prot::Card_UpdateDecks, [=](JSON2Object& body) {
    JSON2Object home;
    home.putInt("deckID", HomeDeck::DECK_ID);
    home.putJSON2Array("cardSlotIDs", WriteNumbers(home_deck->m_CardSlot));
    JSON2Array decks;
    // Empty places are kept, so a figure's position in the list still tells its place in the deck.
    decks.putJSON2Object(WriteFigures(*SD_deck, true));
    decks.putJSON2Object(home);
    body.putJSON2Array("decks", decks);
    Numbers{{"acdkid", 0}, {"hmbgid", hmbgid}, {"hmmscid", hmmscid}}(body);
  });
}

Step DBConnect::UpdateDeckName(int deck_id, std::string deck_name) {
  return Call(Prot::Card_UpdateDeckName, [=](JSON2Object& body) {
    body.putInt("dkid", deck_id);
    body.putString("name", deck_name);
  });
}

}  // namespace game
