/*
 * Holds per kind of story which stories are open, new or read, and answers the questions of menus
 * and counters about them. Callers mostly name a story by kind and id alone, so PlaceOf first
 * looks up its chapter in the master tables, and an id without a place is skipped or answered with
 * false. LoadStoryDB rebuilds openStory from a reply, while AddStory, OpenStory and ReadStory
 * change single stories later. Loading and reading both end with UpdateOpenStoryByGeneralCampaign,
 * because a story that has been read can let a campaign open the next one.
 */
#include "game/event/data/MEventList.h"
#include "game/player/OpendStory.h"
#include "game/player/Tables.h"
#include "game/player/Tutorial.h"
#include "game/player/UserData.h"
#include "game/server/calls/StoryCalls.h"
#include "game/story/data/MCardStory.h"
#include "game/story/data/MCharaStory.h"
#include "game/story/data/MMainStory.h"
#include "game/story/data/MStorySubEventData.h"
#include "game/util/Kinds.h"

namespace game {
namespace {

constexpr int NEVER_LISTED = 9000002;  // a main story that nothing announces

// Defaults suit a story that needs no special treatment; PlaceOf departs from them for the
// prologue and for character stories that are not implemented.
struct Place {
  int chapter = 0;
  int open = OpendStoryChapter::NORMAL;
  bool is_released = true;
};

// Where a story is filed, none when no table knows it or its kind has no chapters.
std::optional<Place> PlaceOf(int kind, int story_id) {
  if (kind == StoryType::MAIN) {
    const auto story = MasterData::Find(&MasterData::mMainStory, story_id);
    if (!story) return std::nullopt;
    // The prologue is there from the start, so it is never news.
    return Place{story->chapter_id,
                 story->chapter_id == 0 ? OpendStoryChapter::NEVER_NEW : OpendStoryChapter::NORMAL};
  }
  if (kind == StoryType::CHARA) {
    const auto story = MasterData::Find(&MasterData::mCharaStory, story_id);
    if (!story) return std::nullopt;
    // A character story that is not implemented still has a place, so it can be filed by
    // LoadStoryDB and AddStory, but OpenStory and IsOpenStory by id refuse it through is_released.
    return Place{story->chara_id, OpendStoryChapter::NORMAL, story->IsStoryImplementation()};
  }
  if (kind == StoryType::CARD) {
    const auto story = MasterData::Find(&MasterData::mCardStory, story_id);
    return story ? std::optional(Place{story->card_id}) : std::nullopt;
  }
  // The remaining kinds share one table, and the kind decides which column serves as the chapter.
  // A row of a fourth kind would have no place, even though it was found.
  const auto story = OrEmpty(MasterData::Get()->mStorySubEventData).Get(kind, story_id);
  if (!story) return std::nullopt;
  if (kind == StoryType::EVENT) return Place{story->event_id};
  if (kind == StoryType::WALK) return Place{story->charaID_};
  if (kind == StoryType::CANPAIGN) return Place{story->campaign_id};
  return std::nullopt;
}

// The stories of a campaign are told in one piece: one is open as soon as one that follows it is.
bool IsFollowerOpen(const OpendStory& stories, int story_id) {
  const MStorySubEventData& index = OrEmpty(MasterData::Get()->mStorySubEventData);
  const auto story = index.Get(StoryType::CANPAIGN, story_id);
  if (!story) return false;
  // A campaign without a group forms its own: campaign_group_id 0 and campaign_id 12 look in group
  // 12.
  const int group = story->campaign_group_id > 0 ? story->campaign_group_id : story->campaign_id;
  return std::ranges::any_of(index.GetCanpaignGroupList(group), [&](const auto& one) {
    // A follower is a row whose parentEventID_ names this story. Its state is asked from the
    // record itself, so the search does not go on to followers of followers.
    return one->parentEventID_ == story->subEventID_ && stories.IsOpen(story->campaign_id, one->subEventID_);
  });
}

std::shared_ptr<OpendStory> Made(UserData& user, int kind) {
  // The reference matters: a record made on the next line lands in the map itself, so later calls
  // for this kind find it.
  std::shared_ptr<OpendStory>& stories = user.openStory[kind];
  if (!stories) stories = std::make_shared<OpendStory>();
  return stories;
}

}  // namespace

void UserData::LoadStoryDB(const JSON2Object& json) {
  ResetReadStory();
  for (const auto& group : DBConnect::ReceiveStories(json).sendReceiveStorys) {
    // Made before any id is looked up, so that even a kind with two empty lists has a record
    // afterwards. ReadStory and the campaign update do nothing useful without one.
    const std::shared_ptr<OpendStory> stories = Made(*this, group.type);
    for (const int id : group.notReads) {
      if (const auto place = PlaceOf(group.type, id)) stories->Add(place->chapter, id, false, place->open);
    }
    for (const int id : group.read_storys) {
      if (const auto place = PlaceOf(group.type, id)) stories->Read(place->chapter, id);
    }
    // Runs after both lists are in, because a campaign opens an episode only when the one before
    // it is known to be read.
    UpdateOpenStoryByGeneralCampaign(group.type);
  }
}

void UserData::AddStory(int kind, int story_id) {
  const std::shared_ptr<OpendStory> stories = Made(*this, kind);
  if (const auto place = PlaceOf(kind, story_id)) stories->Add(place->chapter, story_id, false, place->open);
}

void UserData::OpenStory(int kind, int story_id, bool isNew) {
  // With isNew a missing record is created; without it, a kind that has no record yet is left
  // alone and the call changes nothing.
  const std::shared_ptr<OpendStory> stories = isNew ? Made(*this, kind) : openStory.Get(kind);
  const auto place = PlaceOf(kind, story_id);
  if (stories && place && place->is_released) stories->Open(place->chapter, story_id, place->open);
}

void UserData::ReadStory(int kind, int story_id) {
  const std::shared_ptr<OpendStory> stories = openStory.Get(kind);
  const auto place = PlaceOf(kind, story_id);
  if (!stories || !place) return;
  stories->Read(place->chapter, story_id);
  // With a campaign running, reading episode 3 of a chapter can open episode 4 within this same
  // call.
  UpdateOpenStoryByGeneralCampaign(kind);
}

void UserData::ResetReadStory() {
  // Whoever still holds a record from GetOpenStory keeps the old one, which no longer follows
  // later changes.
  openStory.Clear();
}

// --- Questions ---

bool UserData::IsOpenStory(int kind, int story_id) const {
  const std::shared_ptr<OpendStory> stories = openStory.Get(kind);
  const auto place = PlaceOf(kind, story_id);
  if (!stories || !place || !place->is_released) return false;
  // A campaign story that is not open by itself still counts as open through a direct follower.
  return stories->IsOpen(place->chapter, story_id) ||
         (kind == StoryType::CANPAIGN && IsFollowerOpen(*stories, story_id));
}
// Takes the chapter from the caller, and so looks at neither the release of a story nor its
// followers, unlike the version without a chapter.
bool UserData::IsOpenStory(int kind, int chapter_id, int story_id) const {
  const std::shared_ptr<OpendStory> stories = openStory.Get(kind);
  return stories && stories->IsOpen(chapter_id, story_id);
}

bool UserData::IsReadStory(int kind, int story_id) const {
  const std::shared_ptr<OpendStory> stories = openStory.Get(kind);
  const auto place = PlaceOf(kind, story_id);
  return stories && place && stories->IsRead(place->chapter, story_id);
}
bool UserData::IsReadStory(const Tutorial::Story& story) const {
  return IsReadStory(story.m_StoryType, story.m_StoryID);
}
bool UserData::IsReadStory(std::int64_t key) const {
  constexpr std::int64_t DIGITS = MStorySubEventData::DIGITS;
  // The key is kind * DIGITS + id, so an id must stay below DIGITS or it would spill over into the
  // kind.
  return IsReadStory(static_cast<int>(key / DIGITS), static_cast<int>(key % DIGITS));
}

std::shared_ptr<OpendStory> UserData::GetOpenStory(int kind) const {
  const std::shared_ptr<OpendStory> stories = openStory.Get(kind);
  // The result is never null. For a kind without a record it is a fresh one that is not kept in
  // openStory, so changes made to it are lost; otherwise it is the live record.
  return stories ? stories : std::make_shared<OpendStory>();
}

int UserData::getOpenCardStory(int card_id, int story_id) const {
  const std::shared_ptr<OpendStory> stories = openStory.Get(StoryType::CARD);
  // Card stories are filed under their card_id, so the card serves directly as the chapter. No
  // record or no chapter gives 0.
  const OpendStoryChapter* chapter = stories ? stories->m_Dict.Find(card_id) : nullptr;
  return chapter ? chapter->m_Open.Get(story_id) : 0;
}

int UserData::GetUnread(int kind) const {
  return GetOpenStory(kind)->UnReadCnt();
}

int UserData::GetEventUnread(engine::Callable<bool(int event_type)> eventTypeFilter) const {
  const std::shared_ptr<OpendStory> stories = GetOpenStory(StoryType::EVENT);
  const MStorySubEventData& index = OrEmpty(MasterData::Get()->mStorySubEventData);
  stories->UnReadCnt();
  int count = 0;
  for (const auto& [event_id, chapter] : stories->m_Dict) {
    for (const auto& [id, is_read] : chapter.m_Dict) {
      // Stories filed with another open value, such as NEVER_NEW, are not counted even when
      // unread.
      if (is_read || chapter.GetOpenVal(id) != OpendStoryChapter::NORMAL) continue;
      const auto story = index.Get(StoryType::EVENT, id);
      const auto event = story ? MasterData::Find(&MasterData::mEventList, story->event_id) : nullptr;
      // An unread story whose row or event is not in the tables is left out. An empty filter lets
      // every event type through.
      if (event && (!eventTypeFilter || eventTypeFilter(event->type))) ++count;
    }
  }
  return count;
}

int UserData::GetNewReadAllStory() const {
  int count = 0;
  for (const auto& [kind, stories] : openStory) count += stories->m_NewCount;
  // Unread stories of SECONDO events are taken off the total: new counts of 3 and 4 with 2 such
  // stories give 5.
  return count - GetEventUnread([](int event_type) { return event_type == EventType::SECONDO; });
}

int UserData::GetMovieOpenId(int kind) const {
  int movie = 1;
  const std::shared_ptr<OpendStory> stories = GetOpenStory(kind);
  if (kind != StoryType::MAIN) return movie;
  for (const auto& [id, story] : OrEmpty(MasterData::Get()->mMainStory).GetAll()) {
    // The last match in table order wins, not the highest number: read stories with movies 5 and
    // then 2 give 2. With none read the answer stays 1, as it does for kinds other than MAIN.
    if (story->movie_id > 0 && stories->IsRead(id)) movie = story->movie_id;
  }
  return movie;
}

std::vector<int> UserData::CheckOpendMainStory() const {
  const MMainStory& table = OrEmpty(MasterData::Get()->mMainStory);
  std::vector<int> waiting;
  for (const auto& story : SortedBy(table.Rows(), &MMainStory::One::open_area)) {
    const int id = story->story_id;
    // An open_area of 0 means that no map opens the story, so it is never waiting here. The others
    // wait from the clearing of their map until they are read.
    if (story->open_area > 0 && id != NEVER_LISTED && IsClearMap(story->open_area) &&
        !IsReadStory(StoryType::MAIN, id)) {
      waiting.push_back(id);
    }
  }
  return waiting;
}

void UserData::GetReadEventStory(const JSON2Object& json) {
  // Any value other than 1 counts as unread.
  isReadEventStory = json.getInt("read") == 1;
}
void UserData::SetIsReadEventStory(bool isRead) {
  isReadEventStory = isRead;
}

// --- The dictionary ---

std::vector<int> UserData::dictionaryWordAdd(const std::vector<int>& word_ids) {
  std::vector<int> added;
  for (const int id : word_ids) {
    // Each new word is stored before the next is tested, so repeats within word_ids drop out too:
    // with 7 known, {5, 5, 7} returns {5}.
    if (std::ranges::count(dictionaryWordID, id) > 0) continue;
    dictionaryWordID.push_back(id);
    added.push_back(id);
  }
  return added;
}
void UserData::InitDictionaryWord() {
  dictionaryWordID.clear();
}
void UserData::ResetDictionaryWord() {
  dictionaryWordID.clear();
}

}  // namespace game
