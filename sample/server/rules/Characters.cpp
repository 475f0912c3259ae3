// What trust in a character has brought and will bring, and birthday cakes.
#include "game/assets/data/MCharaVoiceListCSV.h"
#include "game/card/data/MCharaTrustRewardCSV.h"
#include "game/master/data/MChara.h"
#include "game/master/data/MItem.h"
#include "game/story/data/MStorySubEventData.h"
#include "game/util/Kinds.h"
#include "sample/server/Calls.h"
#include "sample/server/Protocols.h"
#include "sample/server/rules/Cards.h"
#include "sample/server/rules/Gains.h"
#include "sample/server/rules/Items.h"
#include "sample/server/rules/Missions.h"

namespace sample {
namespace {

constexpr int REFUSED = 1;  // a "result" that the screen explains; the session goes on

Json Entry(std::int64_t id, bool isOpen) {
  return {{"id", id}, {"opn", isOpen ? 1 : 0}};
}

// Every voice is on the character's page; the client locks those that trust has not reached.
const bool LADDER = AnswerCall(Prot::Chara_GetCharaTrustRewardList, [](Call& call) {
  const Turn turn = call.MyTurn();
  const int chara = call.Number("crid"), trust = TrustInCharacter(turn, chara);
  Json stories = Json::array(), voices = Json::array(), rewards = Json::array();
  for (const auto& story : turn.tables.stories->GetTrustChara(chara))
    stories.push_back(Entry(story->idLong_, turn.me.stories.contains(story->idLong_)));
  for (const auto& voice : turn.tables.voices->GetList(chara)) voices.push_back(Entry(voice->id, true));
  for (const auto& reward : turn.tables.trust_rewards->GetList(chara))
    rewards.push_back(Entry(reward->id, reward->trust_lv <= trust));
  call.reply = {{"result", turn.tables.characters->Get(chara) ? 0 : REFUSED},
                {"storyList", stories},
                {"voiceList", voices},
                {"rewardList", rewards}};
});

// A cake may spoil while the player is asked whether to give it.
const bool CAKE = AnswerCall(Prot::Chara_GiveCake, [](Call& call) {
  const Turn turn = call.MyTurn();
  const auto cake = turn.tables.items->Get(call.Number("itid"));
  const int count = call.Number("itqty");
  Require(cake && cake->item_type == game::UseItemType::BIRTHDAY_CAKE && count > 0, INVALID_INPUT,
          "not a cake");
  if (HeldItems(turn, cake->item_id) < count) {
    call.reply["result"] = REFUSED;
    return;
  }
  Gains gains(turn);
  gains.TakeItem(cake->item_id, count);
  turn.me.cakes[cake->item_id] += count;
  CountForMissions(turn, Task::Card_trust_item, count);
  Json given = Json::array();
  for (const auto& [id, sum] : turn.me.cakes) given.push_back({{"id", id}, {"cnt", sum}});
  call.reply = {{"result", 0}, {"gvncnts", given}};
  gains.Tell(call.reply);
});

}  // namespace
}  // namespace sample
