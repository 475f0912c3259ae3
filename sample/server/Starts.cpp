// States to begin with. Each is reached by the calls that a player would have sent, so that it can be no
// other than a played one.
#include "sample/server/Starts.h"

#include "engine/base/Format.h"
#include "game/card/data/MCard.h"
#include "game/card/data/MSkillRoadGroup.h"
#include "game/card/data/SkillRoadRules.h"
#include "game/gacha/data/MBoxGachaDrop.h"
#include "game/gacha/data/MGachaDrop.h"
#include "game/gacha/data/MGachaGoods.h"
#include "game/gacha/data/MGachaTables.h"
#include "game/home/data/MPoster.h"
#include "game/master/data/MItem.h"
#include "game/master/data/MPlayerAvatar.h"
#include "game/mission/data/MLoginBonus.h"
#include "game/mission/data/MLoginBonusPrize.h"
#include "game/player/Tutorial.h"
#include "game/quest/data/MMainQuestArea.h"
#include "game/story/data/MStorySubEventData.h"
#include "game/util/Kinds.h"
#include "sample/server/Calls.h"
#include "sample/server/Protocols.h"
#include "sample/server/rules/Gains.h"
#include "sample/server/rules/Purse.h"
#include "sample/server/rules/Quests.h"
#include "sample/server/rules/Stories.h"

namespace sample {

namespace Guide = game::Tutorial;
namespace Step = game::Tutorial::Step;
using Story = game::Tutorial::Story;

namespace {

constexpr int TEN = 10;
// BecomeRich hands out TEN of each listed item first and BINGO_POINTS of this one afterwards, so
// an item table that lists it brings 10 + 1490 = 1500 in all.
constexpr int BINGO_RUN = 2, BINGO_POINT = 11022, BINGO_POINTS = 1490;

// Plays the guide forward as a state machine. The position is kept in the player's guides and not
// here, so a run can be taken up from wherever the player stands.
class FirstRun {
 public:
  FirstRun(World& world, Player& player) : m_World(world), m_Player(player) {}

  // Goes forward only: a player at the step or past it is left alone, so step 0 sends nothing for
  // a new one. A round that did not move the guide would keep the loop going for ever.
  void GoTo(int step) {
    while (Now() < step) Next();
  }

 private:
  int Now() const {
    const auto step = m_Player.guides.find(Guide::CHANNEL_MAIN);
    return step == m_Player.guides.end() ? 0 : step->second;
  }

  Json Send(int protocol, Json request) { return m_World.Play(m_Player, protocol, request); }
  // The call also moves the guide on.
  Json SendNext(int protocol, Json request) {
    request["tutchn"] = Guide::CHANNEL_MAIN;
    // The next step is worked out from the position before the call, since the call itself changes
    // it.
    request["tutstep"] = Guide::NextStep(Now());
    return Send(protocol, std::move(request));
  }

  void Read(const Story& story) {
    SendNext(Prot::TutorialReadStory, {{"type", story.m_StoryType}, {"id", story.m_StoryID}, {"read", 1}});
  }

  // Plays the quests in the order given. However many there are, the guide moves on once, by the
  // Pass at the end; moving it with each quest would skip steps.
  void Perform(std::initializer_list<int> quests) {
    for (const int quest : quests) {
      // The finish sends back the key from this answer, so each quest must be started before it is
      // finished.
      const Json start = Send(Prot::Quest_StartQuest, {{"quid", quest}});
      Send(Prot::Quest_FinishQuest,
           {{"quid", quest}, {"key", start["key"]}, {"cl", 1}, {"star1", 1}, {"fancnt", 12}, {"scrrnk", 3}});
    }
    Pass();
  }

  void Pass() { SendNext(Prot::Tutorial_SetTutorialStep, Json::object()); }

  // The best first, and as many different ones as there are.
  void Draw() {
    // Some goods must be marked for the tutorial, and each rarity asked for needs at least one
    // prize, since the modulo below divides by their number.
    const Tables& tables = m_World.AllTables();
    const auto goods = tables.draws->First([](const auto& one) { return one.tutorial; });
    std::vector<int> prizes;
    std::map<int, int, std::greater<>> counts;
    for (const int rarity : tables.draw_rarities->FirstRun()) ++counts[rarity];
    for (const auto& [rarity, count] : counts) {
      // The index wraps around when more are wanted than exist: three out of two prizes take the
      // first, the second and the first again.
      const auto drops = tables.draw_prizes->GetDrop(goods->gacha_id, rarity);
      for (int i = 0; i < count; ++i) prizes.push_back(drops[i % drops.size()]->prize_id);
    }
    SendNext(Prot::Tutorial_RunGacha, {{"gachaGoodsID", goods->goods_id}, {"gachaDropIDs", prizes}});
  }

  // The first five cards, or fewer if there are fewer, go as the same team into decks 1 and 51.
  // The update carries no guide fields, so a Pass has to follow.
  void SetDecks() {
    std::vector<int> team;
    for (const auto& [slot, card] : m_Player.cards) {
      if (team.size() < 5) team.push_back(slot);
    }
    Json decks = Json::array();
    for (const int id : {1, 51}) decks.push_back({{"deckID", id}, {"cardSlotIDs", team}});
    Send(Prot::Card_UpdateDecks, {{"decks", decks}, {"acdkid", 0}});
    Pass();
  }

  void OpenPanel() {
    SendNext(Prot::Tutorial_OpenCardPanels, {{"slid", Guide::GACHA_1_CARD_SLOT},
                                             {"mny", 500},
                                             {"pnids", {11}},
                                             {"items", {{{"id", 3201}, {"qty", 2}}}}});
  }

  // Asks for all presents at once. The step to reach is named outright, hence Send and not
  // SendNext, which would overwrite it with the one from NextStep.
  void ReceivePresents() {
    std::vector<int> slots;
    for (const auto& [slot, present] : m_Player.presents) slots.push_back(slot);
    Send(Prot::Tutorial_ReceiveGifts,
         {{"slotIDs", slots}, {"tutchn", Guide::CHANNEL_MAIN}, {"tutstep", int{Step::MAP_11_TOP}}});
  }

  // Does what belongs to the step the player is at now; a step without a case of its own gets just
  // a Pass. Each branch has to move the guide, or GoTo would come back to it without end.
  void Next() {
    switch (Now()) {
      case Step::STORY_1:
        return Read(Story::MAIN_1_1);
      case Step::STORY_2:
        return Read(Story::MAIN_1_2);
      case Step::STORY_3:
        return Read(Story::MAIN_1_3);
      case Step::MAP_1_START:
        return Read(Story::MAIN_1_4_1);
      case Step::BATTLE_1_END:
        return Perform({Guide::QUEST_1});
      case Step::MAP_2_START:
        return Read(Story::MAIN_1_4_2);
      case Step::BATTLE_2_END:
        return Perform({Guide::QUEST_2});
      case Step::MAP_3_TOP:
        return Read(Story::MAIN_1_4_3);
      case Step::BATTLE_3_END:
        return Perform({Guide::QUEST_3});
      // Two calls for one step: the story goes out without guide fields, so that only the pushed
      // card moves the guide.
      case Step::GET_CARD_1:
        Send(Prot::ReadStory, {{"type", Story::MAIN_1_5_1.m_StoryType}, {"id", Story::MAIN_1_5_1.m_StoryID}});
        SendNext(Prot::Tutorial_PushCard, {{"cdid", int{Guide::GACHA_1_CARD}}, {"cdlv", 1}});
        return;
      case Step::GET_CARD_2:
        return Read(Story::MAIN_1_5_2);
      case Step::PRACTICE_START:
        SendNext(Prot::Tutorial_AddFreeGem, {{"items", {{{"id", 2001}, {"qty", 1}}}},
                                             {"slid", Guide::GACHA_1_CARD_SLOT},
                                             {"mny", 100},
                                             {"exp", 100}});
        return;
      case Step::PRE_GACHA_2_STORY:
        return Read(Story::MAIN_1_6);
      case Step::GACHA_2:
        return Draw();
      case Step::SET_DEFAULT_DECK:
        return SetDecks();
      case Step::PUSH_GIFT_ITEM:
        SendNext(Prot::Tutorial_PushGifts, Json::object());
        return;
      case Step::BATTLE_4_END:
        return Perform({Guide::QUEST_4});
      case Step::MAP_5_TOP:
        return Read(Story::MAIN_1_7);
      case Step::BATTLE_5_END:
        return Perform({Guide::QUEST_5});
      case Step::MAP_6_TOP:
        return Read(Story::MAIN_1_8);
      case Step::BATTLE_6_END:
        return Perform({Guide::QUEST_6});
      case Step::MAP_7_TOP:
        return Read(Story::MAIN_1_9);
      case Step::BATTLE_7_END:
        return Perform({7, Guide::QUEST_7});
      case Step::MAP_8_TOP:
        return Read(Story::MAIN_1_10_1);
      case Step::BATTLE_8_END:
        return Perform({9, Guide::QUEST_8});
      case Step::MAP_9_TOP:
        return Read(Story::MAIN_1_11);
      case Step::SKILL_ROAD_ROOT:
        SendNext(Prot::Tutorial_AddMoneyItems, Json::object());
        return;
      case Step::SKILL_ROAD_PUSHED_COST:
        return OpenPanel();
      case Step::BATTLE_9_END:
        return Perform({11, Guide::QUEST_9});
      case Step::MAP_10_TOP:
        return Read(Story::MAIN_1_12);
      case Step::BATTLE_10_END:
        return Perform({13, 14, Guide::QUEST_10});
      case Step::PRE_GIFT:
        return Read(Story::MAIN_1_13);
      case Step::GET_GIFT:
        return ReceivePresents();
      case Step::BATTLE_11_END:
        return Perform({Guide::QUEST_11});
      case Step::STAGE_1_CLEAR:
        return Read(Story::MAIN_1_14);
      default:
        return Pass();
    }
  }

  World& m_World;
  Player& m_Player;
};

// Every guide counts as seen.
void Finish(World& world, Player& player) {
  // The calls go only as far as this step; the rest is written straight into the guides. The loop
  // covers the main channel too and gives it the end mark of the one-time guides, so the main
  // channel's own end has to be set after it.
  FirstRun(world, player).GoTo(Step::MAP_101_FORMATION);
  for (int channel = Guide::CHANNEL_MAIN; channel <= Guide::DUET_EVENT; ++channel)
    player.guides[channel] = Guide::OneTimeStep::END;
  player.guides[Guide::CHANNEL_MAIN] = Step::END;
}

// Every poster, every outfit that is not just lent, and five different members who walk about.
void FurnishLounge(const Turn& turn, Gains& gains) {
  constexpr int FIGURE_DECK = 102, WALKERS = 5, LENT_FIGURE = 1000;
  for (const auto& [id, poster] : turn.tables.posters->GetAll()) gains.Give(game::ItemType::POSTER, id, 1);
  turn.me.poster = *turn.me.posters.owned.begin();
  for (const auto& [id, outfit] : turn.tables.player_avatars->GetAll()) {
    if (outfit->sd_id != LENT_FIGURE) gains.Give(game::ItemType::AVATAR, id, 1);
  }
  Deck& walkers = turn.me.decks[FIGURE_DECK] = {};
  std::set<int> present;
  for (const auto& [slot, card] : turn.me.cards) {
    // The insertion succeeds only for a member not seen yet, and the size is tested before it, so
    // five is the limit. Members 1, 1, 2, 3, 4, 5 give the first, third, fourth, fifth and sixth
    // card.
    if (present.size() < WALKERS && present.insert(turn.tables.cards->Get(card.id)->chara_id).second)
      walkers.cards.push_back(slot);
  }
}

// The cards are given before the loop over the player's cards, so that the new ones get their
// films and panels too. Jewels, passes and draw points are set after the gifts and so end at just
// these figures.
void BecomeRich(World& world, Player& player) {
  constexpr int JEWELS = 99'999, POINTS = 120, CASE = 2000, PASS = 1;
  Finish(world, player);
  const Turn turn{world.AllTables(), player, player.lp_time};
  Gains gains(turn);
  for (const auto& [id, card] : turn.tables.released_cards->GetAll()) gains.GiveCard(id);
  for (const auto& [id, quest] : turn.tables.quests->GetAll()) ClearOnce(turn, gains, id);
  for (const auto& [id, item] : turn.tables.items->GetAll()) gains.Give(game::ItemType::ITEM, id, TEN);
  for (auto& [slot, card] : player.cards) {
    if (turn.tables.cards->Get(card.id)->movie_id > 0) card.pictures = card.picture = 2;  // its film
    // Far enough along the road for its stories.
    const auto road = turn.tables.roads->Get(card.id);
    // Not every card has a road, for Tables loads only those that have a file. Whatever is to hold
    // for all cards must come before this line.
    if (!road) continue;
    for (const auto& [id, panel] : road->GetAll()) {
      if (!game::road::IsStory(*panel)) continue;
      for (const int on_the_way : game::road::CheckPanelParentID(*road, id)) card.panels.insert(on_the_way);
    }
  }
  // The entries of stories already played stay as they are, with what they hold; try_emplace only
  // adds the ones that are lacking.
  for (const auto& [key, story] : turn.tables.stories->GetAll()) {
    if (story->subEventType_ == game::StoryType::MAIN)
      player.stories.try_emplace(key);  // both ways of a choice, too
  }
  constexpr std::int64_t STORY_WITH_CONCERT = game::StoryType::MAIN * STORY_KIND + 14000;
  player.stories[STORY_WITH_CONCERT].read = true;  // or a whole concert would stand before her first map
  FurnishLounge(turn, gains);
  gains.Give(game::ItemType::ITEM, BINGO_POINT, BINGO_POINTS);
  player.jewels = JEWELS;
  player.passes[PASS] = false;  // nothing here renews one
  player.draw_points[CASE] = POINTS;
  Json nobody;
  gains.Tell(nobody);
}

// Everything that is just too little or just too much.
void StandAtTheEdge(World& world, Player& player) {
  constexpr int DRAW = 150, BOX_EVENT = 3;
  Finish(world, player);
  const Turn turn{world.AllTables(), player, player.lp_time};
  player.lp = 0;
  for (int prize = 1; prize < 8; ++prize) player.bingo[BINGO_RUN].drawn[prize] = 1;
  // Empties the box but for one of each card: a prize without a card and with item_max 5 counts 5
  // as taken, one with a card and item_max 1 counts 0.
  for (const auto& prize : turn.tables.box_prizes->GetList(BOX_EVENT, 1))
    player.boxes[BOX_EVENT].taken[prize->prize_id] = prize->item_max - (prize->card_id > 0 ? 1 : 0);
  player.jewels = DRAW - 1;
  // The jewels that the day would bring are among them already.
  for (const auto& [id, bonus] : turn.tables.login_bonuses->GetAll()) {
    // A bonus may lack a first prize, hence the test. Those that would pay jewels get their first
    // day entered at turn.now; comeback bonuses are left out.
    const auto first = turn.tables.login_prizes->ItemOne(id, 1);
    if (first && first->dia > 0 && bonus->type != game::MLoginBonusPrize::TYPE_COMEBACK)
      player.logins[id].Add(1, turn.now);
  }
  player.friends.thanked = turn.now;  // and have been seen
  Gains gains(turn);
  for (const auto& [id, item] : turn.tables.items->GetAll())
    gains.Give(game::ItemType::ITEM, id, item->limit);
  // The day is taken from the time shifted by CALENDAR_SECONDS. The birthday is the month times
  // 100 plus the day, so 7 March becomes 307.
  const game::Date today(turn.now + CALENDAR_SECONDS);
  player.birthday = today.Month() * 100 + today.Day();
  Json nobody;
  gains.Tell(nobody);
}

// The initializer runs as the program starts and offers each start under its name, such as
// "step-310". The step is captured by value, because the loop variable is gone when the start is
// played.
const bool ALL = [] {
  for (const int step : START_STEPS) {
    OfferStart(engine::Format("step-{0}", step),
               [step](World& world, Player& player) { FirstRun(world, player).GoTo(step); });
  }
  return OfferStart("done", Finish) && OfferStart("rich", BecomeRich) && OfferStart("edge", StandAtTheEdge);
}();

}  // namespace

}  // namespace sample
