// The calls of the test menu, which set what a player would have to work for.
#include "game/card/data/MExp.h"
#include "game/util/Kinds.h"
#include "sample/server/Calls.h"
#include "sample/server/rules/Cards.h"
#include "sample/server/rules/Gains.h"
#include "sample/server/rules/Purse.h"

namespace sample {

namespace {

int Amount(const Call& call, const char* key) {
  return std::max(0, call.Number(key));
}

const bool MONEY =
    AnswerCall(Prot::Debug_SetMoney, [](Call& call) { call.Me().money = Amount(call, "money"); }) &&
    AnswerCall(Prot::Debug_GetMoney, [](Call&) {}) &&
    AnswerCall(Prot::Debug_SetFreeGem, [](Call& call) { call.Me().jewels = Amount(call, "freeGem"); }) &&
    AnswerCall(Prot::Debug_SetPaidGem, [](Call& call) { call.Me().paid_jewels = Amount(call, "paidGem"); }) &&
    AnswerCall(Prot::Debug_SetFriendPoint,
               [](Call& call) { call.Me().friend_points = Amount(call, "friendPoint"); });

const bool RANK = AnswerCall(Prot::Debug_SetPlayerRankExp, [](Call& call) {
  call.Me().rank = std::clamp(call.Number("rank"), 1, call.MyTurn().tables.ranks->maxLv);
  call.Me().exp = Amount(call, "exp");
});

const bool LP = AnswerCall(Prot::Debug_SetStamina, [](Call& call) {
  call.Me().lp = 0;
  AddLp(call.MyTurn(), Amount(call, "stamina"));
});

const bool TRUST = AnswerCall(Prot::Debug_AddTrustExpCards, [](Call& call) {
  Gains gains(call.MyTurn());
  for (const int slot : call.Numbers("slotIDs"))
    gains.AddTrust(CardIn(call.MyTurn(), slot).id, Amount(call, "trustExp"));
  gains.Tell(call.reply);
});

const bool ITEMS = AnswerCall(Prot::Debug_SetItems, [](Call& call) {
  Gains gains(call.MyTurn());
  for (const Json& item : call.request.value("items", Json::array())) {
    const int id = item.value("itemID", 0);
    call.Me().items[id].count = 0;
    gains.Give(game::ItemType::ITEM, id, item.value("itemQty", 0));
  }
  gains.Tell(call.reply);
});
const bool SKILL_ITEMS = AnswerCall(Prot::Debug_SetSkillItems, [](Call& call) {
  for (const Json& item : call.request.value("skillItems", Json::array())) {
    const int id = item.value("skillItemID", 0);
    call.Me().skill_items[id] = std::max(0, item.value("skillItemQty", 0)) + WornSkillItems(call.Me(), id);
  }
});
const bool AVATARS = AnswerCall(Prot::Debug_PushAvatars, [](Call& call) {
  for (const int avatar : call.Numbers("avatarIDs")) call.Me().avatars.Add(avatar);
});
const bool PRESENTS = AnswerCall(Prot::Debug_PushGifts, [](Call& call) {
  Gains gains(call.MyTurn());
  for (const Json& gift : call.request.value("gifts", Json::array())) {
    gains.AddPresent(gift.value("type", 0), gift.value("itemID", 0), gift.value("itemQty", 0),
                     gift.value("comment", ""));
  }
  gains.Tell(call.reply);
});

const bool PIECES = AnswerCall(Prot::Debug_SetBgmExp, [](Call& call) {
  for (const Json& piece : call.request.value("bgmExpList", Json::array()))
    call.Me().pieces[piece.value("id", 0)] = std::max(0, piece.value("exp", 0));
});

const bool ANEW = AnswerCall(Prot::Debug_ResetLoginBonus, [](Call& call) { call.Me().logins.clear(); }) &&
                  AnswerCall(Prot::Debug_ResetQuest, [](Call& call) { call.Me().quests.clear(); }) &&
                  AnswerCall(Prot::Debug_ResetDailyGacha, [](Call& call) { call.Me().draws.clear(); });

}  // namespace

}  // namespace sample
