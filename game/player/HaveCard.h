// An owned card. Trust belongs to the card's id and lies in CardStatus.
#pragma once

#include <string>

#include "game/card/data/MCard.h"
#include "game/card/data/PassiveSkillParam.h"
#include "game/card/data/SkillRoadStatus.h"
#include "game/player/CardSortFilter.h"
#include "game/player/TrainingElemBase.h"

namespace game {

class HaveCardBase : public TrainingElemBase {
 public:
  int imageCnt = 1;  // pictures that can be chosen: 2 once the bloomed one is open
  int imageNo = 1;   // the one shown
  Row<MCard::One> master;
  int m_EquipSkill = 0;
  int m_ActiveSkillLv = 1, m_PassiveSkillLv = 1, m_ConcertSkillLv = 1;
  bool is_lock = false;
  int m_LimitNumberOfImageChangePanel = 0;  // bloomings before the panel of the second picture
  PassiveSkillParam m_PassiveSkillParam;    // of its own skill
  PassiveSkillParam m_EquipSkillParam;
  SkillRoadStatus m_SkillRoadStatus;
  int m_NowSkillPanelNum = 0;
  int m_NextSkillPanelNum = 0;  // after one more blooming

  int chara_id() const { return master ? master->chara_id : 0; }
  bool imageChange() const { return imageNo > 1; }
  bool enableImageChange() const { return imageCnt > 1; }
  bool isOneLayer() const;
  float MotionGrapPos() const;
  bool Birthday() const;
  std::string GetRarityString() const;
  int GetRoadMapCnt() const { return limitOver; }
  void ChangeImage(bool change);
  void Lock(bool lock) { is_lock = lock; }
  void UpdateFinishQuest(const JSON2Object& json);

  using TrainingElemBase::MaxLevel;
  int MaxLevel(int over) const override;
  int GetNextExp(int lv) const override;
  void AddUnLockSkillRoad(int panel_id) override;
  void UpdateSkillRoadStatus() override;
  void UpdateSkillRoadStatus(const Row<MSkillRoad>& road);

  int GetMelody(int lv, int sum_status) const override;
  int GetRhythm(int lv, int sum_status) const override;
  int GetHarmony(int lv, int sum_status) const override;
  int GetMelodyBase(int lv) const override;
  int GetRhythmBase(int lv) const override;
  int GetHarmonyBase(int lv) const override;
  int GetMelodyCalc(int lv, int limitover) const override;
  int GetRhythmCalc(int lv, int limitover) const override;
  int GetHarmonyClac(int lv, int limitover) const override;
  void GetLimitoverParam(int limitover, int& melody, int& rhythm, int& harmony, int lv) const override;
  // With the skills of a deck in place of its own.
  int GetPassiveCalcMelody(const PassiveSkillParam& passive) const;
  int GetPassiveCalcRhythm(const PassiveSkillParam& passive) const;
  int GetPassiveCalcHarmony(const PassiveSkillParam& passive) const;

  void SetEquipSkill(int skill_id) { m_EquipSkill = skill_id; }  // UpdatePassiveStatus makes it count
  void UpdatePassiveStatus();
  PassiveSkillParam DefaultPassiveParam() const;  // those of its skills that work on itself in any deck
  bool CheckPassiveSkillTarget(const Row<MPassiveSkill::One>& skill) const;
  bool CheckPassiveSkillTarget(int skill_id) const;

  // --- Trust, as CardStatus explains it ---

  int TrustLv() const { return GetTrustLv(); }
  int TrustExp() const { return GetTrust(); }
  int GetTrustLv() const;
  int GetTrustLv(int trust) const;
  int GetTrust() const;
  int TrustThisLevel() const;
  int MaxTrustLevel() const;
  int NextTrust(int t_lv) const;
  int MaxTrust() const;
  int GetNextVal(int lv) const;
  void AddTrustExp(int trust);
  void UpdateTrustExp(int tlv, int texp);
  // A preview: returns the trust left in the level reached. A level and a trust of 0 are the card's own.
  int FakeAddTrustExp(int add, int& before, int& after, int& nextExp, int nowLv, int nowExp) const;
  void OpenCardStatusTrustLvUpSkillRoad(int value);

 protected:
  Row<MCardLimitOverParam::One> FindLimitOver(int over) const override;
  int LimitOverCount() const override { return master ? master->limit_over_count : 0; }
  void ReadSkillRoad(const Row<MSkillRoad>& road);
};

class HaveCard : public HaveCardBase {
 public:
  explicit HaveCard(const JSON2Object& json);  // without a row of the table: `master` is none, to be dropped
  HaveCard(int card_id, int slot, int lv, int limit);

  bool Legend() const;

  // The slots of the cards that pass, the lowest first. Lists that begin with the highest turn the whole
  // result round.
  static std::vector<int> GetSortHaveCard(const CardSortFilter& filter,
                                          const engine::OrderedMap<int, std::shared_ptr<HaveCard>>& haveCard,
                                          const std::vector<int>& exclude_slot,
                                          const CardBonus& eventBonus = {}, const CardBonus& dropPlus = {},
                                          const CardBonus& coinUp = {});

  // What free practice adds, in thousandths of the base.
  int StatusBonus() const;
  static int PracticeBonus(int base, int thousandths);
  int MelodyPracticeBonus() const;
  int RhythmPracticeBonus() const;
  int HarmonyPracticeBonus() const;
  int TotalPracticeBonus() const;

 protected:
  void Remember() override;
};

}  // namespace game
