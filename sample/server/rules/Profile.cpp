// What the player tells about itself and wishes to be told.
#include "game/util/Kinds.h"
#include "sample/server/Calls.h"
#include "sample/server/Protocols.h"
#include "sample/server/rules/Cards.h"
#include "sample/server/rules/Collections.h"
#include "sample/server/rules/Missions.h"
#include "sample/server/rules/Names.h"
#include "sample/server/rules/Progress.h"

namespace sample {

using namespace engine;

namespace {

// These constants exist for their initialisers: AnswerCall ties a call to its handler while the
// program's statics are set up.
const bool NAME =
    AnswerCall(Prot::Account_SetUserName, [](Call& call) { call.Me().name = NameIn(call, "name"); });
const bool HEROINE = AnswerCall(Prot::Account_SetHeroineName, [](Call& call) {
  call.Me().family_name = NameIn(call, "familyName");
  call.Me().given_name = NameIn(call, "givenName");
});

// The card found is not used. The lookup stands first so that a slot it refuses is not stored.
const bool CARD = AnswerCall(Prot::Account_SetProfileCard, [](Call& call) {
  CardIn(call.MyTurn(), call.Number("slid"));
  call.Me().profile_card = call.Number("slid");
  CountForMissions(call.MyTurn(), Task::Player_profile_card);
});
// Counts for the same task as the profile card, so either change moves the same missions on.
const bool SUPPORT = AnswerCall(Prot::Account_SetSupportCard, [](Call& call) {
  CardIn(call.MyTurn(), call.Number("slid"));
  call.Me().support_card = call.Number("slid");
  CountForMissions(call.MyTurn(), Task::Player_profile_card);
});

// A profile is set piece by piece, with the calls above.
const bool WHOLE =
    AnswerCall(Prot::Account_SetProfile, [](Call&) { throw Refusal(INVALID_INPUT, "no longer served"); });

const bool PROGRESS = AnswerCall(Prot::Account_GetPlayingProgress, [](Call& call) {
  const Player& me = call.Me();
  // This assignment replaces the whole reply, so the cards and titles have to be merged in after
  // it.
  call.reply = ProgressOf(call.MyTurn().tables, me);
  call.reply.update({{"prfcdslid", me.profile_card}, {"supcdslid", me.support_card}});
  call.reply.update(WornTitles(me));
});

// --- What the player wishes to be told ---

// This server pushes nothing, so it keeps no address for it.
const bool TOKEN = AnswerCall(Prot::Notify_SetNotifyToken, [](Call&) {});

// The client gets the switches as 1 or 0, not as true or false.
const bool GET_NOTIFY = AnswerCall(Prot::Notify_GetNotifySetting, [](Call& call) {
  const Player& me = call.Me();
  call.reply = {{"stamina", me.notify_lp ? 1 : 0},
                {"gacha", me.notify_draws ? 1 : 0},
                {"practice", me.notify_practice ? 1 : 0},
                {"night", me.notify_at_night ? 1 : 0}};
});
// Sets all four switches together, and a number above 0 means on.
const bool SET_NOTIFY = AnswerCall(Prot::Notify_ChangeNotifySetting, [](Call& call) {
  Player& me = call.Me();
  me.notify_lp = call.Number("stamina") > 0;
  me.notify_draws = call.Number("gacha") > 0;
  me.notify_practice = call.Number("practice") > 0;
  me.notify_at_night = call.Number("night") > 0;
});

// The kinds run from 1 to 3. With only 2 in the player's reviews, the callable ones are 1 and 3.
const bool REVIEWS = AnswerCall(Prot::Review_GetReviewInfo, [](Call& call) {
  Json due = Json::array();
  for (int kind = 1; kind <= 3; ++kind) {
    if (!call.Me().reviews.contains(kind)) due.push_back(kind);
  }
  call.reply = {
      {"lastcalltm", call.Me().last_review}, {"callableTypes", due}, {"calledTypes", call.Me().reviews}};
});
// The time is noted on every call, even when the type is 0 or less and no kind is added. A kind
// that was added is no longer callable.
const bool REVIEW = AnswerCall(Prot::Review_SetReviewInfo, [](Call& call) {
  call.Me().last_review = call.time;
  if (const int kind = call.Number("type"); kind > 0) call.Me().reviews.insert(kind);
});

}  // namespace

}  // namespace sample
