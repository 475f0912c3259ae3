// What one play of a quest has brought, sorted by why it was given.
#pragma once

#include <vector>

#include "game/util/JSON2.h"

namespace game {

namespace QuestRewardReason {
inline constexpr int DROP = 1, FIRST = 2, BOSS = 3, MISSION_1 = 4, MISSION_2 = 5, MISSION_3 = 6,
                     EVENT_TICKET = 7, EVENT_POINT = 8, DROP_CAMPAIGN = 9, TICKET_CAMPAIGN = 10;
}

// Money, free jewels or an item; the rest is 0.
struct QuestRewardItem {
  int m_Money = 0;
  int m_Dia = 0;
  int m_ItemID = 0, m_ItemNum = 0;

  static QuestRewardItem CreateMoney(int money) { return {money, 0, 0, 0}; }
  static QuestRewardItem CreateDia(int dia) { return {0, dia, 0, 0}; }
  static QuestRewardItem CreateItem(int item_id, int item_num) { return {0, 0, item_id, item_num}; }
  void AddMoney(int add) { m_Money += add; }
  void AddDia(int add) { m_Dia += add; }
  void AddItem(int add) { m_ItemNum += add; }
};

// What the reply tells of one play and of a whole skip alike.
struct QuestGains {
  int m_CardExp = 0;
  int m_CardTrust = 0;
  int m_BgmExp = 0;
  int m_InfCardExp = 0, m_InfCardTrust = 0, m_InfBgmExp = 0;  // the part that passive skills have added
  std::vector<int> m_EventReward;            // rewards that the points of an event have reached
  int m_EvtPtUpCard = 0, m_EvtPtUpBoss = 0;  // points for cards and for the critic

  void LoadGains(const JSON2Object& json);  // adds to the reached rewards
};

class QuestReward : public QuestGains {
 public:
  using ItemList = std::vector<QuestRewardItem>;

  // Whoever shows the result sets these: stars as bits, held before and new; fans won, and those for the
  // rank.
  int m_PrevMission = 0, m_ClearMission = 0;
  int m_Fan = 0, m_AddFan = 0;

  int m_PlayerExp = 0;
  int m_Money = 0;
  int m_InfPlayerExp = 0, m_InfMoney = 0;  // the part of each that passive skills have added

  ItemList m_FirstReward, m_Rank1Reward, m_Rank2Reward, m_Rank3Reward;
  ItemList m_BossReward, m_Drop, m_DropCampaign;
  ItemList m_EventTicket, m_CampaignTicket, m_EventPoint;

  // Lists grow: every play takes a fresh record.
  void LoadDB(const JSON2Object& json);

 private:
  ItemList* ListOf(int reason);
};

}  // namespace game
