/*
 * Draws a random talk for a place or an event. Both queries filter the whole list through AnyOf
 * and differ only in their test.
 */
#include "game/quest/data/MMainQuestDailyTalk.h"

#include "engine/base/Random.h"
#include "game/master/data/MChara.h"

namespace game {
namespace {

template <class Test>
Row<MMainQuestDailyTalkOne> AnyOf(const std::vector<Row<MMainQuestDailyTalkOne>>& talks, Test test) {
  std::vector<Row<MMainQuestDailyTalkOne>> fitting;
  std::ranges::copy_if(talks, std::back_inserter(fitting), [&](const auto& talk) { return test(*talk); });
  // Null tells the caller that no talk fits; the draw below needs at least one.
  if (fitting.empty()) return nullptr;
  return fitting[random::Between(0, static_cast<int>(fitting.size()) - 1)];
}

}  // namespace

Row<MMainQuestDailyTalkOne> MMainQuestDailyTalk::GetRandom(int place_id, const MChara& characters) const {
  return AnyOf(list, [&](const One& talk) {
    // Talks of an event are kept out of the ordinary ones, even at the same place.
    if (talk.place_id != place_id || talk.event_id != 0) return false;
    const Row<MChara::One> character = characters.Get(talk.chara_id);
    // A character that is unknown or not released yet does not talk.
    return character && character->IsImplementation();
  });
}

Row<MMainQuestDailyTalkOne> MMainQuestDailyTalk::GetRandomEvent(int event_id) const {
  // Only the event counts here; neither place nor character is checked.
  return AnyOf(list, [=](const One& talk) { return talk.event_id == event_id; });
}

}  // namespace game
