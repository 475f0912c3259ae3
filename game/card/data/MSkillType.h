// The kinds of skills, by which players sort and filter them.
#pragma once

#include "game/util/Table.h"

namespace game {

// Holds the kinds of skills as rows keyed by id, with a sort number, flags for the three uses and
// an optional release date.
struct MSkillTypeOne {
  int id = 0;
  int sort_id = 0;
  std::string name;
  bool active_skill = false, passive_skill = false, concert_skill = false;  // who uses it
  std::optional<Date> implementation;

  // The date is handed on even when unset, so IsReleased decides what a row without one means.
  bool IsImplementation() const { return IsReleased(implementation); }

  static void Columns(ColumnList<MSkillTypeOne>& columns) {
    using One = MSkillTypeOne;
    columns("id", &One::id)("sort_id", &One::sort_id)("name", &One::name);
    columns.Flag("active_skill", &One::active_skill).Flag("passive_skill", &One::passive_skill);
    columns.Flag("concert_skill", &One::concert_skill).Release("implementation_id", &One::implementation);
  }
};

class MSkillType : public KeyedTable<MSkillType, MSkillTypeOne, &MSkillTypeOne::id> {
 public:
  using One = MSkillTypeOne;
};

}  // namespace game
