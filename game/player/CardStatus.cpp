/*
 * Tracks the progress made with one card and answers questions about its trust by combining
 * m_TrustLv and m_Trust with the trust table of the master data. Level and blooming only rise,
 * while the trust pair is overwritten with whatever UpdateLvExp receives. The limits depend on
 * m_TrustLvUp, so opened panels must be counted before they are asked for.
 */
#include "game/player/CardStatus.h"

#include "game/card/data/MCardTrustExp.h"
#include "game/master/MasterData.h"

namespace game {
namespace {

const MCardTrustExp& Table() {
  // An empty table stands in while the master data has none, so callers need no null check.
  static const MCardTrustExp NONE;
  const std::shared_ptr<MCardTrustExp>& table = MasterData::Get()->mCardTrustExp;
  return table ? *table : NONE;
}

}  // namespace

CardStatus::CardStatus(int card_id, bool get)
    : m_MCardOne(MasterData::Find(&MasterData::mCard, card_id)), m_CardID(card_id), m_Get(get) {}

void CardStatus::UpdateLvExp(const JSON2Object& json) {
  UpdateLvExp(json.getInt("tlv"), json.getInt("texp"));
}
void CardStatus::UpdateLvExp(int tlv, int texp) {
  m_TrustLv = tlv;
  m_Trust = texp;
}
void CardStatus::UpdateLv(int lv) {
  m_CardLv = std::max(m_CardLv, lv);
}
void CardStatus::UpdateBlooming(int limit_over) {
  m_Blooming = std::max(m_Blooming, limit_over);
}
void CardStatus::AddSkillRoadPanel(int panel_id) {
  if (std::ranges::count(m_SkillRoadPanel, panel_id) == 0) m_SkillRoadPanel.push_back(panel_id);
}

int CardStatus::MaxTrustLevel() const {
  if (!m_MCardOne) return 0;
  // Panels can't raise the limit beyond the table: 10 initial levels and 5 added give 12 if the
  // table ends at 12.
  return std::min(m_MCardOne->initial_trust_lv_max + m_TrustLvUp, Table().GetMaxLv(GetTrustType()));
}
int CardStatus::MaxTrust() const {
  return m_MCardOne ? Table().GetTotalExp(GetTrustType(), MaxTrustLevel()) : 0;
}

void CardStatus::AddTrust(int add) {
  // Trust is held relative to the current level, so the limit must be too. If the highest level
  // needs 1000 in total and the current one 700, there is room for 300: 250 plus 100 stops at 300.
  // The sum is made in 64 bits so that it can't overflow before it is cut.
  const std::int64_t room = std::max(0, MaxTrust() - GetNextVal(m_TrustLv));
  m_Trust = ClampToInt(std::min(std::int64_t{m_Trust} + add, room));
}

int CardStatus::GetTrustLv(int trust) const {
  return m_MCardOne ? Table().GetLv(GetTrustType(), trust) : 0;
}
int CardStatus::GetNextVal(int lv) const {
  return m_MCardOne ? Table().GetNextVal(GetTrustType(), lv) : 0;
}
int CardStatus::NextTrust() const {
  return NextTrust(m_TrustLv);
}
int CardStatus::NextTrust(int lv) const {
  return m_MCardOne && lv < MaxTrustLevel() ? Table().GetNext(GetTrustType(), lv + 1) : 0;
}
int CardStatus::TrustThisLevel() const {
  return m_MCardOne ? m_Trust : 0;
}
int CardStatus::GetTrustTotalExp() const {
  return m_MCardOne ? ClampToInt(std::int64_t{GetNextVal(m_TrustLv)} + m_Trust) : 0;
}
int CardStatus::TrustThisPt() const {
  return MaxTrust() - GetTrustTotalExp();
}

}  // namespace game
