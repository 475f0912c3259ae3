// An owned assist card. It stands beside a card in a deck, lends it its values and brings up to four passive
// skills.
#pragma once

#include "game/card/data/MAssistCard.h"
#include "game/card/data/MAssistSkillRoad.h"
#include "game/card/data/PassiveSkillParam.h"
#include "game/player/AssistCardSortFilter.h"
#include "game/player/TrainingElemBase.h"

namespace game {

class HaveAssistCard : public TrainingElemBase {
 public:
  Row<MAssistCard::One> master;
  int m_AssistSkillNum = 1;
  int m_AssistSkill1Lv = 1, m_AssistSkill2Lv = 0, m_AssistSkill3Lv = 0, m_AssistSkill4Lv = 0;
  AssistSkillRoadStatus m_SkillRoadStatus;
  PassiveSkillParam m_AssistSkill1Param, m_AssistSkill2Param, m_AssistSkill3Param, m_AssistSkill4Param;

  // Without a row of the table: `master` is none, to be dropped.
  explicit HaveAssistCard(const JSON2Object& json);
  HaveAssistCard(int assist_card_id, int slot, int lv, int limit);

  bool m_bUnlockSkill1() const { return m_AssistSkill1Lv > 0; }
  bool m_bUnlockSkill2() const { return m_AssistSkill2Lv > 0; }
  bool m_bUnlockSkill3() const { return m_AssistSkill3Lv > 0; }
  bool m_bUnlockSkill4() const { return m_AssistSkill4Lv > 0; }

  using TrainingElemBase::MaxLevel;
  int MaxLevel(int over) const override;
  int GetNextExp(int lv) const override;
  void UpdateSkillRoadStatus() override;
  void UpdatePassiveStatus();

  int GetMelody(int lv, int sum_status) const override { return sum_status + GetMelodyBase(lv); }
  int GetRhythm(int lv, int sum_status) const override { return sum_status + GetRhythmBase(lv); }
  int GetHarmony(int lv, int sum_status) const override { return sum_status + GetHarmonyBase(lv); }
  int GetMelodyBase(int lv) const override;
  int GetRhythmBase(int lv) const override;
  int GetHarmonyBase(int lv) const override;
  int GetMelodyCalc(int lv, int limitover) const override;
  int GetRhythmCalc(int lv, int limitover) const override;
  int GetHarmonyClac(int lv, int limitover) const override;
  // Without the panels.
  void GetLimitoverParam(int limitover, int& melody, int& rhythm, int& harmony, int lv) const override;

  // What the card beside it gets: more when that card's character plays an instrument of the same type.
  int GetMelodyWithBonusCheck(int lv, int chara_id) const;
  int GetRhythmWithBonusCheck(int lv, int chara_id) const;
  int GetHarmonyWithBonusCheck(int lv, int chara_id) const;
  int GetMelodyWithBonus(int lv) const;
  int GetRhythmWithBonus(int lv) const;
  int GetHarmonyWithBonus(int lv) const;

  // As for cards (HaveCard.h).
  static std::vector<int> GetSortHaveAssistCard(
      const AssistCardSortFilter& filter,
      const engine::OrderedMap<int, std::shared_ptr<HaveAssistCard>>& haveAssistCard,
      const std::vector<int>& exclude_slot);

 protected:
  Row<MCardLimitOverParam::One> FindLimitOver(int over) const override;
  int LimitOverCount() const override;

 private:
  bool IsSameInstrumentType(int chara_id) const;
};

}  // namespace game
