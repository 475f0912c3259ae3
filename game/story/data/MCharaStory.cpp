/*
 * Copies what concerns characters out of a story's index row and finds stories by character,
 * narrowed by level or by the character's own story number. Searches for one story give the first
 * match as a row, while the lists give only the keys of the matches.
 */
#include "game/story/data/MCharaStory.h"

#include "game/story/data/MStorySubEventData.h"

namespace game {

MCharaStoryOne::MCharaStoryOne(const MStorySubEventDataOne& story)
    : story_id(story.subEventID_),
      parent_id(story.parentEventID_),
      chara_id(story.charaID_),
      lv(story.lv_),
      subEventName(story.subEventName_),
      storyMainTitle(story.storyMainTitle_),
      storySubTitle(story.storySubTitle_),
      dia(story.dia_),
      thumbnail_id(story.thumbnailID_),
      chara_story_id(story.charaStoryID_),
      chara_story_release_date(story.chara_story_release_date),
      chara_story_need_free_practice(story.chara_story_need_free_practice) {}

Row<MCharaStoryOne> MCharaStory::Get(int chara_id, int lv) const {
  return First([=](const One& one) { return one.chara_id == chara_id && one.lv == lv; });
}

// Several stories may share a character and level; Get with the same arguments returns just the
// first.
std::vector<int> MCharaStory::GetList(int chara_id, int lv) const {
  return KeysWhere([=](const One& one) { return one.chara_id == chara_id && one.lv == lv; });
}

std::vector<int> MCharaStory::GetList(int chara_id) const {
  return KeysWhere([=](const One& one) { return one.chara_id == chara_id; });
}

// chara_story_id is compared together with the character, so it need not be unique across the
// table.
Row<MCharaStoryOne> MCharaStory::GetOneChraStoryId(int chara_id, int chara_story_id) const {
  return First(
      [=](const One& one) { return one.chara_id == chara_id && one.chara_story_id == chara_story_id; });
}

}  // namespace game
