/*
 * Binds the columns of the critics' table to the fields of a row. Most go straight into a member
 * of the same name; the four drop columns share one nested member, so each brings its own parser.
 */
#include "game/battle/data/MBossEnemy.h"

namespace game {

void MBossEnemyOne::Columns(ColumnList<MBossEnemyOne>& columns) {
  using One = MBossEnemyOne;
  columns("boss_enemy_id", &One::boss_enemy_id)("lv", &One::lv)("indicate_lv", &One::indicate_lv);
  columns("sd", &One::sd)("icon", &One::icon)("name", &One::name)("type", &One::type)("attr", &One::attr);
  columns("hp", &One::hp)("def", &One::def)("ticket", &One::ticket);
  // The target is the whole reward, yet each parser writes a single field, so the four do not
  // overwrite one another.
  columns.Add("drop_dia", &One::reward,
              [](Reward& it, std::string_view text) { it.dia = Util::ParseInt(text); });
  columns.Add("drop_money", &One::reward,
              [](Reward& it, std::string_view text) { it.money = Util::ParseInt(text); });
  columns.Add("drop_item_id", &One::reward,
              [](Reward& it, std::string_view text) { it.item_id = Util::ParseInt(text); });
  columns.Add("drop_item_num", &One::reward,
              [](Reward& it, std::string_view text) { it.item_num = Util::ParseInt(text); });
  columns("start_text", &One::start_text)("win_text", &One::win_text)("lose_text", &One::lose_text);
  columns("concert_text", &One::concert_text);
}

}  // namespace game
