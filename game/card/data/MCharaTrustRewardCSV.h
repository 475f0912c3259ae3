// Presents for trust in a character.
#pragma once

#include "game/util/Table.h"

namespace game {

struct MCharaTrustRewardCSVOne {
  int id = 0;
  int chara_id = 0;
  // GetList does not look at this level, so its result also holds presents for levels not yet
  // reached; the caller has to compare.
  int trust_lv = 0;
  int dia = 0;
  int item_id = 0;
  int item_qty = 0;
  int limit_day = 0;
  std::string comment;
  std::optional<Date> start_date;

  bool IsImplementation() const { return IsReleased(start_date); }

  static void Columns(ColumnList<MCharaTrustRewardCSVOne>& columns) {
    using One = MCharaTrustRewardCSVOne;
    columns("id", &One::id)("chara_id", &One::chara_id)("trust_lv", &One::trust_lv)("dia", &One::dia);
    columns("item_id", &One::item_id)("item_qty", &One::item_qty)("limit_day", &One::limit_day);
    columns("comment", &One::comment).Release("start_date", &One::start_date);
  }
};

// The key is the present's own id, as one character can have many presents. GetList therefore
// searches by chara_id.
class MCharaTrustRewardCSV
    : public KeyedTable<MCharaTrustRewardCSV, MCharaTrustRewardCSVOne, &MCharaTrustRewardCSVOne::id> {
 public:
  using One = MCharaTrustRewardCSVOne;

  // 0 for an id without a row.
  int GetCharaId(int id) const {
    const Row<One> one = Get(id);
    return one ? one->chara_id : 0;
  }
  // The release test runs at each call and not when the table is read, so a list that was kept
  // from earlier can lack presents released since.
  std::vector<Row<One>> GetList(int chara_id) const {  // those released
    return Where([=](const One& one) { return one.chara_id == chara_id && one.IsImplementation(); });
  }
};

}  // namespace game
