/*
 * Binds each column name of the trade goods to the field of a row that takes its value.
 */
#include "game/shop/data/MTradeGoods.h"

namespace game {

void MTradeGoodsOne::Columns(ColumnList<MTradeGoodsOne>& columns) {
  using One = MTradeGoodsOne;
  // The column is plain id but the field is goods_id, the key of the table. The reason_id of other
  // goods refers to the same number.
  columns("id", &One::goods_id)("group_id", &One::group_id)("sort_index", &One::sort_index);
  columns("src_item_qty", &One::src_item_qty)("dst_item_id", &One::dst_item_id);
  columns("dst_item_qty", &One::dst_item_qty)("dst_card_id", &One::dst_card_id);
  columns("dst_avatar_id", &One::dst_avatar_id)("dst_story_id", &One::dst_story_id);
  columns("dst_money", &One::dst_money)("dst_achievement_id", &One::dst_achievement_id);
  columns("dst_bg_id", &One::dst_bg_id)("dst_poster_id", &One::dst_poster_id)("limit", &One::limit);
  columns("reason_id", &One::reason_id)("reason_count", &One::reason_count);
  columns("start_date", &One::start_date)("end_date", &One::end_date);
}

}  // namespace game
