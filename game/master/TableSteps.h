// The loader's list of tables, made by the build from game/master/tables.csv.
#pragma once

#include <memory>
#include <span>
#include <string>

#include "game/master/TableReading.h"

namespace game {

class MasterData;

// Tables of one batch are fetched together; a later batch needs the former.
enum class TableBatch { BUILT_IN, A, Q1, Q2, B, C, E };

struct TableStep {
  TableBatch batch;
  const char* address;
  bool required;
  bool (*is_open)();  // null for a table that is always read
  bool (*is_there)(const MasterData& tables);
  std::unique_ptr<TableReading> (*read)(MasterData& tables, std::string bytes);
};

std::span<const TableStep> TableSteps();

}  // namespace game
