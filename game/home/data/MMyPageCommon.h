// How the small figures of the members' screen stand there.
#pragma once

#include "game/util/Table.h"

namespace game {

struct MMyPageCommonOne {
  int id = 0;
  int chara_id = 0;
  int card_id = 0, sd_id = 0, poster_id = 0;  // 0: whatever card, costume, poster
  std::string face_id;                        // words of the story scripts
  std::string motion_id;

  static void Columns(ColumnList<MMyPageCommonOne>& columns) {
    using One = MMyPageCommonOne;
    columns("id", &One::id)("chara_id", &One::chara_id)("card_id", &One::card_id)("sd_id", &One::sd_id);
    columns("poster_id", &One::poster_id)("face_id", &One::face_id)("motion_id", &One::motion_id);
  }
};

class MMyPageCommon : public KeyedTable<MMyPageCommon, MMyPageCommonOne, &MMyPageCommonOne::id> {
 public:
  using One = MMyPageCommonOne;

  // `poster_id`: the one that the player has put up.
  std::vector<Row<One>> GetList(int chara_id, int card_id, int sd_id, int poster_id) const {
    const auto fits = [](int wanted, int given) { return wanted < 1 || wanted == given; };
    return Where([&](const One& one) {
      return one.chara_id == chara_id && fits(one.card_id, card_id) && fits(one.sd_id, sd_id) &&
             fits(one.poster_id, poster_id);
    });
  }
};

}  // namespace game
