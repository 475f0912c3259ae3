// What owned cards and owned assist cards have in common: a level, bloomings, opened panels, three values.
//
// What bloomings, panels and skills add is kept beside the numbers that it comes from, and only renewed by
// UpdateLimitParam and UpdateSkillRoadStatus.
#pragma once

#include <vector>

#include "game/card/data/MCardLimitOverParam.h"
#include "game/util/JSON2.h"

namespace game {

class TrainingElemBase {
 public:
  int slot_ = 0;  // its place in the collection
  int card_id = 0;
  int limitOver = 0;  // how often it has bloomed
  int Level = 1;
  int m_MaxLevel = 0;                // as the server says; all rules ask MaxLevel
  int Exp = 0;                       // since the last level
  std::vector<int> unLockSkillRoad;  // opened panels, as they were opened
  int opnmst = 0;                    // 1: the maestro road has been opened
  Date registed_;
  // What its blooming adds to melody, rhythm and harmony: per cent, then flat.
  float limitoverAddParam1Rate = 0, limitoverAddParam2Rate = 0, limitoverAddParam3Rate = 0;
  int limitoverAddParam1 = 0, limitoverAddParam2 = 0, limitoverAddParam3 = 0;
  int m_UnlockSkillPanelNum = 0;
  int m_AllSkillPanelNum = 0;

  virtual ~TrainingElemBase() = default;

  // --- Level ---

  void SetLevel(int lv, int exp) {
    Level = lv;
    Exp = exp;
  }
  int MaxLevel() const { return MaxLevel(limitOver); }
  virtual int MaxLevel(int over) const = 0;
  virtual int GetNextExp(int lv) const = 0;  // 0: of its own level
  int Next() const;                          // experience that is missing to the next level
  // Returns the experience left in the level reached. What is left at the highest level is lost.
  int AddCardExp(int add, int& before, int& after);
  // The same as a preview; a level and an experience of -1 are its own.
  int ResultAddCardExp(int add, int& before, int& after, int nowLv, int nowExp) const;

  // --- Blooming ---

  int GetLimitOver() const { return limitOver; }
  int AddLimitOver(int value);  // what was too much; -1 when it is in full bloom already
  int SetLimitOver(int value);
  void UpdateLimitParam();
  bool IsMaestroRoad() const { return limitOver >= LimitOverCount(); }  // in full bloom
  void MaestroRoad(bool bEnable) { opnmst = bEnable; }

  // --- Skill road ---

  virtual void AddUnLockSkillRoad(int panel_id);
  bool GetUnLockSkillRoad(int panel_id) const;
  virtual void UpdateSkillRoadStatus() = 0;

  // --- Melody, rhythm, harmony ---

  int Melody() const { return GetMelody(Level, 0); }
  int Rhythm() const { return GetRhythm(Level, 0); }
  int Harmony() const { return GetHarmony(Level, 0); }
  int Total() const { return GetTotal(Level); }
  int GetTotal(int lv) const { return GetMelody(lv, 0) + GetRhythm(lv, 0) + GetHarmony(lv, 0); }
  int MelodyBase() const { return GetMelodyBase(Level); }
  int RhythmBase() const { return GetRhythmBase(Level); }
  int HarmonyBase() const { return GetHarmonyBase(Level); }

  // `sum_status` is added to the base, for a look at what panels would bring.
  virtual int GetMelody(int lv, int sum_status) const = 0;
  virtual int GetRhythm(int lv, int sum_status) const = 0;
  virtual int GetHarmony(int lv, int sum_status) const = 0;
  virtual int GetMelodyBase(int lv) const = 0;  // without passive skills
  virtual int GetRhythmBase(int lv) const = 0;
  virtual int GetHarmonyBase(int lv) const = 0;
  // After another number of bloomings.
  virtual int GetMelodyCalc(int lv, int limitover) const = 0;
  virtual int GetRhythmCalc(int lv, int limitover) const = 0;
  virtual int GetHarmonyClac(int lv, int limitover) const = 0;
  // All three; level 0 is its own.
  virtual void GetLimitoverParam(int limitover, int& melody, int& rhythm, int& harmony, int lv) const = 0;

 protected:
  void ReadRecord(const JSON2Object& json);
  virtual Row<MCardLimitOverParam::One> FindLimitOver(int over) const = 0;
  virtual int LimitOverCount() const = 0;  // how often it can bloom
  virtual void Remember() {}               // after a rise of level or blooming
};

// A value with a share of itself more, in per cent, and a flat number. Callers cut it to a whole number.
inline float Raised(float rate, int value, int add) {
  return (rate * 0.01f + 1) * static_cast<float>(value) + static_cast<float>(add);
}

}  // namespace game
