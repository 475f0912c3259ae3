// Events for two.
#include "game/event/data/MEventDuet.h"
#include "game/event/data/MEventDuetStory.h"
#include "sample/server/Calls.h"

namespace sample {
namespace {

// A character has come as far as the episode that the player has read last.
const bool CHARACTERS = AnswerCall(Prot::Event_GetDuetCharaList, [](Call& call) {
  const Turn turn = call.MyTurn();
  const int event = call.Number("openid");
  const auto duet = turn.tables.duets->Get(event);
  Json charas = Json::array();
  for (const auto& [chara, motion] : duet ? duet->duet_chara_dict : engine::OrderedMap<int, int>()) {
    int state = 0;
    for (const auto& story : turn.tables.duet_stories->GetCharaStoryList(event, chara)) {
      const auto record = turn.me.stories.find(story->story_id);
      if (record != turn.me.stories.end() && record->second.read) state = std::max(state, story->episode);
    }
    charas.push_back({{"id", chara}, {"state", state}});
  }
  call.reply["charas"] = charas;
});

}  // namespace
}  // namespace sample
