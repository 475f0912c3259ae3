/*
 * Builds a guest from a server reply or a table row and works out its numbers in stages. The
 * constructors fill the plain fields, then UpdateCard derives base values and skill levels, and
 * UpdateValues puts the matching passive skills on top. A reply may also bring an assist card,
 * whose skills make UpdateValues run a second time. If the card is not in the tables, the derived
 * numbers keep their defaults and no assist card is taken.
 */
#include "game/player/SupportUser.h"

#include "game/card/data/MCard.h"
#include "game/card/data/MSkillRoadGroup.h"
#include "game/friend/data/MTempSupportUser.h"
#include "game/master/MUtility.h"
#include "game/master/data/MChara.h"
#include "game/player/HaveAssistCard.h"
#include "game/player/Tables.h"
#include "game/player/Tutorial.h"
#include "game/player/UserData.h"
#include "game/server/ReplyLists.h"

namespace game {

// With the switch on there is a single title under "acvid"; otherwise the places are read from
// "acvid1" upwards, and the order of the vector is the order of the places.
std::vector<int> ReadTitles(const JSON2Object& player) {
  if (Tutorial::SealMultipleAchievement()) return {player.getInt("acvid")};
  std::vector<int> titles;
  for (int i = 1; i <= UserData::ACHIEVEMENT_SET_NUM(); ++i) {
    titles.push_back(player.getInt(Format("acvid{0}", i)));
  }
  return titles;
}

// Members are initialised in the order of the header, so m_Type must stay declared before m_Fp,
// which reads it.
SupportUser::SupportUser(const JSON2Object& json)
    : m_Type(json.getInt("isFriend") < 1 ? Type::OTHER : Type::FRIEND),
      m_IsOrderingFriend(json.getInt("isOrderingFriend") > 0),
      m_ShowID(json.getString("showID")),
      m_UserName(json.getString("name")),
      m_PlayerRank(json.getInt("rnk")),
      m_Achievements(ReadTitles(json)),
      m_LastLogin(json.getLong("dt")),
      m_Fp(m_Type == Type::FRIEND ? MasterData::Texts().friend_support_fp()
                                  : MasterData::Texts().no_friend_support_fp()),
      m_CardID(json.getInt("cdid")),
      m_CardLv(json.getInt("lv")),
      m_LimitOver(json.getInt("lmov")),
      m_ImageNo(UserData::Get()->config.image_bloom ? json.getInt("thmnum") : 1),
      m_EquipSkill(json.getInt("eskid1")),
      m_StatusBonus(json.getInt("perfbonus")) {
  UpdateCard(ReadNumbers(json, "pnids"));
  // The assist card needs m_CardOne: its skills are checked against that card, and the bonus
  // getters read its chara_id.
  if (m_CardOne && !Tutorial::SealAssistCard()) TakeAssistCard(json);
}

SupportUser::SupportUser(const MTempSupportUserOne& row)
    : m_Type(Type::NPC),
      m_ShowID(Format("NPC:{0}", row.user_id)),
      m_UserName(row.user_name),
      m_PlayerRank(1),
      m_Fp(MasterData::Texts().no_friend_support_fp()),
      m_CardID(row.card_id),
      m_CardLv(row.card_lv),
      m_LimitOver(row.limitover),
      m_ImageNo(row.image_no) {
  // Without panels the skill levels stay at 1; practice bonus, equipped skill and assist card keep
  // their empty defaults.
  UpdateCard({});
}

// --- The card. The server counts with the same single precision and cuts after the same steps. ---

std::vector<int> SupportUser::StyleCards() const {
  if (!m_CardOne) return {};
  const auto& styles = m_CardOne->command_skill;
  // Types other than FRIEND step back one from the end, so command_skill must hold at least one
  // entry.
  return {m_Type == Type::FRIEND ? styles.begin() : styles.end() - 1, styles.end()};
}

// The order of the steps decides the result: values by level, then the blooming row with its cut
// to whole numbers, then the flat additions of the panels, and last the passive skills. Moving the
// panels before the cut would let the blooming rate raise them too.
void SupportUser::UpdateCard(const std::vector<int>& panels) {
  const MasterData* tables = MasterData::Get();
  m_CardOne = MasterData::Find(&MasterData::mCard, m_CardID);
  if (!m_CardOne) return;
  const MCard::One& card = *m_CardOne;
  // Stays 0 when there is no blooming row; panels still add to it.
  m_CardLvMax = 0;
  m_MelodyBase = card.Melody(m_CardLv);
  m_RhythmBase = card.Rhythm(m_CardLv);
  m_HarmonyBase = card.Harmony(m_CardLv);
  if (const auto row = OrEmpty(tables->mCardLimitOverParam).Get(card.limit_over_type, m_LimitOver)) {
    m_CardLvMax = row->max_lv;
    m_MelodyBase = FloorToInt(Raised(row->param1_add_rate, m_MelodyBase, row->param1_add));
    m_RhythmBase = FloorToInt(Raised(row->param2_add_rate, m_RhythmBase, row->param2_add));
    m_HarmonyBase = FloorToInt(Raised(row->param3_add_rate, m_HarmonyBase, row->param3_add));
  }

  m_EnableImageChange = false;
  // Set anew because the loop below only adds. Levels count from 1, so panels that give 1 and 2
  // make level 4.
  m_ActiveSkillLv = m_PassiveSkillLv = m_ConcertSkillLv = 1;
  const Row<MSkillRoad> road = OrEmpty(tables->mSkillRoad).Get(m_CardID);
  for (const int id : panels) {
    const Row<MSkillRoad::One> panel = road ? road->Get(id) : nullptr;
    // Ids that this card's road does not know are passed over, as are all of them when it has no
    // road.
    if (!panel) continue;
    m_ActiveSkillLv += panel->lvup_active_skill;
    m_ConcertSkillLv += panel->lvup_concert_skill;
    m_PassiveSkillLv += panel->lvup_passive_skill;
    m_CardLvMax += panel->level_limit_plus;
    m_MelodyBase += panel->param1_plus;
    m_RhythmBase += panel->param2_plus;
    m_HarmonyBase += panel->param3_plus;
    m_EnableImageChange = m_EnableImageChange || panel->change_image > 0;
  }

  const MPassiveSkill& skills = OrEmpty(tables->mPassiveSkill);
  m_PassiveSkillParam.Reset();
  m_EquipSkillParam.Reset();
  // Must follow the panel loop, which settles m_PassiveSkillLv. The equipped skill below counts at
  // level 1 whatever the panels say.
  m_PassiveSkillParam.AddPassiveStatus(skills.Get(card.passive_skill), m_PassiveSkillLv);
  if (m_EquipSkill > 0) m_EquipSkillParam.AddPassiveStatus(skills.Get(m_EquipSkill), 1);
  UpdateValues();
}

// Adds up the passive skill, the equipped one and those of the assist card. The first entry of a
// skill list decides for the whole of it: its attr must be 0 and it must accept this card as a
// target. Needs m_CardOne.
PassiveSkillParam SupportUser::OwnSkills() const {
  const MChara& characters = OrEmpty(MasterData::Get()->mChara);
  PassiveSkillParam own;
  const auto add = [&](const PassiveSkillParam& param) {
    if (param.m_SkillList.empty()) return;
    const Row<MPassiveSkill::One>& skill = param.m_SkillList.front().m_SkillOne;
    if (skill->attr == 0 && m_CardOne->CheckPassiveSkillTarget(skill, true, characters)) own = own + param;
  };
  add(m_PassiveSkillParam);
  add(m_EquipSkillParam);
  for (const auto& [order, param] : m_AssistSkillParam) add(param);
  return own;
}

// Starts from the base values each time, so it can run again after the assist card arrives without
// counting a skill twice.
void SupportUser::UpdateValues() {
  const PassiveSkillParam skills = OwnSkills();
  m_Melody = GetPassiveCalcMelody(skills);
  m_Rhythm = GetPassiveCalcRhythm(skills);
  m_Harmony = GetPassiveCalcHarmony(skills);
  m_CardTotal = m_Total();
}

int SupportUser::GetPassiveCalcMelody(const PassiveSkillParam& skills) const {
  return FloorToInt(Raised(skills.MelodyRate, m_MelodyBase, skills.MelodyFix));
}
int SupportUser::GetPassiveCalcRhythm(const PassiveSkillParam& skills) const {
  return FloorToInt(Raised(skills.RhythmRate, m_RhythmBase, skills.RhythmFix));
}
int SupportUser::GetPassiveCalcHarmony(const PassiveSkillParam& skills) const {
  return FloorToInt(Raised(skills.HarmonyRate, m_HarmonyBase, skills.HarmonyFix));
}

// --- Practice ---

namespace {

int Thousandths(int base, int bonus) {
  // The product is formed in 64 bits, since a base and a bonus of 50000 each would already
  // overflow an int. The division drops the remainder: 1234 with a bonus of 50 gives 61.
  return ClampToInt(std::int64_t{base} * bonus / 1000);
}

}  // namespace

int SupportUser::m_MelodyPracticeBonus() const {
  return Thousandths(m_MelodyBase, m_StatusBonus);
}
int SupportUser::m_RhythmPracticeBonus() const {
  return Thousandths(m_RhythmBase, m_StatusBonus);
}
int SupportUser::m_HarmonyPracticeBonus() const {
  return Thousandths(m_HarmonyBase, m_StatusBonus);
}
int SupportUser::m_TotalPracticeBonus() const {
  // Sums three values that have been cut singly, which can be less than a cut of the sum: three
  // bases of 10 with a bonus of 50 give 0, not 1.
  return m_MelodyPracticeBonus() + m_RhythmPracticeBonus() + m_HarmonyPracticeBonus();
}

// --- The assist card ---

void SupportUser::TakeAssistCard(const JSON2Object& json) {
  m_AssistCardID = json.getInt("ascdid");
  m_AssistCardLv = json.getInt("aslv");
  m_AssistCardLimitOver = json.getInt("aslmov");
  // Done before the lookup can fail, so levels 1 to 4 have an entry even for an unknown assist
  // card.
  for (int order = 1; order <= 4; ++order) m_AssistSkillLevel.Set(order, 0);
  const auto card =
      std::make_shared<HaveAssistCard>(m_AssistCardID, 0, m_AssistCardLv, m_AssistCardLimitOver);
  if (!card->master) return;
  card->unLockSkillRoad = ReadNumbers(json, "aspnids");
  // The opened panels go in before this call and the numbers are copied out after it. The copies
  // do not follow later changes to the card.
  card->UpdateSkillRoadStatus();
  m_AssistCard = card;
  m_AssistCardOne = card->master;
  m_AssistCardLvMax = card->MaxLevel();
  m_AssistCardMelody = card->Melody();
  m_AssistCardRhythm = card->Rhythm();
  m_AssistCardHarmony = card->Harmony();
  m_AssistSkillNum = card->m_AssistSkillNum;
  const auto take_skill = [&](int order, int level, const PassiveSkillParam& param) {
    m_AssistSkillLevel.Set(order, level);
    m_AssistSkillParam.Set(order, param);
  };
  // All four are taken over, whatever m_AssistSkillNum says.
  take_skill(1, card->m_AssistSkill1Lv, card->m_AssistSkill1Param);
  take_skill(2, card->m_AssistSkill2Lv, card->m_AssistSkill2Param);
  take_skill(3, card->m_AssistSkill3Lv, card->m_AssistSkill3Param);
  take_skill(4, card->m_AssistSkill4Lv, card->m_AssistSkill4Param);
  // The earlier run had no assist skills to count; this one includes them.
  UpdateValues();
}

// The bonus getters ask the kept card at the guest's assist level, and give 0 when there is none.
int SupportUser::GetAssistMelodyWithBonus() const {
  return m_AssistCard ? m_AssistCard->GetMelodyWithBonus(m_AssistCardLv) : 0;
}
int SupportUser::GetAssistRhythmWithBonus() const {
  return m_AssistCard ? m_AssistCard->GetRhythmWithBonus(m_AssistCardLv) : 0;
}
int SupportUser::GetAssistHarmonyWithBonus() const {
  return m_AssistCard ? m_AssistCard->GetHarmonyWithBonus(m_AssistCardLv) : 0;
}
// The Check variants also hand over the character of the guest's main card, so the result can
// depend on who stands beside the assist card.
int SupportUser::GetAssistMelodyWithBonusCheck() const {
  return m_AssistCard ? m_AssistCard->GetMelodyWithBonusCheck(m_AssistCardLv, m_CardOne->chara_id) : 0;
}
int SupportUser::GetAssistRhythmWithBonusCheck() const {
  return m_AssistCard ? m_AssistCard->GetRhythmWithBonusCheck(m_AssistCardLv, m_CardOne->chara_id) : 0;
}
int SupportUser::GetAssistHarmonyWithBonusCheck() const {
  return m_AssistCard ? m_AssistCard->GetHarmonyWithBonusCheck(m_AssistCardLv, m_CardOne->chara_id) : 0;
}
int SupportUser::GetAssistTotalWithBonusCheck() const {
  return GetAssistMelodyWithBonusCheck() + GetAssistRhythmWithBonusCheck() + GetAssistHarmonyWithBonusCheck();
}

}  // namespace game
