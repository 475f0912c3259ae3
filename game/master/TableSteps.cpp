/*
 * Builds the list of tables at compile time, as TableStep entries from the included list.
 */
#include "game/master/TableSteps.h"

#include "game/master/MasterData.h"
#include "game/player/Tutorial.h"

namespace game {
namespace {

// Member is a template argument, so the lambdas capture nothing and turn into the plain function
// pointers that TableStep holds.
template <auto Member>
constexpr TableStep Table(TableBatch batch, const char* address, bool required, bool (*is_open)()) {
  return {batch,
          address,
          required,
          is_open,
          [](const MasterData& tables) { return tables.*Member != nullptr; },
          [](MasterData& tables, std::string bytes) { return ReadInto(tables.*Member, std::move(bytes)); }};
}

constexpr TableStep STEPS[] = {
#include "game/master/MasterDataSteps.inc"
};

}  // namespace

std::span<const TableStep> TableSteps() {
  return STEPS;
}

}  // namespace game
