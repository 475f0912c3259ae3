/*
 * Searches the master tables for the ways to get a card: draws, events and main stories. Each
 * search stands alone, keeps no state and reports nothing found as an empty row, 0 or false. The
 * caller decides which source goes first.
 */
#include "game/menu/data/CardSources.h"

namespace game::CardSources {
namespace {

template <class Rewards>
int LastEventIn(const Rewards& rewards, int card_id, const MEventSchedule& schedule) {
  int found = 0;
  for (const auto& [id, reward] : rewards.GetAll()) {
    if (reward->card_id != card_id) continue;
    const Row<MEventSchedule::One> run = schedule.Get(reward->event_id);
    // A later row replaces an earlier one, except a revival of the event held at that moment: with
    // 12 found, a run of event 40 whose revival_id is 12 leaves 12.
    if (run && (run->revival_id < 1 || run->revival_id != found)) found = reward->event_id;
  }
  return found;
}

bool Gives(const MMainStory::One& story, int card_id, bool isAssist) {
  // An assist card is compared with its own column alone, since a card of the other kind may bear
  // the same number.
  if (isAssist) return story.reward_assistcard_id == card_id;
  return story.reward_card_id == card_id || story.reward_card_id2 == card_id ||
         story.reward_card_id3 == card_id;
}

bool CanBeReached(const Row<MMainQuestArea::One>& area, const MMainQuest& stages) {
  if (!area || !area->IsImplementation()) return false;
  // Each stage before the area's own, down to 1, must exist and be released: stage_id 4 checks 3,
  // 2 and 1, and stage_id 1 checks none.
  for (int stage_id = area->stage_id - 1; stage_id >= 1; --stage_id) {
    const Row<MMainQuest::One> stage = stages.Get(stage_id);
    if (!stage || !stage->IsImplementation()) return false;
  }
  return true;
}

}  // namespace

Row<MGachaGoods::One> FindGacha(int card_id, const MGachaDrop& drops, const MGachaGoods& goods,
                                const MGachaCase& cases, const Date& now) {
  Row<MGachaGoods::One> best;
  int bestPriority = 0;
  for (const auto& [id, drop] : drops.GetAll()) {
    if (drop->card_id != card_id) continue;
    const Row<MGachaGoods::One> offer = goods.GetOne(drop->gacha_id);
    const Row<MGachaCase::One> box = cases.Get(drop->gacha_id);
    // A draw without a start date counts as begun.
    if (!offer || !box || (offer->start_date && now < *offer->start_date)) continue;
    // Starting from 0, this also passes over negative priorities.
    if (box->gallery_priority < bestPriority) continue;
    if (box->gallery_priority == bestPriority && best && best->gacha_id < drop->gacha_id) continue;
    best = offer;
    bestPriority = box->gallery_priority;
  }
  return best;
}

int FindEvent(int card_id, const MEventPointReward& points, const MEventRankingReward& places,
              const MEventSchedule& schedule) {
  const int event_id = LastEventIn(points, card_id, schedule);
  // The ranking rewards are searched only when no event gives the card for points.
  return event_id != 0 ? event_id : LastEventIn(places, card_id, schedule);
}

bool IsStoryReward(int card_id, bool isAssist, const MMainStory& stories, const MMainQuestArea& areas,
                   const MMainQuest& stages) {
  return stories.First([&](const MMainStory::One& story) {
    return Gives(story, card_id, isAssist) && CanBeReached(areas.Get(story.open_area), stages);
  }) != nullptr;
}

}  // namespace game::CardSources
