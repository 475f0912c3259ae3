// The titles of stories, and the script blocks of which each consists.
#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "game/story/data/MStorySubEventData.h"
#include "game/util/Table.h"

namespace game {

// Reads each story's title and script blocks and finds them by one number made of kind and id. The
// index of all stories takes a title from here when its own row has no sub title.
struct MStoryInfoListDataOne {
  std::int64_t storyID = 0;  // kind × 100,000,000 + id
  std::string storyTitle;
  std::vector<std::string> subEventName;

  static void Columns(ColumnList<MStoryInfoListDataOne>& columns) {
    using One = MStoryInfoListDataOne;
    columns("id", &One::storyID)("title", &One::storyTitle);
    // One cell names several blocks: "a;b" gives "a" and "b".
    columns.Add("sub_title", &One::subEventName, [](std::vector<std::string>& names, std::string_view text) {
      names = Split(CsvLeader::Plain(text), ";");
    });
  }
};

class MStoryInfoListData
    : public KeyedTable<MStoryInfoListData, MStoryInfoListDataOne, &MStoryInfoListDataOne::storyID> {
 public:
  using One = MStoryInfoListDataOne;

  using KeyedTable::Get;
  // Kind 2 with id 15 becomes 200000015. The id has to stay below DIGITS, or the sum lands among
  // the next kind.
  Row<One> Get(int story_type, int story_id) const {
    return Get(story_type * MStorySubEventData::DIGITS + story_id);
  }
};

}  // namespace game
