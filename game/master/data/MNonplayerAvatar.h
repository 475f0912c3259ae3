// Costumes of the characters' figures; their ids begin at 1000.
#pragma once

#include <optional>
#include <string>
#include <vector>

#include "game/util/Table.h"

namespace game {

struct MNonplayerAvatarOne {
  int avatar_id = 0;
  int chara_id = 0;
  int sd_id = 0;
  std::string name;
  std::optional<Date> implementation;
  int icon = 0;  // 0 for the common icon of outfits

  static void Columns(ColumnList<MNonplayerAvatarOne>& columns) {
    columns("id", &MNonplayerAvatarOne::avatar_id)("chara_id", &MNonplayerAvatarOne::chara_id);
    columns("sd_id", &MNonplayerAvatarOne::sd_id)("name", &MNonplayerAvatarOne::name);
    columns.Release("implementation_id", &MNonplayerAvatarOne::implementation);
    columns("icon", &MNonplayerAvatarOne::icon);
  }
};

class MNonplayerAvatar
    : public KeyedTable<MNonplayerAvatar, MNonplayerAvatarOne, &MNonplayerAvatarOne::avatar_id> {
 public:
  using One = MNonplayerAvatarOne;

  std::vector<Row<One>> GetListFromSDId(int sd_id) const {
    return Where([=](const One& one) { return one.sd_id == sd_id; });
  }
  // What a character wears as that figure, 0 for nothing of its own.
  int GetAvataID(int chara_id, int sd_id) const {
    const std::vector<Row<One>> rows =
        Where([=](const One& one) { return one.sd_id == sd_id && one.chara_id == chara_id; });
    return rows.empty() ? 0 : rows.front()->avatar_id;
  }
};

}  // namespace game
