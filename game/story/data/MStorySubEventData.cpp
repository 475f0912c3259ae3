/*
 * Keeps the index of all stories under one number, kind × DIGITS + id, and answers questions by
 * filtering it. Columns reads a row, Finish splits its numbers, and Put stores it by the kind that
 * Finish found, so they have to run in that order. Link comes once the rows are in: it fills empty
 * sub titles and copies main, character and card stories into their own tables.
 */
#include "game/story/data/MStorySubEventData.h"

#include "game/story/data/MCardStory.h"
#include "game/story/data/MCharaStory.h"
#include "game/story/data/MMainStory.h"
#include "game/story/data/MStoryInfoListData.h"
#include "game/util/Kinds.h"

namespace game {
namespace {

using One = MStorySubEventDataOne;
using Rows = std::vector<Row<One>>;

// Takes kind × DIGITS + id apart. With DIGITS at 100,000,000, 300000015 gives the quotient 3 and
// the rest 15. The quotient passes Util::Range, with MAIN and SYSTEM as bounds, before it becomes
// the kind, and the text is built from that result.
void Split(std::int64_t number, int& type, int& id, std::string& text) {
  type =
      static_cast<int>(Util::Range<std::int64_t>(number / One::DIGITS, StoryType::MAIN, StoryType::SYSTEM));
  id = static_cast<int>(number % One::DIGITS);
  text = Format("{0}-{1}", type, id);
}

// Goes through the whole table on each call. The rows are shared with the table and come in its
// order, so callers that need another order sort afterwards.
template <class Test>
Rows Where(const MStorySubEventData& table, Test test) {
  Rows rows;
  for (const auto& [key, row] : table.GetAll()) {
    if (test(*row)) rows.push_back(row);
  }
  return rows;
}

// The number starts with the kind, so 100000009 comes before 200000001 although its id is higher.
Rows OldestFirst(Rows rows) {
  return SortedBy(std::move(rows), &One::idLong_);
}
// Age is judged by the number alone; no date is read.
Rows NewestFirst(Rows rows) {
  rows = OldestFirst(std::move(rows));
  std::ranges::reverse(rows);
  return rows;
}

// Passes over rows without a picture. With rows sorted newest first, this gives the picture of the
// newest story that has one, and 0 when none has.
int FirstThumbnail(const Rows& rows) {
  for (const Row<One>& row : rows) {
    if (row->thumbnailID_ > 0) return row->thumbnailID_;
  }
  return 0;
}

}  // namespace

void MStorySubEventDataOne::Columns(ColumnList<MStorySubEventDataOne>& columns) {
  columns("id", &One::idLong_)("parent_id", &One::parentLong_);
  columns("file_name", &One::fileName_)("sub_event_name", &One::subEventName_);
  columns("story_main_title", &One::storyMainTitle_)("story_sub_title", &One::storySubTitle_);
  columns("open_area", &One::openArea_)("open_fan_area", &One::openFanArea_);
  columns("part_id", &One::partID_)("chapter_id", &One::chapterID_)("episode_id", &One::episodeID_);
  columns("dia", &One::dia_)("reward_card_id", &One::rewardCardID_)("reward_card_id_2", &One::rewardCardID2_);
  columns("reward_card_id_3", &One::rewardCardID3_)("reward_assistcard_id", &One::rewardAssitCardID_);
  columns("thumbnail_id", &One::thumbnailID_)("chapter_thumbnail_id", &One::chapterThumbnailID_);
  columns.Flag("unlock_off", &One::unlockOff_);
  columns("chara_id", &One::charaID_)("card_id", &One::cardID_)("lv", &One::lv_);
  columns("chara_story_id", &One::charaStoryID_)("movie_id", &One::movieID_);
  columns("event_id", &One::event_id).Flag("release_event_end", &One::release_event_end);
  columns("campaign_id", &One::campaign_id)("campaign_group_id", &One::campaign_group_id);
  columns("walk_chapter", &One::walk_chapter)("event_point", &One::event_point);
  columns.Flag("item_release_flag", &One::item_release_flag);
  columns("release_item_id", &One::release_item_id)("item_need_num", &One::item_need_num);
  columns.Release("item_release_date", &One::item_release_date).Release("release_date", &One::release_date);
  columns.Release("chara_story_release_date", &One::chara_story_release_date);
  columns.Flag("chara_story_need_voluntary", &One::chara_story_need_free_practice);
}

void MStorySubEventDataOne::Finish() {
  Split(idLong_, subEventType_, subEventID_, id_);
  Split(parentLong_, parentEventType_, parentEventID_, parentID_);
}

// Without a date the flag alone is enough. With one, the story is open from that very moment on,
// since an equal date counts.
bool MStorySubEventDataOne::IsItemOpen(const Date& date) const {
  return item_release_flag && (!item_release_date || *item_release_date <= date);
}

// 0 means that no item opens the story. When the flag is set but no item is named, the story's key
// serves as the item: release_item_id 0 and story_key 57 give 57.
int MStorySubEventDataOne::ReleaseItemId(int story_key) const {
  if (!item_release_flag) return 0;
  return release_item_id > 0 ? release_item_id : story_key;
}

bool MStorySubEventData::Put(Row<One> one) {
  const bool own_table = one->subEventType_ == StoryType::MAIN || one->subEventType_ == StoryType::CHARA ||
                         one->subEventType_ == StoryType::CARD;
  // For the three kinds with tables of their own the first row holds. The test stands before both
  // maps are touched, so a refused row leaves nothing behind under its name.
  if (own_table && dictKeyEventTypeAndId_.Contains(one->SubEventTypeAndID())) return false;
  dictKeySubEventName_.Set(one->subEventName_, one);
  dictKeyEventTypeAndId_.Set(one->SubEventTypeAndID(), one);
  return true;
}

// Titles may be null; empty sub titles then stay empty.
void MStorySubEventData::Link(const MStoryInfoListData* titles, MMainStory& main, MCharaStory& chara,
                              MCardStory& card) {
  for (const auto& [key, row] : dictKeyEventTypeAndId_) {
    // Has to come before the copies below: a main story takes its sub title when it is
    // constructed, and a later change to this row wouldn't reach it.
    if (row->storySubTitle_.empty() && titles) {
      if (const Row<MStoryInfoListData::One> title = titles->Get(row->idLong_))
        row->storySubTitle_ = title->storyTitle;
    }
    if (row->subEventType_ == StoryType::MAIN) main.Put(std::make_shared<MMainStory::One>(*row));
    if (row->subEventType_ == StoryType::CHARA) chara.Put(std::make_shared<MCharaStory::One>(*row));
    if (row->subEventType_ == StoryType::CARD) card.Put(std::make_shared<MCardStory::One>(*row));
  }
}

Row<One> MStorySubEventData::Get(int story_type, int story_id) const {
  // An id outside this range would slip into another kind: kind 1 with id DIGITS + 5 makes the
  // same number as kind 2 with id 5.
  if (story_id < 0 || story_id >= DIGITS) return nullptr;
  return dictKeyEventTypeAndId_.Get(story_type * DIGITS + story_id);
}

Row<One> MStorySubEventData::GetEventTypeAndID(std::int64_t id) const {
  return dictKeyEventTypeAndId_.Get(id);
}

// 0 stands both for an unknown story and for one whose row names nobody.
int MStorySubEventData::GetCharaId(int story_type, int story_id) const {
  const Row<One> row = Get(story_type, story_id);
  return row ? row->charaID_ : 0;
}

Rows MStorySubEventData::GetEventList(int event_id) const {
  return NewestFirst(Where(*this, [=](const One& one) { return one.event_id == event_id; }));
}

Rows MStorySubEventData::GetCanpaignGroupList(int group_id) const {
  return NewestFirst(Where(*this, [=](const One& one) {
    // A story with a group answers to the group only. Campaign 7 in group 3 is found by 3 and not
    // by 7; without a group it is found by 7.
    return (one.campaign_group_id > 0 ? one.campaign_group_id : one.campaign_id) == group_id;
  }));
}

Rows MStorySubEventData::GetWalkList(int chara_id) const {
  return NewestFirst(Where(*this, [=](const One& one) {
    return one.charaID_ == chara_id && one.subEventType_ == StoryType::WALK;
  }));
}

int MStorySubEventData::GetThumbnailID(int event_id) const {
  return FirstThumbnail(GetEventList(event_id));
}

// Compares the campaign itself and leaves groups aside, unlike GetCanpaignGroupList.
int MStorySubEventData::GetThumbnailCampaignID(int campaign_id) const {
  return FirstThumbnail(
      NewestFirst(Where(*this, [=](const One& one) { return one.campaign_id == campaign_id; })));
}

Rows MStorySubEventData::GetTrustChara(int chara_id) const {
  return Where(*this, [=](const One& one) {
    // The level keeps out the person's stories that don't depend on trust, and those not yet
    // released are left out as well.
    return one.charaID_ == chara_id && one.lv_ > 0 && one.IsStoryImplementation();
  });
}

// A card may stand in any of the three places. Ask with a real card number, since 0 would match
// rows that have a place holding 0.
Rows MStorySubEventData::GetRewardSubEvent(int card_id) const {
  return Where(*this, [=](const One& one) {
    return one.rewardCardID_ == card_id || one.rewardCardID2_ == card_id || one.rewardCardID3_ == card_id;
  });
}

// Quests are compared with openArea_ here and with openFanArea_ in the method below, so a story
// that names a quest in both is found by both.
Rows MStorySubEventData::GetQuestClearOpenStory(int quest_id) const {
  return OldestFirst(Where(*this, [=](const One& one) { return one.openArea_ == quest_id; }));
}

Rows MStorySubEventData::GetQuestClearOpenFanStory(int quest_id) const {
  return OldestFirst(Where(*this, [=](const One& one) { return one.openFanArea_ == quest_id; }));
}

}  // namespace game
