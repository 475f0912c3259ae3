/*
 * Hands a new player the cards, materials, cleared quests and presents of the first run, and
 * records in me.guides how far the guide of each channel has come. The handlers that give
 * something check the main channel's step first, give through Gains, and then call LeaveStep: it
 * lets MoveGuide write the step that the same request names, and refuses if this does not lead
 * past the gift. SKIP is the exception and writes its step itself. Where a handler assigns a whole
 * new reply, Gains::Tell has to come after that, or its entries would be lost.
 */
#include "sample/server/rules/Guides.h"

#include "engine/base/Number.h"
#include "game/card/data/MSkillRoadGroup.h"
#include "game/gacha/data/MGachaDrop.h"
#include "game/gacha/data/MGachaGoods.h"
#include "game/gacha/data/MGachaTables.h"
#include "game/player/Tutorial.h"
#include "game/util/Kinds.h"
#include "sample/server/Protocols.h"
#include "sample/server/rules/Gains.h"
#include "sample/server/rules/Growth.h"
#include "sample/server/rules/Missions.h"
#include "sample/server/rules/Names.h"
#include "sample/server/rules/Quests.h"
#include "sample/server/rules/Stories.h"

namespace sample {

using engine::ClampToInt;
namespace Guide = game::Tutorial;

namespace {

constexpr char CARD_COMMENT[] = "站牌下有人留給你的。";

// A main guide that was never moved counts as step 0. Reading with find keeps the question from
// creating an entry.
int MainStep(const Player& me) {
  const auto step = me.guides.find(Guide::CHANNEL_MAIN);
  return step == me.guides.end() ? 0 : step->second;
}

// What belongs to a step is given once: the same call takes the guide past it.
void LeaveStep(Call& call, int step) {
  MoveGuide(call);
  // A request without "tutchn" leaves the guide where it was and is refused here, as is one that
  // names this same step again. With the testers switch on, a gift may be fetched repeatedly.
  Require(MainStep(call.Me()) > step || call.world.switches.testers, INVALID_INPUT,
          "the guide goes on with what it gives");
}

const bool STEP = AnswerCall(Prot::Tutorial_SetTutorialStep, MoveGuide);

const bool NAMES = AnswerCall(Prot::Tutorial_SetUserHeroineName, [](Call& call) {
  Player& me = call.Me();
  me.name = NameIn(call, "name");
  me.family_name = NameIn(call, "familyName");
  me.given_name = NameIn(call, "givenName");
  const int month = call.Number("mon"), day = call.Number("day");
  constexpr int DAYS[] = {31, 29, 31, 30, 31, 30, 31, 31, 30, 31, 30, 31};
  // No year is asked, so February has 29 days. The month is tested before it serves as an index
  // into DAYS, so these conditions must keep their order.
  Require(month >= 1 && month <= 12 && day >= 1 && day <= DAYS[month - 1], INVALID_INPUT, "not a birthday");
  // Month and day share one number: 29 February becomes 229, and the home reply takes it apart
  // again with / 100 and % 100.
  me.birthday = month * 100 + day;
  MoveGuide(call);
});

const bool CARD = AnswerCall(Prot::Tutorial_PushCard, [](Call& call) {
  // A tester's jump fetches it after stories that have moved the guide on.
  const bool is_due = MainStep(call.Me()) <= Guide::Step::GET_CARD_1 || call.world.switches.testers;
  Require(is_due && call.Number("cdid") == Guide::GACHA_1_CARD, INVALID_INPUT, "no such card is given now");
  Gains gains(call.MyTurn());
  const int slot = gains.GiveCard(Guide::GACHA_1_CARD);
  LeaveStep(call, Guide::Step::GET_CARD_1);
  // The slot that GiveCard returns is the key of the card in me.cards, and the level is read from
  // there.
  call.reply = {{"slid", slot}, {"cdid", Guide::GACHA_1_CARD}, {"cdlv", call.Me().cards[slot].level}};
  gains.Tell(call.reply);
});

// This world's first run gives its cards one at a time.
const bool CARDS = AnswerCall(Prot::Tutorial_PushMultiCards,
                              [](Call&) { throw Refusal(INVALID_INPUT, "no such cards are given"); });

// The client draws, as often as the player wishes, and the last draw counts.
const bool DRAW = AnswerCall(Prot::Tutorial_RunGacha, [](Call& call) {
  const Turn turn = call.MyTurn();
  const auto goods = turn.tables.draws->Get(call.Number("gachaGoodsID"));
  const std::vector<int> prizes = call.Numbers("gachaDropIDs");
  Require(MainStep(call.Me()) <= Guide::Step::GACHA_2 && goods && goods->tutorial && !prizes.empty(),
          INVALID_INPUT, "not the first draw");
  Gains gains(turn);
  std::vector<int> rarities;
  Json& drops = call.reply["dropList"] = Json::array();
  for (const int id : prizes) {
    const auto prize = turn.tables.draw_prizes->Get(id);
    // Each prize must come from the gacha of these goods and be a card. A single wrong number
    // refuses the call.
    Require(prize && prize->gacha_id == goods->gacha_id && prize->card_id > 0, INVALID_INPUT, "not a prize");
    rarities.push_back(prize->rarity);
    // Read afresh for each prize: "newcd" is 1 when GiveCard has made the collection larger, so
    // cards from earlier in this same draw count as held.
    const std::size_t before = call.Me().cards.size();
    gains.GiveCard(prize->card_id);
    drops.push_back({{"cdid", prize->card_id}, {"newcd", call.Me().cards.size() > before ? 1 : 0}});
  }
  // The client chose the cards, so the mix of rarities is what gets checked, in whatever order. If
  // the first run brings 2, 2, 3, then 2, 3, 2 passes, while 3, 3, 2 or a shorter 2, 3 does not.
  Require(std::ranges::is_permutation(rarities, turn.tables.draw_rarities->FirstRun()), INVALID_INPUT,
          "not what it brings");
  CountForMissions(turn, Task::Gacha_lot, static_cast<int>(prizes.size()), goods->gacha_id);
  LeaveStep(call, Guide::Step::GACHA_2);
  gains.Tell(call.reply);
});

// What the first panel of the lesson about skill roads costs, whatever the request names.
const bool PANEL_PRICE = AnswerCall(Prot::Tutorial_AddMoneyItems, [](Call& call) {
  const Turn turn = call.MyTurn();
  const auto road = turn.tables.roads->Get(Guide::SKILL_ROAD_TUTORIAL_TARGET_CARD_ID);
  Require(MainStep(turn.me) < Guide::Step::SKILL_ROAD_PUSHED_COST && road && !road->GetAll().IsEmpty(),
          INVALID_INPUT, "nothing is given now");
  Price price;
  // The first entry of the road sets the price. At(0) needs one, which the IsEmpty test above
  // makes sure of.
  AddPanelPrice(*road->GetAll().At(0).second, price);
  Gains gains(turn);
  gains.Give(game::ItemType::MONEY, 0, ClampToInt(price.money));
  for (const auto& [item, count] : price.items) gains.Give(game::ItemType::ITEM, item, count);
  LeaveStep(call, Guide::Step::SKILL_ROAD_ROOT);
  gains.Tell(call.reply);
  // What the player now owns altogether, not the amount given.
  call.reply["money"] = call.Me().money;
});

const bool PRESENTS = AnswerCall(Prot::Tutorial_PushGifts, [](Call& call) {
  Require(MainStep(call.Me()) <= Guide::Step::PUSH_GIFT_ITEM, INVALID_INPUT, "nothing is given now");
  Gains gains(call.MyTurn());
  for (const int item : {Guide::PUSH_GIFT_ITEM_1, Guide::PUSH_GIFT_ITEM_2, Guide::PUSH_GIFT_ITEM_3})
    gains.AddPresent(game::ItemType::ITEM, item, 1, Guide::PUSH_GIFT_COMMENT);
  LeaveStep(call, Guide::Step::PUSH_GIFT_ITEM);
  gains.Tell(call.reply);
});

// The player knows the beginning already, and goes on with the ten draws.
const bool SKIP = AnswerCall(Prot::Tutorial_SkipTutorial, [](Call& call) {
  const Turn turn = call.MyTurn();
  Require(MainStep(call.Me()) < Guide::Step::PRE_GACHA_2_STORY, INVALID_INPUT,
          "it is too late to skip anything");
  Gains gains(turn);
  for (const int quest : {Guide::QUEST_1, Guide::QUEST_2, Guide::QUEST_3}) ClearOnce(turn, gains, quest);
  for (const Guide::Story* story :
       {&Guide::Story::MAIN_1_1, &Guide::Story::MAIN_1_2, &Guide::Story::MAIN_1_3, &Guide::Story::MAIN_1_4_1,
        &Guide::Story::MAIN_1_4_2, &Guide::Story::MAIN_1_4_3, &Guide::Story::MAIN_1_5_1,
        &Guide::Story::MAIN_1_5_2})
    ReadOnce(turn, gains, story->m_StoryType * STORY_KIND + story->m_StoryID);
  // Has to be asked before the next line overwrites the step: a player who is past GET_CARD_1 has
  // left that step behind and gets no second card.
  if (MainStep(call.Me()) <= Guide::Step::GET_CARD_1) gains.GiveCard(Guide::GACHA_1_CARD);
  // Written directly, since the step does not come from the request. That is why the reply names
  // the channel and the step for the client.
  call.Me().guides[Guide::CHANNEL_MAIN] = Guide::Step::PRE_GACHA_2_STORY;
  gains.Tell(call.reply);
  call.reply["tutchn"] = Guide::CHANNEL_MAIN;
  call.reply["tutstep"] = MainStep(call.Me());
});

}  // namespace

void MoveGuide(Call& call) {
  if (!call.request.contains("tutchn")) return;
  const int channel = call.Number("tutchn"), step = call.Number("tutstep");
  // A channel that is named for the first time gets its entry here, at 0.
  int& now = call.Me().guides[channel];
  // The main channel may stay or advance. Guides of single features may be set to any step, as may
  // the main one when testers are allowed.
  Require(channel != Guide::CHANNEL_MAIN || step >= now || call.world.switches.testers, INVALID_INPUT,
          "the first run does not go backwards");
  const int before = std::exchange(now, step);
  // Before the first concert a card waits in the present box.
  constexpr int READY = Guide::Step::PRE_GIFT, LATE = Guide::Step::MAP_11_TOP;
  // True when this move crosses PRE_GIFT: from below it to a step from PRE_GIFT up to just before
  // MAP_11_TOP. Naming a later step afterwards finds "before" at READY or above and adds nothing,
  // and a jump straight to MAP_11_TOP or beyond brings no card.
  if (channel == Guide::CHANNEL_MAIN && before < READY && step >= READY && step < LATE)
    Gains(call.MyTurn()).AddPresent(game::ItemType::CARD, Guide::TUTORIAL_GIFT_CARD, 1, CARD_COMMENT);
}

}  // namespace sample
