// The stories of each character, opened by trust. The index of all stories fills this table.
#pragma once

#include <optional>
#include <string>
#include <vector>

#include "game/util/Table.h"

namespace game {

struct MStorySubEventDataOne;

struct MCharaStoryOne {
  int story_id = 0;
  int parent_id = 0;
  int chara_id = 0;
  int lv = 0;  // the trust that opens it
  std::string subEventName;
  std::string storyMainTitle, storySubTitle;
  int dia = 0;
  int thumbnail_id = 0;
  int chara_story_id = 0;  // counted from 1 for each character
  std::optional<Date> chara_story_release_date;
  bool chara_story_need_free_practice = false;

  explicit MCharaStoryOne(const MStorySubEventDataOne& story);
  bool IsStoryImplementation() const { return IsReleased(chara_story_release_date); }
};

class MCharaStory : public KeyedTable<MCharaStory, MCharaStoryOne, &MCharaStoryOne::story_id> {
 public:
  using One = MCharaStoryOne;

  using KeyedTable::Get;
  Row<One> Get(int chara_id, int lv) const;
  std::vector<int> GetList(int chara_id, int lv) const;  // the ids
  std::vector<int> GetList(int chara_id) const;
  Row<One> GetOneChraStoryId(int chara_id, int chara_story_id) const;
};

}  // namespace game
