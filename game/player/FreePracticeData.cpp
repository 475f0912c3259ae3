#include "game/player/FreePracticeData.h"

#include "game/master/MasterData.h"
#include "game/player/Tutorial.h"
#include "game/practice/data/MFreePracticeLv.h"
#include "game/util/Clocks.h"

namespace game {

FreePracticeData* FreePracticeData::Get() {
  static FreePracticeData instance;
  return &instance;
}

bool FreePracticeData::IsWorking() const {
  return Status == 1 && EndDate && *EndDate > Util::JapaneseDate();
}

bool FreePracticeData::IsEnded() const {
  return Status == 2 || (Status == 1 && EndDate && *EndDate <= Util::JapaneseDate());
}

int FreePracticeData::LeftTime() const {
  return EndDate ? EndDate->SubSecond(Util::JapaneseDate()) : 0;
}

bool FreePracticeData::GetCharaStatus(int charaID, int& level, int& exp, int& maxLevel) const {
  const CharaStatusRecord* record = m_CharaStatus.Find(charaID);
  const CharaStatusRecord shown = record ? *record : CharaStatusRecord{};
  level = shown.Level;
  exp = shown.Exp;
  maxLevel = shown.MaxLevel;
  const auto& levels = MasterData::Get()->mFreePracticeLv;
  if (!record && !Tutorial::SealFreePractice() && levels) maxLevel = levels->GetMaxLevel(charaID);
  return record != nullptr;
}

}  // namespace game
