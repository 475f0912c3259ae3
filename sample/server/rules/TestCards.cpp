// The testers' calls that give cards and assist cards, grow them and take all of that back.
#include <limits>

#include "engine/base/Number.h"
#include "game/card/data/MSkillRoadGroup.h"
#include "sample/server/Calls.h"
#include "sample/server/Protocols.h"
#include "sample/server/rules/Cards.h"
#include "sample/server/rules/Gains.h"

namespace sample {
namespace {

// A card without a road has no panels, and the loops over it simply do nothing.
std::vector<game::Row<game::MSkillRoadOne>> PanelsOf(const Turn& turn, const Card& card) {
  const game::Row<game::MSkillRoad> road = turn.tables.roads->Get(card.id);
  return road ? road->Rows() : std::vector<game::Row<game::MSkillRoadOne>>();
}

// Whatever is not named here falls back to its default, so a field added to Card is reset as well
// unless it is listed.
Card AsNew(const Card& card) {
  return {.id = card.id, .since = card.since};
}

// The skill items of its panels go too, but for those that other cards wear. Stories stay open.
void Reset(const Turn& turn, Card& card) {
  // The old state is kept aside, since the new card no longer knows which panels were open.
  const Card before = std::exchange(card, AsNew(card));
  // Trust is kept by card id and not by slot, so it has to be reset separately.
  turn.me.trust[card.id] = 0;
  for (const auto& panel : PanelsOf(turn, card)) {
    if (before.panels.contains(panel->panel_id) && FreeSkillItems(turn.me, panel->item_skill_id) > 0)
      --turn.me.skill_items[panel->item_skill_id];
  }
}

// May be repeated: panels already open are skipped, so their skill items are not given twice.
void GrowFully(const Turn& turn, Card& card) {
  card.blooms = MaxBlooms(turn, card);
  for (const auto& panel : PanelsOf(turn, card)) {
    if (!card.panels.insert(panel->panel_id).second) continue;
    // Added in 64 bits and clamped, as one more on a full int would overflow.
    if (const int id = panel->item_skill_id; id > 0)
      turn.me.skill_items[id] = engine::ClampToInt(std::int64_t{turn.me.skill_items[id]} + 1);
    if (panel->change_image > 0) card.pictures = card.picture = 2;
    card.maestro = card.maestro || panel->master_road_flag;
  }
  // The largest int stands for more than enough experience; what remains on the card afterwards is
  // dropped.
  AddCardExp(turn, card, std::numeric_limits<int>::max());
  card.exp = 0;
}

// The profile, the support place and every deck refer to cards by slot, so removing one of these
// would leave a reference to nothing.
bool IsInUse(const Player& me, int slot) {
  return slot == me.profile_card || slot == me.support_card ||
         std::ranges::any_of(
             me.decks, [=](const auto& deck) { return std::ranges::count(deck.second.cards, slot) > 0; });
}

const bool GIVE = AnswerCall(Prot::Debug_PushCards, [](Call& call) {
  Gains gains(call.MyTurn());
  for (const int card : call.Numbers("cardIDs")) gains.GiveCard(card);
  gains.Tell(call.reply);
});

const bool EXP = AnswerCall(Prot::Debug_AddCardExp, [](Call& call) {
  const Turn turn = call.MyTurn();
  Card& card = CardIn(turn, call.Number("slotID"));
  AddCardExp(turn, card, call.Number("addExp"));
  // Neither a negative rest nor experience beyond the highest level is kept.
  if (card.exp < 0 || card.level >= MaxLevel(turn, card)) card.exp = 0;
});

const bool RESET = AnswerCall(Prot::Debug_ResetCardParams, [](Call& call) {
  for (const int slot : call.Numbers("slotIDs")) Reset(call.MyTurn(), CardIn(call.MyTurn(), slot));
});

const bool MAX = AnswerCall(Prot::Debug_SetCardParamsMax, [](Call& call) {
  Gains gains(call.MyTurn());
  for (const int slot : call.Numbers("slotIDs")) GrowFully(call.MyTurn(), CardIn(call.MyTurn(), slot));
  gains.Tell(call.reply);
});

const bool DROP = AnswerCall(Prot::Debug_DropCard, [](Call& call) {
  // The id is copied now, because the card is gone by the time its trust is erased.
  const int slot = call.Number("slotID"), card_id = CardIn(call.MyTurn(), slot).id;
  Require(!IsInUse(call.Me(), slot), INVALID_INPUT, "the card is in use");
  call.Me().cards.erase(slot);
  call.Me().trust.erase(card_id);
});

const bool GIVE_ASSIST = AnswerCall(Prot::Debug_PushAssistCards, [](Call& call) {
  Gains gains(call.MyTurn());
  for (const int card : call.Numbers("ascardIDs")) gains.GiveAssistCard(card);
  gains.Tell(call.reply);
});

// Only the card itself is renewed; unlike Reset, this touches neither trust nor skill items.
const bool RESET_ASSIST = AnswerCall(Prot::Debug_ResetAssistCardParams, [](Call& call) {
  for (const int slot : call.Numbers("aslotIDs")) {
    Card& card = AssistCardIn(call.MyTurn(), slot);
    card = AsNew(card);
  }
});

}  // namespace
}  // namespace sample
