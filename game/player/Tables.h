// Tables as the rules about a player read them: empty ones before they are loaded.
#pragma once

#include "game/master/MasterData.h"
#include "game/quest/data/MMainQuest.h"
#include "game/quest/data/MMainQuestArea.h"

namespace game {

template <class Table>
const Table& OrEmpty(const std::shared_ptr<Table>& table) {
  static const Table EMPTY;
  return table ? *table : EMPTY;
}

inline const MMainQuest& Stages() {
  return OrEmpty(MasterData::Get()->mMainQuest);
}
inline const MMainQuestArea& Nodes() {
  return OrEmpty(MasterData::Get()->mMainQuestArea);
}

}  // namespace game
