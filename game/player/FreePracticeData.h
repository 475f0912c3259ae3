// The player's free practice, as the server tells it.
#pragma once

#include <optional>
#include <vector>

#include "engine/base/OrderedMap.h"
#include "game/util/Date.h"
#include "game/util/JSON2.h"

namespace game {

class FreePracticeData {
 public:
  static FreePracticeData* Get();  // made at the first use

  int Status = 0;  // 0 idle, 1 running, 2 ended
  std::optional<Date> StartDate, EndDate;

  bool IsWorking() const;
  bool IsEnded() const;
  int LeftTime() const;  // in seconds; below 0 when the end has passed

  void LoadFreePracticeCampaignDB(const JSON2Object& reply);
  void UpdateCampaignAvatars();

  struct CharaStatusRecord {
    int Level = 1, Exp = 0, MaxLevel = 1;
  };
  engine::OrderedMap<int, CharaStatusRecord> m_CharaStatus;  // by character

  // --- Ten decks of five costumes, 0 for an empty place. An unknown deck is an empty list ---

  static constexpr int DeckCount = 10, SlotCount = 5;
  using Deck = std::vector<int>;

  engine::OrderedMap<int, Deck> m_DeckDictInActual;      // as the server has them
  engine::OrderedMap<int, Deck> m_DeckDictInAppearance;  // with lent costumes, as they are shown

  Deck GetDeckByDeckID(int deckID) const { return m_DeckDictInAppearance.Get(deckID); }
  Deck GetDeckByDeckIDInActual(int deckID) const { return m_DeckDictInActual.Get(deckID); }
  engine::OrderedMap<int, Deck> GetDeckDict() const;        // all ten
  std::vector<int> GetDeckCharaByDeckID(int deckID) const;  // its characters, each once
  void SetDeckByDeckID(int deckID, const Deck& inAppearance, const Deck& inActual);

  // False for a character who has not practised yet, with the values of the first level.
  bool GetCharaStatus(int charaID, int& level, int& exp, int& maxLevel) const;
};

}  // namespace game
