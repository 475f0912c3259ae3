/*
 * Looks up the player's cards by slot, writes them out as JSON, and computes level limits,
 * level-ups and trust. Limits are not stored but worked out on demand from table rows and opened
 * panels, so AddCardExp and AddTrust see a panel as soon as it is opened. Level and experience
 * belong to a slot, while trust is kept under the card id and shared by copies. An unknown slot is
 * refused; a card id without a table row yields defaults instead.
 */
#include "sample/server/rules/Cards.h"

#include "engine/base/Number.h"
#include "game/card/data/CardInfo.h"
#include "game/card/data/MCard.h"
#include "game/card/data/MCardLimitOverParam.h"
#include "game/card/data/MCardTrustExp.h"
#include "game/card/data/MSkillRoadGroup.h"
#include "game/master/data/MChara.h"
#include "sample/server/Calls.h"
#include "sample/server/Protocols.h"

namespace sample {

using namespace engine;
using game::Row;

namespace {

// The reference points into the player's own map, so what a caller changes is stored without a
// further step.
Card& In(std::map<int, Card>& cards, int slot) {
  const auto place = cards.find(slot);
  Require(place != cards.end(), INVALID_INPUT, "there is no card in this slot");
  return place->second;
}

// What the opened panels of a card's skill road add up to.
int SumOfPanels(const Turn& turn, const Card& card, auto number) {
  const Row<game::MSkillRoad> road = turn.tables.roads->Get(card.id);
  int sum = 0;
  for (const int id : card.panels) {
    if (const Row<game::MSkillRoadOne> panel = road ? road->Get(id) : nullptr) sum += (*panel).*number;
  }
  return sum;
}

// What cards and assist cards have in common.
Json GrowthOf(int slot, const Card& card) {
  return {{"slid", slot},        {"cdid", card.id},     {"lv", card.level},
          {"exp", card.exp},     {"lmov", card.blooms}, {"opnmst", card.maestro ? 1 : 0},
          {"regdt", card.since}, {"pnids", card.panels}};
}

const bool ASSIST_CARDS = AnswerCall(Prot::Card_GetAssistCardPanelList, [](Call& call) {
  call.reply["assistCardList"] = AssistCardList(call.Me());
});

// Every card that the player has, once.
const bool ALBUM = AnswerCall(Prot::Card_GetCardAlbum, [](Call& call) {
  // The set merges copies: slots with the cards 7, 9 and 7 give [7, 9].
  std::set<int> ids;
  for (const auto& [slot, card] : call.Me().cards) ids.insert(card.id);
  call.reply["cardIDs"] = ids;
});

}  // namespace

Card& CardIn(const Turn& turn, int slot) {
  return In(turn.me.cards, slot);
}

Card& AssistCardIn(const Turn& turn, int slot) {
  return In(turn.me.assist_cards, slot);
}

Json CardList(const Turn& turn) {
  Json list = Json::array();
  for (const auto& [slot, card] : turn.me.cards) {
    const TrustLevel trust = TrustIn(turn, card.id);
    Json& record = list.emplace_back(GrowthOf(slot, card));
    record.update({{"mxlv", MaxLevel(turn, card)},
                   {"lock", 0},
                   {"thmcnt", card.pictures},
                   {"thmnum", card.picture},
                   {"tlv", trust.level},
                   {"texp", trust.exp},
                   {"eskid1", card.skill}});
  }
  return list;
}

Json AssistCardList(const Player& player) {
  Json list = Json::array();
  for (const auto& [slot, card] : player.assist_cards) list.push_back(GrowthOf(slot, card));
  return list;
}

Json CardAfter(const Turn& turn, int slot) {
  const Card& card = CardIn(turn, slot);
  const TrustLevel trust = TrustIn(turn, card.id);
  return {{"slid", slot}, {"lv", card.level}, {"exp", card.exp}, {"tlv", trust.level}, {"texp", trust.exp}};
}

int WornSkillItems(const Player& player, int skill) {
  return static_cast<int>(
      std::ranges::count_if(player.cards, [=](const auto& one) { return one.second.skill == skill; }));
}

// 3 held and 2 worn leave 1. The floor of 0 covers a record with more worn than held.
int FreeSkillItems(const Player& player, int skill) {
  const auto held = player.skill_items.find(skill);
  return held == player.skill_items.end() ? 0 : std::max(0, held->second - WornSkillItems(player, skill));
}

// --- Level ---

int MaxLevel(const Turn& turn, const Card& card) {
  const Row<game::MCard::One> row = turn.tables.cards->Get(card.id);
  const Row<game::MCardLimitOverParam::One> bloom =
      row ? turn.tables.blooms->Get(row->limit_over_type, card.blooms) : nullptr;
  // Without a bloom row the base is 1. A bloom limit of 60 and two panels of 5 make 70.
  return (bloom ? bloom->max_lv : 1) + SumOfPanels(turn, card, &game::MSkillRoadOne::level_limit_plus);
}

int MaxBlooms(const Turn& turn, const Card& card) {
  const Row<game::MCard::One> row = turn.tables.cards->Get(card.id);
  const Row<game::MChara::One> character = row ? turn.tables.characters->Get(row->chara_id) : nullptr;
  return character && !character->legend ? row->limit_over_count : 0;
}

void AddCardExp(const Turn& turn, Card& card, int exp) {
  const Row<game::MCard::One> row = turn.tables.cards->Get(card.id);
  AddExp(card, exp, MaxLevel(turn, card),
         [&](int level) { return row ? turn.tables.card_levels->GetExp(row->rarity, level) : 0; });
}

// Spends the experience level by level. With 50 gathered, 200 gained and needs of 100 and 120 from
// level 1, the sum of 250 pays for levels 2 and 3 and leaves 30; were 3 the maximum, the rest
// would be dropped.
void AddExp(Card& card, int exp, int max_level, const std::function<int(int level)>& need) {
  std::int64_t sum = need(card.level) < 1 ? 0 : std::int64_t{card.exp} + exp;
  // A need below 1 means that there is no further level. Without the test for sum > 0, a sum of 0
  // would meet such a need and the level would run on to the maximum.
  while (card.level < max_level && sum > 0 && sum >= need(card.level)) {
    sum -= need(card.level++);
    if (card.level >= max_level || need(card.level) < 1) sum = 0;
  }
  card.exp = ClampToInt(sum);
}

// --- Trust ---

TrustLevel TrustIn(const Turn& turn, int card_id) {
  const Row<game::MCard::One> row = turn.tables.cards->Get(card_id);
  const auto trust = turn.me.trust.find(card_id);
  if (!row || trust == turn.me.trust.end()) return {};
  const game::MCardTrustExp& levels = *turn.tables.trust;
  // The record holds the total alone. With a total of 130 and 100 from GetNextVal for the level
  // reached, 30 count towards the next.
  const int level = levels.GetLv(row->trust_type, trust->second);
  return {level, trust->second - levels.GetNextVal(row->trust_type, level)};
}

int MaxTrustLevel(const Turn& turn, const Card& card) {
  const Row<game::MCard::One> row = turn.tables.cards->Get(card.id);
  return row ? row->initial_trust_lv_max + SumOfPanels(turn, card, &game::MSkillRoadOne::nexus_limit_plus)
             : 0;
}

void AddTrust(const Turn& turn, int card_id, int trust) {
  const Row<game::MCard::One> row = turn.tables.cards->Get(card_id);
  if (!row) return;
  int max_level = 0;
  for (const auto& [slot, card] : turn.me.cards) {
    // Copies may differ in opened panels; the one with the highest limit decides for all of them.
    if (card.id == card_id) max_level = std::max(max_level, MaxTrustLevel(turn, card));
  }
  const std::int64_t most = turn.tables.trust->GetTotalExp(row->trust_type, max_level);
  int& sum = turn.me.trust[card_id];
  // The total stops at the limit but is not lowered to it: 90 plus 20 under a limit of 100 gives
  // 100, while 120 stays 120. The addition is done in 64 bits so that it cannot overflow.
  sum = ClampToInt(std::max<std::int64_t>(sum, std::min(std::int64_t{sum} + trust, most)));
}

int TrustInCharacter(const Turn& turn, int chara_id) {
  int sum = 0;
  // Goes by the trust records and not by the slots, so several copies of a card count once.
  for (const auto& [card_id, trust] : turn.me.trust) {
    const Row<game::MCard::One> row = turn.tables.cards->Get(card_id);
    if (row && row->chara_id == chara_id) sum += TrustIn(turn, card_id).level;
  }
  return sum;
}

}  // namespace sample
