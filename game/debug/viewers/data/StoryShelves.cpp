/*
 * Sorts the stories of the index onto shelves, and lists the shelves and what stands on them.
 * ShelfOf decides where a story belongs. Shelves collects these numbers and keeps those that a
 * master table knows, except for MAIN, where it takes all chapters; StoriesOn applies ShelfOf
 * again to fill one shelf, so the two agree.
 */
#include "game/debug/viewers/data/StoryShelves.h"

#include <set>

#include "game/event/data/MEventList.h"
#include "game/event/data/MEventSchedule.h"
#include "game/master/data/MChara.h"
#include "game/quest/data/MCampaign.h"
#include "game/story/data/MChapterTitle.h"
#include "game/story/data/MStorySubEventData.h"
#include "game/util/Kinds.h"

namespace game {
namespace {

using Story = MStorySubEventData::One;

constexpr int CARDS_A_CHARA = 10'000;

// Cuts digits out of idLong_: for 1,234,567, a `lowest` of 1,000 and a `span` of 10 give 1,234 %
// 10 = 4.
int Digits(const Story& story, int lowest, int span) {
  return static_cast<int>(story.idLong_ / lowest % span);
}

std::int64_t DivisionOf(const Story& story) {
  return story.idLong_ / 100'000;
}

// A story whose row names neither chapter, character nor card has them in the digits of its number.
int ShelfOf(const Story& story) {
  switch (story.subEventType_) {
    case StoryType::MAIN:
      if (story.chapterID_ > 0) return story.chapterID_ - 1;
      // With 9 as the millions digit the shelf is in the thousands, so 9,004,001 gives 4;
      // otherwise it is in the hundred thousands, so 1,300,201 gives 3. Nothing is taken off here,
      // unlike with chapterID_.
      return Digits(story, Digits(story, 1'000'000, 10) == 9 ? 1'000 : 100'000, 10);
    case StoryType::CARD:
      // Card 1,230,004 belongs to character 123.
      return story.cardID_ > 0 ? story.cardID_ / CARDS_A_CHARA : Digits(story, 100'000, 1000);
    case StoryType::EVENT:
      return story.event_id;
    case StoryType::CANPAIGN:
      return story.campaign_id;
    default:
      return story.charaID_ > 0 ? story.charaID_ : Digits(story, 10'000, 100);
  }
}

// The latest day first, and of one day the later row.
template <class One, class Day>
std::vector<int> LatestFirst(std::vector<Row<One>> rows, int One::* id, Day day) {
  std::ranges::stable_sort(rows, {}, [&](const Row<One>& row) { return day(*row); });
  std::vector<int> ids;
  // Putting each at the front turns the rising order round: A, B and C with days 5, 7 and 5 sort
  // to A, C, B and end as B, C, A.
  for (const Row<One>& row : rows) ids.insert(ids.begin(), (*row).*id);
  return ids;
}

}  // namespace

std::vector<int> StoryShelves::Shelves(int kind) const {
  if (kind == StoryType::MAIN) return chapters.KeysWhere([](const auto&) { return true; });
  std::set<int> filled;
  for (const auto& [key, story] : stories.GetAll()) {
    if (story->subEventType_ == kind) filled.insert(ShelfOf(*story));
  }
  if (kind == StoryType::EVENT) {
    // The order goes by the day a run ends, though ShelfText shows the day it starts.
    return LatestFirst(runs.Where([&](const auto& run) { return filled.contains(run.event_id); }),
                       &MEventScheduleOne::event_id,
                       [](const auto& run) { return run.event_end.ToDayInt(); });
  }
  if (kind == StoryType::CANPAIGN) {
    // A campaign without a date counts as day 0 and so comes last.
    std::vector<int> ids = LatestFirst(
        campaigns.Where([&](const auto& one) { return filled.contains(one.id); }), &MCampaignOne::id,
        [](const auto& one) { return one.loginMinDate ? one.loginMinDate->ToDayInt() : 0; });
    ids.insert(ids.begin(), NO_CAMPAIGN);
    return ids;
  }
  std::vector<int> ids = charas.KeysWhere([&](const auto& chara) { return filled.contains(chara.chara_id); });
  if (kind == StoryType::CARD) std::ranges::sort(ids);
  return ids;
}

std::vector<int> StoryShelves::StoriesOn(int kind, int shelf) const {
  std::vector<int> ids;
  for (const auto& [key, story] : stories.GetAll()) {
    if (story->subEventType_ == kind && ShelfOf(*story) == shelf) ids.push_back(story->subEventID_);
  }
  std::ranges::sort(ids);
  // The side stories of a duet name no event; their numbers lie beside those of the main ones.
  const auto event = kind == StoryType::EVENT && !ids.empty() ? events.Get(shelf) : nullptr;
  if (event && event->type == EventType::SECONDO) {
    // ids.front() is there to read, as `event` is null for an empty shelf.
    const std::int64_t division = DivisionOf(*stories.Get(kind, ids.front()));
    for (const auto& [key, story] : stories.GetAll()) {
      const bool isOfOtherEvent = story->event_id != 0 && story->event_id != shelf;
      // Beside 70,012,301, the number 70,045,601 shares division 700 and joins unless it names
      // another event; 70,045,600 stays out for its final 00.
      if (DivisionOf(*story) == division && Digits(*story, 1, 100) != 0 && !isOfOtherEvent)
        ids.push_back(story->subEventID_);
    }
    // unique only finds equal neighbours, so the sort has to come first.
    std::ranges::sort(ids);
    ids.erase(std::ranges::unique(ids).begin(), ids.end());  // most name the event, too
  }
  if (kind == StoryType::CANPAIGN && shelf == NO_CAMPAIGN) std::ranges::reverse(ids);
  return ids;
}

// Goes by cardID_ alone, without the digits that ShelfOf falls back on, so a shelf filled only
// through those gets 0 and no picture.
int StoryShelves::FirstCardOf(int chara_id) const {
  for (const auto& [key, story] : stories.GetAll()) {
    if (story->subEventType_ == StoryType::CARD && story->cardID_ / CARDS_A_CHARA == chara_id)
      return story->cardID_;
  }
  return 0;
}

}  // namespace game
