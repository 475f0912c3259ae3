/*
 * Works out the level limit, skills and three values of an owned assist card from the master
 * tables, its blooming and its unlocked skill road panels. Both constructors look up the master
 * row first, then refresh the blooming figures and the skill road, whose results the getters read.
 * Melody, rhythm and harmony share the same helpers, steered by Value records of member pointers.
 * Missing rows mostly lead to 0 or to the value without blooming.
 */
#include "game/player/HaveAssistCard.h"

#include "game/card/data/MAssistCardExp.h"
#include "game/card/data/MAssistSkill.h"
#include "game/card/data/MInstruments.h"
#include "game/master/MUtility.h"
#include "game/master/MasterData.h"
#include "game/master/data/MChara.h"
#include "game/util/Clocks.h"

namespace game {

HaveAssistCard::HaveAssistCard(const JSON2Object& json) {
  ReadRecord(json);
  master = MasterData::Find(&MasterData::mAssistCard, card_id);
  if (!master) {
    LogWarning("No table knows assist card {0}", card_id);
    // Leaves before anything is derived, since the steps below depend on the master row.
    return;
  }
  UpdateLimitParam();
  UpdateSkillRoadStatus();
}

HaveAssistCard::HaveAssistCard(int assist_card_id, int slot, int lv, int limit) {
  slot_ = slot;
  card_id = assist_card_id;
  master = MasterData::Find(&MasterData::mAssistCard, card_id);
  Level = lv;
  limitOver = limit;
  registed_ = Util::SvrDate();
  m_MaxLevel = MaxLevel();
  UpdateLimitParam();
  UpdateSkillRoadStatus();
}

// Assist cards look up their blooming row by rarity, whereas HaveCardBase uses limit_over_type.
// The result is null when the master row or the table is missing, so callers have to test it.
Row<MCardLimitOverParam::One> HaveAssistCard::FindLimitOver(int over) const {
  const std::shared_ptr<MCardLimitOverParam>& table = MasterData::Get()->mAssistCardLimitOverParam;
  return master && table ? table->Get(master->rarity, over) : nullptr;
}
int HaveAssistCard::LimitOverCount() const {
  return MasterData::Texts().assist_card_blooming_max();
}

int HaveAssistCard::MaxLevel(int over) const {
  const Row<MCardLimitOverParam::One> row = FindLimitOver(over);
  // Panels raise the limit of the row: a max_lv of 60 with a LimitLv of 5 gives 65. Without a row
  // the result is 0, even if panels are unlocked.
  return row ? row->max_lv + m_SkillRoadStatus.LimitLv : 0;
}
int HaveAssistCard::GetNextExp(int lv) const {
  const std::shared_ptr<MAssistCardExp>& table = MasterData::Get()->mAssistCardExp;
  // A level of 0 asks for the card's current level.
  return master && table ? table->Get(master->rarity, lv == 0 ? Level : lv) : 0;
}

void HaveAssistCard::UpdateSkillRoadStatus() {
  // An empty road for when either table is missing, so the steps below need no special case and
  // the total comes out as 0 panels.
  static const OrderedMap<int, Row<MAssistSkillRoad::One>> NONE;
  const MasterData& tables = *MasterData::Get();
  const auto& road = tables.mAssistSkillRoad && tables.mAssistCard
                         ? tables.mAssistSkillRoad->GetCardDict(card_id, *tables.mAssistCard)
                         : NONE;
  // Has to come first: the skill levels copied below are its results, and UpdatePassiveStatus then
  // reads those copies.
  m_SkillRoadStatus.Update(road, unLockSkillRoad);
  m_UnlockSkillPanelNum = static_cast<int>(unLockSkillRoad.size());
  m_AllSkillPanelNum = static_cast<int>(road.Count());
  m_AssistSkillNum = m_SkillRoadStatus.AssistSkillNum;
  m_AssistSkill1Lv = m_SkillRoadStatus.AssistSkill1Lv;
  m_AssistSkill2Lv = m_SkillRoadStatus.AssistSkill2Lv;
  m_AssistSkill3Lv = m_SkillRoadStatus.AssistSkill3Lv;
  m_AssistSkill4Lv = m_SkillRoadStatus.AssistSkill4Lv;
  UpdatePassiveStatus();
}

void HaveAssistCard::UpdatePassiveStatus() {
  const std::shared_ptr<MAssistSkill>& skills = MasterData::Get()->mAssistSkill;
  // The reset happens even when nothing is added, so a skill whose level is 0 keeps no effects
  // from an earlier call. The card's id and the order from 1 to 4 select the skill row.
  const auto sum = [&](PassiveSkillParam& param, int order, int lv) {
    param.Reset();
    if (master && skills && lv > 0) param.AddPassiveStatus(skills->Get(card_id, order), lv);
  };
  sum(m_AssistSkill1Param, 1, m_AssistSkill1Lv);
  sum(m_AssistSkill2Param, 2, m_AssistSkill2Lv);
  sum(m_AssistSkill3Param, 3, m_AssistSkill3Lv);
  sum(m_AssistSkill4Param, 4, m_AssistSkill4Lv);
}

// --- Melody, rhythm, harmony ---

namespace {

using Blooming = MCardLimitOverParam::One;

// Where one of the three has its numbers.
struct Value {
  // The value from the master row at a given level, before blooming and panels.
  int (MAssistCard::One::*plain)(int lv) const;
  // These two hold the blooming figures stored in the card itself, which Base uses.
  float TrainingElemBase::* blooming_rate;
  int TrainingElemBase::* blooming_add;
  int AssistSkillRoadStatus::* road;
  // The same kind of figures in a table row, which lets AfterBlooming work out a blooming count
  // other than the card's own.
  float Blooming::* row_rate;
  int Blooming::* row_add;
};
// Melody uses the fields numbered 1, rhythm those numbered 2 and harmony those numbered 3. The
// member types are alike, so the compiler would not notice a mixed-up number.
constexpr Value MELODY{&MAssistCard::One::Melody,
                       &TrainingElemBase::limitoverAddParam1Rate,
                       &TrainingElemBase::limitoverAddParam1,
                       &AssistSkillRoadStatus::Melody,
                       &Blooming::param1_add_rate,
                       &Blooming::param1_add};
constexpr Value RHYTHM{&MAssistCard::One::Rhythm,
                       &TrainingElemBase::limitoverAddParam2Rate,
                       &TrainingElemBase::limitoverAddParam2,
                       &AssistSkillRoadStatus::Rhythm,
                       &Blooming::param2_add_rate,
                       &Blooming::param2_add};
constexpr Value HARMONY{&MAssistCard::One::Harmony,
                        &TrainingElemBase::limitoverAddParam3Rate,
                        &TrainingElemBase::limitoverAddParam3,
                        &AssistSkillRoadStatus::Harmony,
                        &Blooming::param3_add_rate,
                        &Blooming::param3_add};

int Plain(const HaveAssistCard& card, const Value& value, int lv) {
  // Without a master row the value is 0, which keeps the member pointer from being applied to
  // null.
  return card.master ? ((*card.master).*value.plain)(lv) : 0;
}

int Base(const HaveAssistCard& card, const Value& value, int lv) {
  // Panel points join after the blooming rate has been applied, so the rate does not multiply
  // them.
  const float bloomed = Raised(card.*value.blooming_rate, Plain(card, value, lv), card.*value.blooming_add);
  return FloorToInt(bloomed + static_cast<float>(card.m_SkillRoadStatus.*value.road));
}

// Panels are left to the callers: the Calc getters add them, GetLimitoverParam does not. Without a
// row the plain value is returned.
int AfterBlooming(const HaveAssistCard& card, const Value& value, int lv, const Row<Blooming>& row) {
  const int plain = Plain(card, value, lv);
  return row ? FloorToInt(Raised((*row).*value.row_rate, plain, (*row).*value.row_add)) : plain;
}

// The value passed in already includes blooming and panels, so the bonus rate works on those too.
// The flat addition is 0, and the fraction is dropped.
int WithInstrumentBonus(int value) {
  return FloorToInt(Raised(static_cast<float>(MasterData::Texts().instruments_type_bonus()), value, 0));
}

}  // namespace

int HaveAssistCard::GetMelodyBase(int lv) const {
  return Base(*this, MELODY, lv);
}
int HaveAssistCard::GetRhythmBase(int lv) const {
  return Base(*this, RHYTHM, lv);
}
int HaveAssistCard::GetHarmonyBase(int lv) const {
  return Base(*this, HARMONY, lv);
}

void HaveAssistCard::GetLimitoverParam(int limitover, int& melody, int& rhythm, int& harmony, int lv) const {
  // Here 0 stands for the current level; the Base and Calc getters pass their level on unchanged.
  if (lv == 0) lv = Level;
  const Row<Blooming> row = FindLimitOver(limitover);
  melody = AfterBlooming(*this, MELODY, lv, row);
  rhythm = AfterBlooming(*this, RHYTHM, lv, row);
  harmony = AfterBlooming(*this, HARMONY, lv, row);
}
int HaveAssistCard::GetMelodyCalc(int lv, int limitover) const {
  // Level and blooming may be hypothetical, but the panel points are those the card has now.
  return AfterBlooming(*this, MELODY, lv, FindLimitOver(limitover)) + m_SkillRoadStatus.Melody;
}
int HaveAssistCard::GetRhythmCalc(int lv, int limitover) const {
  return AfterBlooming(*this, RHYTHM, lv, FindLimitOver(limitover)) + m_SkillRoadStatus.Rhythm;
}
int HaveAssistCard::GetHarmonyClac(int lv, int limitover) const {
  return AfterBlooming(*this, HARMONY, lv, FindLimitOver(limitover)) + m_SkillRoadStatus.Harmony;
}

int HaveAssistCard::GetMelodyWithBonus(int lv) const {
  return WithInstrumentBonus(GetMelody(lv, 0));
}
int HaveAssistCard::GetRhythmWithBonus(int lv) const {
  return WithInstrumentBonus(GetRhythm(lv, 0));
}
int HaveAssistCard::GetHarmonyWithBonus(int lv) const {
  return WithInstrumentBonus(GetHarmony(lv, 0));
}

// Goes from the character to its instrument and compares that type with the card's. A missing row
// on the way gives false, so the Check getters then return the value without the bonus.
bool HaveAssistCard::IsSameInstrumentType(int chara_id) const {
  const Row<MChara::One> character = MasterData::Find(&MasterData::mChara, chara_id);
  const Row<MInstruments::One> instrument =
      character ? MasterData::Find(&MasterData::mInstruments, character->instruments) : nullptr;
  return master && instrument && instrument->type == master->instruments_type;
}
int HaveAssistCard::GetMelodyWithBonusCheck(int lv, int chara_id) const {
  return IsSameInstrumentType(chara_id) ? GetMelodyWithBonus(lv) : GetMelody(lv, 0);
}
int HaveAssistCard::GetRhythmWithBonusCheck(int lv, int chara_id) const {
  return IsSameInstrumentType(chara_id) ? GetRhythmWithBonus(lv) : GetRhythm(lv, 0);
}
int HaveAssistCard::GetHarmonyWithBonusCheck(int lv, int chara_id) const {
  return IsSameInstrumentType(chara_id) ? GetHarmonyWithBonus(lv) : GetHarmony(lv, 0);
}

}  // namespace game
