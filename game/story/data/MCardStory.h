// The stories of each card. The index of all stories fills this table.
#pragma once

#include <string>
#include <vector>

#include "game/util/Table.h"

namespace game {

struct MStorySubEventDataOne;

struct MCardStoryOne {
  int story_id = 0;
  int parent_id = 0;
  int card_id = 0;
  int lv = 0;
  std::string subEventName;
  std::string storyMainTitle;
  std::string storySubTitle;  // "日常・怕黑的燈塔_13001": type, title and id
  int dia = 0;
  int thumbnail_id = 0, card_thumbnail_id = 0;
  int episode_id = 0;

  explicit MCardStoryOne(const MStorySubEventDataOne& story);
  std::string GetCardStoryType() const;
  std::string GetCardStoryTitle() const;
  std::string GetCardStoryIdString() const;
};

class MCardStory : public KeyedTable<MCardStory, MCardStoryOne, &MCardStoryOne::story_id> {
 public:
  using One = MCardStoryOne;

  using KeyedTable::Get;
  Row<One> Get(int card_id, int lv) const;
  Row<One> GetForCardId(int card_id) const;  // the first one
  std::vector<Row<One>> GetDictList(int card_id) const;
  std::vector<int> GetList(int card_id) const;  // the ids
};

}  // namespace game
