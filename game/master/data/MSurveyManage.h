// Banners of surveys on the home screen.
#pragma once

#include <string>

#include "game/util/Table.h"

namespace game {

struct MSurveyManageOne {
  int id = 0;
  std::string banner_name;

  static void Columns(ColumnList<MSurveyManageOne>& columns) {
    columns("id", &MSurveyManageOne::id)("banner_name", &MSurveyManageOne::banner_name);
  }
};

class MSurveyManage : public KeyedTable<MSurveyManage, MSurveyManageOne, &MSurveyManageOne::id> {
 public:
  using One = MSurveyManageOne;

  // An unknown id gives an empty string, which a caller cannot tell from a row whose banner_name
  // is empty. The text is a copy, independent of the row.
  std::string GetBannerName(int id) const {
    const Row<One> row = Get(id);
    return row ? row->banner_name : "";
  }
};

}  // namespace game
