// The main story, in parts, chapters and episodes. The index of all stories fills this table.
#pragma once

#include <string>
#include <vector>

#include "game/util/Table.h"

namespace game {

struct MStorySubEventDataOne;

struct MMainStoryOne {
  int story_id = 0;
  int parent_id = 0;  // the story before it
  int open_area = 0;  // the quest that opens it when cleared
  int part_id = 0;
  int chapter_id = 0;
  int episode_id = 0;  // from HARD_STORY_VAL on it belongs to the hard road
  std::string subEventName;
  std::string storyMainTitle, storySubTitle;
  int dia = 0;
  int reward_card_id = 0, reward_card_id2 = 0, reward_card_id3 = 0;
  int reward_assistcard_id = 0;
  int thumbnail_id = 0, chapter_thumbnail_id = 0;
  bool unlock_off = false;
  int movie_id = 0;  // plays behind the list once the story has been read

  explicit MMainStoryOne(const MStorySubEventDataOne& story);
};

class MMainStory : public KeyedTable<MMainStory, MMainStoryOne, &MMainStoryOne::story_id> {
 public:
  using One = MMainStoryOne;
  static constexpr int HARD_STORY_VAL = 10000;

  Row<One> GetForChapter(int chapter_id) const;  // the first one
  std::vector<Row<One>> GetForChapters(int chapter_id) const;
  std::vector<Row<One>> GetByOpenArea(int area_id) const;  // by id
};

}  // namespace game
