// What owned cards and owned assist cards have in common: a level, bloomings, opened panels, three values.
#pragma once

#include <vector>

#include "game/util/Date.h"

namespace game {

class TrainingElemBase {
 public:
  int slot_ = 0;  // its place in the collection
  int card_id = 0;
  int limitOver = 0;  // how often it has bloomed
  int Level = 1;
  int m_MaxLevel = 0;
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

  int GetLimitOver() const { return limitOver; }
  int Melody() const { return GetMelody(Level, 0); }
  int Rhythm() const { return GetRhythm(Level, 0); }
  int Harmony() const { return GetHarmony(Level, 0); }
  int Total() const { return GetTotal(Level); }
  int GetTotal(int lv) const { return GetMelody(lv, 0) + GetRhythm(lv, 0) + GetHarmony(lv, 0); }
  int MelodyBase() const { return GetMelodyBase(Level); }
  int RhythmBase() const { return GetRhythmBase(Level); }
  int HarmonyBase() const { return GetHarmonyBase(Level); }
  void SetLevel(int lv, int exp) {
    Level = lv;
    Exp = exp;
  }
  void MaestroRoad(bool bEnable) { opnmst = bEnable; }

  virtual bool IsMaestroRoad() const = 0;  // fully bloomed
  virtual int Next() const = 0;            // experience that is missing to the next level
  virtual int GetNextExp(int lv) const = 0;
  virtual int AddCardExp(int add, int& before, int& after) = 0;
  virtual int ResultAddCardExp(int add, int& before, int& after, int nowLv, int nowExp) = 0;
  virtual int AddLimitOver(int value) = 0;  // what was too much; -1 when nothing could be added
  virtual int SetLimitOver(int value) = 0;
  virtual int MaxLevel() const = 0;
  virtual int MaxLevel(int over) const = 0;
  virtual void AddUnLockSkillRoad(int panel_id) = 0;
  virtual bool GetUnLockSkillRoad(int panel_id) const = 0;
  virtual void UpdateLimitParam() = 0;
  // `sum_status` is added to the base, for a look at what panels would bring.
  virtual int GetMelody(int lv, int sum_status) const = 0;
  virtual int GetRhythm(int lv, int sum_status) const = 0;
  virtual int GetHarmony(int lv, int sum_status) const = 0;
  virtual int GetMelodyBase(int lv) const = 0;  // without passive skills
  virtual int GetRhythmBase(int lv) const = 0;
  virtual int GetHarmonyBase(int lv) const = 0;
  virtual void GetLimitoverParam(int limitover, int& melody, int& rhythm, int& harmony, int lv) const = 0;
  virtual int GetMelodyCalc(int lv, int limitover) const = 0;
  virtual int GetRhythmCalc(int lv, int limitover) const = 0;
  virtual int GetHarmonyClac(int lv, int limitover) const = 0;
  virtual void UpdateSkillRoadStatus() = 0;
};

}  // namespace game
