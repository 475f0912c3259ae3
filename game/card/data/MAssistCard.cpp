/*
 * Ties the columns of the assist card table to the fields of a row.
 */
#include "game/card/data/MAssistCard.h"

namespace game {

void MAssistCardOne::Columns(ColumnList<MAssistCardOne>& columns) {
  using One = MAssistCardOne;
  columns("assist_card_id", &One::assist_card_id)("name", &One::name)("text", &One::text);
  columns("rarity", &One::rarity)("sort_id", &One::sort_id)("instruments_type", &One::instruments_type);
  columns("melody", &One::melody)("melody_grow", &One::melody_grow);
  columns("rhythm", &One::rhythm)("rhythm_grow", &One::rhythm_grow);
  columns("harmony", &One::harmony)("harmony_grow", &One::harmony_grow);
  columns("blooming_item_type", &One::blooming_item_type)("bg_image", &One::bg_image);
  columns("card_bg_pos", &One::card_bg_pos);
  // These two columns hold ids while the fields hold dates, so they are bound through Release. A
  // row that gets no gacha date takes the other one in Finish.
  columns.Release("implementation_id", &One::implementation);
  columns.Release("gacha_implementation_id", &One::gacha_implementation);
}

}  // namespace game
