// The calls of the test menu, which set what a player would have to work for.
#include "engine/base/Number.h"
#include "game/card/data/MExp.h"
#include "game/event/data/MEventList.h"
#include "game/event/data/MEventSchedule.h"
#include "game/gacha/data/MGachaCase.h"
#include "game/master/MUtility.h"
#include "game/master/data/MItem.h"
#include "game/util/Kinds.h"
#include "sample/server/Calls.h"
#include "sample/server/Protocols.h"
#include "sample/server/rules/Cards.h"
#include "sample/server/rules/EventPoints.h"
#include "sample/server/rules/Gains.h"
#include "sample/server/rules/Items.h"
#include "sample/server/rules/Purse.h"

namespace sample {

namespace {

// A negative number in the request counts as 0, so the setters built on this cannot put anything
// below zero.
int Amount(const Call& call, const char* key) {
  return std::max(0, call.Number(key));
}

// A purse holds no more than the game lets anybody have.
const bool MONEY = AnswerCall(Prot::Debug_SetMoney,
                              [](Call& call) {
                                // The purse is emptied first so that adding ends at the requested
                                // amount: with 200 held and 500 asked for, she ends with 500 and
                                // not 700.
                                call.Me().money = 0;
                                AddMoney(call.MyTurn(), Amount(call, "money"));
                              }) &&
                   AnswerCall(Prot::Debug_GetMoney, [](Call&) {}) &&
                   AnswerCall(Prot::Debug_SetFreeGem,
                              [](Call& call) {
                                call.Me().jewels = 0;
                                AddJewels(call.MyTurn(), Amount(call, "freeGem"));
                              }) &&
                   AnswerCall(Prot::Debug_SetPaidGem,
                              [](Call& call) {
                                // Paid jewels are written straight to the player, without an
                                // adding helper, so the limit has to be applied here.
                                const int most = call.MyTurn().tables.constants->payment_max();
                                call.Me().paid_jewels = std::min(Amount(call, "paidGem"), most);
                              }) &&
                   AnswerCall(Prot::Debug_SetFriendPoint, [](Call& call) {
                     call.Me().friend_points = 0;
                     AddFriendPoints(call.MyTurn(), Amount(call, "friendPoint"));
                   });

const bool RANK = AnswerCall(Prot::Debug_SetPlayerRankExp, [](Call& call) {
  // Rank 0 becomes 1, and a rank beyond the table becomes its highest. The experience is stored
  // beside it as given and does not move the rank.
  call.Me().rank = std::clamp(call.Number("rank"), 1, call.MyTurn().tables.ranks->maxLv);
  call.Me().exp = Amount(call, "exp");
});

const bool LP = AnswerCall(Prot::Debug_SetStamina, [](Call& call) {
  // Emptied first for the same reason as the purse: the adding below then sets the amount.
  call.Me().lp = 0;
  AddLp(call.MyTurn(), Amount(call, "stamina"));
});

const bool TRUST = AnswerCall(Prot::Debug_AddTrustExpCards, [](Call& call) {
  // One Gains collects the trust of all listed cards, and each gets the same amount. It is told to
  // the reply once, after the loop.
  Gains gains(call.MyTurn());
  for (const int slot : call.Numbers("slotIDs"))
    gains.AddTrust(CardIn(call.MyTurn(), slot).id, Amount(call, "trustExp"));
  gains.Tell(call.reply);
});

const bool ITEMS = AnswerCall(Prot::Debug_SetItems, [](Call& call) {
  Gains gains(call.MyTurn());
  for (const Json& item : call.request.value("items", Json::array())) {
    // Only what is added counts as received: the editor sends the whole bag.
    const int id = item.value("itemID", 0), count = std::max(0, item.value("itemQty", 0));
    const int held = HeldItems(call.MyTurn(), id);
    if (count > held) {
      // With 10 held and 25 sent, 15 are given and appear among the gains. With 4 sent, the branch
      // below applies instead.
      gains.Give(game::ItemType::ITEM, id, count - held);
    } else if (call.Me().items.contains(id)) {
      // Lowering writes the count alone, so the running total of what was ever received stays. The
      // check above keeps an item without an entry from getting one through the subscript.
      call.Me().items[id].count = count;
    }
  }
  gains.Tell(call.reply);
});
const bool SKILL_ITEMS = AnswerCall(Prot::Debug_SetSkillItems, [](Call& call) {
  for (const Json& item : call.request.value("skillItems", Json::array())) {
    const int id = item.value("skillItemID", 0);
    const std::int64_t free = std::max(0, item.value("skillItemQty", 0));
    // The editor sends the free ones, while the player's number includes the worn ones: 3 free and
    // 2 worn are stored as 5. The sum is made in 64 bits, so it cannot overflow before it is
    // clamped.
    call.Me().skill_items[id] = engine::ClampToInt(free + WornSkillItems(call.Me(), id));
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

// Negative experience is stored as 0, and a piece without an entry gets one.
const bool PIECES = AnswerCall(Prot::Debug_SetBgmExp, [](Call& call) {
  for (const Json& piece : call.request.value("bgmExpList", Json::array()))
    call.Me().pieces[piece.value("id", 0)] = std::max(0, piece.value("exp", 0));
});

// Cases of one group share their points.
const bool DRAW_POINTS = AnswerCall(Prot::Debug_SetCeilingPt, [](Call& call) {
  const game::MGachaCase& cases = *call.MyTurn().tables.draw_cases;
  const auto edited = cases.Get(call.Number("gchid"));
  // The order matters: the id is read only once the case is known to exist.
  Require(edited && cases.CheckPointGage(edited->id), INVALID_INPUT, "the case has no draw points");
  // Group 0 means no group. Without the test for it, editing one ungrouped case would change all
  // ungrouped ones. Editing a case of group 3 changes all cases of group 3.
  const std::vector<int> ids = cases.KeysWhere([&](const auto& one) {
    return one.id == edited->id || (one.m_point_group > 0 && one.m_point_group == edited->m_point_group);
  });
  for (const int id : ids) call.Me().draw_points[id] = Amount(call, "setpt");
  // The reply names every case that was changed, not just the edited one, so that the client can
  // update the whole group.
  call.reply = {{"afterPoints", Amount(call, "setpt")}, {"addIDs", ids}};
});

// Sets the whole event's points or a season's. The total and what is held move by the same difference.
const bool EVENT_POINTS = AnswerCall(Prot::Debug_SetEventPt, [](Call& call) {
  const Turn turn = call.MyTurn();
  // Each lookup runs only if the one before found something, so the single check of the last row
  // covers all three.
  const auto run = turn.tables.event_runs->Get(call.Number("evtid"));
  const auto event = run ? turn.tables.events->Get(run->event_id) : nullptr;
  const auto row = event ? turn.tables.items->Get(event->happiness_id) : nullptr;
  Require(row != nullptr, INVALID_INPUT, "no event with points");
  const int season = call.Number("ssnid"), points = Amount(call, "setpt");
  // Season 0 stands for the event as a whole. Any other number has to be a season of this event.
  Require(season == 0 || EndOfSeason(turn.tables, event->event_id, season), INVALID_INPUT, "no such season");

  Item& item = turn.me.items[row->item_id];
  EventRecord& record = turn.me.events[event->event_id];
  // The exchange stores the new season points and yields the old ones. With 1000 ever, 300 held
  // and 200 in the season, setting the season to 500 gives a change of 300, so 1300 ever and 600
  // held. Setting the whole event to 400 gives -600, so 400 ever and 0 held.
  const std::int64_t change =
      points - (season == 0 ? item.ever : std::exchange(record.season_points[season], points));
  item.ever = std::max(0, engine::ClampToInt(item.ever + change));
  // The upper bound is kept at 0 or more, because clamp needs bounds that are in order.
  item.count = std::clamp(engine::ClampToInt(item.count + change), 0, std::max(0, row->limit));
  record.has_played = true;
  call.reply["afterptInfo"] = {
      {"addup", item.ever}, {"qty", item.count}, {"ssnpt", season == 0 ? 0 : points}};
});

// Only the count of the day is cleared. The entries and their other counts stay.
void ForgetTodaysDraws(Call& call) {
  for (auto& [goods, count] : call.Me().draws) count.day = 0;
}

// The client knows their numbers, but no tool sends them.
void RefuseUnused(Call&) {
  throw Refusal(NOT_IMPLEMENTED, "this world has nothing for it to change");
}
const bool UNUSED = AnswerCall(Prot::Debug_GetSubscriptionUpdateType, RefuseUnused) &&
                    AnswerCall(Prot::Debug_SetSubscriptionUpdateType, RefuseUnused) &&
                    AnswerCall(Prot::Debug_SetCharaCommu, RefuseUnused);

// The value of such a constant is not used: its initializer registers the calls, from left to
// right, and goes on only while the registrations return true.
const bool ANEW = AnswerCall(Prot::Debug_ResetLoginBonus, [](Call& call) { call.Me().logins.clear(); }) &&
                  AnswerCall(Prot::Debug_ResetQuest, [](Call& call) { call.Me().quests.clear(); }) &&
                  AnswerCall(Prot::Debug_ResetDailyGacha, ForgetTodaysDraws);

}  // namespace

}  // namespace sample
