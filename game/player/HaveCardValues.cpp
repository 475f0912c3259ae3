// Melody, rhythm and harmony of an owned card. The server works them out with the same single precision and
// cuts after the same steps.
#include "game/master/MasterData.h"
#include "game/player/FreePracticeData.h"
#include "game/player/HaveCard.h"
#include "game/practice/data/MFreePracticeLv.h"

namespace game {
namespace {

// Where one of the three has its numbers.
struct Value {
  // Called on the card's master row. The blooming_ members are read from the card, road from its
  // m_SkillRoadStatus, the skill_ members from a set of passive skills and the row_ members from a
  // row of the blooming table.
  int (MCard::One::*plain)(int lv) const;
  float TrainingElemBase::* blooming_rate;
  int TrainingElemBase::* blooming_add;
  int SkillRoadStatus::* road;
  float PassiveSkillParam::* skill_rate;
  int PassiveSkillParam::* skill_add;
  float MCardLimitOverParam::One::* row_rate;
  int MCardLimitOverParam::One::* row_add;
};
using Blooming = MCardLimitOverParam::One;
// The order must follow the fields of Value. The compiler tells the slots apart by their types,
// but not Param1 from Param2: 1 belongs to melody, 2 to rhythm and 3 to harmony.
constexpr Value MELODY{&MCard::One::Melody,
                       &TrainingElemBase::limitoverAddParam1Rate,
                       &TrainingElemBase::limitoverAddParam1,
                       &SkillRoadStatus::Melody,
                       &PassiveSkillParam::MelodyRate,
                       &PassiveSkillParam::MelodyFix,
                       &Blooming::param1_add_rate,
                       &Blooming::param1_add};
constexpr Value RHYTHM{&MCard::One::Rhythm,
                       &TrainingElemBase::limitoverAddParam2Rate,
                       &TrainingElemBase::limitoverAddParam2,
                       &SkillRoadStatus::Rhythm,
                       &PassiveSkillParam::RhythmRate,
                       &PassiveSkillParam::RhythmFix,
                       &Blooming::param2_add_rate,
                       &Blooming::param2_add};
constexpr Value HARMONY{&MCard::One::Harmony,
                        &TrainingElemBase::limitoverAddParam3Rate,
                        &TrainingElemBase::limitoverAddParam3,
                        &SkillRoadStatus::Harmony,
                        &PassiveSkillParam::HarmonyRate,
                        &PassiveSkillParam::HarmonyFix,
                        &Blooming::param3_add_rate,
                        &Blooming::param3_add};

// A card without a master row counts as 0 here; the additions made by the callers still apply.
int Plain(const HaveCardBase& card, const Value& value, int lv) {
  return card.master ? ((*card.master).*value.plain)(lv) : 0;
}

// The skill road is added in single precision and the sum is cut once. Cutting before the addition
// can give another number: 16384 - 1/1024 plus 1 rounds to 16385 as a float, while cutting first
// gives 16383 + 1 = 16384.
int Base(const HaveCardBase& card, const Value& value, int lv) {
  const float bloomed = Raised(card.*value.blooming_rate, Plain(card, value, lv), card.*value.blooming_add);
  return FloorToInt(bloomed + static_cast<float>(card.m_SkillRoadStatus.*value.road));
}

// Takes a whole number, so whatever comes before the skills has already been cut.
int WithSkills(const Value& value, const PassiveSkillParam& skills, int base) {
  return FloorToInt(Raised(skills.*value.skill_rate, base, skills.*value.skill_add));
}

// Takes blooming from the given row instead of the card's own limitoverAdd fields, and cuts before
// the skill road is added, unlike Base. Without a row the plain value goes on unchanged. Skill
// road and passive skills are those that the card has now.
int AfterBlooming(const HaveCardBase& card, const Value& value, int lv, const Row<Blooming>& row) {
  int bloomed = Plain(card, value, lv);
  if (row) bloomed = FloorToInt(Raised((*row).*value.row_rate, bloomed, (*row).*value.row_add));
  return WithSkills(value, card.DefaultPassiveParam(), bloomed + card.m_SkillRoadStatus.*value.road);
}

}  // namespace

int HaveCardBase::GetMelodyBase(int lv) const {
  return Base(*this, MELODY, lv);
}
int HaveCardBase::GetRhythmBase(int lv) const {
  return Base(*this, RHYTHM, lv);
}
int HaveCardBase::GetHarmonyBase(int lv) const {
  return Base(*this, HARMONY, lv);
}

// sum_status joins after the base is cut but before the skills, so a skill's rate works on it too.
int HaveCardBase::GetMelody(int lv, int sum_status) const {
  return WithSkills(MELODY, DefaultPassiveParam(), GetMelodyBase(lv) + sum_status);
}
int HaveCardBase::GetRhythm(int lv, int sum_status) const {
  return WithSkills(RHYTHM, DefaultPassiveParam(), GetRhythmBase(lv) + sum_status);
}
int HaveCardBase::GetHarmony(int lv, int sum_status) const {
  return WithSkills(HARMONY, DefaultPassiveParam(), GetHarmonyBase(lv) + sum_status);
}

// For trying another set of passive skills: the card's DefaultPassiveParam() is left out, not
// added to.
int HaveCardBase::GetPassiveCalcMelody(const PassiveSkillParam& passive) const {
  return WithSkills(MELODY, passive, MelodyBase());
}
int HaveCardBase::GetPassiveCalcRhythm(const PassiveSkillParam& passive) const {
  return WithSkills(RHYTHM, passive, RhythmBase());
}
int HaveCardBase::GetPassiveCalcHarmony(const PassiveSkillParam& passive) const {
  return WithSkills(HARMONY, passive, HarmonyBase());
}

int HaveCardBase::GetMelodyCalc(int lv, int limitover) const {
  return AfterBlooming(*this, MELODY, lv, FindLimitOver(limitover));
}
int HaveCardBase::GetRhythmCalc(int lv, int limitover) const {
  return AfterBlooming(*this, RHYTHM, lv, FindLimitOver(limitover));
}
int HaveCardBase::GetHarmonyClac(int lv, int limitover) const {
  return AfterBlooming(*this, HARMONY, lv, FindLimitOver(limitover));
}
// Level 0 stands for the card's own level. The results include the skill road and passive skills,
// not just what blooming adds.
void HaveCardBase::GetLimitoverParam(int limitover, int& melody, int& rhythm, int& harmony, int lv) const {
  if (lv == 0) lv = Level;
  melody = GetMelodyCalc(lv, limitover);
  rhythm = GetRhythmCalc(lv, limitover);
  harmony = GetHarmonyClac(lv, limitover);
}

// --- Free practice ---

int HaveCard::PracticeBonus(int base, int thousandths) {
  // The product is formed in 64 bits and the division drops the rest: 1234 at 50 thousandths is
  // 61700 / 1000 = 61.
  return ClampToInt(std::int64_t{base} * thousandths / 1000);
}

// In thousandths, as PracticeBonus expects. It depends on the character's free practice level, so
// cards of one character share it. Of the three numbers fetched just the level is used, and
// without the table there is no bonus.
int HaveCard::StatusBonus() const {
  const std::shared_ptr<MFreePracticeLv>& levels = MasterData::Get()->mFreePracticeLv;
  int level, exp, max_level;
  FreePracticeData::Get()->GetCharaStatus(chara_id(), level, exp, max_level);
  return levels ? levels->GetTotalStatusBonus(chara_id(), level) : 0;
}
int HaveCard::MelodyPracticeBonus() const {
  return PracticeBonus(MelodyBase(), StatusBonus());
}
int HaveCard::RhythmPracticeBonus() const {
  return PracticeBonus(RhythmBase(), StatusBonus());
}
int HaveCard::HarmonyPracticeBonus() const {
  return PracticeBonus(HarmonyBase(), StatusBonus());
}
// The three are cut one by one before they are added. With bases of 150 and 5 thousandths each
// gives 0, so the total is 0, though 450 at once would give 2.
int HaveCard::TotalPracticeBonus() const {
  return MelodyPracticeBonus() + RhythmPracticeBonus() + HarmonyPracticeBonus();
}

}  // namespace game
