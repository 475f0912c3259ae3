// A player whose card joins the battle deck for one quest, or a built-in one. All numbers are worked out when
// the record is made and stay as they are.
#pragma once

#include <string>
#include <vector>

#include "engine/base/OrderedMap.h"
#include "game/card/data/PassiveSkillParam.h"
#include "game/util/Date.h"
#include "game/util/JSON2.h"

namespace game {

class HaveAssistCard;
struct MAssistCardOne;
struct MCardOne;
struct MTempSupportUserOne;

std::vector<int> ReadTitles(const JSON2Object& player);  // that a player wears, by place

class SupportUser {
 public:
  enum class Type { NPC = 0, OTHER = 1, FRIEND = 2 };

  SupportUser() = default;
  explicit SupportUser(const JSON2Object& json);
  explicit SupportUser(const MTempSupportUserOne& row);

  Type m_Type = Type::OTHER;
  bool m_IsOrderingFriend = false;  // one of both has asked already
  std::string m_ShowID;             // "NPC:3" for a built-in one
  std::string m_UserName;
  int m_PlayerRank = 0;
  std::vector<int> m_Achievements;  // titles, by place
  Date m_LastLogin;
  int m_Fp = 0;  // friend points that the player gets for taking this one

  int m_CardID = 0;
  int m_CardLv = 0, m_CardLvMax = 0;
  int m_LimitOver = 0;
  int m_ImageNo = 1;
  bool m_EnableImageChange = false;
  Row<MCardOne> m_CardOne;                                    // none for a card that the tables do not know
  int m_MelodyBase = 0, m_RhythmBase = 0, m_HarmonyBase = 0;  // without passive skills
  int m_Melody = 0, m_Rhythm = 0, m_Harmony = 0;              // with the card's own
  int m_CardTotal = 0;
  int m_ActiveSkillLv = 0, m_PassiveSkillLv = 0, m_ConcertSkillLv = 0;
  int m_EquipSkill = 0;
  PassiveSkillParam m_PassiveSkillParam, m_EquipSkillParam;
  int m_StatusBonus = 0;  // from practice, in thousandths of the base

  int m_AssistCardID = 0;
  int m_AssistCardLv = 0, m_AssistCardLvMax = 0;
  int m_AssistCardLimitOver = 0;
  Row<MAssistCardOne> m_AssistCardOne;
  int m_AssistCardMelody = 0, m_AssistCardRhythm = 0, m_AssistCardHarmony = 0;
  int m_AssistSkillNum = 0;
  engine::OrderedMap<int, int> m_AssistSkillLevel;  // of skills 1 to 4
  engine::OrderedMap<int, PassiveSkillParam> m_AssistSkillParam;

  // Works out all numbers of the card that follow from its id, level, blooming, opened panels and equipped
  // skill. The constructors have done so.
  void UpdateCard(const std::vector<int>& panels);

  // The style cards that are dealt for this guest: a friend's four, of anybody else the last.
  std::vector<int> StyleCards() const;
  int m_Total() const { return m_Melody + m_Rhythm + m_Harmony; }
  int m_MelodyPracticeBonus() const;
  int m_RhythmPracticeBonus() const;
  int m_HarmonyPracticeBonus() const;
  int m_TotalPracticeBonus() const;

  // The base with these skills.
  int GetPassiveCalcMelody(const PassiveSkillParam& skills) const;
  int GetPassiveCalcRhythm(const PassiveSkillParam& skills) const;
  int GetPassiveCalcHarmony(const PassiveSkillParam& skills) const;

  // What the assist card adds. It is worth more beside a character who plays its kind of instrument.
  int GetAssistMelodyWithBonus() const;
  int GetAssistRhythmWithBonus() const;
  int GetAssistHarmonyWithBonus() const;
  int GetAssistMelodyWithBonusCheck() const;
  int GetAssistRhythmWithBonusCheck() const;
  int GetAssistHarmonyWithBonusCheck() const;
  int GetAssistTotalWithBonusCheck() const;

 private:
  void TakeAssistCard(const JSON2Object& json);
  void UpdateValues();
  PassiveSkillParam OwnSkills() const;  // those that work on this card in any deck

  std::shared_ptr<HaveAssistCard> m_AssistCard;
};

}  // namespace game
