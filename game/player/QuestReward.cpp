/*
 * Reads one play's result out of a reply. LoadDB takes the player's own numbers, leaves those
 * shared with a skip to LoadGains, and then appends each bonus to the list that ListOf picks by
 * its reason. Numbers are overwritten while lists grow, so loading twice into one record would mix
 * two plays.
 */
#include "game/player/QuestReward.h"

#include "game/player/Tutorial.h"
#include "game/server/ReplyLists.h"

namespace game {
namespace {

// One bonus can give several entries: 5 fgem, no mny and two items make three. Amounts of 0 or
// less in fgem and mny give none, but items are taken as they come.
QuestReward::ItemList EntriesOf(const JSON2Object& bonus) {
  QuestReward::ItemList entries;
  if (const int dia = bonus.getInt("fgem"); dia > 0) entries.push_back(QuestRewardItem::CreateDia(dia));
  if (const int money = bonus.getInt("mny"); money > 0) {
    entries.push_back(QuestRewardItem::CreateMoney(money));
  }
  for (const JSON2Object& item : ReadObjects(bonus, "items")) {
    entries.push_back(QuestRewardItem::CreateItem(item.getInt("id"), item.getInt("qty")));
  }
  return entries;
}

}  // namespace

void QuestGains::LoadGains(const JSON2Object& json) {
  m_CardExp = json.getInt("cdaddexp");
  m_CardTrust = json.getInt("cdaddtexp");
  m_BgmExp = json.getInt("rwdbgmexp");
  // While this is sealed the passive parts are not read and keep their value, 0 in a fresh record.
  if (!Tutorial::SealPassiveExpUp()) {
    m_InfCardExp = json.getInt("cdinfexp");
    m_InfCardTrust = json.getInt("cdinftexp");
    m_InfBgmExp = json.getInt("infrwdbgmexp");
  }
  const std::vector<int> reached = ReadNumbers(json, "evtptrwdids");
  m_EventReward.insert(m_EventReward.end(), reached.begin(), reached.end());
  if (const JSON2Object more = json.getJSON2Object("evtptup")) {
    m_EvtPtUpCard = more.getInt("card");
    m_EvtPtUpBoss = more.getInt("boss");
  }
}

// Points into this record, so that LoadDB appends straight to the member; null for a reason
// without a list.
QuestReward::ItemList* QuestReward::ListOf(int reason) {
  switch (reason) {
    case QuestRewardReason::DROP:
      return &m_Drop;
    case QuestRewardReason::FIRST:
      return &m_FirstReward;
    case QuestRewardReason::BOSS:
      return &m_BossReward;
    case QuestRewardReason::MISSION_1:
      return &m_Rank1Reward;
    case QuestRewardReason::MISSION_2:
      return &m_Rank2Reward;
    case QuestRewardReason::MISSION_3:
      return &m_Rank3Reward;
    case QuestRewardReason::EVENT_TICKET:
      return &m_EventTicket;
    case QuestRewardReason::EVENT_POINT:
      return &m_EventPoint;
    case QuestRewardReason::DROP_CAMPAIGN:
      return &m_DropCampaign;
    case QuestRewardReason::TICKET_CAMPAIGN:
      return &m_CampaignTicket;
    default:
      return nullptr;
  }
}

void QuestReward::LoadDB(const JSON2Object& json) {
  m_PlayerExp = json.getInt("addexp");
  m_Money = json.getInt("rwdmny");
  if (!Tutorial::SealPassiveExpUp()) {
    m_InfPlayerExp = json.getInt("infexp");
    m_InfMoney = json.getInt("infrwdmny");
  }
  LoadGains(json);
  for (const JSON2Object& bonus : ReadObjects(json, "bonuses")) {
    ItemList* list = ListOf(bonus.getInt("reason"));
    // A bonus with an unknown reason is skipped and the rest still load.
    if (!list) continue;
    const ItemList entries = EntriesOf(bonus);
    list->insert(list->end(), entries.begin(), entries.end());
  }
}

}  // namespace game
