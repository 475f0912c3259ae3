/*
 * Ties the cells of the login bonus prize table to the fields of a row, then completes each row
 * with its voices, which come from two cells that belong together.
 */
#include "game/mission/data/MLoginBonusPrize.h"

#include "game/util/Texts.h"

namespace game {

void MLoginBonusPrizeOne::Columns(ColumnList<MLoginBonusPrizeOne>& columns) {
  using One = MLoginBonusPrizeOne;
  columns("loginbonus_id", &One::loginbonus_id)("day", &One::day)("type", &One::type);
  columns("chara_card_id", &One::chara_card_id)("chara_id1", &One::chara_id1)("chara_id2", &One::chara_id2);
  columns("voice_type", &One::voice_type)("bg_type", &One::bg_type)("bg_id", &One::bg_id);
  columns("bg_id2", &One::bg_id2)("bg_id3", &One::bg_id3)("event_id", &One::event_id);
  columns("chara_comment_type", &One::chara_comment_type)("chara_comment", &One::chara_comment);
  columns("money", &One::money)("dia", &One::dia)("item_id", &One::item_id)("item_num", &One::item_num);
  columns("item_id2", &One::item_id2)("item_num2", &One::item_num2)("item_id3", &One::item_id3);
  columns("item_num3", &One::item_num3)("interior_id", &One::interior_id);
  columns("interior_num", &One::interior_num)("card_id", &One::card_id)("avatar_id", &One::avatar_id);
  columns("bgm_id", &One::bgm_id);
}

// Pairs the two lists by position, so the order within both cells matters. The shorter one sets
// the length: characters "3/5" and voices "10/11/12" give (3, 10) and (5, 11), and the 12 is
// dropped.
void MLoginBonusPrizeOne::Finish(const CsvLeader& file, int row) {
  const std::vector<int> characters = Util::StringSplitNumber(file.GetString(row, "voice_chara_id"), "/");
  const std::vector<int> voices = Util::StringSplitNumber(file.GetString(row, "voice_id"), "/");
  for (std::size_t i = 0; i < std::min(characters.size(), voices.size()); ++i)
    voice.emplace_back(characters[i], voices[i]);
}

}  // namespace game
