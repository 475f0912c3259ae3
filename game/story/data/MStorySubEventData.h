// Every story that can be played: its script, its titles, where it stands in the lists, what opens it and
// what its first reading pays.
#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "game/util/Table.h"

namespace game {

class MStoryInfoListData;
class MMainStory;
class MCharaStory;
class MCardStory;

struct MStorySubEventDataOne {
  static constexpr std::int64_t DIGITS = 100000000;

  std::int64_t idLong_ = 0;  // kind × DIGITS + id
  int subEventType_ = 0;     // StoryType, held between MAIN and SYSTEM
  int subEventID_ = 0;
  std::string id_;  // "10-1001"
  std::string fileName_;
  std::string subEventName_;  // the block of the script
  std::string storyMainTitle_, storySubTitle_;

  std::int64_t parentLong_ = 0;  // the story before it
  std::string parentID_;
  int parentEventType_ = 0, parentEventID_ = 0;

  int openArea_ = 0;     // the quest that opens it when cleared
  int openFanArea_ = 0;  // the quest that opens it when all its listeners are won
  int partID_ = 0, chapterID_ = 0, episodeID_ = 0;
  int dia_ = 0;
  int rewardCardID_ = 0, rewardCardID2_ = 0, rewardCardID3_ = 0;
  int rewardAssitCardID_ = 0;
  int thumbnailID_ = 0, chapterThumbnailID_ = 0, cardThumbnailID_ = 0;
  bool unlockOff_ = false;
  int charaID_ = 0, cardID_ = 0;
  int lv_ = 0;  // the trust that opens it
  int charaStoryID_ = 0;
  int movieID_ = 0;
  int event_id = 0;
  bool release_event_end = false;
  int campaign_id = 0, campaign_group_id = 0;
  int walk_chapter = 0;
  int event_point = 0;
  bool item_release_flag = false;  // an item opens it, too
  int release_item_id = 0, item_need_num = 0;
  std::optional<Date> item_release_date;
  std::optional<Date> release_date;
  std::optional<Date> chara_story_release_date;
  bool chara_story_need_free_practice = false;

  static void Columns(ColumnList<MStorySubEventDataOne>& columns);
  void Finish();

  std::int64_t SubEventTypeAndID() const { return subEventType_ * DIGITS + subEventID_; }
  bool IsItemOpen(const Date& date) const;
  int ReleaseItemId(int story_key) const;  // the key that opens any story, unless the row names its own
  bool IsNoConditionOpen(const Date& date) const { return release_date && *release_date <= date; }
  bool IsStoryImplementation() const { return IsReleased(chara_story_release_date); }
};

class MStorySubEventData : public TableBase<MStorySubEventData, MStorySubEventDataOne> {
 public:
  using One = MStorySubEventDataOne;
  static constexpr std::int64_t DIGITS = One::DIGITS;

  // Gives stories without a subtitle the one of the list, and fills the tables of the three kinds that have
  // their own.
  void Link(const MStoryInfoListData* titles, MMainStory& main, MCharaStory& chara, MCardStory& card);

  Row<One> Get(int story_type, int story_id) const;
  Row<One> Get(std::string_view subEventName) const { return dictKeySubEventName_.Get(subEventName); }
  Row<One> GetEventTypeAndID(std::int64_t id) const;
  bool ContainKey(int story_type, int story_id) const { return Get(story_type, story_id) != nullptr; }
  int GetCharaId(int story_type, int story_id) const;

  // The newest first:
  std::vector<Row<One>> GetEventList(int event_id) const;
  std::vector<Row<One>> GetCanpaignGroupList(int group_id) const;
  std::vector<Row<One>> GetWalkList(int chara_id) const;
  int GetThumbnailID(int event_id) const;  // of the newest story that has one
  int GetThumbnailCampaignID(int campaign_id) const;
  // In the order of the table:
  std::vector<Row<One>> GetTrustChara(int chara_id) const;
  std::vector<Row<One>> GetRewardSubEvent(int card_id) const;
  // The oldest first:
  std::vector<Row<One>> GetQuestClearOpenStory(int quest_id) const;
  std::vector<Row<One>> GetQuestClearOpenFanStory(int quest_id) const;

  const OrderedMap<std::int64_t, Row<One>>& GetAll() const { return dictKeyEventTypeAndId_; }
  bool Put(Row<One> one);

 private:
  OrderedMap<std::int64_t, Row<One>> dictKeyEventTypeAndId_;
  OrderedMap<std::string, Row<One>> dictKeySubEventName_;
};

}  // namespace game
