// What listeners have in common, as tags by which a skill finds those that it suits best.
#pragma once

#include <string>
#include <vector>

#include "game/util/Table.h"

namespace game {

struct MEnemyTypeOne {
  int id = 0;
  std::string name;
  std::vector<bool> type;  // tag 1 comes first

  static void Columns(ColumnList<MEnemyTypeOne>& columns) {
    using One = MEnemyTypeOne;
    columns("id", &One::id)("name", &One::name);
    for (int tag = 1; columns.File().Contains(Format("type{0}", tag)); ++tag) {
      columns.Add(Format("type{0}", tag), &One::type, [](std::vector<bool>& tags, std::string_view text) {
        tags.push_back(Util::ParseInt(text) > 0);
      });
    }
  }
  bool IsType(int type_id) const {
    return type_id > 0 && type_id <= static_cast<int>(type.size()) && type[type_id - 1];
  }
};

class MEnemyType : public KeyedTable<MEnemyType, MEnemyTypeOne, &MEnemyTypeOne::id> {
 public:
  using One = MEnemyTypeOne;

  bool IsType(int enemy_type, int type_id) const {
    const Row<One> one = Get(enemy_type);
    return one && one->IsType(type_id);
  }
  // The application knows so many tags; those of later ones are left out.
  void KeepTags(int enemy_type_max) {
    for (const auto& [id, one] : dict) {
      if (static_cast<int>(one->type.size()) > enemy_type_max) one->type.resize(std::max(enemy_type_max, 0));
    }
  }
};

}  // namespace game
