/*
 * Ties the player's account to outside sign-ins and moves it to another client, either by a
 * migration code or by such a sign-in. For a service, GenerateLinkKey obtains a key, the Set
 * request sends it with the player's identity there, and the Cancel, Restore and Info requests
 * undo, use or look up the link. Replies are read by separate Receive methods into AccountData,
 * MigrationData, LinkData or a number. The last group works with the shared AuthCenterToken
 * instead, which has to be set before GetBindInfo, SetBindInfo or RestoreUser fills its body.
 */
#include "game/server/calls/LinkCalls.h"

#include "game/server/ClientKey.h"
#include "game/server/LoginWay.h"
#include "game/server/ReplyLists.h"
#include "game/server/RequestBodies.h"

namespace game {
namespace {

// Binds the account to who the player is at an outside service. The key is the one that the server gave for
// this purpose; `overwrite` lets go of another account that is bound there.
auto Binding(int key, Texts identity, int overwrite) {
  // identity adds the fields that differ by service: for Game Center the body gets key,
  // gameCenterUserID and overwrite. Everything is captured by value, because the Set methods build
  // identity as a local that ends when they return.
  return [=](JSON2Object& body) {
    body.putInt("key", key);
    identity(body);
    body.putInt("overwrite", overwrite);
  };
}

// 0 stands both for no reply and for a reply with canceled at 0, so only another value tells of a
// cancellation.
int ReadCanceled(const JSON2Object& json) {
  return DBConnect::Get()->HasReply(json) ? json.getInt("canceled") : 0;
}

}  // namespace

// The text is more than a label: SetUnBindInfo sends it to the server, so a changed spelling here
// changes the request. None and any number without a case give "None". The strings are literals,
// so the pointer stays good for the whole run.
const char* NameOf(LoginWay way) {
  switch (way) {
    case LoginWay::Facebook:
      return "Facebook";
    case LoginWay::InstantPlay:
      return "InstantPlay";
    case LoginWay::Google:
      return "Google";
    case LoginWay::Apple:
      return "Apple";
    case LoginWay::Own:
      return "Own";
    case LoginWay::AuthCenter:
      return "AuthCenter";
    case LoginWay::Line:
      return "Line";
    case LoginWay::PhoneNumber:
      return "PhoneNumber";
    case LoginWay::PhoneWebApiNumber:
      return "PhoneWebApiNumber";
    case LoginWay::TestAccount:
      return "TestAccount";
    default:
      return "None";
  }
}

// --- Records ---

DBConnect::AccountData::AccountData(const JSON2Object& json)
    : linked(json.getInt("linked")),
      isYourself(json.getInt("isYourself")),
      showID(json.getString("showID")),
      name(json.getString("name")),
      familyName(json.getString("familyName")),
      givenName(json.getString("givenName")),
      rnk(json.getInt("rnk")) {}

DBConnect::MigrationData::MigrationData(const JSON2Object& json)
    : uuid(json.getString("uuid")), pub(json.getString("pub")), showID(json.getString("showID")) {}

DBConnect::LinkData::LinkData(const JSON2Object& json)
    : Apple(json.getInt("Apple")),
      Google(json.getInt("Google")),
      PhoneNumber(json.getInt("PhoneNumber")),
      Line(json.getInt("Line")) {}

// Only four ways have a field here; any other, such as Facebook, changes nothing. isBind is stored
// as given: Google with 1 sets Google to 1 and leaves the other three as they were.
void DBConnect::LinkData::SetNewBindState(LoginWay loginWay, int isBind) {
  if (loginWay == LoginWay::Google) Google = isBind;
  if (loginWay == LoginWay::Apple) Apple = isBind;
  if (loginWay == LoginWay::Line) Line = isBind;
  if (loginWay == LoginWay::PhoneNumber) PhoneNumber = isBind;
}

// The same four fields are read whatever type was asked for. key is the one to put into the Set
// request that follows.
DBConnect::GenerateLinkKeyReceive::GenerateLinkKeyReceive(const JSON2Object& json)
    : key(json.getInt("key")),
      facebookAppID(json.getString("facebookAppID")),
      twitterApiKey(json.getString("twitterApiKey")),
      twitterApiSecretKey(json.getString("twitterApiSecretKey")) {}

// --- By code ---

Step DBConnect::SendMigrationGenerateCode(std::string password) {
  // Starts a move by code. GetMigrationGenerateCodeReceive takes the code from the reply,
  // SendInfoMigrationCode looks up the account behind it, and SendMigrationExecute carries out the
  // move. Both later requests send a password with the code.
  return Call(Prot::Link_MigrationGenerateCode, Texts{{"password", password}});
}
Step DBConnect::SendInfoMigrationCode(std::string code, std::string password) {
  return Call(Prot::Link_GetInfoMigrationCode, Texts{{"migrationCode", code}, {"password", password}});
}
Step DBConnect::SendMigrationExecute(std::string code, std::string password, std::string public_key) {
  return Call(Prot::Link_MigrationExecute,
              Texts{{"migrationCode", code}, {"password", password}, {"pub", public_key}});
}
std::string DBConnect::GetMigrationGenerateCodeReceive(const JSON2Object& json) {
  return json.getString("migrationCode");
}
auto DBConnect::GetInfoMigrationCodeReceive(const JSON2Object& json) -> std::optional<AccountData> {
  return ReadCompleted<AccountData>(json);
}
auto DBConnect::GetMigrationExecuteReceive(const JSON2Object& json) -> std::optional<MigrationData> {
  return ReadCompleted<MigrationData>(json);
}

// --- By an account of an outside service ---

Step DBConnect::GenerateLinkKey(GenerateLinkKeySend send) {
  return Call(Prot::Link_GenerateLinkKey, Numbers{{"type", send.type}});
}
Step DBConnect::SendLinkStatus() {
  return Call(Prot::Link_GetLinkedStatus);
}
auto DBConnect::GetLinkStatusReceive(const JSON2Object& json) -> std::optional<LinkData> {
  return ReadCompleted<LinkData>(json);
}

// This service needs a validation text beside the id in its set, restore and info requests. The
// caller supplies it; nothing in these methods computes it.
Step DBConnect::SetLinkPlayGame(SetLinkPlayGameSend send) {
  const Texts identity{{"playGameUserID", send.playGameUserID}, {"validation", send.validation}};
  return Call(Prot::Link_SetLinkPlayGame, Binding(send.key, identity, send.overwrite));
}
Step DBConnect::SendCancelLinkPlayGame() {
  return Call(Prot::Link_CancelLinkPlayGame);
}
// A restore sends neither key nor overwrite. It gives a public key with the identity, and its
// reply is read into MigrationData, just as after a move by code.
Step DBConnect::SendRestoreLinkPlayGame(std::string public_key, std::string UserID, std::string Validation) {
  return Call(Prot::Link_RestoreLinkPlayGame,
              Texts{{"pub", public_key}, {"playGameUserID", UserID}, {"validation", Validation}});
}
Step DBConnect::SendInfoPlayGame(std::string UserID, std::string Validation) {
  return Call(Prot::Link_GetInfoPlayGame, Texts{{"playGameUserID", UserID}, {"validation", Validation}});
}

// Game Center and Sign in with Apple send only a user id as identity, where the other three
// services add a validation text or access tokens.
Step DBConnect::SetLinkGameCenter(SetLinkGameCenterSend send) {
  const Texts identity{{"gameCenterUserID", send.gameCenterUserID}};
  return Call(Prot::Link_SetLinkGameCenter, Binding(send.key, identity, send.overwrite));
}
Step DBConnect::SendCancelLinkGameCenter() {
  return Call(Prot::Link_CancelLinkGameCenter);
}
Step DBConnect::SendRestoreLinkGameCenter(std::string public_key, std::string UserID) {
  return Call(Prot::Link_RestoreLinkGameCenter, Texts{{"pub", public_key}, {"gameCenterUserID", UserID}});
}
Step DBConnect::SendInfoGameCenter(std::string UserID) {
  return Call(Prot::Link_GetInfoGameCenter, Texts{{"gameCenterUserID", UserID}});
}

Step DBConnect::SetLinkSignInApple(SetLinkSignInAppleSend send) {
  const Texts identity{{"signInAppleUserID", send.signInAppleUserID}};
  return Call(Prot::Link_SetLinkSignInApple, Binding(send.key, identity, send.overwrite));
}
Step DBConnect::SendCancelLinkSignInApple() {
  return Call(Prot::Link_CancelLinkSignInApple);
}
Step DBConnect::SendRestoreLinkSignInApple(std::string public_key, std::string UserID) {
  return Call(Prot::Link_RestoreLinkSignInApple, Texts{{"pub", public_key}, {"signInAppleUserID", UserID}});
}
Step DBConnect::SendInfoSignInApple(std::string UserID) {
  return Call(Prot::Link_GetInfoSignInApple, Texts{{"signInAppleUserID", UserID}});
}

// The id and both token values travel together in the set, restore and info requests; only the set
// request wraps them with key and overwrite.
Step DBConnect::SetLinkTwitter(SetLinkTwitterSend send) {
  const Texts identity{{"twitterUserID", send.twitterUserID},
                       {"twitterAuthToken", send.twitterAuthToken},
                       {"twitterAuthTokenSecret", send.twitterAuthTokenSecret}};
  return Call(Prot::Link_SetLinkTwitter, Binding(send.key, identity, send.overwrite));
}
Step DBConnect::SendCancelLinkTwitter() {
  return Call(Prot::Link_CancelLinkTwitter);
}
Step DBConnect::SendRestoreLinkTwitter(std::string public_key, std::string UserID, std::string AuthToken,
                                       std::string AuthTokenSecret) {
  return Call(Prot::Link_RestoreLinkTwitter, Texts{{"pub", public_key},
                                                   {"twitterUserID", UserID},
                                                   {"twitterAuthToken", AuthToken},
                                                   {"twitterAuthTokenSecret", AuthTokenSecret}});
}
Step DBConnect::SendInfoTwitter(std::string UserID, std::string AuthToken, std::string AuthTokenSecret) {
  return Call(Prot::Link_GetInfoTwitter, Texts{{"twitterUserID", UserID},
                                               {"twitterAuthToken", AuthToken},
                                               {"twitterAuthTokenSecret", AuthTokenSecret}});
}

// The LinkData constructor reads no field for Facebook, so a link made here does not show in what
// GetLinkStatusReceive returns.
Step DBConnect::SetLinkFacebook(SetLinkFacebookSend send) {
  const Texts identity{{"facebookUserID", send.facebookUserID},
                       {"facebookAccessToken", send.facebookAccessToken}};
  return Call(Prot::Link_SetLinkFacebook, Binding(send.key, identity, send.overwrite));
}
Step DBConnect::SendCancelLinkFacebook() {
  return Call(Prot::Link_CancelLinkFacebook);
}
Step DBConnect::SendRestoreLinkFacebook(std::string public_key, std::string UserID, std::string AccessToken) {
  return Call(Prot::Link_RestoreLinkFacebook,
              Texts{{"pub", public_key}, {"facebookUserID", UserID}, {"facebookAccessToken", AccessToken}});
}
Step DBConnect::SendInfoFacebook(std::string UserID, std::string AccessToken) {
  return Call(Prot::Link_GetInfoFacebook,
              Texts{{"facebookUserID", UserID}, {"facebookAccessToken", AccessToken}});
}

// The replies of all services are alike.
#define SERVICE(name)                                                                                    \
  int DBConnect::GetCancelLink##name##Receive(const JSON2Object& json) {                                 \
    return ReadCanceled(json);                                                                           \
  }                                                                                                      \
  auto DBConnect::GetRestoreLink##name##Receive(const JSON2Object& json)->std::optional<MigrationData> { \
    return ReadCompleted<MigrationData>(json);                                                           \
  }                                                                                                      \
  auto DBConnect::GetInfo##name##Receive(const JSON2Object& json)->std::optional<AccountData> {          \
    return ReadCompleted<AccountData>(json);                                                             \
  }
// Each use defines three readers. SERVICE(PlayGame) gives GetCancelLinkPlayGameReceive,
// GetRestoreLinkPlayGameReceive and GetInfoPlayGameReceive. The name is pasted into the method
// names, so it must match the declarations in DBConnect letter for letter, and a further service
// needs a line of its own before the #undef.
SERVICE(PlayGame)
SERVICE(GameCenter)
SERVICE(SignInApple)
SERVICE(Twitter)
SERVICE(Facebook)
#undef SERVICE

// --- By the publisher's sign-in, which has given the token ---

Step DBConnect::GetBindInfo() {
  // The token is read through this when the body is filled, not when the method is called, so the
  // DBConnect object must still exist then and a token changed in between is the one sent.
  return Call(Prot::Link_GetInfo, [this](JSON2Object& body) { body.putString("token", AuthCenterToken); });
}
Step DBConnect::SetBindInfo() {
  return Call(Prot::Link_SetBindInfo,
              [this](JSON2Object& body) { body.putString("token", AuthCenterToken); });
}
// Sends the name and not the number, and no token: LoginWay::Google goes out as "Google", not as
// 6.
Step DBConnect::SetUnBindInfo(LoginWay loginWay) {
  return Call(Prot::Link_SetUnbindInfo, Texts{{"LoginWay", NameOf(loginWay)}});
}
Step DBConnect::RestoreUser() {
  return Call(Prot::Restore_UserInfo, [this](JSON2Object& body) {
    Texts{{"pub", ClientKey().STR_PUB_KEY}, {"token", AuthCenterToken}}(body);
  });
}
// True takes both a reply and the exact text "Success". The comparison heeds case, so "success"
// gives false, as does a missing reply.
bool DBConnect::GetBindAndUnBindResult(const JSON2Object& json) {
  return Get()->HasReply(json) && json.getString("result") == "Success";
}

}  // namespace game
