/*
 * Maps the table's columns to a wheel's row and draws the host who stands beside it, using the
 * costumes gathered while reading.
 */
#include "game/event/data/MBingorouletteGroup.h"

#include "game/util/Maths.h"

namespace game {

void MBingorouletteGroupOne::Columns(ColumnList<MBingorouletteGroupOne>& columns) {
  using One = MBingorouletteGroupOne;
  columns("id", &One::bingoroulette_id)("event_id", &One::event_id)("place", &One::place)("name", &One::name);
  columns("bingo_max", &One::bingo_max)("uniquebingo_max", &One::uniquebingo_max);
  columns("lottery_item_id", &One::lottery_item_id)("lottery_item_qty", &One::lottery_item_qty);
  columns("card_id", &One::card_id)("raresheet_price", &One::raresheet_price);
  columns("raresheet_getmax", &One::raresheet_getmax);
  columns.AllNumbered("bingosheet_chara_", &One::bingosheet_chara,
                      [](OrderedMap<int, int>& costumes, std::string_view text, int chara_id) {
                        // An empty cell leaves the character out, so the draw below can only meet
                        // hosts with a costume entry.
                        if (!text.empty()) costumes.Set(chara_id, Util::ParseInt(text));
                      });
}

void MBingorouletteGroupOne::GetRandomBingoSheetChara(int& chara_id, int& sd_id) const {
  chara_id = sd_id = 0;
  // Leaving here keeps both results at 0 and spares the draw an upper bound of -1. With three
  // entries the bounds are 0 and 2.
  if (bingosheet_chara.IsEmpty()) return;
  const auto& [host, costume] =
      bingosheet_chara.At(Util::RandInt(0, static_cast<int>(bingosheet_chara.Count()) - 1));
  chara_id = host;
  sd_id = costume;
}

}  // namespace game
