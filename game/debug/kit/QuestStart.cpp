/*
 * Starts a node on the server as a concert or a battle, whichever its area type asks for. It first
 * writes the node and its music into the shared player state, then completes the deck, and returns
 * the server call's Step to the caller.
 */
#include "game/debug/kit/QuestStart.h"

#include "game/player/BattleDeck.h"
#include "game/player/ConcertDeck.h"
#include "game/player/TemporaryData.h"
#include "game/player/UserData.h"
#include "game/server/DBConnect.h"
#include "game/util/Kinds.h"

namespace game {

Step StartUnplayed(const MMainQuestArea::One& area) {
  constexpr int ALL = UserData::RecommendType::All;
  UserData& user = *UserData::Get();
  user.m_SelectQuest = area.quest_id;
  TemporaryData::Get()->m_SelectQuestBgm = area.bgm;
  if (area.area_type == AreaType::CONCERT) {
    // A deck without gaps is left as the player set it.
    if (user.GetConcertDeck()->EmptySlot(area.concert_member))
      user.SetRecommendConcertDeck(area.concert_member, ALL, 0, 0.f, 0, 0);
    // Fetched after the recommendation, so that the call gets the completed deck.
    const auto deck = user.GetConcertDeck();
    return DBConnect::Get()->StartConcert(area.quest_id, {deck}, deck->m_DeckID(), 1, false);
  }
  if (user.GetBattleDeck()->EmptySlot()) user.SetRecommendBattleDeck(ALL, 0, 0);
  const auto deck = user.GetBattleDeck();
  return DBConnect::Get()->StartQuest(area.quest_id, {deck}, deck->m_DeckID(), false, false);
}

}  // namespace game
