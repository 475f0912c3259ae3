/*
 * Ties the columns of the item table to the fields of a row and tells whether a row's time has run
 * out.
 */
#include "game/master/data/MItem.h"

#include "game/util/Clocks.h"

namespace game {

void MItemOne::Columns(ColumnList<MItemOne>& columns) {
  columns("id", &MItemOne::item_id)("name", &MItemOne::name);
  columns("info", &MItemOne::info)("info2", &MItemOne::info2)("icon", &MItemOne::icon);
  columns("item_type", &MItemOne::item_type)("limit", &MItemOne::limit)("expire", &MItemOne::expire);
  columns("stamina_heal", &MItemOne::stamina_heal)("stamina_heal_rate", &MItemOne::stamina_heal_rate);
  // The last column and its field differ in name: compose_price fills compose_cost.
  columns("compose_exp", &MItemOne::compose_exp)("compose_price", &MItemOne::compose_cost);
  columns("gacha_id", &MItemOne::gacha_id)("use_time_sec", &MItemOne::use_time_sec);
  columns("nexus_point", &MItemOne::nexus_point)("gift_chara_id", &MItemOne::gift_chara_id);
  columns.Flag("add_up", &MItemOne::add_up)("sort_id", &MItemOne::sort_id);
}

bool MItemOne::IsExpire() const {
  // An item without a date does not expire. That test has to stand first, as the date is
  // dereferenced right after it.
  return expire && *expire < Util::JapaneseDate();
}

}  // namespace game
