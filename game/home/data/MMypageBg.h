// Backgrounds of the home screen. The first one is everybody's from the start.
#pragma once

#include "game/util/Table.h"

namespace game {

struct MMypageBgOne {
  int id = 0;
  std::string name;
  int bg_id = 0;     // a picture of the stories, and its thumbnail
  int story_id = 0;  // kind × 100,000,000 + id: reading it unlocks the background
  int frame_id = 0;  // the same: reading it lists the background

  static void Columns(ColumnList<MMypageBgOne>& columns) {
    using One = MMypageBgOne;
    columns("id", &One::id)("name", &One::name)("bg_id", &One::bg_id);
    columns("story_id", &One::story_id)("frame_id", &One::frame_id);
  }
};

class MMypageBg : public KeyedTable<MMypageBg, MMypageBgOne, &MMypageBgOne::id> {
 public:
  using One = MMypageBgOne;
  static constexpr int DEFAULT = 1;

  Row<One> Get(int id) const { return dict.Contains(id) ? dict.Get(id) : dict.Get(DEFAULT); }
  std::vector<Row<One>> Get() const { return Rows(); }
  int Count() const { return static_cast<int>(dict.Count()); }
};

}  // namespace game
