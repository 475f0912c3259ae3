#include "game/player/QuestSkipReward.h"

#include "game/player/Tables.h"
#include "game/player/Tutorial.h"
#include "game/player/UserData.h"
#include "game/server/ReplyLists.h"

namespace game {

void QuestSkipReward::Reset() {
  const UserData* user = UserData::Get();
  const int shown = m_TotalPlayerExp;
  *this = {};
  m_BeforePlayerLv = user->playerLv;
  m_BeforePlayerExp = user->playerExp;
  m_TotalPlayerExp = shown;
}

void QuestSkipReward::LoadDB(const JSON2Object& json) {
  const auto node = Nodes().Get(UserData::Get()->m_SelectQuest);
  if (!node) return;
  m_CardExp = json.getInt("cdaddexp");
  m_CardTrust = json.getInt("cdaddtexp");
  m_BgmExp = json.getInt("rwdbgmexp");
  if (!Tutorial::SealPassiveExpUp()) {
    m_InfCardExp = json.getInt("cdinfexp");
    m_InfCardTrust = json.getInt("cdinftexp");
    m_InfBgmExp = json.getInt("infrwdbgmexp");
  }
  const JSON2Array runs = json.getJSON2Array("skips");
  for (int i = 0; i < runs.size(); ++i) {
    QuestReward reward;
    reward.LoadDB(runs.getJSON2Object(i));
    if (Tutorial::SealPassiveExpUp()) {  // older data do not say what one play has brought
      reward.m_PlayerExp = node->player_exp;
      reward.m_CardExp = node->card_exp;
      reward.m_CardTrust = node->card_trust_exp;
      reward.m_BgmExp = node->bgm_exp;
    }
    m_Reward.push_back(std::move(reward));
  }
  const std::vector<int> reached = ReadNumbers(json, "evtptrwdids");
  m_EventReward.insert(m_EventReward.end(), reached.begin(), reached.end());
  if (const JSON2Object more = json.getJSON2Object("evtptup")) {
    m_EvtPtUpCard = more.getInt("card");
    m_EvtPtUpBoss = more.getInt("boss");
  }
}

}  // namespace game
