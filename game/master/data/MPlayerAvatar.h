// Outfits of the player's own figure; their ids are below 1000.
#pragma once

#include <optional>
#include <string>
#include <vector>

#include "game/util/Table.h"

namespace game {

struct MPlayerAvatarOne {
  int avatar_id = 0;
  int sd_id = 0;
  int icon = 0;  // the outfit's own id for an empty cell
  std::string name;
  std::optional<Date> implementation;
  bool tovrin_flag = false;  // worn on the figure base of wide sleeves

  static void Columns(ColumnList<MPlayerAvatarOne>& columns) {
    columns("id", &MPlayerAvatarOne::avatar_id)("sd_id", &MPlayerAvatarOne::sd_id);
    columns("icon", &MPlayerAvatarOne::icon)("name", &MPlayerAvatarOne::name);
    columns.Release("implementation_id", &MPlayerAvatarOne::implementation);
    columns.Flag("tovrin_flag", &MPlayerAvatarOne::tovrin_flag);
  }
  void Finish(const CsvLeader& file, int row) {
    if (!file.IsExist(row, "icon")) icon = avatar_id;
  }
};

class MPlayerAvatar : public KeyedTable<MPlayerAvatar, MPlayerAvatarOne, &MPlayerAvatarOne::avatar_id> {
 public:
  using One = MPlayerAvatarOne;

  std::vector<Row<One>> GetListFromSDId(int sd_id) const {
    return Where([=](const One& one) { return one.sd_id == sd_id; });
  }
};

}  // namespace game
