/*
 * Keeps the experience that assist cards need from level to level, found by rarity and then level.
 */
#pragma once

#include "game/util/Table.h"

namespace game {

struct MAssistCardExpOne {
  int rarity = 0;
  int level = 0;
  int next = 0;  // experience to the next level

  static void Columns(ColumnList<MAssistCardExpOne>& columns) {
    using One = MAssistCardExpOne;
    columns("rarity", &One::rarity)("level", &One::level)("next", &One::next);
  }
};

class MAssistCardExp : public NestedTable<MAssistCardExp, MAssistCardExpOne, &MAssistCardExpOne::rarity,
                                          &MAssistCardExpOne::level> {
 public:
  using One = MAssistCardExpOne;

  int Get(int rarity, int lv) const {
    // Named with its class because this Get hides the inherited one and would otherwise call
    // itself. A missing row gives 0.
    const Row<One> one = NestedTable::Get(rarity, lv);
    return one ? one->next : 0;
  }
};

}  // namespace game
