// The groups that characters belong to.
#pragma once

#include <string>
#include <vector>

#include "game/util/Table.h"

namespace game {

struct MSchoolTableOne {
  int id = 0;
  std::string name;
  std::string rubyName;
  std::string shortName;
  int bg_id = 0;
  int sort_id = 0;
  bool not_school_flag = false;  // profiles then speak of an affiliation

  static void Columns(ColumnList<MSchoolTableOne>& columns) {
    columns("id", &MSchoolTableOne::id)("name", &MSchoolTableOne::name);
    // The column is spelled rubyh_name, unlike the field. It is the name looked up in the table,
    // so change it only together with the data.
    columns("rubyh_name", &MSchoolTableOne::rubyName)("short_name", &MSchoolTableOne::shortName);
    columns("bg_id", &MSchoolTableOne::bg_id)("sort_id", &MSchoolTableOne::sort_id);
    columns.Flag("not_school_flag", &MSchoolTableOne::not_school_flag);
  }
};

class MSchoolTable : public KeyedTable<MSchoolTable, MSchoolTableOne, &MSchoolTableOne::id> {
 public:
  using One = MSchoolTableOne;

  // The vector is returned by value, so a caller may trim or reorder it for itself. The order
  // comes from sort_id, not from id.
  std::vector<Row<One>> GetSortIDList() const { return SortedBy(Rows(), &One::sort_id); }
};

}  // namespace game
