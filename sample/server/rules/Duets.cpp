// Events for two.
#include "game/event/data/MEventDuet.h"
#include "game/event/data/MEventDuetStory.h"
#include "sample/server/Calls.h"
#include "sample/server/Protocols.h"
#include "sample/server/rules/Gains.h"
#include "sample/server/rules/Missions.h"
#include "sample/server/rules/Stories.h"

namespace sample {
namespace {

// A character has come as far as the last episode that has been opened.
int StateOf(const Turn& turn, int event, int chara) {
  int state = 0;
  for (const auto& story : turn.tables.duet_stories->GetCharaStoryList(event, chara)) {
    if (turn.me.stories.contains(story->story_id)) state = std::max(state, story->episode);
  }
  return state;
}

const bool CHARACTERS = AnswerCall(Prot::Event_GetDuetCharaList, [](Call& call) {
  const Turn turn = call.MyTurn();
  const int event = call.Number("openid");
  const auto duet = turn.tables.duets->Get(event);
  Json charas = Json::array();
  for (const auto& [chara, motion] : duet ? duet->duet_chara_dict : engine::OrderedMap<int, int>())
    charas.push_back({{"id", chara}, {"state", StateOf(turn, event, chara)}});
  call.reply["charas"] = charas;
});

// The second item is for whoever has had the first episode, the first for all others. Each brings the next
// episode, if there is one.
const bool GIVE = AnswerCall(Prot::Event_UseDuetItem, [](Call& call) {
  const Turn turn = call.MyTurn();
  const int event = call.Number("openid"), chara = call.Number("charaid"), item = call.Number("itemid");
  const auto duet = turn.tables.duets->Get(event);
  Require(duet && duet->duet_chara_dict.Contains(chara), INVALID_INPUT, "not part of this event");
  const int state = StateOf(turn, event, chara);
  Require(item == duet->duet_item_list[state == 1], INVALID_INPUT, "not the item whose turn it is");
  Gains gains(turn);
  gains.TakeItem(item, 1);
  gains.Tell(call.reply);
  CountForMissions(turn, Task::Card_trust_item);
  for (const auto& story : turn.tables.duet_stories->GetCharaStoryList(event, chara)) {
    if (story->episode != state + 1) continue;
    turn.me.stories.try_emplace(story->story_id);
    call.reply["unlockedStories"].push_back(
        {{"type", story->story_id / STORY_KIND}, {"id", story->story_id % STORY_KIND}});
  }
});

}  // namespace
}  // namespace sample
