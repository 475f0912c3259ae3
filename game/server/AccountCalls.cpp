/*
 * Signs the player in and out and handles the calls on the account itself. CreateUser and Login
 * drop the old session first and take m_Sid from the reply if it completed, so the calls after
 * them go out under the new session. Result_GetServiceInfo reads the service data, and its
 * VersionValidate compares the app's version with the oldest that the server accepts.
 */
#include "game/server/calls/AccountCalls.h"

#include "engine/base/Digest.h"
#include "engine/base/Number.h"
#include "engine/base/Text.h"
#include "engine/device/Device.h"
#include "game/server/ClientKey.h"
#include "game/server/RequestBodies.h"
#include "game/util/ConstData.h"
#include "game/util/Versions.h"

namespace game {
namespace {

// One part that is not a number makes the whole version unreadable, so 1.x.3 gives nothing rather
// than 1.3.
std::optional<std::vector<int>> ReadVersion(std::string_view text) {
  std::vector<int> version;
  for (const std::string& part : Split(text, ".")) {
    const std::optional<int> number = ReadInt(part);
    if (!number) return {};
    version.push_back(*number);
  }
  return version;
}

}  // namespace

// --- The key of an account ---

ClientKey::ClientKey() : STR_PUB_KEY(ToBase64(Date().ToServerTimeStamp())) {}

std::string ClientKey::CreateCommonKey(std::string_view answer) const {
  return FromBase64(answer).value_or("");
}

// --- Sessions ---

Step DBConnect::CreateUser(std::string public_key) {
  Logout();
  // One try: a lost reply would leave a second account behind.
  co_await Call(
      Prot::Login_CreateUser,
      [=](JSON2Object& body) {
        body.putString("pub", public_key);
        body.putString("date", Date().ToServerTimeStamp());
        PutOSVer(body);
      },
      1);
  if (IsCompleted()) m_Sid = m_ResponseJson.getString("sid");
}

Step DBConnect::Login(std::string uuid, std::string key) {
  Logout();
  co_await Call(Prot::Login_Login, [=](JSON2Object& body) {
    // Taken once, since the hash covers the very text that goes out as "date". The key itself is
    // not put in the body.
    const std::string date = Date().ToServerTimeStamp();
    body.putString("uuid", uuid);
    body.putString("hash", ToBase64(HmacSha256(key, date)));
    body.putString("date", date);
    PutOSVer(body);
  });
  // A refused or failed login leaves m_Sid as Logout left it.
  if (IsCompleted()) m_Sid = m_ResponseJson.getString("sid");
}

void DBConnect::PutOSVer(JSON2Object& body) {
  body.putInt("client", ConstData::ClientVersion);
  body.putString("device", device::Facts().model);
  body.putString("osver", Util::GetOperatingVersion());
}

Step DBConnect::LoginOut() {
  return Call(Prot::Login_LoginOut);
}

// The one call that leaves the last result standing until its own comes.
Step DBConnect::GetServiceInfo() {
  // A null body lets Connect write its placeholder, and false keeps maintenance from ending the
  // session here.
  co_await Connect(CreateLoginURL(Prot::Login_GetServiceInfo), nullptr, 3, false);
}

DBConnect::Result_GetServiceInfo::Result_GetServiceInfo(const JSON2Object& json)
    : minappver(json.getString("minappver")),
      siteUrl(json.getString("siteUrl")),
      twitterUrl(json.getString("twitterUrl")),
      newsTitle(json.getString("newsTitle")),
      newsTime(json.getString("newsTime")),
      playStoreUrl(json.getString("playStoreUrl")),
      appStoreUrl(json.getString("appStoreUrl")),
      attUrl(json.getString("attUrl")) {}

bool DBConnect::Result_GetServiceInfo::VersionValidate() const {
  std::optional<std::vector<int>> oldest = ReadVersion(minappver);
  if (!oldest || oldest->size() != 3) {
    Util::Err("Server Version format error: version code count must be 3.");
    return false;
  }
  std::vector<int> own;
  for (const std::string& part : Split(Util::GetVersion(), ".")) own.push_back(Util::ParseInt(part));
  // Only the parts that both have count.
  own.resize(std::min(own.size(), oldest->size()));
  // Vectors compare part by part as numbers: 1.13.0 counts as newer than 1.9.2. An own version
  // 1.14 cuts 1.13.0 down to 1.13 and passes.
  oldest->resize(own.size());
  return own >= *oldest;
}

// --- The account itself ---

Step DBConnect::ResetUserData() {
  return Call(Prot::Account_ResetUserData);
}
Step DBConnect::DeleteUserData() {
  return Call(Prot::Account_DeleteUserData);
}

Step DBConnect::GetSuspicionLevel() {
  return Call(Prot::Suspicious_GetSuspicionLevel);
}
Step DBConnect::SendSuspicionAuthCode(std::string code) {
  return Call(Prot::Suspicious_SetSuspicionLevel, Texts{{"pass", code}});
}

}  // namespace game
