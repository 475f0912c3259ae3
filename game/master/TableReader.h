// Only for the sources that the build writes, one a feature: each compiles the readers of its own tables.
#pragma once

#include "game/master/MasterData.h"
#include "game/master/TableSteps.h"

namespace game {

template <auto Member>
std::unique_ptr<TableReading> ReadTable(MasterData& tables, std::string bytes) {
  return ReadInto(tables.*Member, std::move(bytes));
}

}  // namespace game
