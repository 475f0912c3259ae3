// The testers' calls that set trust and practice. A trust level that is set opens what playing up to it would
// have opened; practice levels bring no rewards, as the game reads nothing of those replies.
#include "game/card/data/MCard.h"
#include "game/card/data/MCardTrustExp.h"
#include "game/practice/data/MFreePracticeLv.h"
#include "game/practice/data/MFreePracticeMenu.h"
#include "sample/server/Calls.h"
#include "sample/server/Protocols.h"
#include "sample/server/rules/Cards.h"
#include "sample/server/rules/Gains.h"
#include "sample/server/rules/Missions.h"

namespace sample {
namespace {

// --- Trust ---

// No card gets beyond what its skill road allows.
const bool SET_TRUST = AnswerCall(Prot::Debug_AddTrustLevel, [](Call& call) {
  const Turn turn = call.MyTurn();
  Gains gains(turn);
  Json levels = Json::array();
  for (const Json& one : call.request.value("cardTrustLevels", Json::array())) {
    const int slot = one.value("slotID", -1), card_id = CardIn(turn, slot).id;
    const auto card = turn.tables.cards->Get(card_id);
    Require(card != nullptr, INVALID_INPUT, "no such card");
    turn.me.trust.erase(card_id);
    gains.AddTrust(card_id, turn.tables.trust->GetTotalExp(card->trust_type, one.value("tlv", 0)));
    const TrustLevel trust = TrustIn(turn, card_id);
    levels.push_back({{"slotID", slot}, {"tlv", trust.level}, {"texp", trust.exp}});
  }
  call.reply["afterTrustLevels"] = std::move(levels);
  gains.Tell(call.reply);
});

const bool RESET_TRUST = AnswerCall(Prot::Debug_ResetCardTrustLevel, [](Call& call) {
  for (const int slot : call.Numbers("slotIDs")) call.Me().trust.erase(CardIn(call.MyTurn(), slot).id);
});

// --- Practice ---

const bool SET_LEVELS = AnswerCall(Prot::FreePractice_DebugAddFreePracticeCharaLevel, [](Call& call) {
  const Turn turn = call.MyTurn();
  const game::MFreePracticeLv& levels = *turn.tables.practice_levels;
  for (const Json& one : call.request.value("charaLevels", Json::array())) {
    const int chara = one.value("charaID", 0), level = one.value("lv", 0), exp = one.value("exp", 0);
    const int top = levels.GetMaxLevel(chara);
    Require(level >= 1 && level <= top, INVALID_INPUT, "no such level");
    Require(exp == 0 || (exp > 0 && level < top && exp < levels.GetNeedExp(chara, level)), INVALID_INPUT,
            "not an amount of that level");
    turn.me.practice.standings[chara] = {level, exp};
    CountForMissions(turn, Task::FreePractice_Lv, level, chara);
  }
});

const bool RESET_LEVELS = AnswerCall(Prot::FreePractice_DebugResetFreePracticeLevel, [](Call& call) {
  for (const int chara : call.Numbers("charaIDs")) call.Me().practice.standings.erase(chara);
});

// Counts for missions and opens the menus that follow, but earns nothing.
const bool COUNT_RUNS = AnswerCall(Prot::FreePractice_DebugCountUpFreePractice, [](Call& call) {
  const Turn turn = call.MyTurn();
  for (const Json& one : call.request.value("practiceMenus", Json::array())) {
    const int menu = one.value("menuID", 0), count = one.value("count", 0);
    Require(turn.tables.practice_menus->Get(menu) && count > 0, INVALID_INPUT, "no such practice");
    for (const int task : {Task::FreePractice_Clear_cnt, Task::FreePractice_Clear_cnt_sum})
      CountForMissions(turn, task, count, menu);
    turn.me.practice.finished.insert(menu);
  }
});

}  // namespace
}  // namespace sample
