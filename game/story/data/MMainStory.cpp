/*
 * Copies main stories out of rows of the index of all stories and finds them by chapter or by the
 * quest that opens them.
 */
#include "game/story/data/MMainStory.h"

#include "game/story/data/MStorySubEventData.h"

namespace game {

// The row has to have been through Finish() first, since subEventID_ and parentEventID_ are split
// off there. The parent's kind is dropped, so parent_id alone doesn't tell it.
MMainStoryOne::MMainStoryOne(const MStorySubEventDataOne& story)
    : story_id(story.subEventID_),
      parent_id(story.parentEventID_),
      open_area(story.openArea_),
      part_id(story.partID_),
      chapter_id(story.chapterID_),
      episode_id(story.episodeID_),
      subEventName(story.subEventName_),
      storyMainTitle(story.storyMainTitle_),
      storySubTitle(story.storySubTitle_),
      dia(story.dia_),
      reward_card_id(story.rewardCardID_),
      reward_card_id2(story.rewardCardID2_),
      reward_card_id3(story.rewardCardID3_),
      reward_assistcard_id(story.rewardAssitCardID_),
      thumbnail_id(story.thumbnailID_),
      chapter_thumbnail_id(story.chapterThumbnailID_),
      unlock_off(story.unlockOff_),
      movie_id(story.movieID_) {}

Row<MMainStoryOne> MMainStory::GetForChapter(int chapter_id) const {
  return First([=](const One& one) { return one.chapter_id == chapter_id; });
}

std::vector<Row<MMainStoryOne>> MMainStory::GetForChapters(int chapter_id) const {
  return Where([=](const One& one) { return one.chapter_id == chapter_id; });
}

// One quest may open several stories. Sorting by id keeps the result independent of the order in
// which the rows were put in.
std::vector<Row<MMainStoryOne>> MMainStory::GetByOpenArea(int area_id) const {
  return SortedBy(Where([=](const One& one) { return one.open_area == area_id; }), &One::story_id);
}

}  // namespace game
