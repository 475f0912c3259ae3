// The way into the game: what it needs to know first, accounts, signing in, moving to another device.
#include "engine/base/Digest.h"
#include "engine/base/Format.h"
#include "sample/server/Calls.h"
#include "sample/server/Protocols.h"
#include "sample/server/rules/NewPlayer.h"

namespace sample {

using namespace engine;

namespace {

// The constant exists so that AnswerCall runs when the file's statics are initialised; nothing
// reads its value. Anybody may call, since a client asks this before it has an account or a
// session.
const bool SERVICE = AnswerCall(
    Prot::Login_GetServiceInfo,
    [](Call& call) {
      const bool is_closed = call.world.switches.maintenance;
      // Sets the code instead of throwing a Refusal, because the reply must still be filled: the
      // client needs the notice and the addresses during maintenance too.
      if (is_closed) call.code = MAINTENANCE;
      const std::string pages = call.world.address + "web/";
      call.reply = {{"minappver", call.world.switches.oldest_version},
                    {"siteUrl", pages + "official"},
                    {"twitterUrl", pages + "news"},
                    {"newsTitle", is_closed ? call.world.switches.notice : ""},
                    {"newsTime", is_closed ? "保養到好為止" : ""},
                    {"playStoreUrl", pages + "store"},
                    {"appStoreUrl", pages + "store"},
                    {"attUrl", pages + "privacy"}};
    },
    Access::ANYBODY);

// Shared by creating an account and signing in. call.player must be set before, since Me() is read
// here, and each use opens a session. It replaces the whole reply, so further fields have to be
// added afterwards, as CREATE does with "uuid" and "pub".
void TellAccount(Call& call) {
  const Player& me = call.Me();
  Json guides = Json::array();
  for (const auto& [channel, step] : me.guides) guides.push_back({{"chn", channel}, {"step", step}});
  call.reply = {{"sid", call.world.OpenSession(me)},
                {"svrver", call.world.switches.data_version},
                {"showID", me.show_id},
                {"username", me.name},
                {"tutsteps", guides}};
}

// The client finds the account's key under "pub".
const bool CREATE = AnswerCall(
    Prot::Login_CreateUser,
    [](Call& call) {
      call.player = &call.world.CreatePlayer(call.time);
      TellAccount(call);
      call.reply["uuid"] = call.Me().uuid;
      call.reply["pub"] = ToBase64(call.Me().key);
    },
    Access::ANYBODY);

// Finds the account by its uuid, then tries up to three keys in order: the new one of a pending
// move, the old one of a finished move, and the current one. Only a caller who passes becomes
// call.player. An unknown uuid and a wrong signature get the same code.
const bool SIGN_IN = AnswerCall(
    Prot::Login_Login,
    [](Call& call) {
      if (const int refusal = call.world.switches.sign_in)
        throw Refusal(ResultCode(refusal), "as the tester wishes");
      Player* player = call.Text("uuid").empty()
                           ? nullptr
                           : call.world.AllPlayers().FindBy(&Player::uuid, call.Text("uuid"));
      Require(player != nullptr, USER_IS_NOT_FOUND, "no such account");
      // The signature is the HMAC-SHA256 of the date text as it was sent, in Base64.
      const auto signed_with = [&](const std::string& key) {
        return call.Text("hash") == ToBase64(HmacSha256(key, call.Text("date")));
      };
      // The first sign-in with the new key completes the move. With key A and new_key B, the inner
      // exchange takes B and empties new_key, the outer one puts B into key and returns A for
      // old_key. An empty new_key means that no move is pending and must not be tried as a key.
      if (!player->new_key.empty() && signed_with(player->new_key)) {
        player->old_key = std::exchange(player->key, std::exchange(player->new_key, ""));
        player->move_code.clear();
      }
      if (!player->old_key.empty() && signed_with(player->old_key)) {
        // Told once; after that the old device begins with a new account.
        player->old_key.clear();
        // Saved here because the throw below ends the call as refused, and the cleared key has to
        // outlast that. At its next try the old device fits no key and gets USER_IS_NOT_FOUND.
        call.world.AllPlayers().Save(*player);
        throw Refusal(USER_IS_OLD_DATA, "the account has moved to another device");
      }
      Require(signed_with(player->key), USER_IS_NOT_FOUND, "the signature is wrong");
      call.player = player;
      player->seen = call.time;
      TellAccount(call);
    },
    Access::ANYBODY);

const bool ARRIVED = AnswerCall(Prot::Login_LoginOut, [](Call& call) { call.Me().seen = call.time; });

// --- Ending it ---

const bool RESET = AnswerCall(Prot::Account_ResetUserData, [](Call& call) {
  // The new player is built aside and moved in at the end, so `me` stays whole if BeginPlayer
  // throws. The id and season are there before BeginPlayer runs; uuid, key and links are put in
  // after it, so that it cannot replace them and the device can still sign in.
  Player& me = call.Me();
  Player fresh;
  fresh.id = me.id;
  fresh.season = me.season;
  BeginPlayer({call.world.AllTables(), fresh, call.time});
  fresh.uuid = me.uuid;
  fresh.key = me.key;
  fresh.links = me.links;
  me = std::move(fresh);
  call.world.OpenSession(me);  // ends that of the device, which still knows the player of before
});

const bool DELETE = AnswerCall(Prot::Account_DeleteUserData, [](Call& call) {
  // The id is read before the record goes, and call.player is cleared so that nobody follows it to
  // the removed player.
  call.world.AllPlayers().Remove(call.Me().id);
  call.player = nullptr;
});

// --- The lock of suspicious accounts ---

std::string UnlockCode(const Player& me) {
  // Takes the last four digits of seven times the id: 1234 gives 8638, 2000 gives 14000 and so
  // 4000, and 3 gives 0021.
  return Format("{0:0000}", me.id * 7 % 10000);
}

const bool SUSPICION = AnswerCall(Prot::Suspicious_GetSuspicionLevel, [](Call& call) {
  call.reply = {{"susLv", call.world.switches.suspicion}, {"pass", UnlockCode(call.Me())}};
});
const bool UNLOCK = AnswerCall(Prot::Suspicious_SetSuspicionLevel, [](Call& call) {
  constexpr int SUSPENDED = 4;
  // A reference to the switch of the whole world, not of one player. A wrong pass is not refused:
  // the reply just shows the level unchanged, as it does from SUSPENDED upwards, where no pass
  // helps.
  int& level = call.world.switches.suspicion;
  if (level < SUSPENDED && call.Text("pass") == UnlockCode(call.Me())) level = 0;
  call.reply["aftersusLv"] = level;
});

}  // namespace

}  // namespace sample
