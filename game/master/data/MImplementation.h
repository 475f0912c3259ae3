// When content that is delivered ahead of time goes live (game/util/Release.h).
#pragma once

#include <optional>

#include "game/util/Clocks.h"
#include "game/util/Table.h"

namespace game {

struct MImplementationOne {
  int id = 0;
  std::optional<Date> date;

  static void Columns(ColumnList<MImplementationOne>& columns) {
    columns("id", &MImplementationOne::id)("date", &MImplementationOne::date);
  }
  // A release without a date has been live for ever, while one that does not exist may mean the opposite.
  void Finish() {
    if (!date) date = Util::INVALID_MEAN_TIME;
  }
};

class MImplementation : public KeyedTable<MImplementation, MImplementationOne, &MImplementationOne::id> {
 public:
  using One = MImplementationOne;

  std::optional<Date> GetDate(int implementation_id) const {
    const Row<One> row = Get(implementation_id);
    return row ? row->date : std::nullopt;
  }
};

}  // namespace game
