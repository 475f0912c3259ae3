/*
 * Keeps one process-wide object with the state of a run and clears parts of it on request;
 * CreateInstance has to come before Get is used.
 */
#include "game/player/TemporaryData.h"

#include "game/event/data/MEventSchedule.h"
#include "game/master/MasterData.h"
#include "game/player/QuestSkipReward.h"
#include "game/util/Clocks.h"

namespace game {
namespace {
std::unique_ptr<TemporaryData> instance;
}

void TemporaryData::CreateInstance() {
  // A second call keeps the object and its state.
  if (!instance) instance = std::make_unique<TemporaryData>();
}
TemporaryData* TemporaryData::Get() {
  return instance.get();
}

TemporaryData::TemporaryData() : m_QuestSkipReward(std::make_shared<QuestSkipReward>()) {}
TemporaryData::~TemporaryData() = default;

Row<MEventScheduleOne> TemporaryData::SelectedEventRun() const {
  return MasterData::Find(&MasterData::mEventSchedule, m_SelectEventSchedule);
}

// Boss, skip ticket and deck date outlive this; ResetBoss clears the boss.
void TemporaryData::Reset() {
  m_QuestStartKey = 0;
  m_SelectEventSchedule = 0;
  ResetSupportUser();  // a guest counts wherever a deck is shown
}

void TemporaryData::ResetBoss() {
  m_EncountBossID = 0;
  m_EncountBossLv = 0;
}

void TemporaryData::UpdateDeckEditDate() {
  m_DeckEditDate = Util::JapaneseDate();
}

}  // namespace game
