/*
 * Collects the gains of a whole skip and one QuestReward per play, in the order of the reply.
 * Reset belongs before LoadDB, which only appends plays.
 */
#include "game/player/QuestSkipReward.h"

#include "game/player/Tables.h"
#include "game/player/Tutorial.h"
#include "game/player/UserData.h"
#include "game/server/ReplyLists.h"

namespace game {

void QuestSkipReward::Reset() {
  const UserData* user = UserData::Get();
  // Put aside because the assignment below clears every field.
  const int shown = m_TotalPlayerExp;
  *this = {};
  m_BeforePlayerLv = user->playerLv;
  m_BeforePlayerExp = user->playerExp;
  m_TotalPlayerExp = shown;
}

void QuestSkipReward::LoadDB(const JSON2Object& json) {
  const auto node = Nodes().Get(UserData::Get()->m_SelectQuest);
  // Without a row for the selected quest nothing is loaded, not even the shared gains.
  if (!node) return;
  LoadGains(json);
  for (const JSON2Object& run : ReadObjects(json, "skips")) {
    QuestReward reward;
    reward.LoadDB(run);
    if (Tutorial::SealPassiveExpUp()) {  // older data do not say what one play has brought
      reward.m_PlayerExp = node->player_exp;
      reward.m_CardExp = node->card_exp;
      reward.m_CardTrust = node->card_trust_exp;
      reward.m_BgmExp = node->bgm_exp;
    }
    m_Reward.push_back(std::move(reward));
  }
}

}  // namespace game
