// The voices that trust releases, each from a date on.
#pragma once

#include <optional>
#include <string>
#include <vector>

#include "game/util/Table.h"

namespace game {

struct MCharaVoiceListCSVOne {
  int id = 0;
  int chara_id = 0;
  int type = 0;
  int open_type = 0;
  // These names must match the columns of the table.
  int param_a = 0;  // the trust that releases it
  int param_b = 0;
  int voice_id = 0;
  std::string title;
  std::string words;
  std::optional<Date> start_date;

  static void Columns(ColumnList<MCharaVoiceListCSVOne>& columns) {
    using One = MCharaVoiceListCSVOne;
    columns("id", &One::id)("chara_id", &One::chara_id)("type", &One::type)("open_type", &One::open_type);
    columns("param_a", &One::param_a)("param_b", &One::param_b)("voice_id", &One::voice_id);
    columns("title", &One::title)("words", &One::words).Release("start_date", &One::start_date);
  }
  bool IsImplementation() const { return IsReleased(start_date); }
};

class MCharaVoiceListCSV
    : public KeyedTable<MCharaVoiceListCSV, MCharaVoiceListCSVOne, &MCharaVoiceListCSVOne::id> {
 public:
  using One = MCharaVoiceListCSVOne;

  using KeyedTable::Get;
  // Includes voices that are not yet released, unlike GetList. The using line above is needed
  // because this overload would otherwise hide the inherited Get(id).
  std::vector<Row<One>> Get() const { return Rows(); }
  // An unknown id gives 0, so callers must treat 0 as no character.
  int GetCharaId(int id) const {
    const Row<One> row = Get(id);
    return row ? row->chara_id : 0;
  }
  std::vector<Row<One>> GetList(int chara_id) const {  // of those that are live
    // The release is tested at each call, so a kept list does not gain voices whose date comes
    // later; ask again for a current one.
    return Where([=](const One& one) { return one.chara_id == chara_id && one.IsImplementation(); });
  }
};

}  // namespace game
