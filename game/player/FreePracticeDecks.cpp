// The decks of free practice. A lent costume is only shown: the server keeps one that the player owns.
#include "game/master/MasterData.h"
#include "game/master/data/MNonplayerAvatar.h"
#include "game/player/FreePracticeData.h"
#include "game/player/UserData.h"
#include "game/quest/data/MCampaign.h"
#include "game/server/ReplyLists.h"

namespace game {
namespace {

// Goes by the ids 1 to 10 and not by what is known, so callers get ten entries in order and an
// entry with any other id is left out.
engine::OrderedMap<int, FreePracticeData::Deck> AllDecks(
    const engine::OrderedMap<int, FreePracticeData::Deck>& known) {
  engine::OrderedMap<int, FreePracticeData::Deck> decks;
  for (int id = 1; id <= FreePracticeData::DeckCount; ++id) decks.Set(id, known.Get(id));
  return decks;
}

bool AreCostumesLent() {
  const std::shared_ptr<MCampaign> campaigns = MasterData::Get()->mCampaign;
  return campaigns && !campaigns->GetTempAvailableAvatarSDIds().empty();
}

}  // namespace

void FreePracticeData::LoadFreePracticeDeckDB(const JSON2Object& reply) {
  ActiveDeckID = reply.getInt("acdkid");
  m_DeckDictInActual.Clear();
  for (const JSON2Object& one : ReadObjects(reply, "decks")) {
    Deck deck = ReadNumbers(one, "avatarIDs");
    // Cuts a longer list and fills a shorter one with 0, the empty place: 7, 8 becomes 7, 8, 0, 0,
    // 0.
    deck.resize(SlotCount);
    m_DeckDictInActual.Set(one.getInt("deckID"), std::move(deck));
  }
  // SetDeckByDeckID writes only to decks that are already known, so one that the reply leaves out
  // must be put in here or it could not be edited later.
  for (int id = 1; id <= DeckCount; ++id) m_DeckDictInActual.PutIfAbsent(id, Deck(SlotCount));
  // Must come before UpdateCampaignAvatars, which reads the lent costumes from UserData.
  if (AreCostumesLent()) UserData::Get()->LoadTempAvatarFreePracticeDeckInfo();
  UpdateCampaignAvatars();
}

// Starts from the actual decks each time, never from what was shown before. That is how a lent
// costume disappears once the loan ends, and why this can be called repeatedly.
void FreePracticeData::UpdateCampaignAvatars() {
  const bool are_lent = AreCostumesLent();
  const UserData& user = *UserData::Get();
  for (const auto& [id, actual] : m_DeckDictInActual) {
    m_DeckDictInAppearance.Set(id, actual);  // the player's state asks who is in it
    if (!are_lent) continue;
    const engine::OrderedMap<int, int> lent = user.GetTempAvatarsInFreePracticeDeck(id, false);
    Deck shown = actual;
    for (int& avatar : shown) {
      const Row<MNonplayerAvatar::One> row = MasterData::Find(&MasterData::mNonplayerAvatar, avatar);
      // Lent costumes are kept by character, not by place, so one follows its character when the
      // deck is rearranged. An avatar without a row, a character without a loan and a costume that
      // the player does not have leave the place as it is.
      const int costume = row ? lent.Get(row->chara_id) : 0;
      if (costume > 0 && user.IsHaveAvatar(costume)) avatar = costume;
    }
    m_DeckDictInAppearance.Set(id, std::move(shown));
  }
}

engine::OrderedMap<int, FreePracticeData::Deck> FreePracticeData::GetDeckDict() const {
  return AllDecks(m_DeckDictInAppearance);
}
engine::OrderedMap<int, FreePracticeData::Deck> FreePracticeData::GetDeckDictInActual() const {
  return AllDecks(m_DeckDictInActual);
}

// Reads the deck as shown and keeps the order of first appearance. Two costumes of one character
// give one entry, and avatars without a row give none.
std::vector<int> FreePracticeData::GetDeckCharaByDeckID(int deckID) const {
  std::vector<int> characters;
  for (const int avatar : GetDeckByDeckID(deckID)) {
    const Row<MNonplayerAvatar::One> row = MasterData::Find(&MasterData::mNonplayerAvatar, avatar);
    if (row && std::ranges::find(characters, row->chara_id) == characters.end())
      characters.push_back(row->chara_id);
  }
  return characters;
}

void FreePracticeData::SetDeckByDeckID(int deckID, const Deck& inAppearance, const Deck& inActual) {
  // An unknown deck is ignored instead of being added. Both versions are brought to five places.
  const auto set = [=](engine::OrderedMap<int, Deck>& decks, Deck deck) {
    deck.resize(SlotCount);
    if (decks.Contains(deckID)) decks.Set(deckID, std::move(deck));
  };
  if (m_DeckDictInAppearance.Contains(deckID)) {
    UserData& user = *UserData::Get();
    engine::OrderedMap<int, int> lent;
    for (const int avatar : inAppearance) {
      const Row<MNonplayerAvatar::One> row = MasterData::Find(&MasterData::mNonplayerAvatar, avatar);
      // Only what is lent goes to UserData, by character, for UpdateCampaignAvatars to put back
      // later. A deck that shows nothing lent hands over an empty map.
      if (row && user.IsTempGettingAvatar(avatar)) lent.Set(row->chara_id, avatar);
    }
    user.SetTempAvatarsInFreePracticeDeck(deckID, lent);
  }
  set(m_DeckDictInAppearance, inAppearance);
  set(m_DeckDictInActual, inActual);
}

}  // namespace game
