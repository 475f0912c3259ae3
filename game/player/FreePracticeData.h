// The player's free practice, as the server tells it. The client works out nothing but times.
//
// A practice whose end has passed counts as ended, though its status stays until the server says otherwise.
// Dates are those of the calendar clock.
#pragma once

#include <array>
#include <optional>
#include <set>
#include <vector>

#include "engine/base/OrderedMap.h"
#include "game/player/FreePracticeSettings.h"
#include "game/player/FreePracticeSnapshot.h"
#include "game/util/Date.h"
#include "game/util/JSON2.h"

namespace game {

class FreePracticeData {
 public:
  using CharaStatusRecord = FreePracticeCharaStatus;
  using MenuSortType = FreePracticeMenuSort;
  using Snapshot = FreePracticeSnapshot;
  using UserSettings = FreePracticeSettings;

  static FreePracticeData* Get();  // made at the first use

  static constexpr int IDLE = 0, WORKING = 1, ENDED = 2;
  int Status = IDLE;
  int MenuID = 0;  // of the running practice, or of the last one
  std::optional<Date> StartDate, EndDate;
  UserSettings* Settings = UserSettings::Get();

  bool IsIdle() const { return Status == IDLE || !EndDate; }
  bool IsWorking() const;
  bool IsEnded() const;
  // In seconds, 0 without a practice.
  int LeftTime() const;  // below 0 when the end has passed
  int ElapsedTime() const;
  int ActualTime() const;  // from start to end
  bool IsAvailableMenuID(int menuID) const { return m_AvailableMenuIDSet.contains(menuID); }
  static std::string GetMenuSortTypeName(MenuSortType type);

  // --- Replies ---

  void LoadFreePracticeDB(const JSON2Object& reply);
  void LoadFreePracticeCampaignDB(const JSON2Object& reply);
  void LoadFreePracticeDeckDB(const JSON2Object& reply);
  void Start(int menuID, const JSON2Object& reply);
  void ReduceTime(const JSON2Object& reply);
  void Cancel() { InitStatus(); }
  Snapshot Finish(const JSON2Object& reply);  // before the player's state takes the reply
  void InitStatus();
  void Reset();  // campaigns and settings stay

  // --- Practice levels of the characters ---

  FreePracticeCharaStatuses m_CharaStatus;

  // False for a character who has not practised yet, with the values of the first level.
  bool GetCharaStatus(int charaID, int& level, int& exp, int& maxLevel) const;
  // What a tester has set on the server. Both maps are by character.
  void DebugEditCharaLevel(const engine::OrderedMap<int, int>& levels,
                           const engine::OrderedMap<int, int>& exps);
  void DebugResetCharaLevel(const std::vector<int>& charaIDs);

  // --- Campaigns: they have no start and count until their end ---

  enum class CampaignType { GreatSuccessRateUp = 1 };
  struct Campaign {
    CampaignType Type;
    Date EndDate;
    std::array<int, 1> Param;
  };

  bool IsNeededUpdateCampaignList() const;
  engine::OrderedMap<CampaignType, bool> GetCampaignStatus() const;

  // --- Ten decks of five costumes, 0 for an empty place. An unknown deck is an empty list ---

  static constexpr int DeckCount = 10, SlotCount = 5;
  using Deck = std::vector<int>;

  int ActiveDeckID = 1;
  engine::OrderedMap<int, Deck> m_DeckDictInActual;      // as the server has them
  engine::OrderedMap<int, Deck> m_DeckDictInAppearance;  // with lent costumes, as they are shown

  Deck GetDeckByDeckID(int deckID) const { return m_DeckDictInAppearance.Get(deckID); }
  Deck GetDeckByDeckIDInActual(int deckID) const { return m_DeckDictInActual.Get(deckID); }
  Deck GetDeckByIndex(int index) const { return GetDeckByDeckID(GetDeckIDAt(index)); }
  Deck GetActiveDeck() const { return GetDeckByDeckID(ActiveDeckID); }
  engine::OrderedMap<int, Deck> GetDeckDict() const;  // all ten
  engine::OrderedMap<int, Deck> GetDeckDictInActual() const;
  std::vector<int> GetDeckCharaByDeckID(int deckID) const;  // its characters, each once
  void SetDeckByDeckID(int deckID, const Deck& inAppearance, const Deck& inActual);
  void SetDeckByIndex(int index, const Deck& inAppearance, const Deck& inActual) {
    SetDeckByDeckID(GetDeckIDAt(index), inAppearance, inActual);
  }
  void SetActiveDeckID(int deckID) { ActiveDeckID = deckID; }
  void UpdateCampaignAvatars();  // puts the lent costumes in place, or takes them away

  static int GetPrevDeckID(int deckID) { return deckID == 1 ? DeckCount : deckID - 1; }
  static int GetNextDeckID(int deckID) { return deckID == DeckCount ? 1 : deckID + 1; }
  static int GetDeckIDAt(int index) { return index + 1; }
  static int GetIndexOf(int deckID) { return deckID - 1; }

 private:
  std::set<int> m_AvailableMenuIDSet;
  std::vector<Campaign> m_CampaignList;
  std::optional<Date> m_LastCampaignUpdateDate;
};

}  // namespace game
