// What plays by itself after a story: a group of lines, of which the first one names that story.
#pragma once

#include <string>
#include <vector>

#include "game/util/Table.h"

namespace game {

struct MExtraStoryListOne {
  int group = 0;
  int type = 0;  // 1 a story of the same kind, 2 a concert
  std::string value;

  static void Columns(ColumnList<MExtraStoryListOne>& columns) {
    using ListOne = MExtraStoryListOne;
    columns("group", &ListOne::group)("type", &ListOne::type)("value", &ListOne::value);
  }
};

struct MExtraStoryOne {
  int triggerStory = 0;
  std::vector<Row<MExtraStoryListOne>> list;  // the first line included
};

class MExtraStory : public TableBase<MExtraStory, MExtraStoryListOne> {
 public:
  using One = MExtraStoryOne;
  using ListOne = MExtraStoryListOne;

  // None when nothing follows the story.
  const std::vector<Row<ListOne>>* Get(int story_id) const {
    for (const auto& [group, one] : dict) {
      if (one.triggerStory == story_id) return &one.list;
    }
    return nullptr;
  }
  const OrderedMap<int, One>& GetAll() const { return dict; }
  void Put(Row<ListOne> line) {
    One& group = dict[line->group];
    if (group.list.empty()) group.triggerStory = Util::ParseInt(line->value);
    group.list.push_back(std::move(line));
  }

 private:
  OrderedMap<int, One> dict;
};

}  // namespace game
