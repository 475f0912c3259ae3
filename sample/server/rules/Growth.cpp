// How cards grow: lessons, blooming, skill roads, gifts. Client and server work out each price and gain; a
// sum on which they do not agree is refused.
#include "sample/server/rules/Growth.h"

#include <ranges>

#include "engine/base/Number.h"
#include "game/card/data/MCard.h"
#include "game/card/data/MCardBloomingTables.h"
#include "game/card/data/MSkillRoadGroup.h"
#include "game/master/MUtility.h"
#include "game/master/data/MChara.h"
#include "game/master/data/MItem.h"
#include "game/practice/data/MPracticeInfo.h"
#include "game/util/Kinds.h"
#include "sample/server/Calls.h"
#include "sample/server/Protocols.h"
#include "sample/server/rules/Campaigns.h"
#include "sample/server/rules/Cards.h"
#include "sample/server/rules/Chance.h"
#include "sample/server/rules/Gains.h"
#include "sample/server/rules/Guides.h"
#include "sample/server/rules/Missions.h"
#include "sample/server/rules/Purse.h"

namespace sample {

using namespace engine;
using game::Row;
using Training = game::records::TRAINING_TYPE;

// Compares the whole offer with the price before anything is taken. The client has to offer the
// spared items too; they are left out only when the items leave the bag.
void Pay(const Call& call, const Turn& turn, Gains& gains, Price price, const std::map<int, int>& spared) {
  std::map<int, int> offered;
  for (const auto& [item, count] : call.Items("items")) offered[item] += count;
  // Panel prices carry entries for item 0 and counts of 0, which would make equal sums look
  // different. An offer of 2 and 1 of item 7 matches a price of 3, since the offer is added up by
  // item first.
  std::erase_if(price.items, [](const auto& item) { return item.first == 0 || item.second == 0; });
  std::erase_if(offered, [](const auto& item) { return item.second == 0; });
  Require(offered == price.items && call.Number("mny") == price.money, WRONG_SUM, "not the price");
  // The money is taken in full even when items are spared; `Teach` gives that part back
  // afterwards.
  PayMoney(turn, ClampToInt(price.money));
  for (const auto& [item, count] : price.items)
    gains.TakeItem(item, spared.contains(item) ? count - spared.at(item) : count);
}

// Adds up cost and experience of the offered items and draws the luck. The money is the plain
// price: `Teach` applies the campaign. The luck is drawn anew on each run, so one request must
// call this once and pass the result on.
Lesson LessonIn(const Call& call, const Turn& turn) {
  using Info = game::MPracticeInfo;
  Price price;
  std::int64_t exp = 0;
  for (const auto& [id, count] : call.Items("items")) {
    const Row<game::MItem::One> item = turn.tables.items->Get(id);
    Require(item && item->item_type == game::UseItemType::GROW_CARD, INVALID_INPUT, "not a lesson");
    // Widened before multiplying, so that a large count cannot overflow an int.
    price.money += std::int64_t{item->compose_cost} * count;
    exp += std::int64_t{item->compose_exp} * count;
    price.items[id] += count;
  }
  Require(call.Number("exp") == exp, WRONG_SUM, "not the gain");
  // Also refuses an empty list, whose sums of 0 could agree with the client's.
  Require(exp > 0, INVALID_INPUT, "nothing to learn");
  // The first run's lesson goes as its guide tells it.
  const Row<Info::One> chances = turn.tables.practice_info->GetTopOne();
  // If the table gives a probability of 10, the draws 0 to 9 of 100 are a great success. Without a
  // row there is none.
  const bool is_great =
      call.protocol != Prot::Tutorial_AddFreeGem && chances &&
      (call.TestersNumber("forceEffect") == Info::GREAT_SUCCESS || Chance(100) < chances->probability);
  const int effect = is_great ? Info::GREAT_SUCCESS : Info::SUCCESS;
  return {price, turn.tables.practice_info->GetExp(ClampToInt(exp), effect, false), effect};
}

// Replaces the whole reply, so anything else has to be added after it.
void TellLesson(Json& reply, const Card& card, const Lesson& lesson) {
  reply = {{"cdlv", card.level}, {"cdexp", card.exp}, {"eft", lesson.effect}, {"evt", 0}};
}

// Adds all six places without looking whether they are used; `Pay` drops those with item 0 or a
// count of 0. Adding instead of setting matters when two places, or several panels of one request,
// ask for the same item.
void AddPanelPrice(const game::MSkillRoadOneBase& panel, Price& price) {
  price.money += panel.bp;
  price.items[panel.item1_id] += panel.item1_num;
  price.items[panel.item2_id] += panel.item2_num;
  price.items[panel.item3_id] += panel.item3_num;
  price.items[panel.item4_id] += panel.item4_num;
  price.items[panel.item5_id] += panel.item5_num;
  price.items[panel.item6_id] += panel.item6_num;
}

void WalkTo(const game::MSkillRoadOneBase* panel, const Turn& turn, Card& card, int max_blooms,
            Price& price) {
  Require(panel && !card.panels.contains(panel->panel_id), INVALID_INPUT, "no panel to open");
  // A parent below 1 marks a start of the road. Panels are inserted one by one, so a parent opened
  // earlier in the same request counts: 4 and then 5 works if 4 is the parent of 5, the other way
  // round is refused.
  Require(panel->parent < 1 || card.panels.contains(panel->parent), INVALID_INPUT,
          "the road does not lead there");
  Require(card.level >= panel->level, INVALID_INPUT, "too early");
  Require(!panel->master_road_flag || card.blooms >= max_blooms, INVALID_INPUT, "not in full bloom");
  Require(panel->start_date_time() <= turn.now + CALENDAR_SECONDS, INVALID_INPUT, "not built yet");
  card.panels.insert(panel->panel_id);
  AddPanelPrice(*panel, price);
}

namespace {

Price InCampaign(Price price, const Turn& turn, Training kind, const Card& card) {
  // A campaign changes the money alone; the items stay at full price. `Pay` compares with this
  // sum, so the client has to send the campaign's price as well.
  price.money = TrainingCost(turn, kind, card, price.money);
  return price;
}

// The calls are registered while the statics of this file are set up. `&&` goes on to the second
// one only if the first returned true.
const bool CARDS = AnswerCall(Prot::Card_GetCardList,
                              [](Call& call) { call.reply["cardList"] = CardList(call.MyTurn()); }) &&
                   AnswerCall(Prot::Card_GetCardPanelList,
                              [](Call& call) { call.reply["cardList"] = CardList(call.MyTurn()); });

// --- Lessons ---

// With luck a card needs fewer items to reach its last level. Of the others the dearest come back first.
std::map<int, int> SpareItems(const Turn& turn, const Card& card, const Lesson& lesson) {
  // Tries the experience out on a copy, with the luck already drawn, so the real card stays as it
  // is.
  const auto is_enough = [&](std::int64_t exp) {
    Card pupil = card;
    AddCardExp(turn, pupil, turn.tables.practice_info->GetExp(ClampToInt(exp), lesson.effect, false));
    return pupil.level >= MaxLevel(turn, card);
  };
  const auto exp_of = [&](int item, std::int64_t count) {
    return turn.tables.items->Get(item)->compose_exp * count;
  };
  std::int64_t exp = 0;
  for (const auto& [item, count] : lesson.price.items) exp += exp_of(item, count);
  std::map<int, int> spare;
  // The map is sorted by item id, so the highest id has its turn first.
  for (const auto& [item, count] : std::views::reverse(lesson.price.items)) {
    const auto others = std::views::iota(0, count);
    // Finds by halving how many copies can go, which works because less experience never helps. If
    // 250 are needed and 5 items give 100 each, 400 and 300 are enough but 200 are not, so 2 come
    // back. If the whole lesson does not reach the last level, the first trial fails and nothing
    // is spared.
    const auto needed = std::ranges::partition_point(
        others, [&, id = item](int other) { return is_enough(exp - exp_of(id, std::int64_t{other} + 1)); });
    if (needed == others.begin()) continue;
    spare[item] = static_cast<int>(needed - others.begin());
    // The next item is judged by what is left, or the same surplus would be given back twice.
    exp -= exp_of(item, spare[item]);
  }
  return spare;
}

void Teach(Call& call) {
  const Turn turn = call.MyTurn();
  Card& card = CardIn(turn, call.Number("slid"));
  Gains gains(turn);
  const Lesson lesson = LessonIn(call, turn);
  Require(card.level < MaxLevel(turn, card), INVALID_INPUT, "nothing to learn");
  // Has to run before `AddCardExp`, since it asks what the card still needs from its present
  // level.
  const std::map<int, int> spare = SpareItems(turn, card, lesson);
  Pay(call, turn, gains, InCampaign(lesson.price, turn, Training::PRACTICE, card), spare);
  Price spared;  // those that come back cost nothing
  for (const auto& [item, count] : spare)
    spared.money += std::int64_t{turn.tables.items->Get(item)->compose_cost} * count;
  // `Pay` has charged the full sum that the client named, so the money for spared items returns
  // here. Both sums use the card as it was before the lesson.
  AddMoney(turn, ClampToInt(InCampaign(spared, turn, Training::PRACTICE, card).money));
  AddCardExp(turn, card, lesson.exp);
  CountForMissions(turn, Task::Card_LvUp, 1, card.id);
  MoveGuide(call);
  // Comes before the returned items and `Tell`, because it overwrites the reply.
  TellLesson(call.reply, card, lesson);
  for (const auto& [item, count] : spare)
    call.reply["returnitems"].push_back({{"type", game::ItemType::ITEM}, {"itid", item}, {"itqty", count}});
  gains.Tell(call.reply);
}
const bool LESSON = AnswerCall(Prot::Card_GrowCard, Teach) && AnswerCall(Prot::Tutorial_AddFreeGem, Teach);

// --- Blooming ---

const bool BLOOM = AnswerCall(Prot::Card_LimitOverByUsingItem, [](Call& call) {
  const Turn turn = call.MyTurn();
  Card& card = CardIn(turn, call.Number("slid"));
  const int steps = call.Number("lmov"), before = card.blooms;
  // Written as a difference so that a huge `steps` cannot overflow, as `before + steps` could.
  Require(steps > 0 && steps <= MaxBlooms(turn, card) - before, INVALID_INPUT, "it cannot bloom so often");
  const Row<game::MCard::One> row = turn.tables.cards->Get(card.id);
  const Row<game::MChara::One> character = turn.tables.characters->Get(row->chara_id);
  Require(character && !character->legend, INVALID_INPUT, "a legend does not bloom");
  Price price;
  // Each stage has a price of its own: a card at 1 that blooms twice pays for stages 2 and 3.
  for (int stage = before + 1; stage <= before + steps; ++stage) {
    const auto one = turn.tables.bloom_prices->NestedTable::Get(row->rarity, stage);
    Require(one != nullptr, INVALID_INPUT, "no table knows the price");
    price.money += one->coin;
    price.items[turn.tables.constants->CommonBloomingItemId()] += one->common;
    price.items[character->blooming_item] += one->unique;
  }
  Gains gains(turn);
  Pay(call, turn, gains, InCampaign(price, turn, Training::BLOOMING, card));
  card.blooms += steps;
  CountForMissions(turn, Task::Card_bloom, steps, card.id);
  call.reply = {{"bflmov", before}, {"aflmov", card.blooms}};
  gains.Tell(call.reply);
});

// --- Skill roads ---

void OpenPanels(Call& call) {
  const Turn turn = call.MyTurn();
  Card& card = CardIn(turn, call.Number("slid"));
  const Row<game::MSkillRoad> road = turn.tables.roads->Get(card.id);
  Gains gains(turn);
  Price price;
  std::map<int, int> skills;
  for (const int id : call.Numbers("pnids")) {
    // A card without a road, or an id that is not on it, gives null. `WalkTo` refuses that, so the
    // lines after it may use the panel.
    const Row<game::MSkillRoadOne> panel = road ? road->Get(id) : nullptr;
    WalkTo(panel.get(), turn, card, MaxBlooms(turn, card), price);
    Require(card.blooms >= panel->limit_break, INVALID_INPUT, "too early");
    CountForMissions(turn, Task::Skill_load_map_open, 1, card.id);
    if (panel->item_skill_id > 0) ++skills[panel->item_skill_id];
    if (panel->change_image > 0) card.pictures = card.picture = 2;
  }
  Pay(call, turn, gains, InCampaign(price, turn, Training::SKILLROAD, card));
  MoveGuide(call);
  // No "addSkillItems": the client would tell these a second time, beside their panels.
  Json held = Json::array();
  for (const auto& [id, count] : skills) {
    turn.me.skill_items[id] = engine::ClampToInt(std::int64_t{turn.me.skill_items[id]} + count);
    // Read after the addition above, so the new items are included.
    held.push_back({{"id", id}, {"qty", FreeSkillItems(turn.me, id)}});
  }
  call.reply = {{"skillItems", held}};
  gains.Tell(call.reply);
}
const bool PANELS = AnswerCall(Prot::Card_OpenCardPanels, OpenPanels) &&
                    AnswerCall(Prot::Tutorial_OpenCardPanels, OpenPanels);

// Costs nothing and sets a mark; doing it again changes nothing.
const bool MAESTRO = AnswerCall(Prot::Card_OpenMaestroRoad, [](Call& call) {
  Card& card = CardIn(call.MyTurn(), call.Number("slid"));
  Require(card.blooms >= MaxBlooms(call.MyTurn(), card), INVALID_INPUT, "the card is not in full bloom");
  card.maestro = true;
});

// --- What it wears and shows ---

const bool EQUIP = AnswerCall(Prot::Card_EquipSkill, [](Call& call) {
  Player& me = call.Me();
  Card& card = CardIn(call.MyTurn(), call.Number("slotID"));
  const int skill = call.Number("skillID");
  // Skill 0 takes the item off. The skill that the card already wears is accepted even when no
  // free one is left.
  Require(skill == 0 || card.skill == skill || FreeSkillItems(me, skill) > 0, INVALID_INPUT,
          "no such skill item is left");
  card.skill = skill;
});

const bool PICTURE = AnswerCall(Prot::Card_ChangeThumbnail, [](Call& call) {
  Card& card = CardIn(call.MyTurn(), call.Number("slid"));
  const int picture = call.Number("thmnum");
  // Pictures count from 1. `OpenPanels` raises the number to 2 when a panel changes the image.
  Require(picture >= 1 && picture <= card.pictures, INVALID_INPUT, "the card has no such picture");
  card.picture = picture;
});

// --- Gifts ---

const bool GIFT = AnswerCall(Prot::CardUseTrustUpItem, [](Call& call) {
  const Turn turn = call.MyTurn();
  const Card& card = CardIn(turn, call.Number("slid"));
  const Row<game::MCard::One> row = turn.tables.cards->Get(card.id);
  const Row<game::MItem::One> gift = turn.tables.items->Get(call.Number("itid"));
  const int count = call.Number("itqty");
  Require(row && gift && gift->nexus_point > 0 && count > 0, INVALID_INPUT, "not a gift");
  Require(gift->gift_chara_id == 0 || gift->gift_chara_id == row->chara_id, INVALID_INPUT,
          "for somebody else");
  // Built before the trust is added, so that `Tell` can see which levels this gift has passed.
  Gains gains(turn);
  gains.TakeItem(gift->item_id, count);
  CountForMissions(turn, Task::Card_trust_item, count, card.id);
  gains.AddTrust(card.id, ClampToInt(std::int64_t{gift->nexus_point} * count));
  const TrustLevel trust = TrustIn(turn, card.id);
  call.reply = {{"tlv", trust.level}, {"texp", trust.exp}};
  gains.Tell(call.reply);
});

}  // namespace

}  // namespace sample
