// What stories hand out: items by their number, summed over the lines of the file.
#pragma once

#include "game/util/Table.h"

namespace game {

struct MStoryGetItemDataOne {
  int story_type = 0;
  int story_id = 0;
  int item_id = 0, item_num = 0;  // of the first line
  OrderedMap<int, int> getItems;

  static void Columns(ColumnList<MStoryGetItemDataOne>& columns) {
    using One = MStoryGetItemDataOne;
    columns("story_type", &One::story_type)("story_id", &One::story_id);
    columns("item_id", &One::item_id)("item_num", &One::item_num);
  }
};

class MStoryGetItemData : public TableBase<MStoryGetItemData, MStoryGetItemDataOne> {
 public:
  using One = MStoryGetItemDataOne;

  static int GetKeyID(int story_type, int story_id) {
    return static_cast<int>(story_type + story_id * 100u);  // may wrap
  }
  Row<One> Get(int story_type, int story_id) const { return dict.Get(GetKeyID(story_type, story_id)); }
  const OrderedMap<int, Row<One>>& GetAll() const { return dict; }
  void Put(Row<One> line) {
    Row<One>& story = dict[GetKeyID(line->story_type, line->story_id)];
    if (!story) story = line;
    story->getItems[line->item_id] += line->item_num;
  }

 private:
  OrderedMap<int, Row<One>> dict;
};

}  // namespace game
