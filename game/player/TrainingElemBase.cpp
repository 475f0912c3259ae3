/*
 * Reads a card's record, raises its level and blooming, and opens panels. Level and blooming are
 * written before Remember is called, so an override sees the new values. ReadRecord does not renew
 * the blooming additions; they stay as they were until UpdateLimitParam runs.
 */
#include "game/player/TrainingElemBase.h"

#include "game/server/ReplyLists.h"

namespace game {

void TrainingElemBase::ReadRecord(const JSON2Object& json) {
  slot_ = json.getInt("slid");
  card_id = json.getInt("cdid");
  Level = json.getInt("lv");
  m_MaxLevel = json.getInt("mxlv");
  Exp = json.getInt("exp");
  limitOver = json.getInt("lmov");
  opnmst = json.getInt("opnmst");
  registed_ = Date(json.getLong("regdt"));
  unLockSkillRoad = ReadNumbers(json, "pnids");
}

// --- Level ---

int TrainingElemBase::Next() const {
  const int need = GetNextExp(0);
  return need < 1 ? 0 : std::max(0, need - Exp);
}

int TrainingElemBase::AddCardExp(int add, int& before, int& after) {
  before = after = Level;
  if (GetNextExp(0) < 1) return 0;  // the level cannot be left, and gathers nothing
  Exp = ResultAddCardExp(add, before, after, Level, Exp);
  Level = after;
  Remember();
  return Exp;
}

// Pays for one level after another. With 80 held, 150 added and needs of 100 and then 120, 230
// falls to 130 and then to 10, two levels up.
int TrainingElemBase::ResultAddCardExp(int add, int& before, int& after, int nowLv, int nowExp) const {
  if (nowLv == -1) nowLv = Level;
  if (nowExp == -1) nowExp = Exp;
  before = after = nowLv;
  int need = GetNextExp(nowLv);
  if (need < 1) return 0;
  const int cap = MaxLevel();
  // Summed in 64 bits, since two large int values could overflow.
  std::int64_t exp = std::int64_t{nowExp} + add;
  while (after < cap && exp >= need) {
    ++after;
    exp -= need;
    need = GetNextExp(after);
    if (after >= cap || need < 1) return 0;
  }
  return ClampToInt(exp);
}

// --- Blooming ---

int TrainingElemBase::AddLimitOver(int value) {
  return limitOver >= LimitOverCount() ? -1 : SetLimitOver(limitOver + value);
}

// With a limit of 4, AddLimitOver(3) on 2 bloomings asks for 5, stores 4 and returns 1.
int TrainingElemBase::SetLimitOver(int value) {
  limitOver = std::min(value, LimitOverCount());
  UpdateLimitParam();
  Remember();
  return value - limitOver;
}

void TrainingElemBase::UpdateLimitParam() {
  static const MCardLimitOverParam::One NOTHING;
  const Row<MCardLimitOverParam::One> row = FindLimitOver(limitOver);
  // Without a row the fields are still overwritten, so additions of an earlier blooming cannot
  // linger.
  const MCardLimitOverParam::One& additions = row ? *row : NOTHING;
  limitoverAddParam1Rate = additions.param1_add_rate;
  limitoverAddParam2Rate = additions.param2_add_rate;
  limitoverAddParam3Rate = additions.param3_add_rate;
  limitoverAddParam1 = additions.param1_add;
  limitoverAddParam2 = additions.param2_add;
  limitoverAddParam3 = additions.param3_add;
}

// --- Skill road ---

void TrainingElemBase::AddUnLockSkillRoad(int panel_id) {
  if (!GetUnLockSkillRoad(panel_id)) unLockSkillRoad.push_back(panel_id);
}
bool TrainingElemBase::GetUnLockSkillRoad(int panel_id) const {
  return std::ranges::find(unLockSkillRoad, panel_id) != unLockSkillRoad.end();
}

}  // namespace game
