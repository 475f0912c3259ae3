// Moving an account to another device: by a code, by a sign-in at the auth center, or by the store's game
// service.
#include "engine/base/Digest.h"
#include "game/server/LinkChecks.h"
#include "sample/server/Calls.h"
#include "sample/server/Protocols.h"
#include "sample/server/rules/Chance.h"

namespace sample {

using namespace engine;

namespace {

using game::LinkChecks::PLAY_GAME;

// The names are those the client uses in requests and replies, the numbers are the keys in
// Player::links. STATUS reports these ways, and UNBIND can remove no others.
const std::pair<const char*, int> WAYS[] = {{"Apple", 10}, {"Google", 6}, {"PhoneNumber", 103}, {"Line", 31}};

// Goes through all players and returns the first who holds the account. BIND and LINK_STORE ask
// here before they write a link, so that an account leads to one player. The pointer is borrowed
// from the world.
Player* FindLinked(Call& call, int way, const std::string& account) {
  for (const auto& [id, player] : call.world.AllPlayers().All()) {
    const auto link = player->links.find(way);
    if (link != player->links.end() && link->second == account) return player.get();
  }
  return nullptr;
}

AuthCenter::Identity Visitor(Call& call) {
  // The token is looked up with the time of the call. Way and account come from the auth center's
  // record and not from the request, so a caller cannot simply name them.
  const std::optional<AuthCenter::Identity> identity = call.world.auth.Find(call.Text("token"), call.time);
  Require(identity.has_value(), INVALID_INPUT, "the token is not valid");
  return *identity;
}

void Introduce(Call& call, const Player* found) {
  // Without a find the reply says "linked" 0 and nothing more.
  call.reply["linked"] = found ? 1 : 0;
  if (!found) return;
  // On calls open to anybody, call.player may be unset. It then differs from the player found, and
  // "isYourself" is 0.
  call.reply.update({{"isYourself", found == call.player ? 1 : 0},
                     {"showID", found->show_id},
                     {"name", found->name},
                     {"familyName", found->family_name},
                     {"givenName", found->given_name},
                     {"rnk", found->rank}});
}

// The account gets a new key, with which the device that it leaves cannot sign in any more. That happens at
// the first sign-in with it: until then the answer may have been lost, and nobody else would know the key.
void Move(Call& call, Player* player) {
  // The searches by account give a null pointer when nobody is linked, and this is where it ends
  // for the calls that move an account.
  Require(player != nullptr, USER_IS_NOT_FOUND, "no such account");
  player->new_key = NewSecret();
  // From here on the call belongs to the account that moves, even if it came in without a player.
  call.player = player;
  call.reply = {{"uuid", player->uuid}, {"pub", ToBase64(player->new_key)}, {"showID", player->show_id}};
}

// --- By a code ---

std::string DigestOf(const std::string& code, const std::string& password) {
  // The code goes into the digest, so the same password gives another digest under another code,
  // and the password itself need not be kept.
  return ToHex(HmacSha256(code, password));
}

Player* FindByCode(Call& call) {
  const std::string code = call.Text("migrationCode");
  // An empty code is not looked up: it would match a player who has never asked for one and whose
  // move_code is still empty.
  Player* player = code.empty() ? nullptr : call.world.AllPlayers().FindBy(&Player::move_code, code);
  // An unknown code and a wrong password get the same answer. The password is tested by building
  // the digest again.
  Require(player && player->move_password == DigestOf(code, call.Text("password")), WRONG_MIGRATION_CODE,
          "wrong code or password");
  return player;
}

const bool GIVE_CODE = AnswerCall(Prot::Link_MigrationGenerateCode, [](Call& call) {
  Require(call.Text("password").size() >= 4, INVALID_INPUT, "the password is too short");
  Player& me = call.Me();
  // The code has to be set before the digest, which is made from it. A new code replaces the
  // former one together with its password.
  me.move_code = NewSecret().substr(0, 12);
  me.move_password = DigestOf(me.move_code, call.Text("password"));
  call.reply["migrationCode"] = me.move_code;
});
const bool READ_CODE = AnswerCall(
    Prot::Link_GetInfoMigrationCode, [](Call& call) { Introduce(call, FindByCode(call)); }, Access::ANYBODY);
const bool MOVE_BY_CODE = AnswerCall(
    Prot::Link_MigrationExecute, [](Call& call) { Move(call, FindByCode(call)); }, Access::ANYBODY);

// --- By the auth center ---

const bool STATUS = AnswerCall(Prot::Link_GetLinkedStatus, [](Call& call) {
  for (const auto& [name, way] : WAYS) call.reply[name] = call.Me().links.contains(way) ? 1 : 0;
});
const bool INFO = AnswerCall(
    Prot::Link_GetInfo,
    [](Call& call) {
      const AuthCenter::Identity visitor = Visitor(call);
      Introduce(call, FindLinked(call, visitor.way, visitor.account));
    },
    Access::ANYBODY);
const bool BIND = AnswerCall(Prot::Link_SetBindInfo, [](Call& call) {
  const AuthCenter::Identity visitor = Visitor(call);
  // An account that anyone holds already is a conflict, even when the holder is the caller.
  if (FindLinked(call, visitor.way, visitor.account)) {
    call.reply["result"] = "BindConflict";
  } else {
    // emplace does not overwrite: a player who has another account linked by this way keeps it and
    // is told "IsBinding".
    const bool is_new = call.Me().links.emplace(visitor.way, visitor.account).second;
    call.reply["result"] = is_new ? "Success" : "IsBinding";
  }
});
const bool UNBIND = AnswerCall(Prot::Link_SetUnbindInfo, [](Call& call) {
  // Stays false for a name that is not in WAYS as well as for a way that was not linked. Both give
  // "UnbindFailure".
  bool is_done = false;
  for (const auto& [name, way] : WAYS) {
    if (call.Text("LoginWay") == name) is_done = call.Me().links.erase(way) > 0;
  }
  call.reply["result"] = is_done ? "Success" : "UnbindFailure";
});
const bool MOVE = AnswerCall(
    Prot::Restore_UserInfo,
    [](Call& call) {
      const AuthCenter::Identity visitor = Visitor(call);
      Move(call, FindLinked(call, visitor.way, visitor.account));
    },
    Access::ANYBODY);

// --- By the store's game service ---

std::string ReadStoreId(Call& call, const std::string& check) {
  // The caller works out the check value from the same request, and the ID is handed on only after
  // the two agree.
  const std::string id = call.Text("playGameUserID");
  Require(!id.empty() && call.Text("validation") == check, INVALID_INPUT, "the check value is wrong");
  return id;
}

const bool LINK_KEY = AnswerCall(Prot::Link_GenerateLinkKey, [](Call& call) {
  // The 1 keeps the key above 0, because 0 stands for no key in LINK_STORE.
  call.Me().link_key = 1 + Chance(999'999'999);
  call.reply = {{"result", 0}, {"key", call.Me().link_key}};
});
const bool LINK_STORE = AnswerCall(Prot::Link_SetLinkPlayGame, [](Call& call) {
  Player& me = call.Me();
  // Needs a key from LINK_KEY first. The same key also goes into the check value below.
  Require(me.link_key > 0 && call.Number("key") == me.link_key, INVALID_INPUT, "the link key is wrong");
  const std::string id =
      ReadStoreId(call, game::LinkChecks::OfLink(call.Text("playGameUserID"), me.link_key));
  Player* holder = FindLinked(call, PLAY_GAME, id);
  // With another holder the first answer is 1 and nothing changes. The link key stays valid, so
  // the client can ask the player and repeat the call with "overwrite" 1.
  const bool is_free = !holder || holder == &me || call.Number("overwrite") == 1;
  call.reply["result"] = is_free ? 0 : 1;
  if (!is_free) return;
  if (holder && holder != &me) {
    // The other player loses the link before it is given to the caller, so that FindLinked keeps
    // finding one holder. He is not the player of this call and is therefore saved here
    // explicitly.
    holder->links.erase(PLAY_GAME);
    call.world.AllPlayers().Save(*holder);
  }
  me.links[PLAY_GAME] = id;
  // The key is used up by a successful link.
  me.link_key = 0;
});
const bool CANCEL_STORE = AnswerCall(Prot::Link_CancelLinkPlayGame, [](Call& call) {
  call.reply["canceled"] = call.Me().links.erase(PLAY_GAME) > 0 ? 1 : 0;
});
const bool INFO_STORE = AnswerCall(
    Prot::Link_GetInfoPlayGame,
    [](Call& call) {
      const std::string id = ReadStoreId(call, game::LinkChecks::OfInfo(call.Text("playGameUserID")));
      Introduce(call, FindLinked(call, PLAY_GAME, id));
    },
    Access::ANYBODY);
const bool MOVE_BY_STORE = AnswerCall(
    Prot::Link_RestoreLinkPlayGame,
    [](Call& call) {
      // Here the check value covers "pub" as well as the ID, unlike the one for INFO_STORE.
      const std::string check = game::LinkChecks::OfRestore(call.Text("playGameUserID"), call.Text("pub"));
      Move(call, FindLinked(call, PLAY_GAME, ReadStoreId(call, check)));
    },
    Access::ANYBODY);

// --- By other services ---

// This server cannot ask them who somebody is. So no account is bound to one, and none is given away.
bool AnswerForUnknownService(int link, int cancel, int restore, int info) {
  // The four are joined by &&, so a false from one AnswerCall would leave the rest unregistered.
  // Move with a null pointer refuses with USER_IS_NOT_FOUND, and Introduce with one reports
  // "linked" 0.
  return AnswerCall(link, [](Call&) { throw Refusal(INVALID_INPUT, "this service is not supported"); }) &&
         AnswerCall(cancel, [](Call& call) { call.reply["canceled"] = 0; }) &&
         AnswerCall(
             restore, [](Call& call) { Move(call, nullptr); }, Access::ANYBODY) &&
         AnswerCall(info, [](Call& call) { Introduce(call, nullptr); }, Access::ANYBODY);
}

// Pastes the service's name onto the four call names: Facebook gives Prot::Link_SetLinkFacebook
// and so on.
#define UNKNOWN_SERVICE(name)                                                    \
  AnswerForUnknownService(Prot::Link_SetLink##name, Prot::Link_CancelLink##name, \
                          Prot::Link_RestoreLink##name, Prot::Link_GetInfo##name)
const bool OTHERS = UNKNOWN_SERVICE(Facebook) && UNKNOWN_SERVICE(Twitter) && UNKNOWN_SERVICE(GameCenter) &&
                    UNKNOWN_SERVICE(SignInApple);
#undef UNKNOWN_SERVICE

}  // namespace

}  // namespace sample
