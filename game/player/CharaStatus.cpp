/*
 * Derives a character's trust from the cards of that character instead of storing it. Each
 * question walks through all of UserData's cardStatus, so answers follow the cards at once but
 * cost a full pass. Only the id and the obtained flag are saved.
 */
#include "game/player/CharaStatus.h"

#include "game/card/data/MCharaTrustLvCsv.h"
#include "game/master/MasterData.h"
#include "game/player/CardStatus.h"
#include "game/player/UserData.h"

namespace game {
namespace {

int SumOverCards(int chara_id, int (*number)(const CardStatus&)) {
  // Added up in 64 bits and clamped at the end, so a large sum stops at the limit of int instead
  // of wrapping.
  std::int64_t sum = 0;
  for (const auto& [card_id, status] : UserData::Get()->cardStatus) {
    if (status->m_MCardOne && status->m_MCardOne->chara_id == chara_id) sum += number(*status);
  }
  return ClampToInt(sum);
}

}  // namespace

JSON2Object CharaStatus::Save() const {
  JSON2Object json;
  json.putInt("id", m_CharaID);
  json.putInt("get", m_Get);
  return json;
}

int CharaStatus::m_TrustLv() const {
  return SumOverCards(m_CharaID, [](const CardStatus& card) { return card.m_TrustLv; });
}
int CharaStatus::GetMaxTrustLv() const {
  return SumOverCards(m_CharaID, [](const CardStatus& card) { return card.MaxTrustLevel(); });
}
int CharaStatus::getTrustExp() const {
  return SumOverCards(m_CharaID, [](const CardStatus& card) { return card.GetTrustTotalExp(); });
}
int CharaStatus::GetRemainingExp() const {
  const std::shared_ptr<MCharaTrustLvCsv>& levels = MasterData::Get()->mCharaTrustLvCsv;
  // Without the level table the answer is 0, the same as right after a level.
  return levels ? levels->GetRemainingExp(getTrustExp()) : 0;
}

}  // namespace game
