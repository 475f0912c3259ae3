// How assist cards grow: as cards do, but by the tables of their rarity, and no campaign makes it cheaper.
#include "game/card/data/MAssistCard.h"
#include "game/card/data/MAssistCardBloomingTables.h"
#include "game/card/data/MAssistCardExp.h"
#include "game/card/data/MAssistSkillRoad.h"
#include "game/card/data/MCardLimitOverParam.h"
#include "game/master/MUtility.h"
#include "sample/server/Protocols.h"
#include "sample/server/rules/Cards.h"
#include "sample/server/rules/Growth.h"

namespace sample {
namespace {

// The assist card that a request names.
struct Pupil {
  // Binds `card` to the player's own card, so what the handlers change is changed for good. An
  // assist card without a row is refused here, and the other methods can rely on `rarity`.
  explicit Pupil(Call& call) : turn(call.MyTurn()), card(AssistCardIn(turn, call.Number("slid"))) {
    const auto row = turn.tables.assist_cards->Get(card.id);
    Require(row != nullptr, INVALID_INPUT, "no table knows the assist card");
    rarity = row->rarity;
  }

  int MaxBlooms() const { return turn.tables.constants->assist_card_blooming_max(); }
  // Adds what the opened panels grant to the limit of the present bloom: max_lv 40 and a LimitLv
  // of 5 give 45. Without a row for the bloom the base is 1. It is worked out anew each time, as
  // blooms and panels change.
  int MaxLevel() const {
    const auto bloom = turn.tables.assist_blooms->Get(rarity, card.blooms);
    game::AssistSkillRoadStatus road;
    road.Update(turn.tables.assist_roads->GetTypeDict(rarity), {card.panels.begin(), card.panels.end()});
    return (bloom ? bloom->max_lv : 1) + road.LimitLv;
  }
  // The qualified name is needed: a plain Pay would find this method and not the function of the
  // namespace.
  void Pay(Call& call, const Price& price) const {
    Gains gains(turn);
    sample::Pay(call, turn, gains, price);
    gains.Tell(call.reply);
  }

  // Must stay declared before `card`, whose initialiser uses it.
  const Turn turn;
  Card& card;
  int rarity = 0;
};

const bool LESSON = AnswerCall(Prot::Card_GrowAssistCard, [](Call& call) {
  const Pupil pupil(call);
  const Lesson lesson = LessonIn(call, pupil.turn);
  Require(pupil.card.level < pupil.MaxLevel(), INVALID_INPUT, "nothing to learn");
  // The card learns before the lesson is paid for. This order holds because a Refusal from Pay
  // leaves the player as before the call.
  AddExp(pupil.card, lesson.exp, pupil.MaxLevel(),
         [&](int level) { return pupil.turn.tables.assist_levels->Get(pupil.rarity, level); });
  TellLesson(call.reply, pupil.card, lesson);
  pupil.Pay(call, lesson.price);
});

const bool BLOOM = AnswerCall(Prot::Card_LimitOverAssistCardByUsingItem, [](Call& call) {
  const Pupil pupil(call);
  const int steps = call.Number("lmov"), before = pupil.card.blooms;
  // Written as a subtraction, so that a huge "lmov" cannot overflow as it would in before + steps.
  Require(steps > 0 && steps <= pupil.MaxBlooms() - before, INVALID_INPUT, "it cannot bloom so often");
  Price price;
  while (pupil.card.blooms < before + steps) {
    // The card is raised first and the row of the bloom it reaches is read: from 1 with 2 steps,
    // rows 2 and 3. An item that several rows ask for adds up under its id, and everything is paid
    // at once below.
    const auto one = pupil.turn.tables.assist_bloom_prices->Get(pupil.rarity, ++pupil.card.blooms);
    Require(one != nullptr, INVALID_INPUT, "no table knows the price");
    price.money += one->coin;
    price.items[one->item1_id] += one->item1_num;
    price.items[one->item2_id] += one->item2_num;
  }
  call.reply = {{"bflmov", before}, {"aflmov", pupil.card.blooms}};
  pupil.Pay(call, price);
});

const bool PANELS = AnswerCall(Prot::Card_OpenAssistCardPanels, [](Call& call) {
  const Pupil pupil(call);
  Price price;
  // Panels are walked in the order of the request, each from the card as the one before left it,
  // and share one price.
  for (const int id : call.Numbers("pnids")) {
    WalkTo(pupil.turn.tables.assist_roads->Get(pupil.rarity, id).get(), pupil.turn, pupil.card,
           pupil.MaxBlooms(), price);
  }
  pupil.Pay(call, price);
});

// Costs nothing, and asking again changes nothing.
const bool MAESTRO = AnswerCall(Prot::Card_OpenMaestroRoadForAssistCard, [](Call& call) {
  const Pupil pupil(call);
  Require(pupil.card.blooms >= pupil.MaxBlooms(), INVALID_INPUT, "the assist card is not in full bloom");
  pupil.card.maestro = true;
});

// Slot 0 lends none.
const bool SUPPORT = AnswerCall(Prot::Account_SetSupportAssistCard, [](Call& call) {
  const int slot = call.Number("aslid");
  // Called for its check alone; the card it returns is not used.
  if (slot != 0) AssistCardIn(call.MyTurn(), slot);
  call.Me().support_assist_card = slot;
});

}  // namespace
}  // namespace sample
